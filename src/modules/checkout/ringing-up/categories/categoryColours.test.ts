/*
 * Pins down how a category name becomes a colour: normalising, keyword lookup, hash fallback and
 * the settling of clashes. The expected tokens depend on the order of the palette and on the hash,
 * so a change to either shifts them.
 */
import { expect, it } from 'vitest';
import { assignCategoryColours, categoryColourToken, fnv1a32, normalizeCategoryName } from './categoryColours';
import { categoryKeywordColours } from './categoryKeywords';

const coloursOf = (names: string[]) => assignCategoryColours(names.map((name) => ({ id: name, name })));

it.each([
  ['SÄFTE', 'saefte'],
  ['Sa\u0308fte', 'saefte'],
  ['Heißgetränke', 'heissgetraenke'],
  ['Crème brûlée', 'creme brulee'],
  ['--- 2 Gänge ---', '2 gaenge'],
  ['Σαλάτες & حلويات', 'σαλατες حلويات'],
])('normalises %s to %s', (name, normalised) => {
  expect(normalizeCategoryName(name)).toBe(normalised);
});

it('holds only keywords that a name can match', () => {
  const keywords = [...categoryKeywordColours.keys()];
  // Names are normalised before the lookup, so a keyword that normalising would alter could never
  // be found.
  expect(keywords.map(normalizeCategoryName)).toEqual(keywords);
  // The map holds a word once, so one listed twice would lower this count.
  expect(keywords).toHaveLength(141);
});

it.each([
  ['', 0x811c9dc5],
  ['a', 0xe40c292c],
  ['foobar', 0xbf9cf968],
])('hashes "%s" as FNV-1a does', (text, hash) => {
  expect(fnv1a32(text)).toBe(hash);
});

it('falls back on the id, then on nothing, for a name without letters', () => {
  expect(categoryColourToken('***', 'pizza')).toBe('pink');
  expect(categoryColourToken(null)).toBe('rose');
});

it.each([
  [
    ['Wein & Bier', 'Bier & Wein', 'Kaffee & Kuchen'],
    ['rose', 'amber', 'lilac'],
  ],
  [
    ['Bier', 'Pils', 'Wein'],
    ['amber', 'peach', 'rose'],
  ],
  [
    ['Getränke', 'Alkoholfreie Getränke'],
    ['sky', 'teal'],
  ],
  [
    ['Aktionen', 'Angebote'],
    ['mint', 'sage'],
  ],
  [
    ['Beilagen', 'Snacks'],
    ['slate', 'sage'],
  ],
  [
    ['Pizza', 'Desserts'],
    ['violet', 'pink'],
  ],
])('colours %j as %j', (names, tokens) => {
  // Pils wants amber after Bier and moves on to peach. Pizza gets pink from its hash, but Desserts
  // claims pink by keyword and goes first, so Pizza moves on to violet.
  expect(coloursOf(names).map(({ token }) => token)).toEqual(tokens);
});

it('tells a keyword from a hash, and points at the tokens of the style sheet', () => {
  // "Constructor" would hit an inherited property if the keywords sat in a plain object.
  expect(coloursOf(['Wasser', 'Constructor'])).toMatchObject([
    { source: 'name', bg: 'var(--cat-sky-bg)', fg: 'var(--cat-sky-fg)', accent: 'var(--cat-sky-accent)' },
    { source: 'hash' },
  ]);
});

it('repeats a colour only when the palette is used up, and keeps mint for offers', () => {
  const tokens = coloursOf([...'ABCDEFGHIJKL']).map(({ token }) => token);
  expect(new Set(tokens.slice(0, 11)).size).toBe(11);
  // With all 11 hash colours taken, the twelfth name gets its own token again.
  expect(tokens[11]).toBe(categoryColourToken('L'));
  expect(tokens).not.toContain('mint');
});
