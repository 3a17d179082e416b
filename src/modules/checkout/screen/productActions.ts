import type { MenuProduct } from '../../../core/api/menu';
import { type LineProduct, useLineStore } from '../sale/lines/lineStore';
import { isPlainLineOf, type PickedModifier } from '../sale/lines/lines';
import { getSale, openDialog } from '../sale/steps/saleStore';

export const withTaxClass = (product: MenuProduct): MenuProduct & LineProduct => ({
  ...product,
  taxClass: product.effectiveTaxClass,
});

export function addProduct(product: MenuProduct, modifiers?: PickedModifier[], note?: string): void {
  useLineStore.getState().addItem(withTaxClass(product), modifiers, note);
}

/** `menu` is what a half can be combined with. */
export function tapProduct(product: MenuProduct, menu: MenuProduct[]): void {
  if (getSale().halfHalfMode) {
    if (product.isHalvable !== false) openDialog({ kind: 'halfHalf', base: product, candidates: menu });
  } else if (product.modifierGroups?.length) {
    openDialog({ kind: 'modifiers', product });
  } else {
    addProduct(product);
  }
}

export const noteProduct = (product: MenuProduct): void => openDialog({ kind: 'productNote', product });

export const increaseProduct = (product: MenuProduct): void => addProduct(product);

export function decreaseProduct(product: MenuProduct): void {
  const { lines, lockedLineIds, decLine } = useLineStore.getState();
  const plain = lines.filter((line) => isPlainLineOf(line, product.id) && !lockedLineIds.includes(line.id));
  // What the last plus has brought, also after a change of price.
  const line = plain.find(({ unitPrice }) => unitPrice === product.price) ?? plain[0];
  if (line) decLine(line.id);
}

export function searchProducts(products: MenuProduct[], search: string): MenuProduct[] {
  const wanted = search.trim().toLowerCase();
  return wanted ? products.filter((product) => product.name.toLowerCase().includes(wanted)) : products;
}
