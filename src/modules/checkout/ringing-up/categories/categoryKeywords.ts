/**
 * Lists the colour tokens and the words that select them, and flattens both into one map from word
 * to token. The order matters: a category whose colour is taken moves on to the next free token,
 * wrapping from slate to sage.
 */
export const categoryPalette = [
  'mint',
  'sage',
  'amber',
  'peach',
  'rose',
  'pink',
  'violet',
  'lilac',
  'periwinkle',
  'sky',
  'teal',
  'slate',
] as const;

/**
 * Derived from the list, so a new colour there fails to compile until the keyword record has an
 * entry for it.
 */
export type ColourToken = (typeof categoryPalette)[number];

/** In normalised form: lower case, umlauts spelled out. */
const KEYWORDS: Record<ColourToken, string> = {
  mint: 'aktion aktionen specials special tagesangebot tageskarte empfehlung empfehlungen angebot angebote offers',
  sky: `getraenk getraenke drink drinks beverage beverages softdrink softdrinks alkoholfrei alkoholfreie limonade limo
    saft saefte juice juices wasser water eistee`,
  periwinkle: `spirituosen spirits cocktail cocktails longdrink longdrinks shot shots schnaps aperitif digestif
    alkoholisch alkoholische alcoholic liquor`,
  amber: 'bier biere beer beers pils weizen fassbier draft lager ale radler',
  rose: 'wein weine wine wines sekt prosecco champagner champagne',
  lilac: 'kaffee coffee espresso cappuccino latte tee tea kakao heissgetraenk heissgetraenke',
  teal: 'vorspeise vorspeisen starter starters appetizer appetizers antipasti tapas',
  peach: 'suppe suppen soup soups eintopf',
  sage: 'salat salate salad salads vegetarisch vegetarian vegan bowl bowls',
  violet: 'hauptgericht hauptgerichte hauptspeise hauptspeisen main mains courses speise speisen food gericht gerichte',
  pink: 'dessert desserts nachtisch nachspeise nachspeisen suessspeisen sweets eis kuchen cake gebaeck',
  slate: `beilage beilagen side sides snack snacks fingerfood pommes fries brot bread sonstiges sonstige diverse
    diverses verschiedenes other misc zubehoer tabak tobacco merch`,
};

/**
 * Splitting on runs of whitespace copes with the line breaks in the longer strings. A space at
 * either end would add an empty keyword, which a name without letters or digits would then match.
 * Of a word listed twice, the later token wins.
 */
export const categoryKeywordColours: ReadonlyMap<string, ColourToken> = new Map(
  categoryPalette.flatMap((token) => KEYWORDS[token].split(/\s+/).map((keyword) => [keyword, token])),
);
