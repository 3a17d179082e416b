import { render } from '@testing-library/react';
import type { ReactElement } from 'react';
import { loadAllCatalogues } from '../core/i18n/catalogues';
import { LocaleProvider } from '../core/i18n/LocaleProvider';

await loadAllCatalogues();

/** Renders with the real catalogue: German, unless the test has stored another language. */
export const renderScreen = (screen: ReactElement) => render(screen, { wrapper: LocaleProvider });
