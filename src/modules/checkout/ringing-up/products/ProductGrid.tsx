import { memo } from 'react';
import type { MenuProduct } from '../../../../core/api/menu';
import { useTranslator } from '../../../../core/i18n/translator';
import { type ProductActions, ProductTile } from './ProductTile';
import './ProductGrid.css';

interface ProductGridProps extends ProductActions {
  products: readonly MenuProduct[];
  showImages: boolean;
  /** The order panel is hidden, so there is room for another column. */
  wide: boolean;
  loading: boolean;
}

// The browser skips whole blocks that are out of sight. Twelve tiles fill their rows with one to four columns.
const TILES_PER_BLOCK = 12;

/** Knows nothing of the cart: given stable actions, it is not drawn again while the cashier rings up. */
export const ProductGrid = memo(function ProductGrid({
  products,
  showImages,
  wide,
  loading,
  ...actions
}: ProductGridProps) {
  const t = useTranslator();
  const blockStarts = [...products.keys()].filter((index) => index % TILES_PER_BLOCK === 0);
  return (
    <div className={wide ? 'product-grid product-grid-wide' : 'product-grid'} data-testid="kasse-grid">
      {(loading || products.length === 0) && (
        <p className="product-hint">{t(loading ? 'suite.kasse.loading' : 'suite.kasse.noProducts')}</p>
      )}
      {blockStarts.map((start) => (
        <div key={start} className="product-tiles">
          {products.slice(start, start + TILES_PER_BLOCK).map((product) => (
            <ProductTile key={product.id} product={product} showImage={showImages} {...actions} />
          ))}
        </div>
      ))}
    </div>
  );
});
