/**
 * One list feeds both the `Locale` type and the run-time check, so a language added here is then
 * demanded by every record keyed by `Locale`.
 */
export const SUPPORTED_LOCALES = ['en', 'de', 'fr', 'es', 'it', 'nl', 'pt', 'pl', 'el', 'tr', 'ar'] as const;

export type Locale = (typeof SUPPORTED_LOCALES)[number];

export const DEFAULT_LOCALE: Locale = 'de';

export const isSupportedLocale = (code: unknown): code is Locale => SUPPORTED_LOCALES.some((locale) => locale === code);

/**
 * Looks at the language part alone: `ar-EG` is right-to-left too.
 */
export const textDirection = (code: string): 'rtl' | 'ltr' => (code.split('-')[0] === 'ar' ? 'rtl' : 'ltr');
