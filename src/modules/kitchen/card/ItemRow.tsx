/*
 * Draws one dish of a ticket: its details under a button that covers them and advances the dish, a
 * button to cancel it, and one button for each state to set directly. The row keeps no state of
 * its own; taps go to the handlers, and the new status comes back with `item`. Texts and details
 * are memoized apart from `busy`, which changes far more often than the dish.
 */
import './ItemRow.css';
import { memo, useMemo } from 'react';
import type { KitchenItem } from '../../../core/api/kitchen';
import type { ItemStatus } from '../../../core/api/orders';
import { type Translator, useTranslator } from '../../../core/i18n/translator';
import { modifierNamesOf, splitFractionName } from '../tickets/itemTexts';
import { itemDisplayStateOf } from '../tickets/states';

export interface ItemHandlers {
  onBumpItem: (item: KitchenItem) => void;
  onSetStatus: (item: KitchenItem, status: ItemStatus) => void;
  onRequestCancel: (item: KitchenItem) => void;
}

interface ItemRowProps extends ItemHandlers {
  item: KitchenItem;
  busy: boolean;
}

/**
 * Takes the dish and the translator and nothing else, so the result can be kept for as long as
 * these two stay the same.
 */
const textsOf = ({ name, status }: KitchenItem, t: Translator) => ({
  advance: t('kitchen.itemAction', { name }),
  cancel: t('kitchen.cancelItemFor', { name }),
  cancelHint: t('kitchen.cancelItem'),
  states: t('kitchen.itemStates', { name }),
  started: t('kitchen.statusStarted'),
  ready: t('kitchen.statusReady'),
  served: t('kitchen.statusServed'),
  state: t(`kitchen.state.${itemDisplayStateOf(status)}`),
});

/**
 * `memo` compares props by identity: a handler made anew on each render of the parent would redraw
 * every row.
 */
export const ItemRow = memo(function ItemRow({ item, busy, onBumpItem, onSetStatus, onRequestCancel }: ItemRowProps) {
  const t = useTranslator();
  // Every row of the board is drawn twice for each tap: disabled, and enabled again.
  const texts = useMemo(() => textsOf(item, t), [item, t]);
  const { status } = item;
  // A dish not yet fired can be cancelled but not advanced: its covering button is disabled, and a
  // note takes the place of the state buttons.
  const isHeld = status === 'PENDING';

  // The button of the current state is pressed and disabled. Without `isPressed`, as for SERVED,
  // there is no `aria-pressed`, and `busy` alone disables it.
  const stateButton = (target: ItemStatus, label: string, isPressed?: boolean) => (
    <button
      type="button"
      aria-pressed={isPressed}
      disabled={busy || isPressed}
      onClick={() => onSetStatus(item, target)}
    >
      {label}
    </button>
  );

  return (
    <li className="ticket-item" data-status={status}>
      <div className="item-tap">
        <ItemDetails item={item} />
        <button
          type="button"
          className="cover-btn"
          aria-label={texts.advance}
          disabled={busy || isHeld}
          onClick={() => onBumpItem(item)}
        />
      </div>
      <button
        type="button"
        className="item-void"
        aria-label={texts.cancel}
        title={texts.cancelHint}
        disabled={busy}
        onClick={() => onRequestCancel(item)}
      >
        ✕
      </button>
      {isHeld ? (
        <p className="item-held">{t('kitchen.notFiredYet')}</p>
      ) : (
        <div className="item-states" role="group" aria-label={texts.states}>
          {stateButton('PREPARING', texts.started, status === 'PREPARING')}
          {stateButton('READY', texts.ready, status === 'READY')}
          {stateButton('SERVED', texts.served)}
          <span>{texts.state}</span>
        </div>
      )}
    </li>
  );
});

/**
 * The index is the key because two texts may be the same. `bdi` keeps a text in another writing
 * direction from reordering its surroundings.
 */
const linesOf = (texts: string[], className: string) =>
  texts.map((text, index) => (
    <span key={index} className={className}>
      <bdi>{text}</bdi>
    </span>
  ));

/**
 * Has no `busy` prop, so disabling and enabling the row leaves it alone. A quantity that is not a
 * finite number shows as "?×".
 */
const ItemDetails = memo(function ItemDetails({ item }: { item: KitchenItem }) {
  const t = useTranslator();
  // With parts, "½ Funghi / ½ Salami" becomes the heading for halves and a line for each half;
  // otherwise the name stands as it is.
  const parts = splitFractionName(item.name);

  return (
    <>
      <i className="status-dot" />
      <b dir="ltr">{`${Number.isFinite(item.quantity) ? item.quantity : '?'}×`}</b>{' '}
      <span>
        <bdi className="item-name">{parts ? t('kitchen.halfHalf') : item.name}</bdi>{' '}
        {parts && linesOf(parts, 'item-line item-part')}
        {item.printStation && <bdi className="item-station">{item.printStation}</bdi>}
        {linesOf(modifierNamesOf(item), 'item-line')}
        {item.note && (
          <span className="item-line item-note">
            ! <bdi>{item.note}</bdi>
          </span>
        )}
      </span>
    </>
  );
});
