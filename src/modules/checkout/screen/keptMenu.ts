// The venue's menu as it was last read. It outlives the checkout, though not the page: cashiers come and go between
// the modules, and sell without a server too.

import { apiClient } from '../../../core/api/client';
import type { MenuCategory, MenuProduct } from '../../../core/api/menu';
import { onDeviceLogout } from '../../../core/session/sessionStore';
import { isRecord } from '../../../core/values';

interface KeptMenu {
  venueId: string;
  categories: MenuCategory[];
  /** Of all categories. */
  products?: MenuProduct[];
}

let current: KeptMenu | undefined;

onDeviceLogout(() => {
  current = undefined;
});

export function keptMenuOf(venueId: string): KeptMenu {
  if (current?.venueId !== venueId) current = { venueId, categories: [] };
  return current;
}

export function keptProductsOf(venueId: string, categoryId: string | null): MenuProduct[] | undefined {
  const { products } = keptMenuOf(venueId);
  return categoryId ? products?.filter((product) => product.categoryId === categoryId) : products;
}

// Both keep their answer even when the cashier has gone on and no screen waits for it any more; but once the device
// is signed out, the menu that it belongs to is no longer the current one.

export async function readCategories(token: string, venueId: string): Promise<MenuCategory[]> {
  const menu = keptMenuOf(venueId);
  menu.categories = requireRecords(await apiClient.menu.categories(token, venueId));
  return menu.categories;
}

export async function readProducts(token: string, venueId: string, categoryId: string | null): Promise<MenuProduct[]> {
  const menu = keptMenuOf(venueId);
  const answer = requireRecords(await apiClient.menu.products(token, venueId, categoryId));
  const latest = new Map(answer.map((product) => [product.id, product]));
  // A category brings its prices up to date, or without a server they would fall back to older ones.
  menu.products = categoryId ? menu.products?.map((product) => latest.get(product.id) ?? product) : answer;
  return answer;
}

function requireRecords<T>(answer: T[]): T[] {
  if (Array.isArray(answer) && answer.every(isRecord)) return answer;
  throw new TypeError('The server sent no list');
}
