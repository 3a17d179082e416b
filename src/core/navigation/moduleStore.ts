import { create } from 'zustand';

export type SuiteModuleId = 'tische' | 'kasse' | 'timeclock' | 'kds';

const DEFAULT_MODULE_ID: SuiteModuleId = 'kasse';

/** The table that the tables module leaves for the checkout. */
export interface TableHandoff {
  tableId: string;
  tableName?: string;
  openOrderId?: string | null;
}

export interface ModuleStore {
  /** Null shows the launcher. */
  activeModuleId: SuiteModuleId | null;
  handoff: TableHandoff | null;
  setActiveModuleId(id: SuiteModuleId | null): void;
  openModuleWith(id: SuiteModuleId, handoff: TableHandoff): void;
  /** Each handoff is taken once. */
  takeHandoff(): TableHandoff | null;
}

export const useModuleStore = create<ModuleStore>((set, get) => ({
  activeModuleId: DEFAULT_MODULE_ID,
  handoff: null,
  setActiveModuleId: (activeModuleId) => set({ activeModuleId }),
  openModuleWith: (activeModuleId, handoff) => set({ activeModuleId, handoff }),
  takeHandoff() {
    const { handoff } = get();
    if (handoff) set({ handoff: null });
    return handoff;
  },
}));
