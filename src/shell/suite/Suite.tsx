import './Suite.css';
import { memo } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { useTranslator } from '../../core/i18n/translator';
import { useModuleStore } from '../../core/navigation/moduleStore';
import { useRailStore } from '../../core/navigation/railStore';
import { type SessionStore, useSessionStore } from '../../core/session/sessionStore';
import { useOrderWatch } from '../../service/order-state/useOrderWatch';
import { DailyNotesDialog } from '../daily-notes/DailyNotesDialog';
import { OnScreenKeyboard } from '../keyboard/OnScreenKeyboard';
import { ModuleLauncher } from '../launcher/ModuleLauncher';
import { type ModuleDescriptor, moduleList } from '../moduleList';
import { SettingsDialog } from '../settings/SettingsDialog';
import { SuiteRail } from './SuiteRail';
import { SuiteTopBar } from './SuiteTopBar';
import type { SuiteFrame } from './useSuiteFrame';

const selectOfferedModules = (session: SessionStore) =>
  moduleList.filter(({ requiresModule }) => !requiresModule || session.hasModule(requiresModule));

/** Nothing that happens in the frame redraws the module. */
const ModuleScreen = memo(({ Component }: Pick<ModuleDescriptor, 'Component'>) => <Component />);

export function Suite({ frame, token }: { frame: SuiteFrame; token: string }) {
  const t = useTranslator();
  const modules = useSessionStore(useShallow(selectOfferedModules));
  const active = useModuleStore((store) => modules.find(({ id }) => id === store.activeModuleId));
  const setActiveModuleId = useModuleStore((store) => store.setActiveModuleId);
  const railCollapsed = useRailStore((store) => store.railCollapsed);
  useOrderWatch(token);

  return (
    <div className={frame.isMenuOpen ? 'suite-app menu-open' : 'suite-app'}>
      <SuiteRail
        modules={modules}
        activeId={active?.id ?? null}
        settingsOpen={frame.isSettingsOpen}
        collapsed={railCollapsed}
        onOpenModule={frame.chooseFromRail}
        onOpenLauncher={() => frame.chooseFromRail(null)}
        onSettings={frame.openSettings}
      />
      {frame.isMenuOpen && (
        <button
          type="button"
          className="suite-menu-backdrop"
          aria-label={t('suite.modulesMenuClose')}
          onClick={frame.closeMenu}
        />
      )}
      <div className="suite-main">
        <SuiteTopBar
          title={active ? t(`suite.modules.${active.i18nKey}.title`) : t('suite.chooseModule')}
          inModule={active !== undefined}
          kasseControls={active?.id === 'kasse'}
          productImages={frame.productImages}
          onToggleProductImages={frame.toggleProductImages}
          onOpenMenu={frame.toggleMenu}
          onBack={frame.goBack}
        />
        <DailyNotesDialog token={token} />
        <main className="suite-content">
          {active ? (
            <ModuleScreen Component={active.Component} />
          ) : (
            <ModuleLauncher modules={modules} onOpen={setActiveModuleId} />
          )}
        </main>
      </div>
      {frame.isSettingsOpen && <SettingsDialog onClose={frame.closeSettings} />}
      <OnScreenKeyboard />
    </div>
  );
}
