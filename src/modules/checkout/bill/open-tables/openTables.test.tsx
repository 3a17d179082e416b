/*
 * Follows open tables from the floor plan to the drawn tabs. The feed tests run the hook on a fake
 * clock with both server calls mocked, and override single readings to make one fail, come late or
 * differ. They compare references as well as content, because unchanged parts must stay the same
 * objects. The tab test passes a plan through openTablesOf straight into the component.
 */
import { act, fireEvent, renderHook, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { StaffMember } from '../../../../core/api/auth';
import { apiClient } from '../../../../core/api/client';
import type { FloorPlan, OpenOrderSummary } from '../../../../core/api/tables';
import { renderScreen } from '../../../../testing/renderScreen';
import { OpenTableTabs } from './OpenTableTabs';
import { openTablesOf } from './openTables';
import { OPEN_TABLES_POLL_MS, useOpenTablesFeed } from './useOpenTablesFeed';

const STAFF: StaffMember[] = [
  { id: 'lena', name: 'Lena', role: 'WAITER' },
  { id: 'omar', name: 'Omar', role: 'WAITER' },
];

/** Tables t1, t2 … with these orders; null is a free table. */
const planWith = (...orders: (Partial<OpenOrderSummary> | null)[]) =>
  ({
    tables: orders.map((order, index) => ({
      id: `t${index + 1}`,
      name: `T${index + 1}`,
      openOrder: order && { id: `o${index + 1}`, totalGross: 10, derivedStatus: 'NEW', ...order },
    })),
  }) as FloorPlan;

/**
 * Moves the clock inside act, so that promises settle and React renders before the next line;
 * pass(0) lets the first read arrive.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const after = <T,>(ms: number, value: T) => new Promise<T>((resolve) => setTimeout(resolve, ms, value));

describe('the feed', () => {
  const floorPlan = () => vi.mocked(apiClient.tables.floorPlan);
  const openFeed = (token: string | null = 'token') =>
    renderHook((props) => useOpenTablesFeed(props.token, 'venue'), { initialProps: { token } });

  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(apiClient.auth, 'listStaff').mockResolvedValue(STAFF);
    // Builds a new plan on each call, so an unchanged reference in the result comes from the
    // feed's comparison and not from the mock.
    vi.spyOn(apiClient.tables, 'floorPlan').mockImplementation(async () => planWith({ openedByStaffId: 'lena' }));
  });

  it('hands on only what changed, and keeps it through a failed read', async () => {
    const { result } = openFeed();
    await pass(0);
    const first = result.current;
    expect(first).toMatchObject({ tables: [{ id: 't1', orderId: 'o1' }], cashingMode: 'OPEN', teamMemberStaffIds: [] });

    floorPlan().mockRejectedValueOnce(new TypeError('Failed to fetch'));
    // Two more reads fall into this span. The first fails and the second brings the same content
    // as before, so the result must still be the very same object.
    await pass(2 * OPEN_TABLES_POLL_MS);
    expect(floorPlan()).toHaveBeenCalledTimes(3);
    expect(result.current).toBe(first);

    // A function, so that each reading gets its own array; a shared one would make the identity
    // check on teamMemberStaffIds pass by itself.
    const rules = () => ({ cashingRuleMode: 'WAITER_ONLY' as const, teamMemberStaffIds: ['omar'] });
    floorPlan().mockResolvedValueOnce({ ...planWith({ openedByStaffId: 'lena' }), ...rules() });
    await pass(OPEN_TABLES_POLL_MS);
    const second = result.current;
    expect(second).toMatchObject({ cashingMode: 'WAITER_ONLY', teamMemberStaffIds: ['omar'] });
    expect(second.tables).toBe(first.tables);

    floorPlan().mockResolvedValueOnce({ ...planWith({ openedByStaffId: 'lena', totalGross: 12 }), ...rules() });
    await pass(OPEN_TABLES_POLL_MS);
    expect(result.current.tables[0]?.totalGross).toBe(12);
    expect(result.current.teamMemberStaffIds).toBe(second.teamMemberStaffIds);
    expect(result.current.refresh).toBe(first.refresh);
  });

  it('shows late names with the next read', async () => {
    vi.mocked(apiClient.auth.listStaff).mockReturnValue(after(500, STAFF));
    const { result } = openFeed();
    // The names arrived at 500 ms, but storing them in a ref renders nothing. They show only when
    // the read at 8000 ms builds the tables again.
    await pass(OPEN_TABLES_POLL_MS - 1);
    expect(result.current.tables[0]?.staffName).toBeNull();
    await pass(1);
    expect(result.current.tables[0]?.staffName).toBe('Lena');
  });

  it.each(['a refresh', 'a new token'])('drops the read under way at %s and reads at once', async (cause) => {
    // This first read would bring 99 after 500 ms, while the one that replaces it brings 10 at
    // once. Waiting 1000 ms proves that the late 99 is ignored.
    floorPlan().mockReturnValueOnce(after(500, planWith({ totalGross: 99 })));
    const { result, rerender } = openFeed();
    if (cause === 'a refresh') result.current.refresh();
    else rerender({ token: 'other' });
    await pass(1000);
    expect(result.current.tables[0]?.totalGross).toBe(10);
    // The one timer left is the next poll; a second would mean that the dropped run still goes on.
    expect(vi.getTimerCount()).toBe(1);
  });

  it('reads nothing without a token, nor after the screen has closed', async () => {
    const { result, rerender, unmount } = openFeed(null);
    // Without a token no poll was started, so refresh has nothing to restart.
    result.current.refresh();
    expect(floorPlan()).not.toHaveBeenCalled();

    rerender({ token: 'token' });
    unmount();
    result.current.refresh();
    await pass(OPEN_TABLES_POLL_MS);
    // The single call is the read begun when the token came. Unmounting stopped the poll and
    // cleared the restart function, so the later refresh adds none.
    expect(floorPlan()).toHaveBeenCalledOnce();
  });
});

describe('the tabs', () => {
  it('list the counter and every table with an order, named after who serves or else who opened it', () => {
    // T1 is served by Omar though Lena opened it, T2 is free, T3 has only an opener, and T4 has
    // neither and so shows no name.
    const plan = planWith(
      { servingStaffId: 'omar', openedByStaffId: 'lena', derivedStatus: 'PARTIALLY_READY' },
      null,
      { openedByStaffId: 'lena', totalGross: 64.3 },
      { derivedStatus: 'SERVED' },
    );
    const onPick = vi.fn();
    renderScreen(<OpenTableTabs tables={openTablesOf(plan, STAFF).tables} activeTableId="t3" onPick={onPick} />);

    // Every kind of white space becomes a plain blank, since formatted amounts may contain
    // no-break spaces.
    expect(screen.getAllByRole('button').map((tab) => tab.textContent?.replace(/\s/g, ' '))).toEqual([
      'Theke Verkauf ohne Tisch',
      'T1 Omar · teilweise fertig 10,00 €',
      'T3 Lena · → Küche 64,30 €',
      'T4 serviert 10,00 €',
    ]);
    // getByRole throws on more than one match, so this also checks that T3 alone is pressed.
    fireEvent.click(screen.getByRole('button', { pressed: true }));
    fireEvent.click(screen.getByTestId('kasse-tab-counter'));
    expect(onPick.mock.calls).toEqual([['t3'], [null]]);
  });
});
