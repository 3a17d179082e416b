/*
 * Gathers the settings cards in one dialog. The cards get no props from here and do not depend on
 * each other: each reads and writes its own preferences. The dialog itself handles only closing
 * and signing out.
 */
import './SettingsDialog.css';
import { useTranslator } from '../../core/i18n/translator';
import { useSessionStore } from '../../core/session/sessionStore';
import { Dialog, DialogHead } from '../../ui/Dialog';
import { UpdateCard } from '../updates/UpdateCard';
import { AppearanceCard } from './AppearanceCard';
import { ConnectionCard } from './ConnectionCard';
import { LanguageCard } from './LanguageCard';
import { PrinterCards } from './PrinterCards';
import { SettingsCard } from './SettingsCard';

/** There is no save step: every control writes its preference at once. */
export function SettingsDialog({ onClose }: { onClose: () => void }) {
  const t = useTranslator();
  const logoutOperator = useSessionStore((session) => session.logoutOperator);

  // Closing is a step of its own: whether the dialog is open is up to the parent that passed
  // `onClose`, not to the session store.
  function signOut() {
    logoutOperator();
    onClose();
  }

  // `UpdateCard` is wrapped in a `SettingsCard` here, whereas the other cards bring their own
  // frame.
  return (
    <Dialog
      label={t('settings.title')}
      backdropClassName="pos-settings-backdrop"
      className="dialog pos-settings"
      onClose={onClose}
    >
      <DialogHead title={`⚙ ${t('settings.title')}`} close={{ label: t('settings.close'), onClick: onClose }} />
      <div className="dialog-body">
        <LanguageCard />
        <AppearanceCard />
        <PrinterCards />
        <ConnectionCard />
        <SettingsCard title={t('appUpdate.sectionTitle')}>
          <UpdateCard />
        </SettingsCard>
      </div>
      <footer className="dialog-foot">
        <button type="button" className="btn" onClick={signOut}>
          {t('settings.logout')}
        </button>
      </footer>
    </Dialog>
  );
}
