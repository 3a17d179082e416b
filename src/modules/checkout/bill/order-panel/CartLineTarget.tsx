import type { KeyboardEvent, ReactNode, Ref } from 'react';
import { useLongPress } from '../../../../ui/useLongPress';

interface CartLineTargetProps {
  ref?: Ref<HTMLDivElement>;
  testId: string;
  isActive: boolean;
  isLocked: boolean;
  onPick(): void;
  onEdit(): void;
  children: ReactNode;
}

/** Not a native button: a swipe cannot start on one. */
export function CartLineTarget({ ref, testId, isActive, isLocked, onPick, onEdit, children }: CartLineTargetProps) {
  const { handlers, consumeLongPress } = useLongPress(onEdit);

  // The key travels on to the window, where Enter gives the picked line its typed quantity.
  function handleKey(event: KeyboardEvent) {
    if (event.key === 'Enter' || event.key === ' ') onPick();
    else if (event.key === 'F2') onEdit();
    else return;
    event.preventDefault();
  }

  return (
    <div
      ref={ref}
      className="order-row order-line"
      data-testid={testId}
      role="button"
      tabIndex={0}
      aria-current={isActive || undefined}
      aria-disabled={isLocked || undefined}
      {...handlers}
      onKeyDown={handleKey}
      onClick={() => {
        if (!consumeLongPress()) onPick();
      }}
    >
      {children}
    </div>
  );
}
