import { describe, expect, it } from 'vitest';
import { item, minutesBeforeNoon, NOON, ticket } from '../../../testing/kitchenTickets';
import { ageLevelOf, DEFAULT_THRESHOLDS, normalizeThresholds, referenceTimeOf, ticketAgeMinutes } from './age';
import { allDayTotal, buildAllDaySummary } from './allDay';
import { computeCourseTiming } from './courses';
import { splitFractionName } from './itemTexts';
import { keepUnchangedTickets, readTickets } from './readTickets';
import { classifyOrderSource } from './source';
import { isTicketDone, ticketLaneOf } from './states';
import { filterTicketsByStations } from './stationFilter';

it.each([
  [[], 'waiting', false],
  [['PENDING'], 'waiting', false],
  [['READY', 'SENT_TO_KDS'], 'waiting', false],
  [['READY', 'PREPARING'], 'preparing', false],
  [['READY', 'PENDING'], 'ready', false],
  [['READY', 'SERVED'], 'ready', true],
  [['READY', 'CANCELLED'], 'ready', true],
  [['READY', 'COMPED'], 'ready', true],
  [['SERVED'], 'waiting', true],
  [['CANCELLED'], 'waiting', false],
])('items %j stand in the lane %s, done: %s', (statuses, lane, isDone) => {
  const order = ticket(
    '1',
    statuses.map((status) => item(status)),
  );
  expect([ticketLaneOf(order), isTicketDone(order)]).toEqual([lane, isDone]);
});

describe('age', () => {
  it.each([
    [minutesBeforeNoon(4.99), 4, 'calm'],
    [minutesBeforeNoon(5), 5, 'watch'],
    [minutesBeforeNoon(10), 10, 'hurry'],
    [minutesBeforeNoon(-3), 0, 'calm'],
    ['gestern', 0, 'calm'],
    [null, 15, 'over'],
  ])('fired at %s: %s minutes, %s', (firedAt, minutes, level) => {
    const order = ticket('1', [], { firedAt, createdAt: minutesBeforeNoon(15) });
    expect(ticketAgeMinutes(referenceTimeOf(order), NOON)).toBe(minutes);
    expect(ageLevelOf(minutes, DEFAULT_THRESHOLDS)).toBe(level);
  });

  it.each([
    [30, 20, 25, { watch: 30, hurry: 31, over: 32 }],
    [999, 10, 5, { watch: 240, hurry: 241, over: 242 }],
    [Number.NaN, 2.5, Number.POSITIVE_INFINITY, { watch: 1, hurry: 3, over: 4 }],
  ])('thresholds %s, %s, %s become %j', (watch, hurry, over, normalized) => {
    expect(normalizeThresholds({ watch, hurry, over })).toEqual(normalized);
  });
});

it.each([
  ['WOLT', 'TAKEAWAY', 'delivery', true],
  ['POS', 'DELIVERY', 'online', true],
  ['ONLINE', 'TO_GO', 'online', true],
  [null, 'TO_GO', 'takeaway', false],
  ['pos', 'dine_in', 'dine-in', false],
  ['POS', null, 'dine-in', false],
  [null, 'DINE_IN', 'other', false],
])('source %s with type %s is %s', (source, type, category, external) => {
  expect(classifyOrderSource(source, type)).toMatchObject({ category, external });
});

it('starts each course when the longest items before it are done, cancelled ones included', () => {
  const items = [
    item('PENDING', { courseNumber: 10 }),
    item('CANCELLED', { courseNumber: 2, prepSeconds: 420 }),
    item('READY', { prepSeconds: 300 }),
    item('READY', { courseNumber: 1, prepSeconds: 600 }),
  ];
  expect(computeCourseTiming(items, minutesBeforeNoon(2), NOON)).toMatchObject([
    { courseNumber: 1, startInSeconds: -120, bottleneckSeconds: 600 },
    { courseNumber: 2, startInSeconds: 480, bottleneckSeconds: 420, startAt: new Date(NOON + 480_000) },
    { courseNumber: 10, startInSeconds: 900, bottleneckSeconds: 0 },
  ]);
  expect(computeCourseTiming(items, 'gestern', NOON)).toEqual([]);
});

it.each([
  [['READY'], true],
  [['READY', 'SERVED', 'CANCELLED'], true],
  [['READY', 'PENDING'], false],
  [['SERVED', 'SENT_TO_KDS'], false],
  [['SERVED', 'CANCELLED', 'COMPED'], null],
  [['CANCELLED'], null],
  [[], null],
])('filters by several stations: with %j left of a ticket, completed: %s', (statuses, recentlyCompleted) => {
  const own = statuses.map((status) => item(status, { printStation: 'grill' }));
  const others = [item('PREPARING'), item('PREPARING', { printStation: 'bar' })];
  expect(filterTicketsByStations([ticket('1', [...own, ...others])], ['grill', 'pass'])).toEqual(
    recentlyCompleted === null ? [] : [ticket('1', own, { recentlyCompleted })],
  );
});

it('leaves the filtering by a single station to the server', () => {
  const tickets = [ticket('1', [item('SERVED', { printStation: 'bar' })])];
  expect(filterTicketsByStations(tickets, ['grill'])).toBe(tickets);
});

it.each([
  [' ½ Margherita /  ½ Salami ', ['½ Margherita', '½ Salami']],
  ['⅓ A / ⅓ B / ⅓ C', ['⅓ A', '⅓ B', '⅓ C']],
  ['½Margherita / ½ Salami', null],
  ['½ Hähnchen / Pommes', null],
  ['½ Margherita', null],
])('splits "%s" into %j', (name, parts) => {
  expect(splitFractionName(name)).toEqual(parts);
});

it('sums what is still to be cooked, the most wanted first', () => {
  const dish = (name: string, quantity: number, printStation?: string, status = 'SENT_TO_KDS') =>
    item(status, { name, quantity, printStation });
  const rows = buildAllDaySummary([
    ticket('1', [dish('Zander', 1, 'herd'), dish('Burger', 2, 'grill'), dish('Äpfel', 2)]),
    ticket('2', [dish('Burger', 1, 'grill', 'PREPARING'), dish('Zander', 1), dish('Zander', Number.NaN, 'herd')]),
    ticket('3', [dish('Burger', 5, 'pass', 'READY'), dish('Eis', 5, 'pass', 'PENDING')]),
  ]);
  expect(rows).toEqual([
    { name: 'Burger', quantity: 3, station: 'grill' },
    { name: 'Äpfel', quantity: 2, station: null },
    { name: 'Zander', quantity: 2, station: null },
  ]);
  expect(allDayTotal(rows)).toBe(7);
});

it('keeps the identity of the tickets that an answer did not change', () => {
  const answer = (status: string) => readTickets([ticket('1'), ticket('2', [item(status)])]);
  const before = answer('PREPARING');
  expect(keepUnchangedTickets(before, answer('PREPARING'))).toBe(before);
  const after = keepUnchangedTickets(before, answer('READY').reverse());
  expect(after[0]?.items[0]?.status).toBe('READY');
  expect(after[1]).toBe(before[0]);
});
