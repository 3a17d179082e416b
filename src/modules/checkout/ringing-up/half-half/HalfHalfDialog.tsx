/*
 * Builds one product out of two or more parts that share a price. The tapped product fills the
 * first slot, and taps on matching partners fill the rest in order. Everything on screen follows
 * from two states, the number of parts and the partners chosen; once the slots are full the
 * combined product exists, which shows its price, locks the partners and unlocks the confirm
 * button.
 */
import { useState } from 'react';
import { useTranslator } from '../../../../core/i18n/translator';
import { Dialog, DialogFoot, DialogHead } from '../../../../ui/Dialog';
import { Money, MoneyText } from '../../../../ui/Money';
import {
  buildHalfHalfProduct,
  fractionLabel,
  type HalfHalfCandidate,
  offeredPartCounts,
  partnersOf,
  toHalfPart,
} from '../../sale/lines/halfHalf';
import type { HalfHalfPart } from '../../sale/lines/lines';
import '../modifiers/optionGrid.css';
import './HalfHalfDialog.css';

interface HalfHalfDialogProps {
  /** The product that was tapped: always the first part. */
  base: HalfHalfCandidate;
  /**
   * May contain the base and products that do not match it; partnersOf leaves those out.
   */
  candidates: readonly HalfHalfCandidate[];
  /**
   * A limit of 1 still offers two parts, and one of 9 stops at four.
   */
  maxParts?: number;
  onCancel(): void;
  /**
   * Gets the base first, then the partners in the order of tapping, as many as there are slots.
   */
  onConfirm(parts: HalfHalfPart[]): void;
}

export function HalfHalfDialog({ base, candidates, maxParts = 4, onCancel, onConfirm }: HalfHalfDialogProps) {
  const t = useTranslator();
  const [partCount, setPartCount] = useState(2);
  // Holds the partners without the base. The same product may occur more than once, for instance
  // two quarters of salami.
  const [chosen, setChosen] = useState<HalfHalfCandidate[]>([]);

  const partners = partnersOf(base, candidates);
  const parts = [base, ...chosen].map(toHalfPart);
  // Null until every slot is filled. With 9.50 and 11 euros in two slots the unit price is 10.25.
  const combo = parts.length === partCount ? buildHalfHalfProduct(parts) : null;

  function choosePartCount(count: number) {
    setPartCount(count);
    // One slot belongs to the base, so going from four parts to two keeps the first of three
    // partners. Without the cut there would be more parts than slots, and the combination would
    // stay null.
    setChosen(chosen.slice(0, count - 1));
  }

  // The partner buttons lock as soon as the combination exists, which keeps the choice from
  // outgrowing the slots. Taking the last part back unlocks them.
  return (
    <Dialog label={t('termHalfHalf.title')} className="dialog half-dialog" onClose={onCancel}>
      <DialogHead
        title={t('termHalfHalf.title')}
        subtitle={
          combo ? (
            <>
              <bdi>{combo.name}</bdi> ·{' '}
              <b>
                <Money amount={combo.unitPrice} />
              </b>
            </>
          ) : (
            t('termHalfHalf.pickHalf', { n: parts.length + 1 })
          )
        }
        close={{ label: t('termHalfHalf.cancel'), onClick: onCancel }}
      />
      <div className="dialog-body">
        <div className="segment" role="radiogroup" aria-label={t('termHalfHalf.parts')}>
          {offeredPartCounts(maxParts).map((count) => (
            <button
              key={count}
              type="button"
              role="radio"
              aria-checked={count === partCount}
              onClick={() => choosePartCount(count)}
            >
              {t('termHalfHalf.partsCount', { count })}
            </button>
          ))}
        </div>
        <Slots count={partCount} parts={parts} shares={combo?.perPart} />
        <div className="half-undo">
          {chosen.length > 0 && (
            <button type="button" className="link" onClick={() => setChosen(chosen.slice(0, -1))}>
              {t('termHalfHalf.remove')}
            </button>
          )}
        </div>
        {partners.length === 0 ? (
          <p className="hint">{t('termHalfHalf.noCandidates')}</p>
        ) : (
          <div className="option-grid">
            {partners.map((partner) => (
              <button
                key={partner.id}
                type="button"
                disabled={combo !== null}
                onClick={() => setChosen([...chosen, partner])}
              >
                <bdi>{partner.name}</bdi>{' '}
                <span className="option-price">
                  <Money amount={partner.price} />
                </span>
              </button>
            ))}
          </div>
        )}
      </div>
      <DialogFoot cancel={{ label: t('termHalfHalf.cancel'), onClick: onCancel }}>
        <button type="button" className="btn btn-primary" disabled={!combo} onClick={() => onConfirm(parts)}>
          {combo ? (
            <MoneyText amount={combo.unitPrice} text={(amount) => t('termHalfHalf.confirmWithPrice', { amount })} />
          ) : (
            t('termHalfHalf.confirm')
          )}
        </button>
      </DialogFoot>
    </Dialog>
  );
}

/** The shares are known only once every slot is filled. */
function Slots({ count, parts, shares }: { count: number; parts: HalfHalfPart[]; shares?: number[] }) {
  const t = useTranslator();
  // Keyed by position, because one product can fill several slots.
  return (
    <ul className="half-slots">
      {[...Array(count).keys()].map((slot) => {
        // Undefined for a slot not yet filled, which selects the placeholder and the empty look.
        const part = parts[slot];
        // Compared with undefined further down, so a share of 0 euros is still printed.
        const share = shares?.[slot];
        return (
          <li key={slot} className={part ? 'half-slot chosen' : 'half-slot half-slot-empty'}>
            <span className="half-sign">{fractionLabel(count)}</span>{' '}
            <bdi>{part?.name ?? t('termHalfHalf.emptySlot')}</bdi> {share !== undefined && <Money amount={share} />}
          </li>
        );
      })}
    </ul>
  );
}
