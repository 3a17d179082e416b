/*
 * Supplies the texts and locale to the screens below it and follows changes of the chosen
 * language. Until the chosen catalogue has arrived, German texts are shown together with the
 * German locale, so that plurals and numbers are formatted to match the words.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { IntlProvider } from 'use-intl';
import { onLocaleChange, readLocale } from '../preferences/appearance';
import { GERMAN_CATALOGUE, MESSAGE_CATALOGUES } from './catalogues';
import { DEFAULT_LOCALE } from './locales';

export function LocaleProvider({ children }: { children: ReactNode }) {
  const [locale, setLocale] = useState(readLocale);
  useEffect(() => onLocaleChange(setLocale), []);

  const texts = (MESSAGE_CATALOGUES[locale] ?? MESSAGE_CATALOGUES[DEFAULT_LOCALE]).useArrival().value?.default;
  const pos = texts ?? GERMAN_CATALOGUE.pos;
  // Keeps the same object between renders while the texts are unchanged.
  const messages = useMemo(() => ({ pos }), [pos]);
  return (
    <IntlProvider locale={texts ? locale : DEFAULT_LOCALE} messages={messages} timeZone="Europe/Berlin">
      {children}
    </IntlProvider>
  );
}
