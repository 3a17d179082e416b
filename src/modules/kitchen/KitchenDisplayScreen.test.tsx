import { act, fireEvent, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { create } from 'zustand';
import type { VenueRealtimeCallbacks } from '../../core/realtime/useVenueRealtime';
import { useSessionStore } from '../../core/session/sessionStore';
import { breakStorage } from '../../testing/breakStorage';
import { button, buttons, doubleTap, textOf } from '../../testing/controls';
import { item, minutesBeforeNoon, NOON, ticket } from '../../testing/kitchenTickets';
import { renderScreen } from '../../testing/renderScreen';
import { stubFetch } from '../../testing/stubFetch';
import { KitchenDisplayScreen } from './KitchenDisplayScreen';
import { countKitchenOutbox, enqueueKitchenAction } from './outbox/kitchenOutbox';
import { useKitchenDisplaySettings } from './settings/displaySettings';

const useChannel = create(() => ({ connected: true }));
let callbacks: VenueRealtimeCallbacks;

vi.mock('../../core/realtime/useVenueRealtime', () => ({
  useVenueRealtime(_token: string, _venueId: string, given: VenueRealtimeCallbacks) {
    callbacks = given;
    return useChannel();
  },
}));

/**
 * The next answers. A promise holds one back; an `Error` plays a lost connection, a number an error status, and a list
 * of them answers one action after another.
 */
let server: Record<'tickets' | 'action' | 'stations' | 'records' | 'config', unknown> & {
  /** Default: all tickets. */
  ofStation?: unknown;
};
let requests: ReturnType<typeof stubFetch>;

async function answerWith(planned: unknown): Promise<Response> {
  const value = await planned;
  if (value instanceof Error) throw value;
  const status = typeof value === 'number' ? value : 200;
  // Not a real `Response`: reading its body would wait for timers that stand still.
  const json = async () => ({ message: `Fehler ${status}` });
  return { ok: status === 200, status, json, text: async () => JSON.stringify(value) } as Response;
}

const OFFLINE = new TypeError('Failed to fetch');
const NO_SERVER = 'Keine Verbindung zum Server. Netz oder Serveradresse prüfen.';

beforeEach(() => {
  vi.useFakeTimers({ now: NOON });
  useChannel.setState({ connected: true });
  useSessionStore.setState({ accessToken: 'token', venueId: 'v' });
  useKitchenDisplaySettings.setState(useKitchenDisplaySettings.getInitialState());
  server = { tickets: [ticket('1')], action: {}, stations: ['grill', ' ', 7, 'pass'], records: 500, config: 500 };
  requests = stubFetch(({ method, url }) => {
    if (method === 'POST') return answerWith(Array.isArray(server.action) ? server.action.shift() : server.action);
    if (url.includes('&station=')) return answerWith(server.ofStation ?? server.tickets);
    if (url.includes('/kds/active')) return answerWith(server.tickets);
    if (url.includes('/kds/stations')) return answerWith(server.stations);
    return answerWith(url.includes('/kds/config') ? server.config : server.records);
  });
});

const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms));

async function open() {
  const view = renderScreen(<KitchenDisplayScreen />);
  await pass();
  return view;
}

async function tap(name: string, index = 0) {
  fireEvent.click(buttons(name)[index] as HTMLElement);
  await pass();
}

async function announce(tickets: unknown) {
  server.tickets = tickets;
  callbacks.onItemFired?.({});
  await pass();
}

function heldBack() {
  let resolveAnswer = (_value: unknown) => {};
  const answer = new Promise((resolve) => {
    resolveAnswer = resolve;
  });
  function release(value: unknown) {
    resolveAnswer(value);
    return pass(1);
  }
  return { answer, release };
}

const loads = () => requests.filter(({ url }) => url.includes('/kds/active')).map(({ url }) => url.split('?')[1]);
const posts = () =>
  requests
    .filter(({ method }) => method === 'POST')
    .map(({ url, body }) => `${url.split('/pos/orders/')[1]} ${JSON.parse(body ?? '{}').status ?? ''}`.trim());
const numbersOf = (selector: string) =>
  [...document.querySelectorAll(`${selector} .ticket-nr`)].map((nr) => nr.textContent);
const errorLine = () => screen.queryByRole('alert')?.textContent;

describe('loading', () => {
  it('asks for nothing without a venue', async () => {
    useSessionStore.setState({ venueId: undefined });
    await open();
    expect(screen.getByText('Keine Filiale zugewiesen')).toBeTruthy();
    expect(requests).toEqual([]);
  });

  it('ticks every 30 seconds with the channel, and at once and every 5 without it', async () => {
    await open();
    await pass(59_999);
    expect(loads()).toHaveLength(2);
    act(() => useChannel.setState({ connected: false }));
    await pass(10_000);
    expect(loads()).toHaveLength(5);
    expect(requests).toHaveLength(20);
    expect(textOf('status')).toContain('Keine Live-Verbindung');
  });

  it('folds the events during a load into one more', async () => {
    const { answer, release } = heldBack();
    server.tickets = answer;
    await open();
    expect(document.body.textContent).toMatch(/lädt…/);
    expect(document.body.textContent).not.toMatch(/offene Bestellung/);
    for (const event of ['onOrderCreated', 'onOrderPaid', 'onItemStatusChanged'] as const) callbacks[event]?.({});
    server.tickets = [ticket('2')];
    await release([ticket('1')]);
    expect(loads()).toHaveLength(2);
    expect(numbersOf('.ticket')).toEqual(['#2']);
  });

  it('drops the answer to an earlier choice of stations, and filters by several itself', async () => {
    await open();
    const { answer, release } = heldBack();
    server.tickets = answer;
    await tap('grill');
    await tap('pass');
    server.tickets = 500;
    await release([ticket('late', [item('READY', { printStation: 'grill' })])]);
    expect(loads()).toEqual(['venueId=v', 'venueId=v&station=grill', 'venueId=v']);
    expect(numbersOf('.ticket')).toEqual([]);
    await announce([ticket('1')]);
    expect(screen.getByText('Für Station grill + pass hängt gerade nichts an.')).toBeTruthy();
  });

  it.each([
    [503, 'Fehler 503'],
    [{ tickets: [] }, NO_SERVER],
  ])('keeps its tickets when the answer is %j', async (answer, text) => {
    await open();
    await announce(answer);
    expect([errorLine(), numbersOf('.ticket')]).toEqual([text, ['#1']]);
    await announce([]);
    expect(errorLine()).toBeUndefined();
  });

  it('says that nothing is open only once it has read the tickets of the chosen stations', async () => {
    useKitchenDisplaySettings.setState({ showAllDay: true, stations: ['grill'] });
    server.tickets = 502;
    await open();
    expect(document.body.textContent).not.toMatch(/nichts offen|hängt gerade nichts an|Küche ist frei/);
    await announce([]);
    expect(document.body.textContent).toMatch(/nichts offen.*hängt gerade nichts an/);
    server.tickets = 502;
    await tap('Alle');
    expect(document.body.textContent).not.toMatch(/nichts offen|hängt gerade nichts an|Küche ist frei/);
  });

  it('shows odd tickets as well as it can', async () => {
    const oddItems = [
      null,
      { id: 1, name: { de: 'Eis' }, quantity: null, status: 'constructor', modifiers: 'x', note: {}, prepSeconds: 60 },
      { name: 'Brot', quantity: '2', status: 'SENT_TO_KDS', courseNumber: '2', modifierLinks: [null] },
    ];
    useKitchenDisplaySettings.setState({ showAllDay: true, autoBumpMinutes: 1 });
    server.tickets = [
      null,
      { id: 'a' },
      { id: 'b', orderNumber: 7, firedAt: 'bald', source: 3, guestName: [], items: oddItems },
    ];
    await open();
    expect(numbersOf('.ticket')).toEqual(['#', '#7']);
    expect(document.body.textContent).toMatch(/\?×.*Gang 2.*2× Brot/);
    expect(posts()).toEqual([]);
  });

  it('counts cancelled items in its head, and ages its tickets', async () => {
    server.tickets = [ticket('1', [item('CANCELLED')], { firedAt: minutesBeforeNoon(3) }), ticket('2')];
    await open();
    await pass(60_000);
    expect(document.querySelector('.kds-summary')?.textContent).toBe(
      '2 offene Bestellungen 2 Positionen Ø Wartezeit 3 min ',
    );
  });
});

it.each([502, OFFLINE, null])('keeps its stations and their names when the next answer is %s', async (answer) => {
  Object.assign(server, { records: [{ name: 'grill', displayName: 'Grillplatz' }], config: { autoFire: true } });
  await open();
  const top = () => document.querySelector('.kds-top')?.textContent;
  expect(top()).toMatch(/⚡.*AlleGrillplatzpass/);
  const before = top();
  Object.assign(server, { stations: answer, records: answer, config: answer });
  await pass(30_000);
  expect(top()).toBe(before);
});

it('flashes what is new, but not after opening or a change of stations', async () => {
  await open();
  expect(numbersOf('.arrived')).toEqual([]);
  await announce([ticket('1'), ticket('2'), ticket('3', [], { recentlyCompleted: true })]);
  await pass(1499);
  expect(numbersOf('.arrived')).toEqual(['#2']);
  await pass(1);
  expect(numbersOf('.arrived')).toEqual([]);
  server.tickets = [ticket('4')];
  await tap('grill');
  expect([numbersOf('.ticket'), numbersOf('.arrived')]).toEqual([['#4'], []]);
  await announce([ticket('1')]);
  expect(numbersOf('.arrived')).toEqual(['#1']);
});

describe('actions', () => {
  it.each([
    ['SENT_TO_KDS', 'PREPARING'],
    ['PREPARING', 'READY'],
    ['READY', 'PREPARING'],
    ['SERVED', 'READY'],
  ])('a double tap on an item that is %s sends %s once', async (status, sent) => {
    server.tickets = [ticket('1', [item(status)])];
    await open();
    await doubleTap(button('Suppe: Status weiterschalten'));
    await pass();
    expect([posts(), loads().length]).toEqual([[`items/Suppe/status ${sent}`], 2]);
  });

  it.each([OFFLINE, 500])('wait silently after %s, and the next tick sends the latest', async (failure) => {
    await open();
    server.action = failure;
    await tap('Angefangen');
    await tap('Fertig');
    expect(textOf('status')).toContain('1 Aktion eingereiht');
    expect(errorLine()).toBeUndefined();
    server.action = {};
    await pass(30_000);
    expect(posts().slice(2)).toEqual(['items/Suppe/status READY']);
    expect(textOf('status').trim()).toBe('');
  });

  it('a Bump all that arrives settles the waiting states of its own ticket only', async () => {
    server.tickets = [ticket('1'), ticket('2', [item('SENT_TO_KDS', { name: 'Eis' })])];
    await open();
    server.action = OFFLINE;
    await tap('Angefangen', 0);
    await tap('Angefangen', 1);
    await tap('Alles fertig');
    const { answer, release } = heldBack();
    server.action = answer;
    await tap('Alles fertig');
    await announce([]);
    await release({});
    await pass(30_000);
    expect(posts().slice(4)).toEqual(['items/Eis/status PREPARING']);
  });

  const dish = (name: string, status = 'PREPARING', printStation = 'grill') => item(status, { name, printStation });
  const [steak, sausage, beer] = [dish('Steak'), dish('Wurst'), dish('Pils', 'PREPARING', 'bar')];
  const oneByOne = ['items/Steak/status READY', 'items/Wurst/status READY'];

  it.each([
    ['that is the whole order', [steak, sausage], ['1/ready'], () => {}],
    ['without what is held', [steak, sausage, dish('Eis', 'PENDING')], oneByOne, () => {}],
    ['without the channel', [steak, sausage], oneByOne, () => act(() => useChannel.setState({ connected: false }))],
    ['while a newer one is being read', [steak, sausage], oneByOne, () => announce(heldBack().answer)],
    ['of two stations', [steak, sausage, beer], oneByOne, () => tap('grill').then(() => tap('pass'))],
  ])('“Alles fertig” finishes the dishes on a card %s', async (_, items, sent, prepare) => {
    server.tickets = [ticket('1', items)];
    await open();
    await prepare();
    await tap('Alles fertig');
    expect(posts()).toEqual(sent);
  });

  it.each([
    [[], ['1/recall']],
    [['grill'], ['items/Steak/status PREPARING']],
  ])('“Zurückholen” brings back the dishes on the card, with %j chosen', async (stations, sent) => {
    useKitchenDisplaySettings.setState({ stations });
    const order = [dish('Steak', 'READY'), dish('Pils', 'SERVED', 'bar')];
    Object.assign(server, { tickets: [ticket('1', order)], ofStation: [ticket('1', order.slice(0, 1))] });
    await open();
    await tap('Zurückholen');
    expect(posts()).toEqual(sent);
  });

  it('goes on with the other dishes when one is refused, and says so', async () => {
    server.tickets = [ticket('1', [steak, sausage, dish('Eis', 'PENDING')])];
    await open();
    server.action = [409, {}];
    await tap('Alles fertig');
    expect([posts(), errorLine(), countKitchenOutbox()]).toEqual([oneByOne, 'Fehler 409', 0]);
  });

  it('sends the dishes side by side and keeps those that get no answer, but nothing that joins meanwhile', async () => {
    useKitchenDisplaySettings.setState({ stations: ['grill', 'pass'] });
    const ordered = [steak, sausage, dish('Rippchen'), beer];
    server.tickets = [ticket('1', ordered)];
    await open();
    const { answer, release } = heldBack();
    server.action = [answer, {}, OFFLINE];
    await tap('Alles fertig');
    expect(posts()).toEqual([...oneByOne, 'items/Rippchen/status READY']);
    await announce([ticket('1', [...ordered, dish('Pizza')])]);
    await release(OFFLINE);
    server.action = {};
    expect(textOf('status')).toContain('2 Aktionen eingereiht');
    await pass(30_000);
    expect(posts().slice(3)).toEqual(['items/Steak/status READY', 'items/Rippchen/status READY']);
  });

  it.each([
    ['PREPARING', 'Alles fertig', 'Serviert'],
    ['READY', 'Zurückholen', 'Serviert'],
    ['READY', 'Serviert', 'Zurückholen'],
  ])('on an item that is %s, a waiting “%s” does not undo a later “%s”', async (status, waiting, later) => {
    server.tickets = [ticket('1', [item(status)])];
    await open();
    server.action = OFFLINE;
    await tap(waiting);
    expect(countKitchenOutbox()).toBe(1);
    server.action = {};
    await tap(later);
    await pass(30_000);
    expect(posts()).toHaveLength(2);
  });

  it.each(['bump-all', 'recall'] as const)('nor does a %s that an older version left waiting', async (kind) => {
    enqueueKitchenAction({ kind, orderId: '1' });
    server.action = 503;
    await open();
    expect(posts()).toHaveLength(1);
    server.action = {};
    await tap('Angefangen');
    await pass(30_000);
    expect(posts().slice(1)).toEqual(['items/Suppe/status PREPARING']);
  });

  it.each([
    ['that is refused', 409, 'Fehler 409', ['Fertig'], () => {}],
    ['that can be neither sent nor stored', OFFLINE, NO_SERVER, ['Fertig'], () => breakStorage('setItem')],
    ['that voids without a server', OFFLINE, NO_SERVER, ['Suppe stornieren', 'Position stornieren'], () => {}],
  ])('an action %s shows its failure for six seconds', async (_, failure, text, taps, prepare) => {
    await open();
    server.action = failure;
    await prepare();
    for (const name of taps) await tap(name);
    await pass(5999);
    expect([errorLine(), countKitchenOutbox()]).toEqual([text, 0]);
    await pass(1);
    expect(errorLine()).toBeUndefined();
  });

  it('a refusal outlives the loads meanwhile, and does not hide for good that the last one failed', async () => {
    await open();
    server.action = 409;
    await tap('Fertig');
    await announce([]);
    expect(errorLine()).toBe('Fehler 409');
    expect(document.body.textContent).toMatch(/Küche ist frei/);
    await announce(503);
    await pass(5999);
    expect(errorLine()).toBe('Fehler 409');
    await pass(1);
    expect(errorLine()).toBe('Fehler 503');
  });

  it('a void that arrives is not undone by a state that still waited', async () => {
    await open();
    server.action = OFFLINE;
    await tap('Angefangen');
    server.action = {};
    await tap('Suppe stornieren');
    await tap('Position stornieren');
    await pass(30_000);
    expect(posts().slice(1)).toEqual(['items/Suppe/status CANCELLED']);
  });

  it('a tap from before the screen was left is not replayed over a later one', async () => {
    const { unmount } = await open();
    const { answer, release } = heldBack();
    server.action = answer;
    await tap('Angefangen');
    unmount();
    await open();
    server.action = {};
    await tap('Fertig');
    await release(OFFLINE);
    await pass(30_000);
    expect(posts()).toEqual(['items/Suppe/status PREPARING', 'items/Suppe/status READY']);
  });

  it('stops asking about a void when the item has left', async () => {
    await open();
    await tap('Suppe stornieren');
    expect(textOf('dialog')).toContain('„Suppe“ wirklich stornieren?');
    await announce([]);
    expect(screen.queryByRole('dialog')).toBeNull();
  });

  it.each([
    [OFFLINE, 1],
    [409, 0],
    [{}, 0],
  ])('leaves nothing running when the screen closes during a tap that ends in %o', async (outcome, queuedCount) => {
    const { unmount } = await open();
    await announce([ticket('2')]);
    const { answer, release } = heldBack();
    server.action = answer;
    await tap('Fertig');
    unmount();
    requests.length = 0;
    await release(outcome);
    expect([countKitchenOutbox(), vi.getTimerCount(), requests]).toEqual([queuedCount, 0, []]);
  });
});

describe('the automatic “ready”', () => {
  const aged = (id: string, minutes: number, ...statuses: string[]) =>
    ticket(
      id,
      statuses.map((status, index) => item(status, { id: `${id}${index}`, printStation: id })),
      { firedAt: minutesBeforeNoon(minutes) },
    );

  beforeEach(() => useKitchenDisplaySettings.setState({ autoBumpMinutes: 10 }));

  it('finishes old tickets one after another, each once, and the others when their time comes', async () => {
    useKitchenDisplaySettings.setState({ autoBumpMinutes: 0 });
    const secondRound = aged('again', 20, 'SERVED', 'SENT_TO_KDS');
    const old = [aged('a', 12, 'PREPARING'), aged('b', 15, 'SENT_TO_KDS', 'SENT_TO_KDS')];
    server.tickets = [aged('young', 9.5, 'PREPARING'), secondRound, aged('done', 20, 'READY'), ...old];
    await open();
    expect(posts()).toEqual([]);
    act(() => useKitchenDisplaySettings.getState().setAutoBumpMinutes(10));
    await pass(29_999);
    expect(posts()).toEqual(['a/ready', 'b/ready']);
    await pass(60_000);
    expect(posts()).toEqual(['a/ready', 'b/ready', 'young/ready']);
  });

  it.each([
    [[], ['1/ready']],
    [['grill'], []],
  ])('counts each dish from when it came, also when a reading fails, with %j chosen', async (stations, sentLater) => {
    useKitchenDisplaySettings.setState({ stations });
    const party = (steakStatus: string, dessertStatus: string) => {
      const steak = item(steakStatus, { name: 'Steak', printStation: 'grill' });
      server.ofStation = stations.length > 0 ? [ticket('1', [steak])] : undefined;
      return announce([ticket('1', [steak, item(dessertStatus, { name: 'Eis', printStation: 'bar' })])]);
    };
    Object.assign(server, { tickets: [], ofStation: [] });
    await open();
    await party('PREPARING', 'PENDING');
    const { tickets } = server;
    server.tickets = 503;
    await pass(30_000);
    server.tickets = tickets;
    await pass(8.5 * 60_000);
    await party('PREPARING', 'SENT_TO_KDS');
    expect(document.body.textContent).toMatch(/Auto-fertig in 1 min/);
    expect(posts()).toEqual([]);
    await pass(60_000);
    expect(posts()).toEqual(['items/Steak/status READY']);
    await party('READY', 'SENT_TO_KDS');
    await pass(8 * 60_000);
    expect(posts()).toHaveLength(1);
    await pass(60_000);
    expect(posts().slice(1)).toEqual(sentLater);
  });

  it.each([
    ['cannot be read', () => announce(503)],
    [
      'slept while others worked',
      async () => {
        server.tickets = [];
        vi.setSystemTime(NOON + 600_000);
      },
    ],
  ])('finishes nothing on a board that %s', async (_, lose) => {
    server.tickets = [aged('a', 9, 'PREPARING')];
    await open();
    await lose();
    await pass(90_000);
    expect(posts()).toEqual([]);
  });

  it('finishes nothing of another station while the answer for its own is under way', async () => {
    useKitchenDisplaySettings.setState({ stations: ['pass', 'oven'] });
    const own = aged('grill', 20, 'PREPARING');
    Object.assign(server, { tickets: [aged('bar', 20, 'PREPARING'), own], ofStation: [own] });
    await open();
    act(() => useKitchenDisplaySettings.getState().setStations(['grill']));
    await pass();
    expect(posts()).toEqual(['grill/ready']);
  });

  it('waits for the dishes of all stations, which the board of one does not', async () => {
    useKitchenDisplaySettings.setState({ stations: ['grill'] });
    const [first, second] = [aged('grill', 20, 'PREPARING'), aged('party', 20, 'PREPARING')];
    const dessert = item('PENDING', { name: 'Eis', printStation: 'bar' });
    const slow = heldBack();
    Object.assign(server, { tickets: slow.answer, ofStation: [first] });
    await open();
    expect(numbersOf('.ticket')).toEqual(['#grill']);

    server.ofStation = [first, second];
    const late = heldBack();
    await announce(late.answer);
    expect(numbersOf('.ticket')).toHaveLength(2);
    // It knows nothing of the party yet.
    await slow.release([first]);
    expect(posts()).toEqual([]);
    await late.release([first, { ...second, items: [...second.items, dessert] }]);
    expect(posts()).toEqual(['grill/ready']);
  });

  it.each([
    [OFFLINE, ['items/a0/status READY']],
    [409, []],
  ])('does not repeat what ends in %s', async (failure, sentLater) => {
    Object.assign(server, { tickets: [aged('a', 20, 'PREPARING')], action: failure });
    await open();
    await pass(29_999);
    expect(posts()).toEqual(['a/ready']);
    await pass(1);
    expect(posts().slice(1)).toEqual(sentLater);
  });
});
