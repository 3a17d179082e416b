import type { KitchenItem } from '../../../core/api/kitchen';

const FRACTION_SIGN = /^[½⅓¼] /;

/** The parts of "½ Margherita / ½ Salami", each with its sign; null for any other name. */
export function splitFractionName(name: string): string[] | null {
  if (!FRACTION_SIGN.test(name.trim())) return null;
  const parts = name
    .trim()
    .split(' / ')
    .map((part) => part.trim())
    .filter(Boolean);
  return parts.length >= 2 && parts.every((part) => FRACTION_SIGN.test(part)) ? parts : null;
}

export const modifierNamesOf = ({ modifierLinks = [], modifiers = [] }: KitchenItem): string[] =>
  (modifierLinks.length > 0 ? modifierLinks : modifiers).map(({ name }) => name).filter(Boolean);
