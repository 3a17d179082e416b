/*
 * Defines the choices a guest has with certain dishes, written as short tuples and expanded into
 * modifier groups. The menu attaches these groups to its products by reference; seedMenu copies
 * them for each venue.
 */
import type { ModifierGroup } from '../../../src/core/api/menu';

/**
 * The last place is either `true` or left out, in which case `group` fills in false. A price is a
 * surcharge and may be negative.
 */
type Option = [id: string, name: string, price: number, isDefault?: true];

/**
 * isRequired follows from the minimum, so the two cannot disagree: [1, 1] is required, [0, 3] is
 * not.
 */
const group = (
  id: string,
  name: string,
  [minSelect, maxSelect]: [number, number],
  options: Option[],
): ModifierGroup => ({
  id,
  name,
  minSelect,
  maxSelect,
  isRequired: minSelect > 0,
  options: options.map(([id, name, price, isDefault = false]) => ({ id, name, price, isDefault })),
});

export const MODIFIERS = {
  /** One must be chosen, none is by default. */
  doneness: group(
    'garstufe',
    'Garstufe',
    [1, 1],
    [
      ['rare', 'Englisch', 0],
      ['medium', 'Medium', 0],
      ['well-done', 'Durch', 0],
    ],
  ),
  /** One must be chosen; has a default and a reduction. */
  side: group(
    'beilage',
    'Beilage',
    [1, 1],
    [
      ['mit-pommes', 'Pommes frites', 0, true],
      ['mit-bratkartoffeln', 'Bratkartoffeln', 1],
      ['mit-salat', 'Gemischter Salat', 1.5],
      ['ohne-beilage', 'Ohne Beilage', -2.5],
    ],
  ),
  /** Up to three, two by default. */
  toppings: group(
    'belag',
    'Belag',
    [0, 3],
    [
      ['zwiebeln', 'Röstzwiebeln', 0, true],
      ['gurke', 'Gewürzgurke', 0, true],
      ['bergkaese', 'Bergkäse', 1.5],
      ['speck', 'Speck', 1.8],
      ['spiegelei', 'Spiegelei', 1.2],
    ],
  ),
  milk: group(
    'milch',
    'Milch',
    [0, 1],
    [
      ['hafermilch', 'Hafermilch', 0.5],
      ['laktosefrei', 'Laktosefrei', 0.3],
    ],
  ),
};
