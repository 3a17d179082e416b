/*
 * Offers the terminal languages in a single select. The card keeps no state of its own: the choice
 * goes to `setLocale`, and the selected entry is whatever locale the surrounding provider reports.
 */
import { useLocale } from 'use-intl';
import type { Locale } from '../../core/i18n/locales';
import { useTranslator } from '../../core/i18n/translator';
import { setLocale } from '../../core/preferences/appearance';
import { SelectRow } from './rows';
import { SettingsCard } from './SettingsCard';

/** Each under its own name, so that people find theirs whatever the terminal speaks. */
const TERMINAL_LANGUAGES: readonly { value: Locale; label: string }[] = [
  { value: 'de', label: 'Deutsch' },
  { value: 'en', label: 'English' },
  { value: 'fr', label: 'Français' },
  { value: 'es', label: 'Español' },
  { value: 'it', label: 'Italiano' },
  { value: 'nl', label: 'Nederlands' },
  { value: 'pt', label: 'Português' },
  { value: 'pl', label: 'Polski' },
  { value: 'el', label: 'Ελληνικά' },
  { value: 'ar', label: 'العربية' },
  { value: 'tr', label: 'Türkçe' },
];

export function LanguageCard() {
  const t = useTranslator();
  // Taken from the provider, not from the last click, so the select shows the language the texts
  // are really in.
  const locale = useLocale();

  return (
    <SettingsCard title={t('settings.language')}>
      <SelectRow label={t('settings.language')} value={locale} options={TERMINAL_LANGUAGES} onChange={setLocale} />
    </SettingsCard>
  );
}
