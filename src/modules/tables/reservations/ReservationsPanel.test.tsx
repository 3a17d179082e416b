/*
 * Runs the panel against a stubbed fetch and a fake clock, so polling, midnight and failing
 * requests can be played through without waiting. `open` renders the panel, lets the first answer
 * arrive and returns the callbacks, the recorded requests and `unmount`. The tests then move time
 * on with `pass` and check the texts that the user would find.
 */
import { act, fireEvent, screen, within } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import type { Reservation } from '../../../core/api/guests';
import { button, textOf } from '../../../testing/controls';
import { renderScreen } from '../../../testing/renderScreen';
import { stubFetch } from '../../../testing/stubFetch';
import { ReservationsPanel } from './ReservationsPanel';

/**
 * Months count from 0, so 2 is March. The parts are local time, which matches the local calendar
 * day that the panel asks for.
 */
const at = (day: number, hour: number, ...rest: [number?, number?, number?]) =>
  new Date(2025, 2, day, hour, ...rest).toISOString();

/**
 * The name doubles as the id, so guests within one test need different names.
 */
const guest = (guestName: string, hour: number, particulars?: Partial<Reservation>): Reservation => ({
  id: guestName,
  guestName,
  date: at(5, hour),
  partySize: 2,
  isVip: false,
  status: 'CONFIRMED',
  tableId: null,
  table: null,
  ...particulars,
});

/**
 * A function, because the body of a `Response` can be read only once and each request needs a
 * fresh one.
 */
const refusal = () => Response.json({ error: { code: 'DOWN', message: 'Wartung' } }, { status: 503 });

/**
 * With 0 ms no time passes, but pending promises settle and React applies their updates inside
 * `act`.
 */
const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms));

const texts = (elements: HTMLElement[]) => elements.map(({ textContent }) => textContent);

async function open(answer: Parameters<typeof stubFetch>[0]) {
  const requests = stubFetch(answer);
  const heard = { onClose: vi.fn(), onAssigned: vi.fn(), onFailureAfterClose: vi.fn() };
  const tables = [{ id: 't1', name: 'T1', seats: 4 }];
  const { unmount } = renderScreen(<ReservationsPanel token="t" venueId="v" tables={tables} {...heard} />);
  await pass();
  return { ...heard, requests, unmount };
}

// Half a minute before midnight, so the first poll falls on 5 March and the next, 60 seconds
// later, on 6 March.
beforeEach(() => void vi.useFakeTimers({ now: new Date(at(5, 23, 59, 30)) }));

it('lists who is expected or seated by time, with wishes and a table of another plan', async () => {
  const wishes = { prefersOutdoor: true, barTableOk: true, needsHighChair: true, needsWheelchairAccess: true };
  // One guest for each hidden status; none of them may turn up in the list.
  const gone = (['CANCELLED', 'NO_SHOW', 'COMPLETED', 'WAITLIST'] as const).map((status) =>
    guest(status, 12, { status }),
  );
  // T12 is not among the offered tables, and this guest comes first in the answer although the
  // time is later, so the order is tested too.
  const late = guest('Weiß', 20, { ...wishes, tableId: 't12', table: { id: 't12', name: 'T12' } });
  await open(() => Response.json([late, ...gone, guest('Krüger', 18, { status: 'SEATED' })]));

  expect(texts(screen.getAllByRole('listitem'))).toEqual([
    expect.stringContaining('Krüger'),
    expect.stringContaining('Weiß'),
  ]);
  // Only Weiß can be seated; Krüger already is.
  expect(screen.getAllByRole('button', { name: /setzen/ })).toEqual([button('Weiß setzen')]);
  // The chips follow the fixed order of the preference list, not the order of the fields in
  // `wishes`.
  expect(texts(screen.getAllByRole('img'))).toEqual(['Roll', 'Kind', 'Bar', 'Außen']);
  const choice = screen.getByLabelText<HTMLSelectElement>('Tisch zuweisen für Weiß');
  expect(texts(within(choice).getAllByRole('option'))).toEqual(['kein Tisch', 'T12', 'T1 · 4P']);
  expect(choice.value).toBe('t12');
});

it('tells a failed first load, moves on at midnight, and keeps its list through later failures', async () => {
  // One answer per poll: a failure, a good list, another failure, and a list whose entry is no
  // reservation. The last two must leave the good list in place.
  const answers = [refusal(), Response.json([guest('Weiß', 20)]), refusal(), Response.json([{ id: 1 }])];
  const { requests } = await open(() => answers.shift() ?? refusal());
  expect(textOf('alert')).toBe('Reservierungen konnten nicht geladen werden: DOWN: Wartung');
  expect(screen.queryByRole('status')).toBeNull();

  // Three more polls, at 00:00:30, 00:01:30 and 00:02:30.
  await pass(3 * 60_000);
  expect(screen.queryByRole('alert')).toBeNull();
  expect(textOf('listitem')).toContain('Weiß');
  // The window is worked out anew at each read: the first request asks for day 5, the other three
  // for day 6, each from midnight to the last millisecond.
  expect(requests.map(({ url }) => Object.fromEntries(new URL(url).searchParams))).toEqual(
    [5, 6, 6, 6].map((day) => ({ venueId: 'v', from: at(day, 0), to: at(day, 23, 59, 59, 999) })),
  );
});

it('holds a row while its request runs, leaves it as it was after a failure, and hands on a late one', async () => {
  // Reads succeed and writes are refused, so the row is there to act on and each action fails.
  const { onAssigned, onFailureAfterClose, unmount } = await open(({ method }) =>
    method === 'GET' ? Response.json([guest('Weiß', 20)]) : refusal(),
  );
  const controls = () => [button('Weiß setzen'), screen.getByRole<HTMLSelectElement>('combobox')];
  fireEvent.click(button('Weiß setzen'));
  expect(controls().map(({ disabled }) => disabled)).toEqual([true, true]);
  await pass();
  expect(controls().map(({ disabled }) => disabled)).toEqual([false, false]);
  expect(textOf('alert')).toBe('Wartung');
  expect(onAssigned).not.toHaveBeenCalled();

  // The panel goes away before the refusal arrives, so the message has to reach
  // `onFailureAfterClose` instead of the alert.
  fireEvent.click(button('Weiß setzen'));
  unmount();
  await pass();
  expect(onFailureAfterClose.mock.calls).toEqual([['Wartung']]);
});
