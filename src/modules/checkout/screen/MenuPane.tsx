import { memo, useCallback, useMemo } from 'react';
import type { MenuProduct } from '../../../core/api/menu';
import { sum } from '../../../core/money/cents';
import { useRailStore } from '../../../core/navigation/railStore';
import { useProductImagesPref } from '../../../core/preferences/switches';
import { CategoryBar } from '../ringing-up/categories/CategoryBar';
import { assignCategoryColours } from '../ringing-up/categories/categoryColours';
import { ProductGrid } from '../ringing-up/products/ProductGrid';
import { decreaseProduct, increaseProduct, noteProduct, searchProducts, tapProduct } from './productActions';
import { useMenu } from './useMenu';

interface MenuPaneProps {
  token: string;
  venueId: string;
  wide: boolean;
}

/** Categories and products. It knows nothing of the sale, so nothing that happens there redraws it. */
export const MenuPane = memo(function MenuPane({ token, venueId, wide }: MenuPaneProps) {
  const { categories, products, productsLoading, activeCategoryId, setActiveCategoryId } = useMenu(token, venueId);
  const search = useRailStore((rail) => rail.search);
  const showImages = useProductImagesPref();

  const accents = useMemo(() => assignCategoryColours(categories), [categories]);
  const onTap = useCallback((product: MenuProduct) => tapProduct(product, products), [products]);

  return (
    <>
      <CategoryBar
        categories={categories}
        accents={accents}
        activeCat={activeCategoryId}
        totalCount={sum(categories.map((category) => category.productCount))}
        onPick={setActiveCategoryId}
      />
      <ProductGrid
        products={searchProducts(products, search)}
        showImages={showImages}
        wide={wide}
        loading={productsLoading}
        onTap={onTap}
        onLongPress={noteProduct}
        onInc={increaseProduct}
        onDec={decreaseProduct}
      />
    </>
  );
});
