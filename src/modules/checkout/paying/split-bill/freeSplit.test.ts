/*
 * Feeds typed text to validateFreeSplitAmount in both modes and compares the whole result.
 */
import { expect, it } from 'vitest';
import { validateFreeSplitAmount } from './freeSplit';

// Half of 7.35 is 367.5 cents, rounded up to 3.68. At 0.01 % only 0.0735 cents are left, which
// round to nothing, so a positive number is still refused as nonpositive.
it.each([
  ['amount', '12,345', 20, { amount: 12.35 }],
  ['amount', ' ,5 ', 20, { amount: 0.5 }],
  ['amount', '20,004', 20, { amount: 20 }],
  ['amount', '20,01', 20, { error: 'exceeds' }],
  ['amount', ' ', 20, { error: 'empty' }],
  ['amount', '12,', 20, { error: 'nan' }],
  ['amount', '1,2,3', 20, { error: 'nan' }],
  ['amount', '1e1', 20, { error: 'nan' }],
  ['amount', '0', 20, { error: 'nonpositive' }],
  ['amount', '-3', 20, { error: 'nonpositive' }],
  ['percent', '50', 7.35, { amount: 3.68 }],
  ['percent', '100', 7.35, { amount: 7.35 }],
  ['percent', '100.5', 7.35, { error: 'exceeds' }],
  ['percent', '0,01', 7.35, { error: 'nonpositive' }],
  ['percent', '50', 0, { error: 'exceeds' }],
] as const)('%s "%s" of %s € gives %o', (mode, text, remaining, expected) => {
  expect(validateFreeSplitAmount(mode, text, remaining)).toEqual(expected);
});
