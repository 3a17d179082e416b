/*
 * Draws one booked item with its quantity, name, note and total. It cancels nothing itself: the
 * button hands the whole item to onCancel.
 */
import { memo } from 'react';
import type { OrderItem } from '../../../../core/api/orders';
import { useTranslator } from '../../../../core/i18n/translator';
import { Money } from '../../../../ui/Money';

interface BookedItemProps {
  item: OrderItem;
  onCancel(item: OrderItem): void;
}

/**
 * The memo skips a row only while item and onCancel keep their references, so a caller that passes
 * a new function on each render loses the benefit.
 */
export const BookedItem = memo(function BookedItem({ item, onCancel }: BookedItemProps) {
  const cancelLabel = useTranslator()('suite.kasse.cancelItem');
  return (
    <div className="order-row order-booked" data-testid={`kasse-booked-${item.id}`}>
      <span className="order-row-qty">{`${item.quantity}×`}</span>
      <span className="order-row-name">
        <bdi>{item.name}</bdi>
        {item.note && (
          <small className="order-row-note">
            <bdi>{item.note}</bdi>
          </small>
        )}
      </span>
      <Money amount={item.totalPrice} />
      <button
        type="button"
        className="icon-btn"
        title={cancelLabel}
        aria-label={cancelLabel}
        onClick={() => onCancel(item)}
      >
        ✕
      </button>
    </div>
  );
});
