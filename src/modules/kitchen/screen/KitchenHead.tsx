/*
 * Draws the strip above the board with its figures, notices and tools. The figures come from the
 * board state in the props, whereas the all-day switch reads and changes the display settings
 * directly. Refreshing and opening the settings are left to the parent.
 */
import './KitchenHead.css';
import { useTranslator } from '../../../core/i18n/translator';
import { sum } from '../../../core/money/cents';
import { spokenName } from '../../../ui/spokenName';
import type { ShownState } from '../board/boardStore';
import { useKitchenDisplaySettings } from '../settings/displaySettings';
import { averageWaitMinutes } from '../tickets/age';

interface KitchenHeadProps {
  state: ShownState;
  /**
   * Called without the click event, whereas onOpenSettings is itself the click handler.
   */
  onRefresh: () => void;
  onOpenSettings: () => void;
}

export function KitchenHead({ state, onRefresh, onOpenSettings }: KitchenHeadProps) {
  const t = useTranslator();
  // Taken without a selector, so any change of the display settings redraws the head.
  const { showAllDay, toggleAllDay } = useKitchenDisplaySettings();
  // The figures count the visible tickets. The full list in state.tickets only decides whether the
  // open count appears, so a loaded board without tickets shows zero and one not yet loaded shows
  // nothing.
  const { visibleTickets: tickets, connected, now, autoFire, queuedCount } = state;
  // Adds up list entries: tickets with 3 and 2 items give 5.
  const itemCount = sum(tickets.map(({ items }) => items.length));

  return (
    <header className="kds-head">
      <p className="kds-summary">
        {state.tickets && <b>{t('kitchen.openCount', { count: tickets.length })}</b>}{' '}
        {itemCount > 0 && <span>{t('kitchen.itemCount', { count: itemCount })}</span>}{' '}
        {tickets.length > 0 && <span>{t('kitchen.avgWait', { min: averageWaitMinutes(tickets, now) })}</span>}{' '}
        {autoFire && <span title={t('kitchen.autoFireHint')}>⚡ {t('kitchen.autoFireActive')}</span>}
      </p>
      <p className="kds-notices" role="status">
        {!connected && <span>{t('kitchen.offlineHint')}</span>}{' '}
        {queuedCount > 0 && <b>{t('kitchen.pendingActions', { count: queuedCount })}</b>}
      </p>
      <div className="kds-tools">
        <button type="button" onClick={() => onRefresh()}>
          <span aria-hidden="true">⟳</span> {t('kitchen.refresh')}
        </button>
        <button type="button" aria-pressed={showAllDay} onClick={toggleAllDay}>
          <span aria-hidden="true">∑</span> {t('kitchen.allDayTitle')}
        </button>
        <button
          type="button"
          aria-label={spokenName(t('kitchen.displayTitle'), t('kitchen.displayOpen'))}
          onClick={onOpenSettings}
        >
          <span aria-hidden="true">⚙</span> {t('kitchen.displayOpen')}
        </button>
      </div>
    </header>
  );
}
