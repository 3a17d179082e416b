import './ModuleLauncher.css';
import { useTranslator } from '../../core/i18n/translator';
import type { SuiteModuleId } from '../../core/navigation/moduleStore';
import type { ModuleDescriptor } from '../moduleList';
import { AutoClockBanner } from './AutoClockBanner';

interface ModuleLauncherProps {
  modules: readonly ModuleDescriptor[];
  onOpen: (id: SuiteModuleId) => void;
}

export function ModuleLauncher({ modules, onOpen }: ModuleLauncherProps) {
  const t = useTranslator();

  return (
    <div className="launcher">
      <AutoClockBanner />
      <h1>{t('suite.chooseModule')}</h1>
      <div className="launcher-grid">
        {modules.map(({ id, i18nKey, icon }) => (
          <button key={id} type="button" className="launcher-card" onClick={() => onOpen(id)}>
            <span className="launcher-icon" aria-hidden="true">
              {icon}
            </span>
            <b>{t(`suite.modules.${i18nKey}.title`)}</b>
            <small>{t(`suite.modules.${i18nKey}.desc`)}</small>
          </button>
        ))}
      </div>
    </div>
  );
}
