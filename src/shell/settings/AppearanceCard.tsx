import './AppearanceCard.css';
import { useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { readTheme, setTheme, type Theme } from '../../core/preferences/appearance';
import { setOskPref, setProductImagesPref, useOskPref, useProductImagesPref } from '../../core/preferences/switches';
import { SwitchRow } from './rows';
import { SettingsCard } from './SettingsCard';

const TERMINAL_THEMES: readonly { theme: Theme; icon: string }[] = [
  { theme: 'light', icon: '☀' },
  { theme: 'dawn', icon: '◐' },
  { theme: 'dark', icon: '☾' },
];

export function AppearanceCard() {
  const t = useTranslator();
  const [currentTheme, setCurrentTheme] = useState(readTheme);
  const hasKeyboard = useOskPref();
  const hasProductImages = useProductImagesPref();

  function chooseTheme(theme: Theme) {
    setTheme(theme);
    setCurrentTheme(theme);
  }

  return (
    <SettingsCard title={t('settings.appearance')}>
      <div className="settings-row settings-theme">
        <span>{t('settings.appearance')}</span>
        <div className="segment" role="group" aria-label={t('settings.appearance')}>
          {TERMINAL_THEMES.map(({ theme, icon }) => (
            <button
              key={theme}
              type="button"
              className={theme === currentTheme ? 'active' : undefined}
              aria-pressed={theme === currentTheme}
              onClick={() => chooseTheme(theme)}
            >
              {icon} {t(`settings.theme.${theme}`)}
            </button>
          ))}
        </div>
      </div>
      <SwitchRow label={t('settings.osk')} value={hasKeyboard} onChange={setOskPref} />
      <SwitchRow
        label={t('suite.productImages')}
        value={hasProductImages}
        testId="settings-product-images"
        onChange={setProductImagesPref}
      />
    </SettingsCard>
  );
}
