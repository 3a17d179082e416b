/*
 * Lets people pick a theme and flip the keyboard and product image switches. The switches show
 * what their preference hooks return and write through the matching setters, while the theme is
 * mirrored in local state.
 */
import './AppearanceCard.css';
import { useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { readTheme, setTheme, type Theme } from '../../core/preferences/appearance';
import { setOskPref, setProductImagesPref, useOskPref, useProductImagesPref } from '../../core/preferences/switches';
import { Segment } from '../../ui/Segment';
import { SwitchRow } from './rows';
import { SettingsCard } from './SettingsCard';

/**
 * Has the same keys as the `choices` below: another theme needs an icon here and a text under
 * `settings.theme`.
 */
const THEME_ICONS = { light: '☀', dawn: '◐', dark: '☾' };

export function AppearanceCard() {
  const t = useTranslator();
  // `readTheme` is passed, not called, so it runs for the first render only; later changes arrive
  // through `chooseTheme`.
  const [currentTheme, setCurrentTheme] = useState(readTheme);
  const hasKeyboard = useOskPref();
  const hasProductImages = useProductImagesPref();

  function chooseTheme(theme: Theme) {
    setTheme(theme);
    // Without this the preference would change but the old segment would stay marked.
    setCurrentTheme(theme);
  }

  return (
    <SettingsCard title={t('settings.appearance')}>
      <div className="settings-row settings-theme">
        <span>{t('settings.appearance')}</span>
        <Segment
          label={t('settings.appearance')}
          choices={['light', 'dawn', 'dark']}
          labelOf={(theme) => `${THEME_ICONS[theme]} ${t(`settings.theme.${theme}`)}`}
          chosen={currentTheme}
          onChoose={chooseTheme}
        />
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
