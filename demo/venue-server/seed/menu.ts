/*
 * Builds the demo menu. For each category a small function puts products on its shelf with the
 * right tax class and print station; CARD calls these functions, and PRODUCTS adds each key as the
 * product's id. Other seeds pick dishes from PRODUCTS by key, while seedMenu gives a venue its own
 * copy, cut or lengthened to the number asked for.
 */
import type { MenuProduct } from '../../../src/core/api/menu';
import { REDUCED_VAT_RATE, STANDARD_VAT_RATE } from '../../../src/core/money/tax';
import type { Menu } from '../state';
import { MODIFIERS } from './modifiers';
import { PICTURES } from './pictures';

/**
 * The keys are for the code, the ids for the data: the kitchen's routing and each product's
 * categoryId use the ids, so both follow when one is changed here.
 */
export const CATEGORIES = {
  starters: { id: 'vorspeisen', name: 'Vorspeisen' },
  salads: { id: 'salate', name: 'Salate' },
  mains: { id: 'hauptgerichte', name: 'Hauptgerichte' },
  pizza: { id: 'pizza', name: 'Pizza' },
  sides: { id: 'beilagen', name: 'Beilagen' },
  desserts: { id: 'desserts', name: 'Desserts' },
  softDrinks: { id: 'alkoholfrei', name: 'Alkoholfrei' },
  beer: { id: 'bier', name: 'Bier' },
  wine: { id: 'wein', name: 'Wein' },
  coffee: { id: 'kaffee', name: 'Kaffee & Tee' },
  shop: { id: 'hofladen', name: 'Hofladen' },
};

type Particulars = Partial<MenuProduct>;

/**
 * Sets no taxRate, so dishes carry the standard rate from `shelf` beside their class
 * REDUCED_TAKEAWAY.
 */
const food: Particulars = { effectiveTaxClass: 'REDUCED_TAKEAWAY', printStation: 'Küche' };
const drink: Particulars = { effectiveTaxClass: 'ALWAYS_STANDARD', printStation: 'Bar' };
/**
 * Has no print station, and brings its own rate because the default in `shelf` is the standard
 * one.
 */
const grocery: Particulars = { effectiveTaxClass: 'ALWAYS_REDUCED', taxRate: REDUCED_VAT_RATE };

/**
 * Takes the category and kind first and the single product later. The order of the spreads
 * matters: defaults, then the kind, then the product's particulars, the last one winning. The id
 * is left out of the type because it is only known from the key in CARD.
 */
const shelf =
  (category: { id: string }, kind: Particulars) =>
  (name: string, price: number, particulars?: Particulars): Omit<MenuProduct, 'id'> => ({
    name,
    categoryId: category.id,
    price,
    taxRate: STANDARD_VAT_RATE,
    isAvailable: true,
    isHalvable: false,
    modifierGroups: [],
    ...kind,
    ...particulars,
  });

const starter = shelf(CATEGORIES.starters, food);
const salad = shelf(CATEGORIES.salads, food);
const main = shelf(CATEGORIES.mains, food);
/**
 * Pizzas can be halved unless they say otherwise, as the Calzone does with its own isHalvable.
 */
const pizza = shelf(CATEGORIES.pizza, { ...food, isHalvable: true });
const side = shelf(CATEGORIES.sides, food);
const dessert = shelf(CATEGORIES.desserts, food);
const softDrink = shelf(CATEGORIES.softDrinks, drink);
const beer = shelf(CATEGORIES.beer, drink);
const wine = shelf(CATEGORIES.wine, drink);
const coffee = shelf(CATEGORIES.coffee, drink);
const shop = shelf(CATEGORIES.shop, grocery);

/**
 * Prices are decimal amounts, 6.5 and not 650. A few products exist for a special case: the
 * Forelle is sold out, the Rumpsteak has two modifier groups, and the Bierkrug sets class and rate
 * back to standard on a shelf of reduced goods. A key becomes the product's id, so renaming one
 * changes the data and every seed that uses it.
 */
const CARD = {
  flaedlesuppe: starter('Flädlesuppe', 6.5),
  kuerbissuppe: starter('Kürbiscremesuppe', 7.2),
  obatzda: starter('Obatzda mit Brezel', 8.9),
  bruschetta: starter('Bruschetta', 7.5),
  vesperbrett: starter('Schwarzwälder Vesperbrett', 14.5),

  beilagensalat: salad('Kleiner gemischter Salat', 5.5),
  feldsalat: salad('Feldsalat mit Speck', 10.9),
  wurstsalat: salad('Badischer Wurstsalat', 12.5),
  ziegenkaesesalat: salad('Salat mit Ziegenkäse', 14.9),

  schnitzel: main('Wiener Schnitzel', 22.5, { imageUrl: PICTURES.schnitzel }),
  rumpsteak: main('Rumpsteak', 28.9, { modifierGroups: [MODIFIERS.doneness, MODIFIERS.side] }),
  burger: main('Lindenhof-Burger', 16.9, { modifierGroups: [MODIFIERS.toppings] }),
  kaesespaetzle: main('Käsespätzle', 14.5),
  maultaschen: main('Geschmälzte Maultaschen', 15.8),
  sauerbraten: main('Sauerbraten mit Knödeln', 21.9),
  zwiebelrostbraten: main('Zwiebelrostbraten', 26.5),
  forelle: main('Forelle Müllerin', 23.5, { isAvailable: false }),
  risotto: main('Steinpilzrisotto', 17.5),
  currywurst: main('Currywurst mit Pommes', 11.9),

  margherita: pizza('Margherita', 9.5, { imageUrl: PICTURES.pizza }),
  salami: pizza('Salami', 11),
  funghi: pizza('Funghi', 10.9),
  diavola: pizza('Diavola', 12.5),
  quattroFormaggi: pizza('Quattro Formaggi', 13.2),
  calzone: pizza('Calzone', 12.9, { isHalvable: false }),

  pommes: side('Pommes frites', 4.5),
  bratkartoffeln: side('Bratkartoffeln', 4.9),
  spaetzle: side('Spätzle', 4.2),
  brezel: side('Brezel', 2),

  apfelstrudel: dessert('Apfelstrudel', 6.9),
  kirschtorte: dessert('Schwarzwälder Kirschtorte', 5.4),
  kaiserschmarrn: dessert('Kaiserschmarrn', 9.8),
  roteGruetze: dessert('Rote Grütze', 6.2),
  eis: dessert('Gemischtes Eis', 5.5),

  wasser: softDrink('Mineralwasser 0,25 l', 2.8),
  wasserFlasche: softDrink('Mineralwasser 0,75 l', 6.2),
  apfelschorle: softDrink('Apfelschorle 0,4 l', 3.9),
  cola: softDrink('Cola 0,33 l', 3.5),
  limonade: softDrink('Hausgemachte Limonade', 4.8),
  orangensaft: softDrink('Orangensaft 0,2 l', 3.6),

  pils: beer('Pils 0,3 l', 3.8),
  helles: beer('Helles 0,5 l', 4.9),
  weizen: beer('Hefeweizen 0,5 l', 5),
  radler: beer('Radler 0,5 l', 4.7),
  kellerbier: beer('Kellerbier 0,5 l', 5.2),

  riesling: wine('Riesling 0,2 l', 6.5),
  grauburgunder: wine('Grauburgunder 0,2 l', 6.9),
  spaetburgunder: wine('Spätburgunder 0,2 l', 7.5),
  weinschorle: wine('Weinschorle 0,25 l', 4.6),
  sekt: wine('Winzersekt 0,1 l', 5.9),

  espresso: coffee('Espresso', 2.5),
  kaffee: coffee('Tasse Kaffee', 3),
  cappuccino: coffee('Cappuccino', 3.8),
  latte: coffee('Latte macchiato', 4.4, { modifierGroups: [MODIFIERS.milk] }),
  kakao: coffee('Heiße Schokolade', 4.2),
  tee: coffee('Kännchen Tee', 4),

  honig: shop('Waldhonig 500 g', 8.5),
  bauernbrot: shop('Bauernbrot', 4.8),
  marmelade: shop('Kirschmarmelade', 5),
  bierkrug: shop('Bierkrug', 10, { effectiveTaxClass: 'STANDARD', taxRate: STANDARD_VAT_RATE }),
};

/** A product's key is its id. */
export const PRODUCTS = Object.fromEntries(
  Object.entries(CARD).map(([id, product]) => [id, { id, ...product }]),
) as Record<keyof typeof CARD, MenuProduct>;

/** A longer menu repeats the card with numbered names. */
export function seedMenu(productCount?: number): Menu {
  const card = Object.values(PRODUCTS);
  // Only a missing count means the whole card; 0 is kept and gives a menu without products.
  const count = productCount ?? card.length;
  // The card has 60 products. For 130, three rounds make 180, which are cut to 130: the card
  // itself, all of it again with "-2" on the ids, and ten more up to `schnitzel-3`, "Wiener
  // Schnitzel 3". The suffix keeps the ids unique.
  const rounds = Array.from({ length: Math.ceil(count / card.length) }, (_, round) =>
    round === 0
      ? card
      : card.map((one) => ({ ...one, id: `${one.id}-${round + 1}`, name: `${one.name} ${round + 1}` })),
  );
  // The copy keeps a venue's changes away from PRODUCTS and CATEGORIES. It is made in one go, so
  // repeated products still share their modifier groups within the menu. All categories are
  // listed, even if a small count leaves some of them empty.
  return structuredClone({ categories: Object.values(CATEGORIES), products: rounds.flat().slice(0, count) });
}
