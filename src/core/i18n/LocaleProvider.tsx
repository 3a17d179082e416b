import { type ReactNode, useEffect, useState } from 'react';
import { IntlProvider } from 'use-intl';
import { onLocaleChange, readLocale } from '../preferences/appearance';
import { MESSAGE_CATALOGUES } from './catalogues';
import { DEFAULT_LOCALE } from './locales';

export function LocaleProvider({ children }: { children: ReactNode }) {
  const [locale, setLocale] = useState(readLocale);
  useEffect(() => onLocaleChange(setLocale), []);

  const messages = MESSAGE_CATALOGUES[locale] ?? MESSAGE_CATALOGUES[DEFAULT_LOCALE];
  return (
    <IntlProvider locale={locale} messages={messages} timeZone="Europe/Berlin">
      {children}
    </IntlProvider>
  );
}
