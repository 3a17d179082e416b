/*
 * Checks the arithmetic of combined products first and then the dialog built on it. The price
 * cases cover rounding, where the printed shares must add up to the unit price to the cent; the
 * dialog cases follow the slots through filling, undoing and shrinking.
 */
import { fireEvent, screen } from '@testing-library/react';
import { describe, expect, it, vi } from 'vitest';
import { renderScreen } from '../../../../testing/renderScreen';
import {
  buildHalfHalfProduct,
  canCombineHalves,
  type HalfHalfCandidate,
  halfHalfReceiptParts,
  offeredPartCounts,
  toHalfPart,
} from '../../sale/lines/halfHalf';
import { HalfHalfDialog } from './HalfHalfDialog';

const pizza = (name: string, price: number, more?: Partial<HalfHalfCandidate>): HalfHalfCandidate => ({
  id: name,
  name,
  price,
  taxRate: 0.07,
  categoryId: 'pizza',
  ...more,
});
/**
 * The dialog tests count on these prices: 9.50 and 11 average to 10.25.
 */
const [margherita, salami, funghi] = [pizza('Margherita', 9.5), pizza('Salami', 11), pizza('Funghi', 10)];

it.each([
  // prices, unit price, shares, sign
  [[9.5, 11], 10.25, [4.75, 5.5], '½'],
  [[9, 9.5, 10], 9.5, [3, 3.17, 3.33], '⅓'],
  [[10, 10, 11], 10.33, [3.33, 3.33, 3.67], '⅓'],
  [[8.5, 9.9, 12.9, 14.9], 11.55, [2.13, 2.48, 3.22, 3.72], '¼'],
  [[5, 5, 5, 5, 5], 5, [1, 1, 1, 1, 1], '1/5'],
])('parts of %j cost %s and print as %j', (prices, unitPrice, shares, sign) => {
  const parts = prices.map((price) => toHalfPart(pizza('Pizza', price, { taxClass: 'REDUCED_TAKEAWAY' })));
  expect(buildHalfHalfProduct(parts)).toMatchObject({ unitPrice, taxRate: 0.07, taxClass: 'REDUCED_TAKEAWAY' });
  expect(halfHalfReceiptParts(parts)).toEqual(shares.map((price) => ({ name: `${sign} Pizza`, price })));
});

// Each case changes one property of a product that otherwise matches. Null counts like a missing
// value, so only an explicit false forbids halving.
it.each<[Partial<HalfHalfCandidate>, boolean]>([
  [{ taxClass: null, isHalvable: null }, true],
  [{ categoryId: 'pasta' }, false],
  [{ taxRate: 0.19 }, false],
  [{ taxClass: 'STANDARD' }, false],
  [{ isHalvable: false }, false],
])('a product with %j can be combined: %s', (difference, expected) => {
  const other = { ...salami, ...difference };
  // Asked both ways round, since the answer must not depend on which product was tapped first.
  expect([canCombineHalves(margherita, other), canCombineHalves(other, margherita)]).toEqual([expected, expected]);
});

it('always offers halves', () => {
  expect([1, 3, 9].map(offeredPartCounts)).toEqual([[2], [2, 3], [2, 3, 4]]);
});

describe('the dialog', () => {
  const onConfirm = vi.fn();
  const open = (...candidates: HalfHalfCandidate[]) =>
    renderScreen(
      <HalfHalfDialog base={margherita} candidates={candidates} onCancel={() => {}} onConfirm={onConfirm} />,
    );
  // Matches the start of the name, because a price follows it. The text becomes a regular
  // expression, so a bracket in it needs escaping.
  const button = (start: string) => screen.getByRole<HTMLButtonElement>('button', { name: new RegExp(`^${start}`) });
  const slots = () => screen.getAllByRole('listitem').map((slot) => slot.textContent?.replace(/\s/g, ' ').trim());

  it('fills the slots in turn, takes the last back and drops those that no longer fit', () => {
    open(margherita, salami, funghi);
    fireEvent.click(screen.getByRole('radio', { name: '4 Teile' }));
    // Three taps and the base fill four slots, with salami in two of them.
    for (const name of ['Salami', 'Salami', 'Funghi']) fireEvent.click(button(name));
    expect(button('Salami').disabled).toBe(true);

    fireEvent.click(button('Letzte Hälfte entfernen'));
    expect(slots()).toEqual(['¼ Margherita', '¼ Salami', '¼ Salami', '¼ –']);
    // Three parts are left, so the prompt asks for the fourth.
    screen.getByText('4. Hälfte wählen');
    expect(button('In Warenkorb').disabled).toBe(true);

    fireEvent.click(screen.getByRole('radio', { name: '2 Teile' }));
    // Of the two salami quarters one is dropped, and the shares appear because both slots are
    // full.
    expect(slots()).toEqual(['½ Margherita 4,75 €', '½ Salami 5,50 €']);
    fireEvent.click(button('In Warenkorb \\(10,25'));
    expect(onConfirm).toHaveBeenCalledWith([margherita, salami].map(toHalfPart));
  });

  it('offers neither the base itself nor what does not match it', () => {
    // The base is among the candidates on purpose: it must not be offered as its own partner.
    open(margherita, { ...salami, isHalvable: false });
    screen.getByText('Keine kombinierbaren Produkte in dieser Kategorie.');
    expect(button('In Warenkorb').disabled).toBe(true);
  });
});
