/*
 * Tests the product grid, its tiles and the picture helpers. Each tile callback pushes a word into
 * the shared actions array, so a test can compare which actions came and in what order. Time runs
 * on fake timers: hold presses and moves the clock by an exact number of milliseconds, and release
 * adds the pointerup and the click that a browser would send.
 */
import { fireEvent, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { MenuProduct } from '../../../../core/api/menu';
import { renderScreen } from '../../../../testing/renderScreen';
import { ProductGrid } from './ProductGrid';
import { cssUrl, pictureUrl } from './productPicture';

const soup: MenuProduct = {
  id: 'soup',
  name: 'Suppe',
  categoryId: 'soups',
  price: 6.9,
  taxRate: 0.19,
  isAvailable: true,
};

let actions: string[];
beforeEach(() => {
  // The callbacks in grid read this variable when they run, so they push into the new array.
  actions = [];
  vi.useFakeTimers();
});

const grid = (products: MenuProduct[], { loading = false, showImages = true } = {}) => (
  <ProductGrid
    {...{ products, loading, showImages }}
    wide={false}
    onTap={() => actions.push('tap')}
    onLongPress={() => actions.push('long')}
    onInc={() => actions.push('inc')}
    onDec={() => actions.push('dec')}
  />
);
const tile = () => screen.getByTestId('kasse-product-soup');

describe('a press on a tile', () => {
  function hold(ms: number, { button = 0, drift = 0 } = {}) {
    fireEvent.pointerDown(tile(), { button });
    fireEvent.pointerMove(tile(), { clientY: drift });
    vi.advanceTimersByTime(ms);
  }
  function release() {
    fireEvent.pointerUp(tile());
    // The click comes even after a long press, so the tile itself has to swallow it.
    fireEvent.click(tile());
    vi.runAllTimers();
  }

  // The rows sit on the limits: 500 ms is long and 499 is not, a drift of 12 is tolerated and 13
  // is not. Holding button 2 does not count as a long press.
  it.each([
    [499, {}, ['tap']],
    [500, {}, ['long']],
    [500, { drift: 12 }, ['long']],
    [500, { drift: 13 }, ['tap']],
    [500, { button: 2 }, ['tap']],
  ])('of %s ms with %j is %j', (ms, how, expected) => {
    renderScreen(grid([soup]));
    hold(ms, how);
    release();
    expect(actions).toEqual(expected);
  });

  it.each(['pointerDown', 'keyDown'] as const)('counts after a long press whose click never came (%s)', (press) => {
    renderScreen(grid([soup]));
    hold(500);
    // The first press got no click, so the long press is still waiting for one. A new press must
    // forget that, or its own click would be swallowed and the tap lost.
    fireEvent[press](tile());
    release();
    expect(actions).toEqual(['long', 'tap']);
  });

  it('ends with its tile', () => {
    const { rerender } = renderScreen(grid([soup]));
    hold(400);
    // The tile goes at 400 ms, before the long press is due; running all timers then shows that
    // nothing fires for it.
    rerender(grid([]));
    vi.runAllTimers();
    expect(actions).toEqual([]);
  });

  it('does nothing for a product that is sold out, which shows its price and no stepper', () => {
    renderScreen(grid([{ ...soup, isAvailable: false }]));
    hold(500);
    release();
    expect(actions).toEqual([]);
    expect(screen.getAllByRole('button')).toEqual([tile()]);
    screen.getByText('6,90 €');
  });
});

it('keeps the old tiles under the loading hint, and says when there are none', () => {
  const { rerender } = renderScreen(grid([soup], { loading: true }));
  expect(screen.getByTestId('kasse-grid').textContent).toMatch(/^lädt…Suppe/);
  rerender(grid([]));
  expect(screen.getByTestId('kasse-grid').textContent).toBe('Keine Produkte');
});

describe('a picture', () => {
  it.each([
    [' HTTPS://cdn.example/a.jpg ', 'HTTPS://cdn.example/a.jpg'],
    ['data:image/png;base64,AA', 'data:image/png;base64,AA'],
    ['data:text/html,hello', null],
    ['ftp://cdn.example/https://a.jpg', null],
    [null, null],
  ])('at %j is loaded from %j', (imageUrl, expected) => {
    expect(pictureUrl(imageUrl)).toBe(expected);
  });

  it('cannot break out of its style value', () => {
    // The quote and the backslash come out escaped. The bracket and the comma may stay, as they
    // mean nothing inside a quoted string.
    expect(cssUrl('https://a/"),\\')).toBe('url("https://a/\\"),\\\\")');
  });

  it('shows only while wanted, and not again after it failed to load', () => {
    const products = [{ ...soup, imageUrl: 'https://cdn.example/soup.jpg' }];
    const background = () => tile().parentElement?.style.backgroundImage;
    const { rerender } = renderScreen(grid(products, { showImages: false }));
    expect(background()).toBe('');
    rerender(grid(products));
    expect(background()).toContain('soup.jpg');
    // The error is sent to the hidden image, found by its empty alt text, since the background
    // itself reports none.
    fireEvent.error(screen.getByAltText(''));
    expect(background()).toBe('');
  });
});
