/*
 * Checks the arithmetic of even shares, what is due for one of them, and when a plan is kept or
 * replaced.
 */
import { expect, it } from 'vitest';
import { evenShareDue, makePlan, planEvenSplit, planFor } from './evenSplit';

it.each([
  [10, 3, [3.33, 3.33, 3.34]],
  [10, 1, [10]],
  [0.02, 3, [0, 0, 0.02]],
  [-5, 2, [0, 0]],
  [10, 0, [10]],
])('%s € for %s people are %o', (amount, people, shares) => {
  expect(planEvenSplit(amount, people)).toEqual(shares);
});

it.each([
  ['as planned', [false, false, false], 10, 3.33],
  ['no more than remains', [false, false, false], 2, 2],
  ['whatever remains, as the last', [false, true, true], 7.5, 7.5],
])('a share is due %s', (_case, paid, remaining, due) => {
  // Asks for the share at index 0. In the last case the others are paid, so it takes 7.50 and not
  // its planned 3.33.
  expect(evenShareDue([3.33, 3.33, 3.34], paid, 0, remaining)).toBe(due);
});

// Where toBe is used the very same object must return, as useEvenSplit compares by identity.
it('a plan follows the remaining amount until a share is paid', () => {
  expect(planFor(undefined, 10)).toMatchObject({ seq: 1, plan: [5, 5] });
  const three = makePlan(undefined, 3, 9);
  expect(planFor(three, 9)).toBe(three);
  expect(planFor(three, 6)).toMatchObject({ seq: 2, plan: [2, 2, 2] });
  const begun = { ...three, paid: [true, false, false] };
  expect(planFor(begun, 6)).toBe(begun);
});
