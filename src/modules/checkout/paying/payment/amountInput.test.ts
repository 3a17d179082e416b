import { expect, it } from 'vitest';
import { appendCashDigit, filterAmountText, parseAmountCents } from './amountInput';

it.each([
  ['12', 1200],
  ['12,', 1200],
  ['12,5', 1250],
  [' 3.30 ', 330],
  ['0,07', 7],
  ['', null],
  [',5', null],
  ['1,234', null],
  ['1,2,3', null],
  ['-5', null],
])('reads "%s" as %s cents', (text, cents) => {
  expect(parseAmountCents(text)).toBe(cents);
});

it.each([
  ['a1b2 €', '12'],
  ['1.2,3.4', '1.234'],
  [',,5', ',5'],
  ['123456789012', '1234567890'],
])('filters "%s" to "%s"', (typed, kept) => {
  expect(filterAmountText(typed)).toBe(kept);
});

it.each([
  ['007', '7'],
  ['00', '0'],
  ['1050', '1050'],
  ['123456789', '12345678'],
])('the keys %s give the cash digits %s', (keys, digits) => {
  expect([...keys].reduce(appendCashDigit, '')).toBe(digits);
});
