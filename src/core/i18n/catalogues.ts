import ar from '../../catalogues/ar.json';
import de from '../../catalogues/de.json';
import el from '../../catalogues/el.json';
import en from '../../catalogues/en.json';
import es from '../../catalogues/es.json';
import fr from '../../catalogues/fr.json';
import it from '../../catalogues/it.json';
import nl from '../../catalogues/nl.json';
import pl from '../../catalogues/pl.json';
import pt from '../../catalogues/pt.json';
import tr from '../../catalogues/tr.json';
import type { Locale } from './locales';

/** German gives the shape: a key missing in another language, or misspelt in a screen, fails the type check. */
export interface MessageCatalogue {
  pos: typeof de;
}

export const MESSAGE_CATALOGUES: Record<Locale, MessageCatalogue> = {
  en: { pos: en },
  de: { pos: de },
  fr: { pos: fr },
  es: { pos: es },
  it: { pos: it },
  nl: { pos: nl },
  pt: { pos: pt },
  pl: { pos: pl },
  el: { pos: el },
  ar: { pos: ar },
  tr: { pos: tr },
};

declare module 'use-intl' {
  interface AppConfig {
    Locale: Locale;
    Messages: MessageCatalogue;
  }
}
