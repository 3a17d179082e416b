import { expect, it } from 'vitest';
import { allocateLargestRemainder, clampCents, formatMoney, roundDiv, roundRate, toCents } from './cents';

it.each([
  [1234.5, '1.234,50'],
  [-3, '-3,00'],
  [0.125, '0,13'],
  [-0.005, '-0,01'],
  [-0, '0,00'],
  [0.3 - 0.1 - 0.2, '0,00'],
])('shows %d as %s €', (amount, digits) => {
  expect(formatMoney(amount)).toBe(`${digits}\u00a0€`);
});

it.each([
  [1.005, 100],
  [2.675, 268],
  [-0.015, -1],
  [-0.005, 0],
  [Number.NaN, 0],
  [Number.POSITIVE_INFINITY, 0],
])('takes %d euros for %i cents', (euros, cents) => {
  expect(toCents(euros)).toBe(cents);
});

it('rounds halves up and has an answer for every input', () => {
  expect([2.5, -3.2, Number.NaN].map(clampCents)).toEqual([3, 0, 0]);
  expect([0.19000004, 1 / 3].map(roundRate)).toEqual([0.19, 0.333333]);
  expect([roundDiv(5, 2), roundDiv(4, 3), roundDiv(7, 0)]).toEqual([3, 1, 0]);
});

it.each([
  [[1190, 1070], 300, [158, 142]],
  [[100, 100, 100], 2, [1, 1, 0]],
  [[100, 200], 1, [0, 1]],
  [[100, -50], 500, [100, 0]],
  [[0, 0], 10, [0, 0]],
  [[], 10, []],
])('divides by the weights %j a total of %i', (weightsCents, totalCents, sharesCents) => {
  expect(allocateLargestRemainder(weightsCents, totalCents)).toEqual(sharesCents);
});
