/*
 * Tests the order dialog from the click to the HTTP request, with fetch replaced and the loading
 * of orders and tables stubbed. One table of operations drives the tests that hold for all four:
 * what is sent, what is reported and what a payment in doubt blocks. Others cover items cancelled
 * elsewhere, failed loading and locking. The last group follows the mark for dishes the kitchen
 * has not received, and checks which order carries it after each operation.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { apiClient } from '../../core/api/client';
import { ApiError } from '../../core/api/errors';
import { renderScreen } from '../../testing/renderScreen';
import { createManagerApproval } from '../manager-pin/approval';
import { paymentUnanswered, sendingFailed, useOrderBook } from '../order-state/orderBook';
import { OrderOpsDialog } from './OrderOpsDialog';
import type { OrderOpsItem, OrderOpsView } from './orderOps';

/**
 * Soup, fish and cake count as open. The cancelled wine and the comped grappa are there to be left
 * out of the lists and of the requests.
 */
const ITEMS: OrderOpsItem[] = [
  { id: 'soup', name: 'Suppe', quantity: 2, totalPrice: 11, status: 'SERVED' },
  { id: 'wine', name: 'Wein', quantity: 1, totalPrice: 0, status: 'CANCELLED' },
  { id: 'fish', name: 'Fisch', quantity: 1, totalPrice: 21.9, status: 'PENDING' },
  { id: 'shot', name: 'Grappa', quantity: 1, totalPrice: 0, status: 'COMPED' },
  { id: 'cake', name: 'Kuchen', quantity: 3, totalPrice: 12, status: 'READY' },
];

/**
 * The item stays in the list and just changes its status, which is how a cancellation made
 * elsewhere reaches the dialog here.
 */
const without = (itemId: string) =>
  ITEMS.map((item): OrderOpsItem => (item.id === itemId ? { ...item, status: 'CANCELLED' } : item));

/** The server's answer to an operation. */
const server = vi.fn<typeof fetch>();

/**
 * Reduces each request to its path and parsed body, so the host does not matter to the
 * comparisons.
 */
const sent = () =>
  server.mock.calls.map(([url, request]) => [new URL(String(url)).pathname, JSON.parse(String(request?.body))]);

beforeEach(() => {
  // The true replaces the whole store instead of merging, so no doubtful payment or unsent mark is
  // left over from the test before.
  useOrderBook.setState({}, true);
  vi.stubGlobal('fetch', server.mockReset());
  // Covers the special cases of the list: the dialog's own order must not appear, o2 has a
  // cancelled item that is not counted, o3 stands at a table the status list does not know, and o4
  // has no table.
  vi.spyOn(apiClient.orders, 'active').mockResolvedValue([
    { id: 'this', orderNumber: 1, tableId: 't1', totalGross: 44.9, items: [] },
    { id: 'o2', orderNumber: 1002, tableId: 't2', totalGross: 8.5, items: [{}, { status: 'CANCELLED' }, {}] },
    { id: 'o3', orderNumber: 'A3', tableId: 'gone', totalGross: 3, items: [{}] },
    { id: 'o4', orderNumber: 4, totalGross: 0, items: [] },
  ]);
  // Of these three tables just t6 is free, so it alone may be offered as the target of a split.
  vi.spyOn(apiClient.tables, 'status').mockResolvedValue([
    { tableId: 't2', name: '2', status: 'occupied' },
    { tableId: 't5', name: '5', status: 'reserved' },
    { tableId: 't6', name: '6', status: 'free' },
  ]);
});

/**
 * The stubbed PIN request always answers undefined, so an operation refused for want of a manager
 * would end without a second attempt. showItems redraws the same dialog with other items, as a
 * change from outside would.
 */
async function openDialog(initialView?: OrderOpsView) {
  const told = { done: vi.fn(), busy: vi.fn(), close: vi.fn() };
  const dialog = (items: OrderOpsItem[]) => (
    <OrderOpsDialog
      token="token"
      venueId="venue"
      orderId="this"
      orderNumber="Terrasse"
      items={items}
      initialView={initialView}
      runOp={createManagerApproval(async () => undefined).runOp}
      onSplitDone={(count) => told.done('split', count)}
      onMergeDone={(count) => told.done('merge', count)}
      onMoveDone={(count) => told.done('move', count)}
      onCancelDone={() => told.done('cancel')}
      onBusyChange={told.busy}
      onClose={told.close}
    />
  );
  // The asynchronous act lets the stubbed loading of orders and tables finish before a test goes
  // on.
  const { rerender, unmount } = await act(async () => renderScreen(dialog(ITEMS)));
  return { ...told, unmount, showItems: (items: OrderOpsItem[]) => rerender(dialog(items)) };
}

const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name });
const tap = (name: string | RegExp) => act(async () => button(name).click());
const typeReason = (value: string) =>
  fireEvent.change(screen.getByLabelText('Grund (Pflicht):'), { target: { value } });
/**
 * The pattern also matches non-breaking spaces, so the amounts can be compared with plain ones.
 */
const rows = () =>
  [...document.querySelectorAll('label:has(input)')].map((row) => row.textContent?.replace(/\s/g, ' '));

/**
 * Labels are found by a part of their text, and a second tick on the same checkbox removes it
 * again.
 */
function tick(...labels: string[]) {
  for (const label of labels) fireEvent.click(screen.getByLabelText(label, { exact: false }));
}

/**
 * Each entry holds the input, the request expected from it and two expected reports: "answered"
 * when the server lists what it did, "asked" when it replies without a body. For the merge, two
 * orders are sent and the server names one as merged, so the report is 1 with that answer and 2
 * without.
 */
const OPERATIONS = [
  {
    view: 'split',
    // Ticked as cake, then soup, but the request lists soup first: a split follows the order of
    // the items, not of the ticks. The unticked fish forms the first part, which names no table.
    choose() {
      tick('Kuchen', 'Suppe');
      fireEvent.change(screen.getByRole('combobox'), { target: { value: 't6' } });
    },
    submit: 'Abtrennen',
    path: '/pos/orders/this/split',
    body: {
      splits: [
        { items: [{ itemId: 'fish', quantity: 1 }] },
        {
          tableId: 't6',
          items: [
            { itemId: 'soup', quantity: 2 },
            { itemId: 'cake', quantity: 3 },
          ],
        },
      ],
    },
    answer: { childOrderIds: ['n1', 'n2'] },
    answered: [2],
    asked: [1],
  },
  {
    view: 'merge',
    // Here the order of the ticks is kept, so o4 comes before o2 in the request.
    choose: () => tick('Bestellung 4', 'Bestellung 1002'),
    submit: 'Zusammenlegen',
    path: '/pos/orders/merge',
    body: { targetOrderId: 'this', sourceOrderIds: ['o4', 'o2'] },
    answer: { mergedSourceIds: ['o2'] },
    answered: [1],
    asked: [2],
  },
  {
    view: 'move',
    // Soup is ticked, unticked and ticked again, which puts it behind the fish. The second target
    // replaces the first, because targets are radio buttons.
    choose: () => tick('Suppe', 'Fisch', 'Suppe', 'Suppe', 'Bestellung 4', 'Bestellung A3'),
    submit: 'Verschieben',
    path: '/pos/orders/this/move-items',
    body: { sourceOrderId: 'this', targetOrderId: 'o3', itemIds: ['fish', 'soup'] },
    answer: { movedItemIds: ['fish'] },
    answered: [1],
    asked: [2],
  },
  {
    view: 'cancel',
    // The spaces and the line break around the text must not reach the server.
    choose: () => typeReason(' Gast ist gegangen\n'),
    submit: 'Bestellung stornieren',
    path: '/pos/orders/this/cancel-override',
    body: { reason: 'Gast ist gegangen' },
    answer: {},
    answered: [],
    asked: [],
  },
] as const;

it.each(OPERATIONS)('$view sends what was chosen, once, and reports the answer', async (operation) => {
  server.mockResolvedValue(Response.json(operation.answer));
  const { done } = await openDialog(operation.view);
  const submit = button(operation.submit);
  expect(submit.disabled).toBe(true);
  operation.choose();
  // Both clicks fall into one act, before the button is redrawn as disabled. The lock therefore
  // has to work without waiting for a redraw.
  await act(async () => {
    submit.click();
    submit.click();
  });
  expect(sent()).toEqual([[operation.path, operation.body]]);
  await vi.waitFor(() => expect(done.mock.calls).toEqual([[operation.view, ...operation.answered]]));
});

it.each(OPERATIONS)('$view counts an answer without a body as done', async ({ view, choose, submit, asked }) => {
  server.mockResolvedValue(new Response(null, { status: 204 }));
  const { done } = await openDialog(view);
  choose();
  // With status 204 there is nothing to count from, so the number reported is the one that was
  // requested.
  await tap(submit);
  expect(done.mock.calls).toEqual([[view, ...asked]]);
});

it('lists the open items, the other orders and the free tables', async () => {
  await openDialog('move');
  expect(screen.getByRole('heading').textContent).toBe('Bestell-Aktionen · Terrasse');
  expect(rows()).toEqual([
    '2× Suppe 11,00 €',
    '1× Fisch 21,90 €',
    '3× Kuchen 12,00 €',
    'Bestellung 1002 · Tisch 2 · 2 Pos. · 8,50 €',
    'Bestellung A3 · gone · 1 Pos. · 3,00 €',
    'Bestellung 4 · ohne Tisch · 0 Pos. · 0,00 €',
  ]);
  await tap('← Zurück');
  await tap(/^Bestellung teilen/);
  expect(screen.getAllByRole('option').map((option) => option.textContent)).toEqual(['Gleicher Tisch', 'Tisch 6']);
});

// The ticks belong to the single view and go when it is left; the reason is kept above the views.
it('forgets the ticks of a view that was left, but not the reason', async () => {
  await openDialog();
  await tap(/^Bestellung stornieren/);
  expect(document.activeElement).toBe(screen.getByRole('textbox'));
  typeReason('Doppelt');
  await tap('← Zurück');
  await tap(/^Bestellung teilen/);
  tick('Suppe');
  await tap('← Zurück');
  await tap(/^Positionen verschieben/);
  expect(screen.queryByRole('checkbox', { checked: true })).toBeNull();
  await tap('← Zurück');
  await tap(/^Bestellung stornieren/);
  screen.getByDisplayValue('Doppelt');
});

it('splits only with items on both sides, also when one is cancelled elsewhere meanwhile', async () => {
  server.mockResolvedValue(new Response(null, { status: 204 }));
  const { showItems } = await openDialog('split');
  tick('Suppe');
  // The soup was the only tick and is now cancelled. The button still reacts, but nothing is left
  // to split off, so a message appears and no request is sent.
  showItems(without('soup'));
  await tap('Abtrennen');
  expect(screen.getByRole('alert').textContent).toContain('Mindestens eine Position');

  // These two are all that is still open. Splitting both off would leave nothing behind, so the
  // button is disabled until the cake is unticked.
  tick('Fisch', 'Kuchen');
  expect(button('Abtrennen').disabled).toBe(true);
  tick('Kuchen');
  await tap('Abtrennen');
  const splits = [{ items: [{ itemId: 'cake', quantity: 3 }] }, { items: [{ itemId: 'fish', quantity: 1 }] }];
  expect(sent()).toEqual([['/pos/orders/this/split', { splits }]]);
});

it('does not move an item that was cancelled after it was ticked', async () => {
  server.mockResolvedValue(new Response(null, { status: 204 }));
  const { showItems } = await openDialog('move');
  tick('Suppe', 'Fisch', 'Bestellung 4');
  showItems(without('soup'));
  await tap('Verschieben');
  expect(sent()[0]?.[1].itemIds).toEqual(['fish']);
});

it('says that the lists could not be loaded and offers nothing of them', async () => {
  // Just the tables fail to load, yet the orders are not offered either: the two lists are used
  // together or not at all.
  vi.mocked(apiClient.tables.status).mockRejectedValue(new ApiError('HTTP_ERROR', 'Wartung', 503));
  await openDialog('merge');
  expect(screen.getByRole('alert').textContent).toBe('Laden fehlgeschlagen: Wartung');
  screen.getByText('Keine anderen offenen Bestellungen vorhanden.');
  await tap('← Zurück');
  expect(screen.queryByRole('alert')).toBeNull();
});

it('is locked while an operation runs, and tells its screen until it closes', async () => {
  // This promise never settles, so the operation stays under way for the whole test.
  server.mockReturnValue(new Promise(() => {}));
  vi.useFakeTimers();
  const { busy, close, unmount } = await openDialog('split');
  tick('Suppe');
  await tap('Abtrennen');
  button('Buche …');
  expect(screen.getByRole('dialog').querySelectorAll(':is(button, input, select):enabled')).toHaveLength(0);
  fireEvent.keyDown(document.body, { key: 'Escape' });
  fireEvent.click(screen.getByRole('dialog'));
  expect(close).not.toHaveBeenCalled();

  unmount();
  // Unmounting has to report false even though the operation never ended, or the surrounding
  // screen would stay locked.
  expect(busy.mock.calls).toEqual([[true], [false]]);
});

it.each(OPERATIONS)('$view takes nothing from an order with a payment in doubt', async ({ view, choose, submit }) => {
  paymentUnanswered({
    payment: { orderId: view === 'merge' ? 'o2' : 'this', amount: 5, method: 'CASH', requestKey: 'key' },
    before: { total: 8.5, paid: 0, remaining: 8.5 },
    serverFailedAt: null,
    table: null,
  });
  await openDialog(view);
  choose();
  await tap(submit);
  expect(screen.getByRole('alert').textContent).toContain('bitte erneut bestätigen');
  expect(sent()).toEqual([]);
});

// An order that could not be sent to the kitchen is marked as unsent. These tests start with one
// marked order and check which ones are marked after the operation.
describe('what is owed to the kitchen', () => {
  const done = (answer: object) => async () => Response.json(answer);
  const lost = () => Promise.reject(new TypeError('Failed to fetch'));
  const refused = async () => Response.json({}, { status: 409 });
  const submits = { split: 'Abtrennen', merge: 'Zusammenlegen', move: 'Verschieben', cancel: 'Bestellung stornieren' };

  // The columns are name, view, ticks, server behaviour, the order marked before and the orders
  // marked after. When the outcome is unknown, a move or merge marks both orders rather than risk
  // losing a dish; a refusal changes nothing.
  it.each([
    ['goes with a moved dish', 'move', ['Fisch', 'Bestellung 4'], done({}), 'this', ['o4']],
    ['does not go with a served one', 'move', ['Suppe', 'Bestellung 4'], done({}), 'this', ['this']],
    [
      'is on both when a move without an answer seems not to have happened',
      'move',
      ['Fisch', 'Bestellung 4'],
      lost,
      'this',
      ['this', 'o4'],
    ],
    ['stays after a refusal', 'move', ['Fisch', 'Bestellung 4'], refused, 'this', ['this']],
    ['is not made by a move', 'move', ['Fisch', 'Bestellung 4'], done({}), 'o2', ['o2']],
    ['passes to the order that takes over', 'merge', ['Bestellung 4'], done({}), 'o4', ['this']],
    ['is on both when a merge has no answer', 'merge', ['Bestellung 4'], lost, 'o4', ['o4', 'this']],
    ['goes to the order split off', 'split', ['Fisch'], done({ childOrderIds: ['n1'] }), 'this', ['n1']],
    ['finds that order when the answer is lost', 'split', ['Fisch'], lost, 'this', ['child']],
    ['ends with a cancellation', 'cancel', [], done({}), 'this', []],
  ] as const)('%s', async (_name, view, ticks, answer, owedBefore, owedAfter) => {
    // Names the order that holds the items when the dialog looks again. For the lost move they are
    // still in the old order, so it seems not to have happened; otherwise they are in "child".
    const holderId = view === 'move' && answer === lost ? 'this' : 'child';
    sendingFailed(owedBefore, { isPaid: false, isSeen: true });
    server.mockImplementation(answer);
    await openDialog(view);
    // Replaced after opening, so that "stranger" and "child" are new compared with the first list.
    // Both could be the order split off, and just the items of "child" match.
    vi.mocked(apiClient.orders.active).mockResolvedValue(
      ['this', 'o2', 'stranger', 'child'].map((id) => ({ id, orderNumber: id, totalGross: 1, items: [] })),
    );
    vi.spyOn(apiClient.orders, 'details').mockImplementation(async (_token, id) => ({
      orderNumber: id,
      totalGross: 1,
      items: id === holderId ? ITEMS.map((item) => ({ ...item, unitPrice: 1 })) : [],
    }));
    if (view === 'cancel') typeReason('Doppelt');
    tick(...ticks);
    await tap(submits[view]);
    // While the operation runs, the button carries another label. Finding it under its own name
    // again means the work, including any second look at the orders, is over.
    await vi.waitFor(() => button(submits[view]));
    const book = Object.entries(useOrderBook.getState());
    // Keeps the ids of the orders marked as unsent and drops other entries of the book. String ids
    // like these keep the order in which they were added, which the expected lists rely on.
    expect(book.flatMap(([orderId, { unsent }]) => (unsent ? orderId : []))).toEqual(owedAfter);
  });
});
