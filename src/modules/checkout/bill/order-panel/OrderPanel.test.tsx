import { fireEvent, screen } from '@testing-library/react';
import { describe, expect, it, vi } from 'vitest';
import type { OrderItem } from '../../../../core/api/orders';
import { renderScreen } from '../../../../testing/renderScreen';
import type { CheckoutLine } from '../../sale/lines/lines';
import { OrderPanel, type OrderPanelProps } from './OrderPanel';

const modifier = (name: string, price: number) => ({ groupId: 'sides', optionId: name, name, price });
const steak: CheckoutLine = {
  id: 'steak',
  productId: 'steak',
  name: 'Steak',
  unitPrice: 20,
  baseRate: 0.19,
  taxRate: 0.19,
  quantity: 2,
  modifiers: [modifier('medium', 0), modifier('Bohnen', 1.5), modifier('ohne Beilage', -2)],
  note: 'ohne Salz',
};
const beer: OrderItem = { id: 'beer', name: 'Pils', quantity: 3, unitPrice: 4.9, totalPrice: 14.7, status: 'SERVED' };

/** Returns the list of the actions that the panel has asked for. */
function show(inputs?: Partial<OrderPanelProps>): string[] {
  const actions: string[] = [];
  const record = (action: string) => () => actions.push(action);
  renderScreen(
    <OrderPanel
      {...{ booked: [], lines: [steak], activeLineId: null, payMethod: 'CASH', busy: false }}
      {...{ subtotal: 39, tax: 6.23, total: 39, discountAmount: 0, grossBeforeDiscount: 39 }}
      cashingBlocked={false}
      cashingReason="OPEN_MODE"
      onCollapse={record('collapse')}
      onTableActions={record('menu')}
      onPickLine={record('pick')}
      onRemoveLine={record('remove')}
      onEditLine={record('edit')}
      onCancelBooked={record('cancel')}
      onPayMethod={record('method')}
      onSplit={record('split')}
      onCheckout={record('checkout')}
      {...inputs}
    />,
  );
  return actions;
}

const line = () => screen.getByTestId('kasse-line-steak');
const textOf = (element: Element | null) => element?.textContent?.replaceAll('\u00a0', ' ');

function drag(element: Element, path: number[][], end: 'pointerUp' | 'pointerCancel' = 'pointerUp') {
  const points = path.map(([clientX, clientY = 0]) => ({ clientX, clientY }));
  fireEvent.pointerDown(element);
  for (const point of points) fireEvent.pointerMove(element, point);
  fireEvent[end](element, points.at(-1));
  if (end === 'pointerUp') fireEvent.click(element, { detail: 1 });
}

it('spells out a line with its modifiers, note and sum', () => {
  show();
  expect(textOf(line())).toBe('2×Steakmedium, Bohnen (+1,50 €), ohne Beilage (-2,00 €)ohne Salz39,00 €');
});

it('shows a discount in a row of its own, and the old total struck through', () => {
  show({ discountAmount: 4, total: 35 });
  expect(screen.getAllByRole('definition').map(textOf)).toEqual(['39,00 €', '−4,00 €', '6,23 €', '39,00 €35,00 €']);
  expect(textOf(document.querySelector('s'))).toBe('39,00 €');
});

it.each<[string, Partial<OrderPanelProps>, string[]]>([
  ['only booked items', { lines: [], booked: [beer] }, ['split', 'checkout']],
  ["another waiter's table", { cashingBlocked: true }, ['split', 'checkout']],
  ['nothing', { lines: [] }, []],
  ['a running action', { busy: true }, []],
])('with %s lets the cashier %j', (_, inputs, expected) => {
  const actions = show(inputs);
  for (const id of ['kasse-split', 'kasse-checkout']) fireEvent.click(screen.getByTestId(id));
  expect(actions).toEqual(expected);
});

describe('a cart line', () => {
  it.each([
    ['barely touched', [[-9]], ['pick']],
    ['swiped not far enough', [[-71]], []],
    ['swiped far enough', [[-72]], ['remove']],
    ['swiped and taken back', [[-200], [-30]], []],
    ['swiped to the right', [[200]], []],
    [
      'scrolled, then moved sideways',
      [
        [-10, 10],
        [-200, 10],
      ],
      ['pick'],
    ],
  ])('%s (%j) asks for %j', (_, path, expected) => {
    const actions = show();
    drag(line(), path);
    expect(actions).toEqual(expected);
  });

  it('follows the pointer up to a limit and falls back when the browser takes the gesture', () => {
    const actions = show();
    const surface = line().parentElement;
    fireEvent.pointerDown(line());
    fireEvent.pointerMove(line(), { clientX: -200 });
    expect(surface?.style.transform).toBe('translateX(-104px)');
    fireEvent.pointerCancel(line());
    expect(surface?.style.transform).toBe('');
    expect(actions).toEqual([]);
  });

  it('opens its note on a long press without being picked', () => {
    vi.useFakeTimers();
    const actions = show();
    fireEvent.pointerDown(line());
    vi.advanceTimersByTime(500);
    fireEvent.pointerUp(line());
    fireEvent.click(line(), { detail: 1 });
    expect(actions).toEqual(['edit']);
  });

  it.each([
    ['Enter', ['pick']],
    [' ', ['pick']],
    ['F2', ['edit']],
    ['Tab', []],
  ])('answers the key "%s" with %j', (key, expected) => {
    const actions = show();
    const wasLeftAlone = fireEvent.keyDown(line(), { key });
    expect(actions).toEqual(expected);
    expect(wasLeftAlone).toBe(expected.length === 0);
  });
});

it.each([
  [60, 'pointerUp', []],
  [61, 'pointerUp', ['collapse']],
  [61, 'pointerCancel', ['collapse']],
  [-100, 'pointerUp', []],
] as const)('a drag of the handle by %s px that ends in %s asks for %j', (distance, end, expected) => {
  const actions = show();
  drag(screen.getByTestId('kasse-side-handle'), [[0, distance]], end);
  expect(actions).toEqual(expected);
  expect(screen.getByTestId('kasse-order-panel').style.transform).toBe('');
});
