/*
 * Pins down which values redactProperties replaces, that its input stays untouched, and how deep
 * it follows nesting.
 */
import { expect, it } from 'vitest';
import { redactProperties } from './redaction';

it('replaces the listed fields wherever they stand, and leaves the record given as it is', () => {
  const properties = {
    pin: '1234',
    PIN: 1,
    email: null,
    note: null,
    orders: [{ tseSignature: { value: 'x' }, paid: true }],
  };
  // Copied deeply, since a shallow copy would share the orders array and hide a change inside it.
  const before = structuredClone(properties);
  expect(redactProperties(properties)).toEqual({
    pin: '[redacted]',
    PIN: 1,
    email: '[redacted]',
    note: null,
    orders: [{ tseSignature: '[redacted]', paid: true }],
  });
  expect(properties).toEqual(before);
});

it('cuts off at the ninth level', () => {
  // nested(8) is seven arrays around its value, which lands at depth 8, the last one kept.
  const nested = (levels: number, value: unknown): unknown => (levels === 1 ? value : [nested(levels - 1, value)]);
  expect(redactProperties({ eight: nested(8, 'kept'), ten: nested(10, 'cut') })).toEqual({
    eight: nested(8, 'kept'),
    ten: nested(9, '[deep]'),
  });
});
