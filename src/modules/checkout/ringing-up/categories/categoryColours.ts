// Colours follow from the names alone, so that one menu looks the same on every terminal.

import { type ColourToken, categoryKeywordColours, categoryPalette } from './categoryKeywords';

export interface CategoryColour {
  token: ColourToken;
  source: 'name' | 'hash';
  bg: string;
  fg: string;
  accent: string;
}

interface Category {
  id?: string | null;
  name?: string | null;
}

/** Mint is kept for the day's offers. */
const hashPalette: ColourToken[] = categoryPalette.filter((token) => token !== 'mint');

export const normalizeCategoryName = (name: string): string =>
  name
    .normalize('NFC')
    .toLowerCase()
    .replaceAll('ä', 'ae')
    .replaceAll('ö', 'oe')
    .replaceAll('ü', 'ue')
    .replaceAll('ß', 'ss')
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();

/** FNV-1a over whole UTF-16 code units. */
export function fnv1a32(text: string): number {
  let hash = 0x811c9dc5;
  for (let index = 0; index < text.length; index++) hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193);
  return hash >>> 0;
}

function keywordToken(name: Category['name']): ColourToken | undefined {
  const words = normalizeCategoryName(name ?? '').split(' ');
  return words.map((word) => categoryKeywordColours.get(word)).find(Boolean);
}

/** The category's own token, before any clash with another category is settled. */
export function categoryColourToken(name: Category['name'], id?: Category['id']): ColourToken {
  const hashed = normalizeCategoryName(name ?? '') || id || '';
  return keywordToken(name) ?? (hashPalette[fnv1a32(hashed) % hashPalette.length] as ColourToken);
}

/** One colour for each category, in the same order, and none twice while the palette lasts. */
export function assignCategoryColours(categories: readonly Category[]): CategoryColour[] {
  const claims = categories.map(({ name, id }) => ({
    token: categoryColourToken(name, id),
    isNamed: keywordToken(name) !== undefined,
  }));
  const used = new Set<ColourToken>();
  for (const claim of claims.toSorted((a, b) => Number(b.isNamed) - Number(a.isNamed))) {
    claim.token = firstFreeToken(claim.token, used);
    used.add(claim.token);
  }
  return claims.map(({ token, isNamed }) => ({
    token,
    source: isNamed ? 'name' : 'hash',
    bg: `var(--cat-${token}-bg)`,
    fg: `var(--cat-${token}-fg)`,
    accent: `var(--cat-${token}-accent)`,
  }));
}

function firstFreeToken(own: ColourToken, used: ReadonlySet<ColourToken>): ColourToken {
  const next = hashPalette.indexOf(own) + 1;
  return [own, ...hashPalette.slice(next), ...hashPalette.slice(0, next)].find((token) => !used.has(token)) ?? own;
}
