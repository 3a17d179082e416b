/*
 * Renders whole ticket cards against a fixed noon and checks what a cook can read and tap. Most
 * tests are tables: each row sets statuses, names or times, and states the buttons or the text
 * that must come of them. `show` draws the card and returns its mock handlers; `enabledButtons`
 * lists what can be tapped, in the order of the page. The expected texts are German, so a changed
 * translation fails here too.
 */
import { screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { expect, it, vi } from 'vitest';
import type { KitchenTicket } from '../../../core/api/kitchen';
import { button, buttons, press, textOf } from '../../../testing/controls';
import { item, minutesBeforeNoon, NOON, ticket } from '../../../testing/kitchenTickets';
import { renderScreen } from '../../../testing/renderScreen';
import { DEFAULT_THRESHOLDS } from '../tickets/age';
import { formatDeviceTime } from '../tickets/deviceTime';
import { KitchenTicketCard } from './KitchenTicketCard';

function show(order: KitchenTicket, props?: Partial<ComponentProps<typeof KitchenTicketCard>>) {
  const handlers = {
    onBumpItem: vi.fn(),
    onSetStatus: vi.fn(),
    onRequestCancel: vi.fn(),
    onBumpAll: vi.fn(),
    onRecall: vi.fn(),
    onFireCourse: vi.fn(),
    onHoldCourse: vi.fn(),
  };
  // Spread before the handlers and `props`, so a test can override any of it, as the one for
  // `busy` does.
  const state = { now: NOON, thresholds: DEFAULT_THRESHOLDS, busy: false, flash: false, autoBumpIn: 0 };
  renderScreen(<KitchenTicketCard order={order} {...state} {...handlers} {...props} />);
  return handlers;
}

/**
 * The label comes first, since the covering button has no text and the cancel button just a cross.
 */
const enabledButtons = () =>
  screen
    .getAllByRole<HTMLButtonElement>('button')
    .filter(({ disabled }) => !disabled)
    .map((one) => one.getAttribute('aria-label') ?? one.textContent);

const TAP = 'Suppe: Status weiterschalten';
const VOID = 'Suppe stornieren';

// The button of the current state is missing from its row, as it is disabled: PREPARING lacks
// "Angefangen", READY lacks "Fertig". "Serviert" has no pressed state and stays on offer even when
// SERVED.
it.each([
  ['PENDING', [VOID]],
  ['SENT_TO_KDS', [TAP, VOID, 'Angefangen', 'Fertig', 'Serviert', 'Alles fertig']],
  ['PREPARING', [TAP, VOID, 'Fertig', 'Serviert', 'Alles fertig']],
  ['READY', [TAP, VOID, 'Angefangen', 'Serviert', 'Zurückholen']],
  ['SERVED', [TAP, VOID, 'Angefangen', 'Fertig', 'Serviert', 'Zurückholen']],
  ['CANCELLED', []],
])('an item that is %s offers %j', (status, offered) => {
  show(ticket('1', [item(status)]));
  expect(enabledButtons()).toEqual(offered);
});

// An empty table name counts as none, so the guest's name takes its place.
it.each([
  [{ tableName: '7', guestName: 'Meyer' }, 'Tisch 7'],
  [{ tableName: '', guestName: 'Meyer' }, 'Meyer'],
  [{}, 'Laufkundschaft'],
])('a ticket with %j is headed %s', (fields, heading) => {
  show(ticket('1', [], fields));
  expect(textOf('heading')).toBe(heading);
});

/**
 * With 0, `prepSeconds && 61` stays 0 and neither course has a prep time; with any other number
 * the second course takes 61 seconds.
 */
const twoCourses = (first: string, second: string, prepSeconds = 0) => [
  item(first, { prepSeconds }),
  item(second, { name: 'Braten', courseNumber: 2, prepSeconds: prepSeconds && 61 }),
];

// Fire needs a held dish in the course. Hold needs more than a sent one: beside a served first
// course, the sent second offers none.
it.each([
  ['PREPARING', 'PENDING', 1, 0],
  ['PREPARING', 'SENT_TO_KDS', 0, 1],
  ['SENT_TO_KDS', 'SENT_TO_KDS', 0, 2],
  ['SERVED', 'SENT_TO_KDS', 0, 0],
  ['PENDING', 'CANCELLED', 0, 0],
])('courses that are %s and %s offer Fire %s and Hold %s times', (first, second, fireCount, holdCount) => {
  show(ticket('1', twoCourses(first, second)));
  expect([buttons('Feuern').length, buttons('Halten').length]).toEqual([fireCount, holdCount]);
});

// The second course starts when the first is done, and the first was fired 120 seconds ago. With
// 59 seconds it was done 61 seconds ago, so the time of day is shown; 60 and 180 are a minute off
// either way and mean now; 181 leaves 61 seconds, rounded up to 2 min. The "2 min" at the end is
// the second course's own 61 seconds.
it.each([
  [59, `Start ${formatDeviceTime(NOON - 61_000, 'de')}`],
  [60, 'jetzt starten'],
  [180, 'jetzt starten'],
  [181, 'Start in 2 min'],
])('two minutes into a first course of %s seconds, the second says "%s"', async (prepSeconds, text) => {
  const { onFireCourse } = show(
    ticket('1', twoCourses('PREPARING', 'PENDING', prepSeconds), { firedAt: minutesBeforeNoon(2) }),
  );
  expect(textOf('article')).toContain(`Gang 2 ${text} · 2 min`);
  await press('Feuern');
  expect(onFireCourse).toHaveBeenCalledWith('1', 2);
});

// The held "Eis" brings in a Fire button, so that it is seen to be there and disabled, not just
// absent.
it('disables everything while an action is under way', () => {
  show(ticket('1', [...twoCourses('SENT_TO_KDS', 'SENT_TO_KDS'), item('PENDING', { name: 'Eis' })]), { busy: true });
  expect(button('Feuern').disabled).toBe(true);
  expect(enabledButtons()).toEqual([]);
});

// The limit counts as reached at 15 minutes exactly. Where no note is found, the query gives null
// and the text is undefined.
it.each([
  [14, 'PREPARING', false, undefined],
  [15, 'PREPARING', false, 'Überfällig — bitte priorisieren'],
  [15, 'READY', true, undefined],
])('after %s minutes, %s, completed: %s, the note is %s', (minutes, status, recentlyCompleted, note) => {
  show(ticket('1', [item(status)], { firedAt: minutesBeforeNoon(minutes), recentlyCompleted }));
  expect(screen.queryByText(/^Überfällig/)?.textContent).toBe(note);
});

// The first child of a row is the tap area, so the other buttons stay out of the text. An empty
// `modifierLinks` falls back to `modifiers`, a filled one replaces them: the soup has "scharf"
// without "dünn". Modifiers with an empty name leave no line.
it('spells out halves, modifiers and notes', () => {
  const modifiers = [{ name: 'dünn' }, { name: '' }];
  show(
    ticket('1', [
      item('READY', { name: '½ Funghi / ½ Salami', quantity: 2, modifierLinks: [], modifiers, note: 'kross' }),
      item('READY', { printStation: 'herd', modifierLinks: [{ name: 'scharf' }], modifiers }),
    ]),
  );
  const [pizza, soup] = screen.getAllByRole('listitem').map((row) => row.firstChild?.textContent);
  expect(pizza).toBe('2× Halb / Halb ½ Funghi½ Salamidünn! kross');
  expect(soup).toBe('1× Suppe herdscharf');
});
