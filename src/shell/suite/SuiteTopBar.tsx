import './SuiteTopBar.css';
import { useTranslator } from '../../core/i18n/translator';
import { useRailStore } from '../../core/navigation/railStore';
import { useSessionStore } from '../../core/session/sessionStore';
import { ConsumptionSwitch } from '../../modules/checkout/screen/ConsumptionSwitch';
import { ChevronIcon, ImageIcon, MenuIcon } from '../../ui/icons';
import { SuiteBrand } from '../brand/SuiteBrand';
import { SyncStatusChip } from '../sync-chip/SyncStatusChip';
import { SearchBox } from './SearchBox';
import { RAIL_ID } from './SuiteRail';

interface SuiteTopBarProps {
  title: string;
  inModule: boolean;
  /** The checkout's search and switches stand in place of the title. */
  kasseControls?: boolean;
  productImages: boolean;
  onToggleProductImages: () => void;
  onOpenMenu?: () => void;
  onBack?: () => void;
}

export function SuiteTopBar({
  title,
  inModule,
  kasseControls = false,
  productImages,
  onToggleProductImages,
  onOpenMenu,
  onBack,
}: SuiteTopBarProps) {
  const t = useTranslator();

  return (
    <header className="suite-topbar">
      <span className="topbar-brand topbar-narrow-only">
        <SuiteBrand compact size={26} />
      </span>
      <RailToggle />
      {kasseControls ? <SearchBox /> : <Titles title={title} />}
      <span className="topbar-gap" />
      {kasseControls && (
        <>
          <button
            type="button"
            className="chip-btn topbar-wide-only"
            data-testid="product-images-toggle"
            title={t('suite.productImages')}
            aria-pressed={productImages}
            onClick={onToggleProductImages}
          >
            <ImageIcon />
            {t('suite.productImages')}
          </button>
          <ConsumptionSwitch className="topbar-wide-only" testId="kasse-consumption" />
        </>
      )}
      <SyncStatusChip />
      {inModule && onBack && (
        <button
          type="button"
          className="back-btn"
          aria-label={t('suite.back')}
          title={t('suite.back')}
          onClick={onBack}
        >
          <ChevronIcon dir="start" />
          <span className="topbar-wide-only">{t('suite.back')}</span>
        </button>
      )}
      {onOpenMenu && (
        <button
          type="button"
          className="icon-btn topbar-narrow-only"
          data-testid="suite-modules-menu"
          aria-label={t('suite.modulesMenu')}
          title={t('suite.modulesMenu')}
          onClick={onOpenMenu}
        >
          <MenuIcon />
        </button>
      )}
    </header>
  );
}

function RailToggle() {
  const t = useTranslator();
  const isCollapsed = useRailStore((store) => store.railCollapsed);
  const toggleRail = useRailStore((store) => store.toggleRail);
  const label = t(isCollapsed ? 'suite.railExpand' : 'suite.railCollapse');

  return (
    <button
      type="button"
      className="icon-btn topbar-wide-only"
      data-testid="suite-rail-toggle"
      aria-label={label}
      title={label}
      aria-expanded={!isCollapsed}
      aria-controls={RAIL_ID}
      onClick={toggleRail}
    >
      <MenuIcon />
    </button>
  );
}

function Titles({ title }: { title: string }) {
  const organizationName = useSessionStore((session) => session.organization?.name);

  return (
    <div className="topbar-titles topbar-wide-only">
      <b>{title}</b>
      {organizationName && (
        <small>
          <bdi>{organizationName}</bdi>
        </small>
      )}
    </div>
  );
}
