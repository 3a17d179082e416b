import { createRequire } from 'node:module';
import type german from '../../src/catalogues/de.json';
import type { Locale } from '../../src/core/i18n/locales';

export type Texts = typeof german;

/** A catalogue as it is written, placeholders included. */
export const textsOf = (locale: Locale): Texts => createRequire(import.meta.url)(`../../src/catalogues/${locale}.json`);
