/*
 * Draws one product: a large button for tap and long press, the price, and a stepper when the
 * product is available and has no modifiers. Presses go out through the four actions, each with
 * the product. The quantity comes back from the line store through useTileQuantity, so a tile can
 * update its count although memo skips it when the grid is drawn again with the same props.
 */
import { memo, useState } from 'react';
import type { MenuProduct } from '../../../../core/api/menu';
import { useTranslator } from '../../../../core/i18n/translator';
import { Money } from '../../../../ui/Money';
import { useLongPress } from '../../../../ui/useLongPress';
import { cssUrl, pictureUrl } from './productPicture';
import { useTileQuantity } from './useTileQuantity';
import './ProductTile.css';

/** The selector keeps phones from drawing the gear as an emoji. */
const GEAR = '⚙\uFE0E';

/**
 * These pass through the grid to every tile. New functions on each render would make memo useless
 * there and here.
 */
export interface ProductActions {
  onTap(product: MenuProduct): void;
  onLongPress(product: MenuProduct): void;
  onInc(product: MenuProduct): void;
  onDec(product: MenuProduct): void;
}

interface ProductTileProps extends ProductActions {
  product: MenuProduct;
  showImage: boolean;
}

export const ProductTile = memo(function ProductTile({
  product,
  showImage,
  onTap,
  onLongPress,
  onInc,
  onDec,
}: ProductTileProps) {
  const { id, name, price, isAvailable, printStation } = product;
  const t = useTranslator();
  const qty = useTileQuantity(id);
  // Stays set while the tile is mounted, so switching pictures off and on does not try a failed
  // one again.
  const [hasImageFailed, setImageFailed] = useState(false);
  // Disabled for a sold-out product, so that holding its tile does nothing either.
  const { handlers, consumeLongPress } = useLongPress(() => onLongPress(product), { disabled: !isAvailable });

  const picture = showImage && !hasImageFailed ? pictureUrl(product.imageUrl) : null;
  // A missing or empty list counts as none. With modifiers the tile shows the gear and drops the
  // stepper, whose buttons could not say which options are meant.
  const hasModifiers = Boolean(product.modifierGroups?.length);

  return (
    <div
      className={picture ? 'product-tile product-tile-pictured' : 'product-tile'}
      style={picture ? { backgroundImage: cssUrl(picture) } : undefined}
      data-in-order={qty > 0}
      data-rapid-taps
    >
      {/* A background does not tell when it fails to load. */}
      {picture && <img hidden src={picture} alt="" onError={() => setImageFailed(true)} />}
      <button
        type="button"
        className="product-tap"
        data-testid={`kasse-product-${id}`}
        disabled={!isAvailable}
        {...handlers}
        onClick={() => {
          // A click also follows a long press when the finger lifts. consumeLongPress recognises
          // that click, so one press does not report both actions.
          if (!consumeLongPress()) onTap(product);
        }}
      >
        {(printStation || hasModifiers) && (
          <span className="product-badges">
            {printStation && (
              <bdi className="product-station" title={printStation}>
                {t('suite.kasse.toStation', { station: printStation })}
              </bdi>
            )}
            {hasModifiers && <span title={t('suite.kasse.hasModifiers')}>{GEAR}</span>}
          </span>
        )}
        <span className="product-name">
          <bdi>{name}</bdi>
        </span>
      </button>
      <div className="product-foot">
        <Money amount={price} />
        {isAvailable && !hasModifiers && (
          <div className="product-stepper">
            <button
              type="button"
              aria-label={t('suite.kasse.decrease', { name })}
              disabled={qty === 0}
              onClick={() => onDec(product)}
            >
              −
            </button>
            <span aria-hidden="true">{qty}</span>
            <button type="button" aria-label={t('suite.kasse.increase', { name })} onClick={() => onInc(product)}>
              +
            </button>
          </div>
        )}
      </div>
    </div>
  );
});
