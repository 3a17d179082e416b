import './SuiteRail.css';
import type { ComponentType, ReactNode } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import type { SuiteModuleId } from '../../core/navigation/moduleStore';
import { useSessionStore } from '../../core/session/sessionStore';
import { ClockIcon, GearIcon, type IconProps, PotIcon, ReceiptIcon, TableIcon } from '../../ui/icons';
import { SuiteBrand } from '../brand/SuiteBrand';
import type { ModuleDescriptor } from '../moduleList';
import { initialsOf, moduleOrderIndex, roleLabel } from './railRules';

export const RAIL_ID = 'suite-rail';

const MODULE_ICONS: Partial<Record<SuiteModuleId, ComponentType<IconProps>>> = {
  kasse: ReceiptIcon,
  tische: TableIcon,
  kds: PotIcon,
  timeclock: ClockIcon,
};

interface SuiteRailProps {
  modules: readonly ModuleDescriptor[];
  activeId: SuiteModuleId | null;
  settingsOpen: boolean;
  collapsed?: boolean;
  onOpenModule: (id: SuiteModuleId) => void;
  onOpenLauncher: () => void;
  onSettings: () => void;
}

export function SuiteRail({
  modules,
  activeId,
  settingsOpen,
  collapsed = false,
  onOpenModule,
  onOpenLauncher,
  onSettings,
}: SuiteRailProps) {
  const t = useTranslator();
  const isLauncherOpen = !activeId && !settingsOpen;
  const inRailOrder = [...modules].sort((a, b) => moduleOrderIndex(a.id) - moduleOrderIndex(b.id));

  return (
    <nav
      id={RAIL_ID}
      className={collapsed ? 'suite-rail collapsed' : 'suite-rail'}
      data-collapsed={collapsed}
      aria-label={t('suite.navLabel')}
    >
      <div className={isLauncherOpen ? 'rail-logo chosen' : 'rail-logo'}>
        <SuiteBrand compact={collapsed} size={collapsed ? 26 : 30} />
        <button
          type="button"
          className="cover-btn own-look"
          aria-label={t('suite.overview')}
          title={t('suite.overview')}
          aria-current={isLauncherOpen ? 'page' : undefined}
          onClick={onOpenLauncher}
        />
      </div>
      {inRailOrder.map(({ id, i18nKey, icon }) => {
        const Icon = MODULE_ICONS[id];
        return (
          <RailItem
            key={id}
            moduleId={id}
            icon={Icon ? <Icon size={22} /> : <span aria-hidden="true">{icon}</span>}
            title={t(`suite.modules.${i18nKey}.title`)}
            isActive={id === activeId && !settingsOpen}
            onClick={() => onOpenModule(id)}
          />
        );
      })}
      <div className="rail-foot">
        <RailItem icon={<GearIcon />} title={t('suite.settings')} isActive={settingsOpen} onClick={onSettings} />
        <RailOperator />
      </div>
    </nav>
  );
}

interface RailItemProps {
  moduleId?: SuiteModuleId;
  icon: ReactNode;
  title: string;
  isActive: boolean;
  onClick: () => void;
}

function RailItem({ moduleId, icon, title, isActive, onClick }: RailItemProps) {
  return (
    <button
      type="button"
      className={isActive ? 'rail-item active' : 'rail-item'}
      data-module={moduleId}
      aria-label={title}
      title={title}
      aria-current={isActive ? 'page' : undefined}
      onClick={onClick}
    >
      {icon}
      <span className="rail-text">{title}</span>
    </button>
  );
}

function RailOperator() {
  const t = useTranslator();
  const name = useSessionStore((session) => session.user?.name);
  const role = useSessionStore((session) => session.role);

  return (
    <div className="rail-operator" title={name ?? ''}>
      <span className="rail-avatar" aria-hidden="true">
        {initialsOf(name)}
      </span>
      <span className="rail-text">
        <b>{name ? <bdi>{name}</bdi> : t('suite.noOperator')}</b>
        {role && <small>{roleLabel(role, t)}</small>}
      </span>
    </div>
  );
}
