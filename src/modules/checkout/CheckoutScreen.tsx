import { useEffect, useMemo } from 'react';
import { getVenueId } from '../../core/device/device';
import { useTranslator } from '../../core/i18n/translator';
import { useModuleStore } from '../../core/navigation/moduleStore';
import { useSessionStore } from '../../core/session/sessionStore';
import { tableCashingDecision } from '../../service/cashing/cashingRule';
import { useManagerPinGate } from '../../service/manager-pin/useManagerPinGate';
import { useCounterOrderId, useKeptCounterOrders } from '../../service/order-state/counterOrder';
import { usePaymentsInDoubt } from '../../service/order-state/paymentsInDoubt';
import { OpenTableTabs } from './bill/open-tables/OpenTableTabs';
import { tabsOfKeptOrders, withTablesInDoubt } from './bill/open-tables/openTables';
import { useOpenTablesFeed } from './bill/open-tables/useOpenTablesFeed';
import { resetScreen, useSaleStore } from './sale/steps/saleStore';
import { goTo, pickTab, saleTable } from './sale/steps/tableActions';
import { Bill } from './screen/Bill';
import { CheckoutHead } from './screen/CheckoutHead';
import { CheckoutPayment } from './screen/CheckoutPayment';
import { LineDialogs } from './screen/LineDialogs';
import { MenuPane } from './screen/MenuPane';
import { OrderDialogs } from './screen/OrderDialogs';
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
  const venueId = useSessionStore((session) => session.venueId) ?? getVenueId();

  if (!venueId) {
    return (
      <div className="kasse-placeholder">
        <span aria-hidden="true">🧾</span>
        <p>{t('suite.kasse.noVenue')}</p>
      </div>
    );
  }
  return token ? <Checkout token={token} venueId={venueId} /> : null;
}

function Checkout({ token, venueId }: { token: string; venueId: string }) {
  const gate = useManagerPinGate();
  const feed = useOpenTablesFeed(token, venueId);
  const till = useTill({ token, venueId, withApproval: gate.run, refreshTables: feed.refresh });
  const [panelShown, setPanelShown] = usePanel(Boolean(gate.element));
  const table = useSaleStore((sale) => sale.currentTable);
  const dialog = useSaleStore((sale) => sale.dialog);
  const isPaymentOpen = useSaleStore((sale) => sale.isPaymentOpen);
  const callerStaffRole = useSessionStore((session) => session.role);
  const doubts = usePaymentsInDoubt();
  const counterOrderId = useCounterOrderId();
  const keptOrders = useKeptCounterOrders();

  const tabs = useMemo(() => {
    const counterTabs = tabsOfKeptOrders(keptOrders, till.t('suite.kasse.counter'), counterOrderId);
    return withTablesInDoubt([...counterTabs, ...feed.tables], Object.values(doubts));
  }, [keptOrders, counterOrderId, feed.tables, doubts, till.t]);
  const feedEntry = feed.tables.find(({ id }) => id === table?.id);
  const seat = { tableName: feedEntry?.name ?? table?.name ?? null, staffName: feedEntry?.staffName ?? null };
  const caller = { callerStaffId: till.staffId, callerStaffRole };
  const cashing = tableCashingDecision(feedEntry, feed.cashingMode, feed.teamMemberStaffIds, caller);

  useEffect(() => resetScreen, []);
  useHandoff();
  useFollowedOrders(till, feedEntry);
  useQuantityKeys();

  function onPickTab(tableId: string | null) {
    const tab = tabs.find(({ id }) => id === tableId);
    pickTab(tab ? saleTable(tab.id, tab.name, tab.orderId) : null);
  }

  return (
    <div className={panelShown ? 'kasse' : 'kasse panel-hidden'}>
      <section className="kasse-main">
        <CheckoutHead {...seat} />
        <MenuPane token={token} venueId={venueId} wide={!panelShown} />
        <footer className="kasse-foot">
          <ToolRow till={till} />
          <OpenTableTabs tables={tabs} activeTableId={table?.id ?? null} onPick={onPickTab} />
        </footer>
      </section>
      <Bill till={till} {...seat} cashing={cashing} panelShown={panelShown} onPanelShown={setPanelShown} />

      {isPaymentOpen && <CheckoutPayment till={till} />}
      {dialog && <LineDialogs dialog={dialog} />}
      {dialog && <OrderDialogs dialog={dialog} till={till} runOp={gate.runOp} feedEntry={feedEntry} />}
      {gate.element}
    </div>
  );
}

/** Opens the table that the tables module has left for the checkout. */
function useHandoff(): void {
  const isPending = useModuleStore((modules) => modules.handoff !== null);
  useEffect(() => {
    const handoff = isPending && useModuleStore.getState().takeHandoff();
    if (!handoff) return;
    goTo(handoff.tableId ? saleTable(handoff.tableId, handoff.tableName ?? '', handoff.openOrderId) : null);
  }, [isPending]);
}
