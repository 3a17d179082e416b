import { describe, expect, it } from 'vitest';
import type { OrderItem } from '../../../../core/api/orders';
import type { CheckoutLine } from '../lines/lines';
import { amountDue, haveLinesArrived, unreadOrder, withBookedCart, withReading } from './openOrder';

const line = (name: string, fields: Partial<CheckoutLine> = {}): CheckoutLine => ({
  id: `line-${name}`,
  productId: name,
  name,
  unitPrice: 10,
  baseRate: 0.19,
  taxRate: 0.19,
  quantity: 1,
  modifiers: [],
  ...fields,
});

const item = (name: string, fields: Partial<OrderItem> = {}): OrderItem => ({
  id: `item-${name}`,
  name,
  quantity: 1,
  unitPrice: 10,
  totalPrice: 10,
  status: 'PENDING',
  ...fields,
});

describe('the amount due', () => {
  const noLines = { lines: [], discount: null };
  const details = {
    orderNumber: 1,
    totalGross: 20,
    items: [item('Pils'), item('Suppe'), item('Salat', { status: 'CANCELLED', totalPrice: 0 })],
  };
  const partlyPaid = withReading(unreadOrder('order'), details, { total: 20, paid: 7.3, remaining: 12.7 });

  it('is what the server has open plus the discounted lines, before and after they are booked', () => {
    const cart = { lines: [line('Wein')], discount: { type: 'PERCENT', percent: 15, managerPin: '123456' } as const };
    expect(amountDue(partlyPaid, cart)).toBe(21.2);
    expect(amountDue(withBookedCart(partlyPaid, cart), noLines)).toBe(21.2);
  });

  it('still counts the known payments when the server does not say what is open', () => {
    expect(amountDue(withReading(partlyPaid, { ...details, totalGross: 30 }, null), noLines)).toBe(22.7);
  });

  it('is not known before the status has been read', () => {
    expect(amountDue(withReading(unreadOrder('order'), details, null), noLines)).toBeNull();
  });

  it('has no place for cancelled items', () => {
    expect(partlyPaid.bookedItems.map(({ name }) => name)).toEqual(['Pils', 'Suppe']);
  });
});

describe('a booking without an answer', () => {
  const half = (name: string) => ({ productId: name, name, unitPrice: 10, taxRate: 0.07 });

  it.each([
    ['arrived among the items of a colleague', [line('Pils')], [item('Cola'), item('Pils')], true],
    ['has not arrived when a colleague added one of its dishes', [line('Pils'), line('Suppe')], [item('Pils')], false],
    ['needs an item for each of two like lines', [line('Pils'), line('Pils')], [item('Pils')], false],
    ['minds the quantity', [line('Pils', { quantity: 2 })], [item('Pils')], false],
    ['minds the note', [line('Pils', { note: 'kalt' })], [item('Pils')], false],
    [
      'knows a combination under the name that the server gave it',
      [line('½ Funghi / ½ Salami', { parts: [half('Funghi'), half('Salami')] })],
      [item('Funghi + Salami')],
      true,
    ],
  ])('%s', (_name, lines, newItems, hasArrived) => {
    expect(haveLinesArrived(lines, newItems)).toBe(hasArrived);
  });
});
