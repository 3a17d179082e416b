import { useTranslator } from '../../core/i18n/translator';
import { Dialog } from '../../ui/Dialog';
import './ActionMenu.css';

export type ActionId =
  | 'fireToKitchen'
  | 'transferStaff'
  | 'moveTable'
  | 'mergeTables'
  | 'splitTable'
  | 'guestCount'
  | 'lineNote'
  | 'removeLine'
  | 'discount'
  | 'clearDiscount'
  | 'cancelOrder'
  | 'openInKasse'
  | 'assignReservation'
  | 'tableNote';

export interface ActionEntry<Id extends ActionId = ActionId> {
  id: Id;
  /** What is missing; absent when the action can be used. */
  disabledReason?: 'needsTable' | 'needsItems' | 'needsOrder' | 'needsLine' | 'needsDiscount';
}

interface ActionMenuProps<Id extends ActionId> {
  actions: readonly ActionEntry<Id>[];
  /** The menu stays open: closing it is up to the caller. */
  onPick: (id: Id) => void;
  onClose: () => void;
}

export function ActionMenu<Id extends ActionId>({ actions, onPick, onClose }: ActionMenuProps<Id>) {
  const t = useTranslator();
  const title = t('suite.kasse.tableActions');
  const labelOf = (id: ActionId) => t(`suite.kasse.action.${id}`);
  // Every usable button offers to take the focus; the dialog gives it to the first.
  return (
    <Dialog
      label={title}
      backdropClassName="kasse-menu-backdrop"
      className="dialog action-menu"
      testId="kasse-table-actions-menu"
      onClose={onClose}
    >
      <h2>{title}</h2>
      <div className="action-menu-entries" role="menu" aria-label={title}>
        {actions.map(({ id, disabledReason }) => (
          <button
            key={id}
            type="button"
            role="menuitem"
            className={id === 'cancelOrder' ? 'action-menu-danger' : undefined}
            data-testid={`kasse-action-${id}`}
            data-autofocus={disabledReason ? undefined : true}
            disabled={Boolean(disabledReason)}
            onClick={() => onPick(id)}
          >
            {labelOf(id)}{' '}
            {disabledReason && <small className="hint">{t(`suite.kasse.actionHint.${disabledReason}`)}</small>}
          </button>
        ))}
      </div>
      <button type="button" className="btn" data-autofocus onClick={onClose}>
        {t('suite.kasse.cancel')}
      </button>
    </Dialog>
  );
}
