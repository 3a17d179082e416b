/*
 * Holds each language's catalogue against the German one and checks that its texts survive
 * formatting. The JSON source is read from disk and compared with what the loaded catalogue shows,
 * so a difference between the two comes to light. Two tables at the end pin down the plural forms
 * of single languages.
 */
import { readFileSync } from 'node:fs';
import { createTranslator } from 'use-intl';
import { describe, expect, it } from 'vitest';
import { MESSAGE_CATALOGUES } from './catalogues';
import { type Locale, SUPPORTED_LOCALES } from './locales';
import type { MessageKey } from './translator';

type Tree = { [segment: string]: Tree | string };

/**
 * Joins nested names with dots: `{ kitchen: { openCount: 'x' } }` becomes `['kitchen.openCount',
 * 'x']`, which is the form the translator takes as a key.
 */
const flatten = (tree: Tree, prefix = ''): [key: string, text: string][] =>
  Object.entries(tree).flatMap(([segment, node]) =>
    typeof node === 'string' ? [[prefix + segment, node]] : flatten(node, `${prefix}${segment}.`),
  );

/** As written: an import would give the compiled messages. */
const sourceOf = (locale: Locale) => flatten(JSON.parse(readFileSync(`src/catalogues/${locale}.json`, 'utf8')));

const translatorOf = async (locale: Locale) =>
  createTranslator({ locale, messages: { pos: (await MESSAGE_CATALOGUES[locale].load()).default }, namespace: 'pos' });

const isPlural = (text: string) => text.startsWith('{count, plural,');

/**
 * Sorted and without repeats, because a translation may change word order or use an argument
 * twice. Plural texts are merely marked as such, since languages differ in their branches. A text
 * without placeholders gives null from `match`, which makes an empty set.
 */
const placeholdersOf = (text: string) =>
  isPlural(text) ? ['plural'] : [...new Set(text.match(/\{\w+\}|<\/?\w+>/g))].sort();

const shapeOf = (locale: Locale) =>
  Object.fromEntries(sourceOf(locale).map(([key, text]) => [key, placeholdersOf(text)]));

describe.each(SUPPORTED_LOCALES)('the catalogue "%s"', (locale) => {
  it('has the keys, arguments and tags of the German one', () => {
    expect(shapeOf(locale)).toEqual(shapeOf('de'));
  });

  it('shows every text as it is written, apostrophes, blanks and invisible marks included', async () => {
    const t = await translatorOf(locale);
    for (const [key, text] of sourceOf(locale).filter(([, text]) => !isPlural(text))) {
      // Each argument is given its own placeholder as value, so `{name}` is replaced by `{name}`
      // and the result must equal the source. The `strong` tag is rebuilt for the same reason.
      const unchanged = Object.fromEntries([...text.matchAll(/\{(\w+)\}/g)].map(([whole, name]) => [name, whole]));
      const shown = t.markup(key as MessageKey, { ...unchanged, strong: (words) => `<strong>${words}</strong>` });
      expect(text, key).not.toBe('');
      expect(shown, key).toBe(text);
    }
  });

  it('formats every plural text for every count', async () => {
    const t = await translatorOf(locale);
    for (const [key] of sourceOf(locale).filter(([, text]) => isPlural(text))) {
      // Fails on an empty text, on leftover braces or `#`, and on the key itself, which is what
      // the translator shows when a message is missing or cannot be formatted.
      for (const count of [0, 1, 2, 3, 11, 100]) expect(t(key as MessageKey, { count })).not.toMatch(/^$|[{}#]|^pos\./);
    }
  });
});

// Polish needs four forms: 22 and 112 differ although both end in 2, and a fraction has its own.
// Zero takes the singular in Portuguese but the plural in Spanish.
it.each<[Locale, number, string]>([
  ['pl', 0, '0 otwartych zamówień'],
  ['pl', 1, '1 otwarte zamówienie'],
  ['pl', 22, '22 otwarte zamówienia'],
  ['pl', 112, '112 otwartych zamówień'],
  ['pl', 1.5, '1,5 otwartego zamówienia'],
  ['pt', 0, '0 pedido em aberto'],
  ['es', 0, '0 pedidos abiertos'],
  ['tr', 12345, '12.345 açık sipariş'],
])('counts in %s: %d', async (locale, count, text) => {
  expect((await translatorOf(locale))('kitchen.openCount', { count })).toBe(text);
});

// One row for each of the six Arabic plural forms. The last two digits decide for larger numbers,
// so 103 goes with 3, while 102 does not go with 2. `\p{N}` accepts Arabic as well as Western
// digits.
it.each([
  [0, /^لا أصناف$/],
  [1, /^صنف واحد$/],
  [2, /^صنفان$/],
  [103, /^\p{N}+ أصناف$/u],
  [11, /^\p{N}+ صنفًا$/u],
  [102, /^\p{N}+ صنف$/u],
])('counts in Arabic: %i', async (count, text) => {
  expect((await translatorOf('ar'))('kitchen.itemCount', { count })).toMatch(text);
});
