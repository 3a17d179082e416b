import de from '../../catalogues/de.json';
import { type LatePiece, latePiece } from '../latePiece';
import type { Locale } from './locales';

type Texts = typeof de;

/** German gives the shape: a key missing in another language, or misspelt in a screen, fails the type check. */
export interface MessageCatalogue {
  pos: Texts;
}

/** In the first load, since it stands in for a catalogue that has not arrived. */
export const GERMAN_CATALOGUE: MessageCatalogue = { pos: de };

export const MESSAGE_CATALOGUES: Record<Locale, LatePiece<{ default: Texts }>> = {
  en: latePiece(() => import('../../catalogues/en.json')),
  de: latePiece(async () => ({ default: de })),
  fr: latePiece(() => import('../../catalogues/fr.json')),
  es: latePiece(() => import('../../catalogues/es.json')),
  it: latePiece(() => import('../../catalogues/it.json')),
  nl: latePiece(() => import('../../catalogues/nl.json')),
  pt: latePiece(() => import('../../catalogues/pt.json')),
  pl: latePiece(() => import('../../catalogues/pl.json')),
  el: latePiece(() => import('../../catalogues/el.json')),
  ar: latePiece(() => import('../../catalogues/ar.json')),
  tr: latePiece(() => import('../../catalogues/tr.json')),
};

export const loadAllCatalogues = () => Promise.all(Object.values(MESSAGE_CATALOGUES).map((piece) => piece.load()));

declare module 'use-intl' {
  interface AppConfig {
    Locale: Locale;
    Messages: MessageCatalogue;
  }
}
