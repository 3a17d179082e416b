/*
 * Checks which age each dish of an order gets when the display sees the order only from time to
 * time. Each row is a series of readings a minute apart, fed one after another to `noteDishTimes`,
 * whose result is the input for the next. At the end `dishAgesOf` is asked for the ages at five
 * past noon.
 */
import { expect, it } from 'vitest';
import { item, minutesBeforeNoon, NOON, ticket } from '../../../testing/kitchenTickets';
import { type DishTimes, dishAgesOf, noteDishTimes } from './dishTimes';

const [NEW, COOKING] = ['SENT_TO_KDS', 'PREPARING'];

type Statuses = Record<string, string>;

/** The display was asleep or offline. */
const AWAY = {};

// An age of 20 counts from the firing, 15 minutes before noon; 4 counts from the reading at minute
// 1 and 3 from that at minute 2. A dish missing from the ages has none that can be known. The
// plain `{}` among the readings is an order seen without dishes, not an absence.
it.each<[string, readings: Statuses[], ages: Record<string, number>]>([
  ['came together', [{ Steak: NEW, Pils: NEW }], { Steak: 20, Pils: 20 }],
  [
    'were started since',
    [
      { Steak: NEW, Pils: NEW },
      { Steak: COOKING, Pils: NEW },
    ],
    { Steak: 20, Pils: 20 },
  ],
  ['join others', [{ Steak: NEW }, { Steak: NEW, Pils: NEW }], { Steak: 20, Pils: 4 }],
  ['follow others', [{ Steak: 'SERVED' }, { Steak: 'SERVED', Pils: NEW }], { Pils: 4 }],
  ['were seen to come', [{}, { Steak: COOKING, Pils: NEW }], { Steak: 4, Pils: 4 }],
  ['were held and fired again', [{ Steak: NEW }, { Steak: 'PENDING' }, { Steak: NEW }], { Steak: 3 }],
  ['were recalled', [{ Steak: NEW }, { Steak: 'READY' }, { Steak: COOKING }], { Steak: 3 }],
  ['were sent back meanwhile', [{ Steak: NEW }, AWAY, { Steak: COOKING }], {}],
  ['were fired again meanwhile', [{ Steak: 'SERVED', Eis: NEW }, AWAY, { Steak: 'SERVED', Eis: NEW }], {}],
  ['came together, whatever was missed', [{ Steak: NEW }, AWAY, { Steak: NEW }], { Steak: 20 }],
  [
    'joined others before something was missed',
    [{ Steak: NEW }, { Steak: NEW, Pils: NEW }, AWAY, { Steak: NEW, Pils: NEW }],
    { Steak: 20, Pils: 4 },
  ],
  ['follow a cancelled one', [{ Steak: 'CANCELLED', Pils: NEW }], {}],
  ['may be a second round', [{ Steak: 'SERVED', Pils: NEW }], {}],
  ['are not equally far', [{ Steak: COOKING, Pils: NEW }], {}],
  ['are of two courses', [{ Steak: NEW, 'Eis 2': NEW }], {}],
  ['stand beside a held one', [{ Steak: NEW, Pils: 'PENDING' }], {}],
  [
    'join one of unknown age',
    [
      { Steak: 'SERVED', Pils: NEW },
      { Pils: NEW, Eis: NEW },
    ],
    {},
  ],
])('dishes that %s: after %j, their ages are %j', (_, readings, ages) => {
  // A reading a minute from noon on, of an order that was fired a quarter of an hour before.
  const orders = readings.map((statuses) => {
    // A number after the name is the course: 'Eis 2' is in course 2, 'Steak' in course 1.
    const dishes = Object.entries(statuses).map(([name, status]) =>
      item(status, { name, courseNumber: Number(name.split(' ')[1] ?? 1) }),
    );
    return ticket('1', dishes, { firedAt: minutesBeforeNoon(15) });
  });
  const times = orders.reduce<DishTimes | null>((before, order, minute) => {
    // Compared by identity, so that only the `AWAY` object itself skips a reading, and not every
    // empty one.
    if (readings[minute] === AWAY) return before;
    // The first reading counts as coming after an absence, since nothing was seen before it.
    const wasAway = minute === 0 || readings[minute - 1] === AWAY;
    return noteDishTimes([order], before, { now: NOON + minute * 60_000, wasAway });
  }, null);
  // Ages are asked of the last order only, with the times gathered over all readings.
  const found = orders.slice(-1).flatMap((order) => dishAgesOf(order, times, NOON + 5 * 60_000));
  expect(Object.fromEntries(found.map(({ dish, minutes }) => [dish.name, minutes]))).toEqual(ages);
});
