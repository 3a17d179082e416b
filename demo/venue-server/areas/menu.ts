/*
 * Serves the menu's categories, each with its number of products, and the products, all or those
 * of one category. Both use productsIn, so the count agrees with the list; an unknown category
 * gives an empty list.
 */
import type { MenuCategory } from '../../../src/core/api/menu';
import { operatorRoute } from '../http/route';
import type { Menu } from '../state';

const productsIn = ({ products }: Menu, categoryId: string) =>
  products.filter((product) => product.categoryId === categoryId);

export const menuRoutes = {
  'menu.categories': operatorRoute('GET', '/pos/categories', ({ venue: { menu } }) =>
    menu.categories.map(
      ({ id, name }) => ({ id, name, productCount: productsIn(menu, id).length }) satisfies MenuCategory,
    ),
  ),

  'menu.products': operatorRoute('GET', '/pos/products', ({ venue: { menu } }, { query }) =>
    query.categoryId ? productsIn(menu, query.categoryId) : menu.products,
  ),
};
