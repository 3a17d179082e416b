import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { LocaleProvider } from '../../../core/i18n/LocaleProvider';
import { useModuleStore } from '../../../core/navigation/moduleStore';
import { useSessionStore } from '../../../core/session/sessionStore';
import { openedAtCounter, startNextSale } from '../../../service/order-state/orderBook';
import { stubFetch } from '../../../testing/stubFetch';
import { useLineStore } from '../sale/lines/lineStore';
import { MENU_RETRY_MS } from './useMenu';
import { useTill } from './useTill';

const soup = { id: 'soup', name: 'Suppe', price: 6.9, taxRate: 0.19, taxClass: 'REDUCED_TAKEAWAY' } as const;

const store = useLineStore.getState;
const settings = { settings: { defaultConsumptionType: 'IN_HOUSE' } };
/** Undefined finds no server. */
let answer: unknown;

beforeEach(() => {
  vi.useFakeTimers();
  useLineStore.setState(useLineStore.getInitialState());
  answer = settings;
  stubFetch(() => {
    if (answer === undefined) throw new TypeError('Failed to fetch');
    return Response.json(answer);
  });
});

const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms));

/** Answers how to close it again. */
async function openCheckout() {
  const screen = { token: 'token', venueId: 'v', withApproval: vi.fn(), refreshTables: vi.fn() };
  const { unmount } = renderHook(() => useTill(screen), { wrapper: LocaleProvider });
  await pass();
  return unmount;
}

it.each([undefined, null])(
  'reads the settings again after the answer %s, and taxes what was rung up',
  async (failure) => {
    answer = failure;
    await openCheckout();
    store().addItem(soup);
    expect(store().lines).toMatchObject([{ taxRate: 0.07 }]);
    answer = settings;
    await pass(MENU_RETRY_MS);
    expect(store()).toMatchObject({ consumptionType: 'IN_HOUSE', lines: [{ taxRate: 0.19 }] });
  },
);

it('keeps the type that was chosen by hand for as long as there is something on the bill', async () => {
  answer = undefined;
  let close = await openCheckout();
  store().setConsumptionType('TAKEAWAY');
  answer = settings;
  await pass(MENU_RETRY_MS);
  expect(store().consumptionType).toBe('TAKEAWAY');

  store().addItem(soup);
  close();
  close = await openCheckout();
  expect(store()).toMatchObject({ consumptionType: 'TAKEAWAY', lines: [{ taxRate: 0.07 }] });

  store().reset();
  openedAtCounter('paid in part');
  close();
  close = await openCheckout();
  expect(store().consumptionType).toBe('TAKEAWAY');

  close();
  useModuleStore.setState({ handoff: { tableId: 'another' } });
  close = await openCheckout();
  expect(store().consumptionType).toBe('IN_HOUSE');

  useModuleStore.setState({ handoff: null });
  store().setConsumptionType('TAKEAWAY');
  startNextSale();
  close();
  answer = undefined;
  await openCheckout();
  expect(store().consumptionType).toBe('IN_HOUSE');
});

it('takes no venue’s type along to the next venue', async () => {
  useSessionStore.setState({ venueId: 'v' });
  await openCheckout();
  expect(store().consumptionType).toBe('IN_HOUSE');
  useSessionStore.getState().logoutDevice();
  expect(store().consumptionType).toBe('TAKEAWAY');
});
