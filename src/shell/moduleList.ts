import type { ComponentType } from 'react';
import type { VenueModuleCode } from '../core/api/auth';
import type { MessageCatalogue } from '../core/i18n/catalogues';
import type { SuiteModuleId } from '../core/navigation/moduleStore';
import { lateScreen } from './lateScreen';

export interface ModuleDescriptor {
  id: SuiteModuleId;
  /** Names the texts below `suite.modules`. */
  i18nKey: keyof MessageCatalogue['pos']['suite']['modules'];
  /** An emoji. */
  icon: string;
  Component: ComponentType;
  /** The module is offered only where the venue has booked this. */
  requiresModule?: VenueModuleCode;
}

/** In the order of the launcher. */
export const moduleList: readonly ModuleDescriptor[] = [
  { id: 'tische', i18nKey: 'tische', icon: '🪑', Component: lateScreen((screens) => screens.TablesScreen) },
  { id: 'kasse', i18nKey: 'kasse', icon: '🧾', Component: lateScreen((screens) => screens.CheckoutScreen) },
  { id: 'timeclock', i18nKey: 'timeclock', icon: '🕐', Component: lateScreen((screens) => screens.TimeClockScreen) },
  { id: 'kds', i18nKey: 'kitchen', icon: '🍳', Component: lateScreen((screens) => screens.KitchenDisplayScreen) },
];
