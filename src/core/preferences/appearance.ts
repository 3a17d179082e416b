import { readHostText } from '../host/host';
import { DEFAULT_LOCALE, isSupportedLocale, type Locale, textDirection } from '../i18n/locales';
import { createListeners } from '../listeners';
import { readText, writeText } from '../storage';

const LOCALE_KEY = 'pos-terminal-locale';
const THEME_KEY = 'pos-terminal-theme';

export type Theme = 'light' | 'dawn' | 'dark';

const localeListeners = createListeners<[Locale]>();

export const onLocaleChange = localeListeners.add;

export const readLocale = (): Locale =>
  [readText(LOCALE_KEY), readHostText('__POS_LOCALE')].find(isSupportedLocale) ?? DEFAULT_LOCALE;

export function setLocale(locale: Locale): void {
  writeText(LOCALE_KEY, locale);
  showLocale(locale);
  localeListeners.notify(locale);
}

export function readTheme(): Theme {
  const stored = readText(THEME_KEY);
  return stored === 'light' || stored === 'dawn' ? stored : 'dark';
}

export function setTheme(theme: Theme): void {
  writeText(THEME_KEY, theme);
  showTheme(theme);
}

export function applyDocumentPrefs(): void {
  showLocale(readLocale());
  showTheme(readTheme());
}

function showLocale(locale: Locale): void {
  document.documentElement.lang = locale;
  document.documentElement.dir = textDirection(locale);
}

function showTheme(theme: Theme): void {
  document.documentElement.dataset.theme = theme;
}
