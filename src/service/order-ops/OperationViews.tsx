/*
 * Holds the forms for splitting, merging, moving and cancelling an order. Each view keeps its own
 * choice, works out whether it can be submitted and passes the result to the shared ops object,
 * which runs the operation and carries the busy flag, the error and the loaded targets. Frame
 * gives them the same back, close and submit buttons. Ticks are local state and vanish when a view
 * is left, whereas the cancellation reason belongs to the parent.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { DialogFoot } from '../../ui/Dialog';
import { ItemList, OrderList } from './ChoiceLists';
import { type OrderOpsItem, splitsOf, stillOpen, toggled } from './orderOps';
import type { OrderOps } from './useOrderOps';

interface ViewProps {
  ops: OrderOps;
  onBack: () => void;
  onClose: () => void;
}

interface ItemViewProps extends ViewProps {
  openItems: readonly OrderOpsItem[];
}

export function SplitView({ openItems, ...view }: ItemViewProps) {
  const t = useTranslator();
  const { ops } = view;
  const [itemIds, setItemIds] = useState<string[]>([]);
  const [tableId, setTableId] = useState('');

  function submit() {
    // Without a result, one side of the split would be empty, and the user is told so instead of
    // anything being sent.
    const splits = splitsOf(openItems, itemIds, tableId);
    if (splits) void ops.split(splits);
    else ops.setError(t('termOps.splitNeedsBothSides'));
  }

  // The first test counts all ticks, the second just those still open. With one of three items
  // ticked and then cancelled elsewhere, this gives 1 > 0 and 0 < 2: the button stays active and a
  // press explains the problem. Ticking both remaining items gives 2 < 2, which disables it.
  const canSubmit = itemIds.length > 0 && stillOpen(itemIds, openItems).length < openItems.length;
  return (
    <Frame {...view} submitLabel={t('termOps.splitSubmit')} canSubmit={canSubmit} onSubmit={submit}>
      <ItemList
        hint={t('termOps.splitHint')}
        items={openItems}
        chosenIds={itemIds}
        disabled={ops.busy}
        onChoose={(id) => setItemIds(toggled(itemIds, id))}
      />
      <label className="field">
        <span>{t('termOps.splitTargetTable')}</span>
        <select
          value={tableId}
          disabled={ops.busy || !ops.targets}
          onChange={(event) => setTableId(event.target.value)}
        >
          <option value="">{t('termOps.splitKeepTable')}</option>
          {ops.targets?.freeTables.map((table) => (
            <option key={table.tableId} value={table.tableId}>
              {t('termShell.tableName', { name: table.name })}
            </option>
          ))}
        </select>
      </label>
    </Frame>
  );
}

export function MergeView(view: ViewProps) {
  const t = useTranslator();
  const { ops } = view;
  // Ids are kept in the order they were ticked and are sent that way.
  const [orderIds, setOrderIds] = useState<string[]>([]);

  return (
    <Frame
      {...view}
      submitLabel={t('termOps.mergeSubmit')}
      canSubmit={orderIds.length > 0}
      onSubmit={() => ops.merge(orderIds)}
    >
      <OrderList
        hint={t('termOps.mergeHint')}
        control="checkbox"
        orders={ops.targets?.otherOrders}
        emptyText={t('termOps.mergeNoOrders')}
        chosenIds={orderIds}
        disabled={ops.busy}
        onChoose={(id) => setOrderIds(toggled(orderIds, id))}
      />
    </Frame>
  );
}

export function MoveView({ openItems, ...view }: ItemViewProps) {
  const t = useTranslator();
  const { ops } = view;
  const [tickedIds, setTickedIds] = useState<string[]>([]);
  // The empty string means no target yet. It matches no row of the radio list and keeps the submit
  // button disabled.
  const [targetId, setTargetId] = useState('');
  // Worked out on each render, so an item cancelled elsewhere drops out of the display, the submit
  // check and the request together. The next tick builds on this filtered list and so removes the
  // stale id from the state too.
  const itemIds = stillOpen(tickedIds, openItems);

  return (
    <Frame
      {...view}
      submitLabel={t('termOps.moveSubmit')}
      canSubmit={itemIds.length > 0 && targetId !== ''}
      onSubmit={() => ops.move(itemIds, targetId)}
    >
      <ItemList
        hint={t('termOps.moveHintItems')}
        items={openItems}
        chosenIds={itemIds}
        disabled={ops.busy}
        onChoose={(id) => setTickedIds(toggled(itemIds, id))}
      />
      <OrderList
        hint={t('termOps.moveHintTarget')}
        control="radio"
        orders={ops.targets?.otherOrders}
        emptyText={t('termOps.moveNoTarget')}
        chosenIds={[targetId]}
        disabled={ops.busy}
        onChoose={setTargetId}
      />
    </Frame>
  );
}

/**
 * The text comes from outside so that it survives going back to the menu and opening this view
 * again.
 */
interface CancelViewProps extends ViewProps {
  reason: string;
  onReasonChange: (text: string) => void;
}

export function CancelView({ reason: text, onReasonChange, ...view }: CancelViewProps) {
  const t = useTranslator();
  const { ops } = view;
  const field = useRef<HTMLTextAreaElement>(null);
  // The empty dependency list moves the focus once, on opening, and not on each keystroke.
  useEffect(() => field.current?.focus(), []);

  // The trimmed text is what gets checked and sent. The field keeps the raw text, since trimming
  // it while typing would swallow the space between two words.
  const reason = text.trim();
  const submit = () => (reason ? ops.cancel(reason) : ops.setError(t('termShell.reasonRequired')));
  return (
    <Frame {...view} submitLabel={t('termOps.cancelSubmit')} isDestructive canSubmit={reason !== ''} onSubmit={submit}>
      <p className="alert alert-warning">{t('termOps.cancelHint')}</p>
      <label className="field">
        <span>{t('termShell.reasonLabel')}</span>
        <textarea
          ref={field}
          rows={3}
          placeholder={t('termShell.reasonPlaceholder')}
          value={text}
          disabled={ops.busy}
          onChange={(event) => onReasonChange(event.target.value)}
        />
      </label>
    </Frame>
  );
}

interface FrameProps extends ViewProps {
  submitLabel: string;
  isDestructive?: boolean;
  canSubmit: boolean;
  onSubmit: () => void;
  children: ReactNode;
}

/**
 * While an operation runs, back, close and submit are all disabled. The view's own inputs are not
 * covered by this and have to be disabled by the view.
 */
function Frame({
  ops: { busy },
  onBack,
  onClose,
  submitLabel,
  isDestructive,
  canSubmit,
  onSubmit,
  children,
}: FrameProps) {
  const t = useTranslator();
  return (
    <>
      <div className="dialog-body">
        <button type="button" className="back-btn order-ops-back" disabled={busy} onClick={onBack}>
          {t('termOps.back')}
        </button>
        {children}
      </div>
      <DialogFoot cancel={{ label: t('termOps.close'), onClick: onClose, disabled: busy }}>
        <button
          type="button"
          className={isDestructive ? 'btn btn-danger order-ops-destroy' : 'btn btn-primary'}
          disabled={busy || !canSubmit}
          onClick={onSubmit}
        >
          {busy ? t('termShell.booking') : submitLabel}
        </button>
      </DialogFoot>
    </>
  );
}
