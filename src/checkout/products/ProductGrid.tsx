import { memo } from 'react';
import type { MenuProduct } from '../../core/api/menu';
import { useTranslator } from '../../core/i18n/translator';
import { type ProductActions, ProductTile } from './ProductTile';
import './ProductGrid.css';

interface ProductGridProps extends ProductActions {
  products: readonly MenuProduct[];
  showImages: boolean;
  /** The order panel is hidden, so there is room for another column. */
  wide: boolean;
  loading: boolean;
}

/** Knows nothing of the cart: given stable actions, it is not drawn again while the cashier rings up. */
export const ProductGrid = memo(function ProductGrid({
  products,
  showImages,
  wide,
  loading,
  ...actions
}: ProductGridProps) {
  const t = useTranslator();
  return (
    <div className={wide ? 'product-grid product-grid-wide' : 'product-grid'} data-testid="kasse-grid">
      {(loading || products.length === 0) && (
        <p className="product-hint">{t(loading ? 'suite.kasse.loading' : 'suite.kasse.noProducts')}</p>
      )}
      <div className="product-tiles">
        {products.map((product) => (
          <ProductTile key={product.id} product={product} showImage={showImages} {...actions} />
        ))}
      </div>
    </div>
  );
});
