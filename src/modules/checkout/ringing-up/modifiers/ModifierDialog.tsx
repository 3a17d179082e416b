/*
 * Asks for the options of one product and hands the picked ones to onConfirm. The selection lives
 * in useModifierSelection: each group section reports a press through toggle, and the hook derives
 * the picked options, the surcharge and the broken rules again for the next render. While a rule
 * is broken, the alert shows the messages and the confirm button stays disabled, so onConfirm gets
 * only a selection that passed validation.
 */
import type { ModifierGroup } from '../../../../core/api/menu';
import { useTranslator } from '../../../../core/i18n/translator';
import { formatSignedMoney } from '../../../../core/money/cents';
import { Dialog, DialogFoot, DialogHead } from '../../../../ui/Dialog';
import { Money, MoneyText } from '../../../../ui/Money';
import type { PickedModifier } from '../../sale/lines/lines';
import { ModifierGroupSection } from './ModifierGroupSection';
import { useModifierSelection } from './useModifierSelection';
import './ModifierDialog.css';
import './optionGrid.css';

interface ModifierDialogProps {
  productName: string;
  /**
   * Shown as it is in the head, with the surcharge beside it; the two are not added up here.
   */
  productPrice: number;
  groups: readonly ModifierGroup[];
  onCancel(): void;
  onConfirm(pickedModifiers: PickedModifier[]): void;
}

export function ModifierDialog({ productName, productPrice, groups, onCancel, onConfirm }: ModifierDialogProps) {
  const t = useTranslator();
  // validation has at most one entry per group, which is why groupId can serve as the key of its
  // message below.
  const { selection, pickedModifiers, surcharge, validation, isValid, toggle } = useModifierSelection(groups);

  return (
    <Dialog label={productName} className="dialog modifier-dialog" onClose={onCancel}>
      <DialogHead
        title={<bdi>{productName}</bdi>}
        subtitle={
          <bdi dir="ltr">
            <Money amount={productPrice} /> {surcharge !== 0 && <b className="money">{formatSignedMoney(surcharge)}</b>}
          </bdi>
        }
        close={{ label: t('termModifier.close'), onClick: onCancel }}
      />
      <div className="dialog-body">
        {groups.length === 0 && <p className="hint">{t('termModifier.noGroups')}</p>}
        {groups.map((group) => (
          <ModifierGroupSection key={group.id} group={group} selection={selection} onToggle={toggle} />
        ))}
      </div>
      {!isValid && (
        <div className="alert modifier-validation" role="alert" lang="de" dir="ltr">
          {validation.map(({ groupId, message }) => (
            <p key={groupId}>• {message}</p>
          ))}
        </div>
      )}
      <DialogFoot cancel={{ label: t('termModifier.cancel'), onClick: onCancel }}>
        <button
          type="button"
          className="btn btn-primary"
          disabled={!isValid}
          onClick={() => onConfirm(pickedModifiers)}
        >
          <ConfirmText surcharge={surcharge} />
        </button>
      </DialogFoot>
    </Dialog>
  );
}

function ConfirmText({ surcharge }: { surcharge: number }) {
  const t = useTranslator();
  if (surcharge === 0) return t('termModifier.addToCart');
  // The text carries the direction, so the amount goes in without its sign: a surcharge of -0.5
  // picks the reduction text and passes 0.5.
  const key = surcharge > 0 ? 'termModifier.addToCartWithSurcharge' : 'termModifier.addToCartWithReduction';
  return <MoneyText amount={Math.abs(surcharge)} text={(amount) => t(key, { amount })} />;
}
