import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { MenuProduct } from '../../../core/api/menu';
import { useSessionStore } from '../../../core/session/sessionStore';
import { stubFetch } from '../../../testing/stubFetch';
import { MENU_POLL_MS, MENU_RETRY_MS, useMenu } from './useMenu';

const CATEGORIES = [
  { id: 'beer', name: 'Bier', productCount: 1 },
  { id: 'wine', name: 'Wein', productCount: 1 },
];
const aProduct = (id: string, categoryId: string, price = 4): MenuProduct => ({
  id,
  name: id,
  categoryId,
  price,
  taxRate: 0.19,
  isAvailable: true,
});
const [pils, riesling] = [aProduct('pils', 'beer'), aProduct('riesling', 'wine')];

/** By the last part of the path and the category; what is not listed finds no server. */
let answers: Record<string, unknown>;

beforeEach(() => {
  vi.useFakeTimers();
  useSessionStore.setState({ venueId: 'v' });
  answers = { categories: CATEGORIES, products: [pils, riesling] };
  stubFetch(async ({ url }) => {
    const { pathname, searchParams } = new URL(url);
    const key = [pathname.split('/').at(-1), ...searchParams.getAll('categoryId')].join(' ');
    if (!(key in answers)) throw new TypeError('Failed to fetch');
    return Response.json(await answers[key]);
  });
});

afterEach(() => useSessionStore.getState().logoutDevice());

const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms));

/** As the checkout does each time that it is opened. */
async function open(venueId = 'v') {
  const { result, unmount } = renderHook(() => useMenu('token', venueId));
  const pick = async (categoryId: string | null) => {
    act(() => result.current.setActiveCategoryId(categoryId));
    await pass();
  };
  return { menu: result, pick, close: unmount };
}

it.each([
  ['no server', {}],
  ['answers of another shape', { categories: {}, products: null, 'products wine': [null] }],
])('with %s shows the menu as it was last read, until it has been read again', async (_, badAnswers) => {
  const before = await open();
  await pass();
  answers['products beer'] = [aProduct('pils', 'beer', 5)];
  await before.pick('beer');
  before.close();

  answers = badAnswers;
  const { menu, pick } = await open();
  expect(menu.current).toMatchObject({ categories: CATEGORIES, productsLoading: false });
  expect(menu.current.products).toEqual([aProduct('pils', 'beer', 5), riesling]);
  await pick('wine');
  expect(menu.current).toMatchObject({ products: [riesling], productsLoading: false });

  answers = { categories: CATEGORIES, 'products wine': [] };
  await pass(MENU_RETRY_MS);
  expect(menu.current).toMatchObject({ products: [], productsLoading: false });
});

it('keeps the products for which the cashier did not wait', async () => {
  answers.products = new Promise((answer) => setTimeout(answer, 1000, [pils, riesling]));
  const { menu, pick, close } = await open();
  await pick('wine');
  expect(menu.current).toMatchObject({ products: [], productsLoading: false });
  close();
  await pass(1000);

  answers = {};
  expect((await open()).menu.current.products).toEqual([pils, riesling]);
});

it('learns while it is open what is sold out or new, and keeps that when a later reading fails', async () => {
  const { menu, pick } = await open();
  await pick('wine');
  const soldOut = { ...riesling, isAvailable: false };
  const merlot = aProduct('merlot', 'wine');
  answers['products wine'] = new Promise((answer) => setTimeout(answer, MENU_POLL_MS + 1000, [soldOut, merlot]));
  await pass(MENU_POLL_MS);
  expect(menu.current, 'nothing flickers').toMatchObject({ products: [riesling], productsLoading: false });
  await pass(1000);
  expect(menu.current.products).toEqual([soldOut, merlot]);

  answers = {};
  await pass(MENU_POLL_MS);
  expect(menu.current.products).toEqual([soldOut, merlot]);
});

it('shows the whole menu once the chosen category has left it', async () => {
  const { menu, pick } = await open();
  await pick('wine');
  Object.assign(answers, { categories: CATEGORIES.slice(0, 1), products: [pils], 'products wine': [] });
  await pass(MENU_POLL_MS);
  expect(menu.current).toMatchObject({ activeCategoryId: null, products: [pils], productsLoading: false });
});

it('keeps every value through a load that changes nothing', async () => {
  (await open()).close();
  await pass();
  const { menu } = await open();
  const { categories, products } = menu.current;
  await pass();
  expect(menu.current.categories).toBe(categories);
  expect(menu.current.products).toBe(products);
});

it('keeps the menu for the next operator, but not for another venue or past the sign-out of the device', async () => {
  (await open()).close();
  await pass();
  answers = {};
  useSessionStore.getState().logoutOperator();
  expect((await open()).menu.current.products).toHaveLength(2);
  useSessionStore.getState().logoutDevice();
  expect((await open()).menu.current).toMatchObject({ categories: [], products: [], productsLoading: true });

  answers = { categories: CATEGORIES, products: [pils] };
  (await open()).close();
  await pass();
  answers = {};
  expect((await open('another')).menu.current).toMatchObject({ categories: [], products: [] });
});
