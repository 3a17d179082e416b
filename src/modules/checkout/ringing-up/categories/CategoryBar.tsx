/*
 * Renders a strip of toggle buttons, one for all categories and one for each single category. It
 * keeps no selection of its own: a tap hands an id or null to onPick, and the chip looks pressed
 * once the parent passes that value back as activeCat. Colours reach the style sheet as custom
 * properties on each chip.
 */
import { type CSSProperties, memo } from 'react';
import type { MenuCategory } from '../../../../core/api/menu';
import { useTranslator } from '../../../../core/i18n/translator';
import { GridIcon } from '../../../../ui/icons';
import { ScrollStrip } from '../../../../ui/ScrollStrip';
import type { CategoryColour } from './categoryColours';
import './CategoryBar.css';

interface CategoryBarProps {
  categories: readonly MenuCategory[];
  /** Matched to the categories by position. */
  accents: readonly CategoryColour[];
  /** Null stands for all categories. */
  activeCat: string | null;
  /**
   * Handed in by the parent, not summed from the productCount of the categories.
   */
  totalCount: number;
  onPick(categoryId: string | null): void;
}

/**
 * The shallow comparison of memo saves a render only while the parent passes the same arrays and
 * the same onPick.
 */
export const CategoryBar = memo(function CategoryBar({
  categories,
  accents,
  activeCat,
  totalCount,
  onPick,
}: CategoryBarProps) {
  const t = useTranslator();
  return (
    <ScrollStrip className="category-bar" label={t('suite.kasse.categoriesLabel')}>
      <button
        type="button"
        className="category-chip category-all own-look"
        aria-pressed={activeCat === null}
        onClick={() => onPick(null)}
      >
        <GridIcon />
        <span>{t('suite.kasse.allCategories')}</span> <span className="category-count">{totalCount}</span>
      </button>
      {categories.map(({ id, name, productCount }, index) => (
        <button
          key={id}
          type="button"
          className="category-chip own-look"
          style={chipColours(accents[index])}
          title={name}
          aria-pressed={activeCat === id}
          onClick={() => onPick(id)}
        >
          <span className="category-dot" />
          <bdi>{name}</bdi> <span className="category-count">{productCount}</span>
        </button>
      ))}
    </ScrollStrip>
  );
});

/**
 * A position without a colour gives undefined, hence no inline style. The cast lets the custom
 * properties through the type.
 */
const chipColours = (colour?: CategoryColour) =>
  colour && ({ '--cat-bg': colour.bg, '--cat-fg': colour.fg, '--cat-accent': colour.accent } as CSSProperties);
