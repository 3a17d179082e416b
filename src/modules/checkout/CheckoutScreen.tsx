/*
 * Lets a sale begin only with a venue and an access token, then joins the sale store's place, the
 * polled open tables, the order book and the till into one screen. Picking a tab only changes the
 * place; the table name, the active tab and the cashing decision are derived anew when the store
 * renders the screen again. The manager PIN gate and the feed are set up before the till, which
 * takes the gate's approval function and the feed's refresh.
 */
import { useEffect, useLayoutEffect, useMemo } from 'react';
import { getVenueId } from '../../core/device/device';
import { useTranslator } from '../../core/i18n/translator';
import { useModuleStore } from '../../core/navigation/moduleStore';
import { useSessionStore } from '../../core/session/sessionStore';
import { tableCashingDecision } from '../../service/cashing/cashingRule';
import { useManagerPinGate } from '../../service/manager-pin/useManagerPinGate';
import { useOrderBook } from '../../service/order-state/orderBook';
import { OpenTableTabs } from './bill/open-tables/OpenTableTabs';
import { ownTabsIn, withTablesInDoubt } from './bill/open-tables/openTables';
import { useOpenTablesFeed } from './bill/open-tables/useOpenTablesFeed';
import { goTo, pickTab, tablePlace } from './sale/steps/changePlace';
import { COUNTER, leaveScreen, openScreen, tabIdOf, useSaleStore } from './sale/steps/saleStore';
import { Bill } from './screen/Bill';
import { CheckoutDialogs } from './screen/CheckoutDialogs';
import { CheckoutHead } from './screen/CheckoutHead';
import { CheckoutPayment } from './screen/CheckoutPayment';
import { MenuPane } from './screen/MenuPane';
import { ToolRow } from './screen/ToolRow';
import { useFollowedOrders } from './screen/useFollowedOrders';
import { usePanel } from './screen/usePanel';
import { useQuantityKeys } from './screen/useQuantityKeys';
import { useTill } from './screen/useTill';
import './CheckoutScreen.css';

/** The module `kasse`: sells at the counter and at tables. */
export function CheckoutScreen() {
  const t = useTranslator();
  const token = useSessionStore((session) => session.accessToken);
  // The session's venue goes first; the device's is asked for only when the session has none.
  const venueId = useSessionStore((session) => session.venueId) ?? getVenueId();

  if (!venueId) {
    return (
      <div className="kasse-placeholder">
        <span aria-hidden="true">🧾</span>
        <p>{t('suite.kasse.noVenue')}</p>
      </div>
    );
  }
  // Checkout mounts only with both values present, so its hooks need not handle a missing token or
  // venue.
  return token ? <Checkout token={token} venueId={venueId} /> : null;
}

function Checkout({ token, venueId }: { token: string; venueId: string }) {
  const gate = useManagerPinGate();
  const feed = useOpenTablesFeed(token, venueId);
  const till = useTill({ token, venueId, withApproval: gate.run, refreshTables: feed.refresh });
  const [panelShown, setPanelShown] = usePanel(Boolean(gate.element));
  const place = useSaleStore((sale) => sale.place);
  const dialog = useSaleStore((sale) => sale.dialog);
  const isPaymentOpen = useSaleStore((sale) => sale.isPaymentOpen);
  const callerStaffRole = useSessionStore((session) => session.role);
  const book = useOrderBook();

  const ownTabs = useMemo(() => ownTabsIn(book, till.t('suite.kasse.counter')), [book, till.t]);
  // Own tabs come first, then the feed's tables, then tables with a payment in doubt that are in
  // neither list. The entries of the first two are passed on as the same objects, which onPickTab
  // relies on.
  const tabs = useMemo(() => withTablesInDoubt([...ownTabs, ...feed.tables], book), [ownTabs, feed.tables, book]);
  const feedEntry = place.kind === 'table' ? feed.tables.find(({ id }) => id === place.id) : undefined;
  // The feed's name wins. The one kept in the place serves until the first reading arrives, and
  // again once the table has dropped out of the feed.
  const tableName = place.kind === 'table' ? (feedEntry?.name ?? place.name) : null;
  const seat = { tableName, staffName: feedEntry?.staffName ?? null };
  const caller = { callerStaffId: till.staffId, callerStaffRole };
  const cashing = tableCashingDecision(feedEntry, feed.cashingMode, feed.teamMemberStaffIds, caller);

  // Layout effects run before passive ones of the same commit, so openScreen is done by the time
  // useHandoff moves to a table.
  useLayoutEffect(() => {
    openScreen();
    return leaveScreen;
  }, []);
  useHandoff();
  useFollowedOrders(till, feedEntry);
  useQuantityKeys();

  function onPickTab(tableId: string | null) {
    const tab = tabs.find(({ id }) => id === tableId);
    // The counter's null matches no tab and ends here, as does an id that is not in the list.
    if (!tab) pickTab(COUNTER);
    else
      pickTab(ownTabs.includes(tab) ? { kind: 'ownTab', orderId: tab.id } : tablePlace(tab.id, tab.name, tab.orderId));
  }

  return (
    <div className={panelShown ? 'kasse' : 'kasse panel-hidden'}>
      <section className="kasse-main">
        <CheckoutHead {...seat} />
        <MenuPane token={token} venueId={venueId} wide={!panelShown} />
        <footer className="kasse-foot">
          <ToolRow till={till} />
          <OpenTableTabs tables={tabs} activeTableId={tabIdOf(place)} onPick={onPickTab} />
        </footer>
      </section>
      <Bill till={till} {...seat} cashing={cashing} panelShown={panelShown} onPanelShown={setPanelShown} />

      {isPaymentOpen && <CheckoutPayment till={till} />}
      {dialog && <CheckoutDialogs dialog={dialog} till={till} runOp={gate.runOp} feedEntry={feedEntry} />}
      {gate.element}
    </div>
  );
}

/** Opens the table that the tables module has left for the checkout. */
function useHandoff(): void {
  const isPending = useModuleStore((modules) => modules.handoff !== null);
  // Runs on mount as well, so it finds a handoff left before the checkout opened and also one that
  // arrives while it is open. It is taken here and not during rendering, which React may repeat.
  useEffect(() => {
    const handoff = isPending && useModuleStore.getState().takeHandoff();
    if (!handoff) return;
    // No table id means the counter. A missing name becomes an empty text, which the feed's name
    // replaces once the feed has that table.
    goTo(handoff.tableId ? tablePlace(handoff.tableId, handoff.tableName ?? '', handoff.openOrderId) : COUNTER);
  }, [isPending]);
}
