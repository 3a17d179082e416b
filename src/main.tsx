import './ui/styles';
import { createRoot } from 'react-dom/client';
import { LocaleProvider } from './core/i18n/LocaleProvider';
import { applyDocumentPrefs } from './core/preferences/appearance';

applyDocumentPrefs();
createRoot(document.getElementById('root') as HTMLElement).render(<LocaleProvider>{null}</LocaleProvider>);
