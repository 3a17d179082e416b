/*
 * Holds the settings of this kitchen screen in one store for the whole app and saves them on the
 * device. Stored values are loaded once, when the module is first imported; after that, components
 * read the store and change it through its actions. Each change reaches the subscriber at the end,
 * so no action has to save by itself.
 */
import { create } from 'zustand';
import { type KitchenThresholds, normalizeThresholds } from '../tickets/age';
import {
  type KitchenDensity,
  type KitchenSettingValues,
  type KitchenView,
  loadKitchenSettings,
  MAX_AUTO_BUMP_MINUTES,
  saveKitchenSettings,
} from './storedSettings';

export interface KitchenDisplaySettings extends KitchenSettingValues {
  setView(view: KitchenView): void;
  setDensity(density: KitchenDensity): void;
  toggleStation(name: string): void;
  setStations(names: string[]): void;
  toggleAllDay(): void;
  toggleFlashOnNew(): void;
  toggleSound(): void;
  setAutoBumpMinutes(minutes: number): void;
  setThresholds(changes: Partial<KitchenThresholds>): void;
}

/** How this screen is set up for where it hangs. It belongs to the device, whoever is signed in. */
export const useKitchenDisplaySettings = create<KitchenDisplaySettings>((set) => ({
  ...loadKitchenSettings(),

  setView: (view) => set({ view }),
  setDensity: (density) => set({ density }),
  // Names stay in the order in which they were tapped.
  toggleStation: (name) =>
    set(({ stations }) => ({
      stations: stations.includes(name) ? stations.filter((other) => other !== name) : [...stations, name],
    })),
  setStations: (stations) => set({ stations }),
  toggleAllDay: () => set(({ showAllDay }) => ({ showAllDay: !showAllDay })),
  toggleFlashOnNew: () => set(({ flashOnNew }) => ({ flashOnNew: !flashOnNew })),
  toggleSound: () => set(({ soundEnabled }) => ({ soundEnabled: !soundEnabled })),
  // Rounds, then limits: 2.5 becomes 3, -5 becomes 0. NaN has to turn into 0 before Math.max,
  // which would pass it on.
  setAutoBumpMinutes: (minutes) =>
    set({ autoBumpMinutes: Math.min(MAX_AUTO_BUMP_MINUTES, Math.max(0, Math.round(minutes) || 0)) }),
  // A change may name a single limit; it is merged with the stored ones first, because they can
  // only be put in order together.
  setThresholds: (changes) =>
    set(({ thresholds }) => ({ thresholds: normalizeThresholds({ ...thresholds, ...changes }) })),
}));

// Subscribed after the store has been created, so loading alone writes nothing back.
useKitchenDisplaySettings.subscribe(saveKitchenSettings);
