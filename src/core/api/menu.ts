/*
 * Reads the menu of a venue and changes nothing. Products name their category by `categoryId` and
 * carry their modifier groups and options inside them, so choosing modifiers takes no further
 * request.
 */
import type { TaxClass } from '../money/tax';
import { get, query } from './calls';

export interface MenuCategory {
  id: string;
  name: string;
  productCount: number;
}

export interface MenuProduct {
  id: string;
  name: string;
  categoryId: string;
  price: number;
  taxRate: number;
  isAvailable: boolean;
  /**
   * Can be absent or null as well as empty; readers have to allow for all three.
   */
  modifierGroups?: ModifierGroup[] | null;
  isHalvable?: boolean | null;
  effectiveTaxClass?: TaxClass | null;
  imageUrl?: string | null;
  printStation?: string | null;
}

export interface ModifierGroup {
  id: string;
  name: string;
  minSelect: number;
  maxSelect: number;
  isRequired: boolean;
  options: ModifierOption[];
}

export interface ModifierOption {
  id: string;
  name: string;
  price: number;
  isDefault: boolean;
}

export const menu = {
  categories: (token: string, venueId: string) => get<MenuCategory[]>(`/pos/categories${query({ venueId })}`, token),
  // `activeOnly` is fixed, so inactive products cannot be asked for here. The category is an
  // optional narrowing.
  products: (token: string, venueId: string, categoryId?: string | null) =>
    get<MenuProduct[]>(`/pos/products${query({ venueId, activeOnly: 'true', categoryId })}`, token),
};
