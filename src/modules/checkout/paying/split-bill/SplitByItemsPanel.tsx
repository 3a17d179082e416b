/*
 * Lists the items of the order as toggle buttons and charges for the chosen ones together. The
 * hook for the item split loads and holds the items, the selection and the method; the bill adds
 * the lock, the running charge and the status. When all items are paid, a banner replaces the
 * controls for charging.
 */
import { useTranslator } from '../../../../core/i18n/translator';
import { Money, MoneyText } from '../../../../ui/Money';
import { ChargeButton, MethodChoice, PaidBadge, PaidBanner } from './SplitControls';
import { areAllPaid, isItemPaid, priceOfItems } from './splitItems';
import { useItemSplit } from './useItemSplit';
import type { SplitBill } from './useSplitBill';

export function SplitByItemsPanel({ bill }: { bill: SplitBill }) {
  const t = useTranslator();
  // The selection is compared with the list by identity, so it has to hold the very objects found
  // in items. Copies would be charged for but not shown as pressed.
  const { items, unpaid, selected, method, setMethod, toggle, pay } = useItemSplit(bill);
  // Items are absent until they have been loaded. An empty list is something else and goes on to
  // the normal view.
  if (!items) return <p className="split-scroll hint">…</p>;

  // Charging needs a selection and a known status, and the tooltip explains only the missing
  // selection. The lock freezes the items and the method but not the charge button, so a charge
  // without an answer can be repeated with the same items.
  const hasSelection = selected.length > 0;
  return (
    <>
      <div className="split-scroll">
        <p className="hint">{t('termPayment.splitItemsHint')}</p>
        <ul className="split-items">
          {items.map((item) => (
            <li key={item.id}>
              <button
                type="button"
                aria-pressed={selected.includes(item)}
                disabled={bill.isLocked || isItemPaid(item)}
                onClick={() => toggle(item.id)}
              >
                <span className="split-item-name">
                  {item.quantity > 1 && `${item.quantity}× `}
                  <bdi>{item.name}</bdi>
                </span>
                {isItemPaid(item) && <PaidBadge />}
                <Money amount={item.totalPrice} />
              </button>
            </li>
          ))}
        </ul>
        {areAllPaid(items) && <PaidBanner text={t('termPayment.splitItemsAllPaid')} />}
      </div>
      {!areAllPaid(items) && (
        <>
          <div className="split-till">
            <MethodChoice method={method} disabled={bill.isLocked} onChoose={setMethod} />
            <p className="split-sums">
              <MoneyText
                amount={priceOfItems(selected)}
                text={(amount) => t('termPayment.splitItemsSelectedSum', { amount })}
              />
              <MoneyText
                amount={priceOfItems(unpaid)}
                text={(amount) => t('termPayment.splitItemsRemaining', { amount })}
              />
            </p>
          </div>
          <div className="split-charge">
            <ChargeButton
              amount={priceOfItems(selected)}
              busy={bill.busy}
              disabled={!hasSelection || !bill.status}
              title={hasSelection ? undefined : t('termPayment.splitItemsNoneSelected')}
              onClick={pay}
            />
          </div>
        </>
      )}
    </>
  );
}
