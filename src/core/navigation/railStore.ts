import { create } from 'zustand';
import { onOperatorLogout } from '../session/sessionStore';
import { readText, writeText } from '../storage';

const COLLAPSED_KEY = 'pos-terminal-rail-collapsed';

export interface RailStore {
  railCollapsed: boolean;
  /** The top bar's search text, as typed. */
  search: string;
  toggleRail(): void;
  setSearch(search: string): void;
  clearSearch(): void;
}

export const useRailStore = create<RailStore>((set, get) => ({
  railCollapsed: readText(COLLAPSED_KEY) === 'true',
  search: '',
  toggleRail() {
    const railCollapsed = !get().railCollapsed;
    writeText(COLLAPSED_KEY, String(railCollapsed));
    set({ railCollapsed });
  },
  setSearch: (search) => set({ search }),
  clearSearch: () => set({ search: '' }),
}));

onOperatorLogout(() => useRailStore.getState().clearSearch());
