/*
 * Tests the store that holds the lines of the current order: how they merge, get selected, taxed,
 * discounted, locked during a booking and cleared at logout. The tests call the actions directly,
 * without rendering, on one shared store that is reset before each of them. Most results are
 * compared through bill, which writes each line as quantity and name in order, so that merged and
 * separate lines are easy to tell apart.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { toCents } from '../../../../core/money/cents';
import { useSessionStore } from '../../../../core/session/sessionStore';
import { discountRequestFor } from './discountDraft';
import { buildHalfHalfProduct } from './halfHalf';
import { type LineProduct, useLineStore } from './lineStore';
import { type CheckoutLine, resolveLineTaxRate } from './lines';
import { discountedGross, discountResult, plainQuantityOf, subtotal } from './lineTotals';

const beer: LineProduct = { id: 'beer', name: 'Pils', price: 4.9, taxRate: 0.19 };
/**
 * The rate given here is not the one on the line: the tax class turns 0.19 into 0.07 until the
 * order is set to IN_HOUSE.
 */
const soup: LineProduct = { id: 'soup', name: 'Suppe', price: 6.9, taxRate: 0.19, taxClass: 'REDUCED_TAKEAWAY' };
const option = (optionId: string) => ({ groupId: 'extras', optionId, name: optionId, price: 1 });
const halves = (...ids: string[]) =>
  buildHalfHalfProduct(ids.map((productId) => ({ productId, name: productId, unitPrice: 9, taxRate: 0.07 })));

/**
 * Called anew for each look at the state, since an object kept from before would not show later
 * changes.
 */
const store = useLineStore.getState;
const bill = () => store().lines.map((line) => `${line.quantity} ${line.name}`);
/**
 * The fallback keeps the type a string; an action given it finds no line and the test fails on its
 * result.
 */
const idOf = (index: number) => store().lines[index]?.id ?? 'no such line';
const type = (...keys: string[]) => keys.forEach(store().pushDigit);

// The store is one for the whole module, so lines, discount and typed digits would otherwise leak
// into the next test.
beforeEach(() => useLineStore.setState(useLineStore.getInitialState()));

describe('a typed quantity', () => {
  // A leading 0 is refused, a fifth digit is dropped, and anything but a single digit is ignored,
  // so 2, a, 11 and Enter leave "2".
  it.each([
    [['0'], ''],
    [['1', '0', '5'], '105'],
    [['1', '2', '3', '4', '5'], '1234'],
    [['2', 'a', '11', 'Enter'], '2'],
  ])('of the keys %j is "%s"', (keys, buffer) => {
    type(...keys);
    expect(store().qtyBuffer).toBe(buffer);
  });

  it('makes a line of its own, while the next tap joins the first line', () => {
    store().addItem(beer);
    // The typed 3 opens a second Pils line and makes it active. The tap after it has no typed
    // quantity, so it joins the first line, which grows to 2 and becomes active.
    type('3');
    store().addItem(beer);
    expect(store().activeLineId).toBe(idOf(1));
    store().addItem(beer);
    expect(bill()).toEqual(['2 Pils', '3 Pils']);
    expect(store().activeLineId).toBe(idOf(0));
  });

  // 2.7 is cut to 2, while zero, a negative or an infinite quantity removes the line. The typed 9
  // is dropped each time, and with the active line gone nothing is selected.
  it.each([
    [2.7, ['1 Suppe', '2 Pils']],
    [0, ['1 Suppe']],
    [-1, ['1 Suppe']],
    [Number.POSITIVE_INFINITY, ['1 Suppe']],
  ])('of %s for the active line leaves %j', (quantity, expected) => {
    store().addItem(soup);
    store().addItem(beer);
    type('9');
    store().setActiveQty(quantity);
    expect(bill()).toEqual(expected);
    expect(store()).toMatchObject({ qtyBuffer: '', activeLineId: store().lines[1]?.id ?? null });
  });
});

describe('merging', () => {
  // The first two soups have the same options in another order and become one line of 2. One
  // option or none makes a different line.
  it('looks at the options, not at their order', () => {
    store().addItem(soup, [option('a'), option('b')]);
    store().addItem(soup, [option('b'), option('a')]);
    store().addItem(soup, [option('a')]);
    store().addItem(soup);
    expect(bill()).toEqual(['2 Suppe', '1 Suppe', '1 Suppe']);
  });

  // A line with a note takes in no further soup, not even one with the same note, while a note of
  // three spaces counts as none. Once the second line loses its note it is plain again, and being
  // the first plain one it takes the next soup before the third line does.
  it('spares a line for as long as it has a note', () => {
    store().addItem(soup, [], 'ohne Salz');
    store().addItem(soup, [], 'ohne Salz');
    store().addItem(soup);
    store().addItem(soup, [], '   ');
    expect(bill()).toEqual(['1 Suppe', '1 Suppe', '2 Suppe']);
    store().setLineNote(idOf(1), '');
    store().addItem(soup);
    expect(bill()).toEqual(['1 Suppe', '2 Suppe', '2 Suppe']);
  });

  it('joins combined products that begin with the same part', () => {
    // The second combination joins the first, although its other parts come in another order, and
    // the line keeps the name it had. B, A, C begins with another part and stays apart.
    for (const combo of [halves('A', 'B', 'C'), halves('A', 'C', 'B'), halves('B', 'A', 'C')])
      store().addHalfHalf(combo);
    expect(bill()).toEqual(['2 ⅓ A / ⅓ B / ⅓ C', '1 ⅓ B / ⅓ A / ⅓ C']);
  });

  it('leaves the other lines the very same objects', () => {
    store().addItem(soup);
    store().addItem(beer);
    const [untouched] = store().lines;
    store().addItem(beer);
    // toBe compares identity, so a store that copied every line on each tap would fail here
    // despite equal contents.
    expect(store().lines[0]).toBe(untouched);
  });
});

// One soup and a typed 3 make 4, on two lines merged or not. The soup with an option, the one with
// a note and the combined product do not count.
it('counts only plain lines on a tile', () => {
  store().addItem(soup);
  type('3');
  store().addItem(soup);
  store().addItem(soup, [option('a')]);
  store().addItem(soup, [], 'ohne Salz');
  store().addHalfHalf(halves('soup', 'beer'));
  store().addItem(beer);
  expect(plainQuantityOf(store(), 'soup')).toBe(4);
});

it('selects a line that is reduced, and keeps the selection when another line goes', () => {
  for (const product of [beer, beer, soup]) store().addItem(product);
  const [beerLine, soupLine] = [idOf(0), idOf(1)];
  // Two Pils become one and that line is selected. The single soup then disappears without moving
  // the selection, and the unknown id changes nothing.
  store().decLine(beerLine);
  store().decLine(soupLine);
  store().decLine('unknown');
  expect(bill()).toEqual(['1 Pils']);
  expect(store().activeLineId).toBe(beerLine);
  store().removeLine(beerLine);
  expect(store()).toMatchObject({ lines: [], activeLineId: null });
});

it('taxes old and new lines by the consumption type', () => {
  const rates = () => store().lines.map((line) => line.taxRate);
  store().addItem(soup);
  store().addItem({ ...beer, taxRate: 0.07, taxClass: 'STANDARD' });
  // Both lines have 0.07, the soup by its class and the Pils because it came with it. IN_HOUSE
  // moves the soup to 0.19, on the line already there as well as on the new one, and leaves the
  // Pils alone.
  expect(rates()).toEqual([0.07, 0.07]);
  store().setConsumptionType('IN_HOUSE');
  store().addItem(soup, [option('a')]);
  expect(rates()).toEqual([0.19, 0.07, 0.19]);
});

it('keeps what was rung up while a booking was under way, but not the discount that went with it', () => {
  for (const product of [beer, soup]) store().addItem(product);
  store().setDiscount({ type: 'FIXED', amount: 1, managerPin: '1234' });
  // Holds one Pils and one soup. The Pils line then grows to 2, so taking off the sent quantity
  // leaves 1, and the soup with an option was not sent and stays whole.
  const sent = store().lines;
  store().addItem(beer);
  store().addItem(soup, [option('a')]);
  store().removeSent(sent);
  expect(store().lines).toMatchObject([
    { name: 'Pils', quantity: 1 },
    { name: 'Suppe', quantity: 1, modifiers: [option('a')] },
  ]);
  expect(store().discount).toBeNull();
});

it('takes a line’s own rate when it has no base rate', () => {
  const line: Pick<CheckoutLine, 'taxClass' | 'taxRate'> = { taxClass: 'STANDARD', taxRate: 0.07 };
  expect(resolveLineTaxRate(line, 'IN_HOUSE')).toBe(0.07);
});

// Each row is another way to lose the last line. Removing the soup first shows that the discount
// stays as long as a line is left.
it.each([
  ['removed', () => store().removeLine(idOf(0))],
  ['reduced', () => store().decLine(idOf(0))],
  ['set to 0', () => store().setActiveQty(0)],
])('ends the discount when the last line is %s, and takes none without a line', (_name, remove) => {
  const discount = { type: 'TARGET', target: 4, managerPin: '1234' } as const;
  for (const product of [beer, soup]) store().addItem(product);
  store().setDiscount(discount);
  store().removeLine(idOf(1));
  expect(store().discount).toMatchObject(discount);
  store().setActiveLine(idOf(0));
  remove();
  expect(store().discount).toBeNull();
  store().setDiscount(discount);
  expect(store().discount).toBeNull();
});

it('takes no more off to reach a target total than was granted, and never goes below that total', () => {
  const due = () => discountedGross(store());
  for (const product of [soup, beer]) store().addItem(product);
  const before = subtotal(store());
  // Soup at 6.90 and Pils at 4.90 make 11.80, so the target of 10.80 grants 1.00 off.
  store().setDiscount({ type: 'TARGET', target: before - 1, managerPin: '1234' });
  expect(due()).toBeCloseTo(before - 1);

  // 18.70 less the granted 1.00 is 17.70, and the request carries that total instead of the 10.80
  // first agreed.
  store().addItem(soup);
  expect(due()).toBeCloseTo(before + soup.price - 1);
  expect(discountRequestFor(discountResult(store()), store().discount)).toMatchObject({
    type: 'TARGET',
    targetGrossCents: toCents(before + soup.price - 1),
  });
  // Pils alone costs 4.90, already below the target of 10.80, so nothing is taken off. The
  // discount is still kept: with the soup back, 11.80 comes down to 10.80 again.
  store().decLine(idOf(0));
  store().decLine(idOf(0));
  expect(due()).toBeCloseTo(beer.price);
  store().addItem(soup);
  expect(due()).toBeCloseTo(before - 1);
});

it('rings up a dish whose price has changed on a line of its own', () => {
  // The two soups at 6 merge and the one at 7 does not, so a line has one unit price for its whole
  // quantity.
  for (const price of [6, 6, 7]) store().addItem({ ...soup, price });
  expect(store().lines).toMatchObject([
    { unitPrice: 6, quantity: 2 },
    { unitPrice: 7, quantity: 1 },
  ]);
});

it('changes nothing of what is being booked, and rings up beside it', () => {
  for (const product of [beer, beer]) store().addItem(product);
  store().setDiscount({ type: 'FIXED', amount: 1, managerPin: '1234' });
  const { lines, discount } = store();
  // From here to unlockLines, each attempt to change the locked lines or their discount must leave
  // both as they were.
  store().lockLines(lines);
  store().setLineNote(idOf(0), 'Nussallergie');
  store().setActiveQty(5);
  store().decLine(idOf(0));
  store().removeLine(idOf(0));
  store().clearDiscount();
  store().setDiscount({ type: 'FIXED', amount: 2, managerPin: '1234' });
  expect([store().lines, store().discount]).toEqual([lines, discount]);

  // The locked Pils line takes in nothing, so the new one gets its own. After unlocking, the first
  // line can be removed again.
  store().addItem(beer);
  expect(bill()).toEqual(['2 Pils', '1 Pils']);
  store().unlockLines(lines);
  store().removeLine(idOf(0));
  expect(bill()).toEqual(['1 Pils']);
});

it('leaves the next operator nothing but the consumption type', () => {
  useSessionStore.setState({ accessToken: 'token' });
  store().setConsumptionType('IN_HOUSE');
  store().addItem(beer);
  store().setDiscount({ type: 'FIXED', amount: 1, managerPin: '1234' });
  type('4');
  // Logging out in the session store is enough to empty the line store; no action of the line
  // store is called for it here.
  useSessionStore.getState().logoutOperator();
  expect(store()).toMatchObject({
    lines: [],
    activeLineId: null,
    qtyBuffer: '',
    discount: null,
    consumptionType: 'IN_HOUSE',
  });
});
