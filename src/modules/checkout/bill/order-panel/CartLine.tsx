/*
 * Draws one cart line as a swipeable row around a target that can be picked or edited. It changes
 * nothing itself: a swipe to the left, a pick or an edit reports the line's id through the
 * callbacks, and the result comes back as new props. While the line is active, its element is also
 * passed to reveal.
 */
import { Fragment, memo, useEffect, useRef } from 'react';
import { formatSignedMoney } from '../../../../core/money/cents';
import { TrashIcon } from '../../../../ui/icons';
import { Money } from '../../../../ui/Money';
import { reveal } from '../../../../ui/reveal';
import { type CheckoutLine, lineGross, type PickedModifier } from '../../sale/lines/lines';
import { CartLineTarget } from './CartLineTarget';
import { SwipeRow } from './SwipeRow';

/**
 * The callbacks take an id, so one function can serve all lines and keep its identity, which the
 * memo on CartLine needs to skip unchanged rows.
 */
export interface LineActions {
  onPickLine(lineId: string): void;
  onRemoveLine(lineId: string): void;
  onEditLine(lineId: string): void;
}

interface CartLineProps extends LineActions {
  line: CheckoutLine;
  isActive: boolean;
  isLocked: boolean;
}

export const CartLine = memo(function CartLine({
  line,
  isActive,
  isLocked,
  onPickLine,
  onRemoveLine,
  onEditLine,
}: CartLineProps) {
  const { id, quantity, name, parts, modifiers, note } = line;
  const targetRef = useRef<HTMLDivElement>(null);

  // Also when the active line only grows: the cashier checks each tap against the bill.
  useEffect(() => {
    // The effect does not read quantity; it is a dependency so that going from 1 to 2 runs this
    // again.
    if (isActive) reveal(targetRef.current);
  }, [isActive, quantity]);

  return (
    <SwipeRow disabled={isLocked} onSwipeLeft={() => onRemoveLine(id)} leftReveal={<TrashIcon size={18} />}>
      <CartLineTarget
        ref={targetRef}
        testId={`kasse-line-${id}`}
        isActive={isActive}
        isLocked={isLocked}
        onPick={() => onPickLine(id)}
        onEdit={() => onEditLine(id)}
      >
        <span className="order-row-qty">{`${quantity}×`}</span>
        <span className="order-row-name">
          <bdi>{name}</bdi>
          {parts && (
            <small>
              <bdi>{parts.map((part) => part.name).join(', ')}</bdi>
            </small>
          )}
          {modifiers.length > 0 && (
            <small>
              <Modifiers modifiers={modifiers} />
            </small>
          )}
          {note && (
            <small className="order-row-note">
              <bdi>{note}</bdi>
            </small>
          )}
        </span>
        <Money amount={lineGross(line)} />
      </CartLineTarget>
    </SwipeRow>
  );
});

/**
 * Lists the modifiers with commas between them and leaves out a price of 0. The key joins both
 * ids, so the same option id in two groups still gives two keys. The inner bdi keeps a signed
 * amount in order beside a right-to-left name.
 */
function Modifiers({ modifiers }: { modifiers: PickedModifier[] }) {
  return (
    <bdi>
      {modifiers.map(({ groupId, optionId, name, price }, index) => (
        <Fragment key={`${groupId} ${optionId}`}>
          {index > 0 && ', '}
          {name}
          {price !== 0 && (
            <>
              {' '}
              <bdi className="money">({formatSignedMoney(price)})</bdi>
            </>
          )}
        </Fragment>
      ))}
    </bdi>
  );
}
