/*
 * Draws one table as a card of the list view, with state, seats, time, waiter and open amount as
 * far as they are known. The label of the opening button gathers the same facts in one line, and
 * memo with sameTile skips cards that have not changed.
 */
import { memo } from 'react';
import { useTranslator } from '../../../core/i18n/translator';
import { Money } from '../../../ui/Money';
import { Face, FaceTitle, joined } from '../Face';
import { TABLE_STATE_GLYPHS } from './tableState';
import { lookOf, MoreButton, sameTile, type TileProps, tileTexts } from './tile';
import './TableCard.css';

/**
 * Drawn for the eye only and hidden from screen readers, which get lockedHint in the label
 * instead.
 */
const LOCK_GLYPH = '🔒';

interface TableCardProps extends TileProps {
  areaName?: string;
  /**
   * Adds the glyph and the hint but does not disable the card; only an inactive table cannot be
   * opened.
   */
  locked: boolean;
}

export const TableCard = memo(function TableCard(props: TableCardProps) {
  const { id, name, state, waiterName, areaName, locked, onOpen, onActions } = props;
  const t = useTranslator();
  const { ampel, seats, duration, amount } = tileTexts(t, props.seats, state);
  const lockedHint = locked && t('suite.tische.lockedHint');

  // The outer element is a div because the card holds two buttons, which may not be nested. The
  // one for further actions stays usable on an inactive table.
  return (
    <div className={`table-tile table-card ${lookOf(state)}`} data-testid={`table-card-${id}`}>
      <button type="button" className="table-open" disabled={state.inactive} onClick={() => onOpen(id)}>
        <Face label={joined(name, ampel, seats, areaName, waiterName, duration, amount, lockedHint)}>
          <FaceTitle glyph={TABLE_STATE_GLYPHS[state.ampel]} title={name} />
          <span className="table-state">
            {ampel} {locked && <span aria-hidden="true">{LOCK_GLYPH}</span>}
          </span>
          <span className="table-meta">
            {areaName && (
              <>
                <bdi>{areaName}</bdi> ·{' '}
              </>
            )}
            <bdi>{seats}</bdi>
            {duration && (
              <>
                {' · '}
                <bdi className="table-duration">{duration}</bdi>
              </>
            )}
          </span>
          {(waiterName || amount) && (
            <span className="table-foot">
              {waiterName && <bdi className="table-waiter">{waiterName}</bdi>}{' '}
              {amount && <Money amount={state.openAmount} />}
            </span>
          )}
        </Face>
      </button>
      <MoreButton name={name} onClick={() => onActions(id)} />
    </div>
  );
}, sameTile);
