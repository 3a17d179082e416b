/*
 * Keeps the kitchen display's settings as one JSON record in the app's storage. Loading doubts
 * each field on its own, so the caller gets a complete set of values whatever was stored. The
 * thresholds are checked one by one first and then put in order together by `normalizeThresholds`.
 */
import { readJson, writeJson } from '../../../core/storage';
import { isRecord } from '../../../core/values';
import { DEFAULT_THRESHOLDS, type KitchenThresholds, normalizeThresholds } from '../tickets/age';

const STORAGE_KEY = 'velmora-pos-kitchen-display';

export const MAX_AUTO_BUMP_MINUTES = 60;
export const KITCHEN_VIEWS = ['lanes', 'grid'] as const;
export const KITCHEN_DENSITIES = ['compact', 'cozy', 'large'] as const;

export type KitchenView = (typeof KITCHEN_VIEWS)[number];
export type KitchenDensity = (typeof KITCHEN_DENSITIES)[number];

export interface KitchenSettingValues {
  view: KitchenView;
  density: KitchenDensity;
  /** In the order in which they were chosen; none means all. */
  stations: string[];
  showAllDay: boolean;
  flashOnNew: boolean;
  soundEnabled: boolean;
  /** 0 is off. */
  autoBumpMinutes: number;
  thresholds: KitchenThresholds;
}

/**
 * Anything that is not a record becomes an empty one, so that reading a field of it gives
 * undefined and the field's default applies.
 */
const fieldsOf = (value: unknown) => (isRecord(value) ? value : {});

const flagOr = (value: unknown, fallback: boolean) => (typeof value === 'boolean' ? value : fallback);

/**
 * Takes whole numbers from 1 to `max`. For the automatic bump, 60 stays, while 0, 61 and 2.5 all
 * give the fallback 0, which is off.
 */
const minutesOr = (value: unknown, fallback: number, max = Number.POSITIVE_INFINITY) =>
  typeof value === 'number' && Number.isInteger(value) && value > 0 && value <= max ? value : fallback;

/** A field that is missing or damaged has its default; the others stay. */
export function loadKitchenSettings(): KitchenSettingValues {
  // The values lie one level down, under `state`, as `saveKitchenSettings` writes them.
  const stored = fieldsOf(fieldsOf(readJson(STORAGE_KEY)).state);
  const { watch, hurry, over } = fieldsOf(stored.thresholds);
  return {
    view: KITCHEN_VIEWS.find((view) => view === stored.view) ?? 'lanes',
    density: KITCHEN_DENSITIES.find((density) => density === stored.density) ?? 'cozy',
    stations: Array.isArray(stored.stations) ? stored.stations.filter((name) => typeof name === 'string') : [],
    showAllDay: flagOr(stored.showAllDay, false),
    flashOnNew: flagOr(stored.flashOnNew, true),
    soundEnabled: flagOr(stored.soundEnabled, true),
    autoBumpMinutes: minutesOr(stored.autoBumpMinutes, 0, MAX_AUTO_BUMP_MINUTES),
    thresholds: normalizeThresholds({
      watch: minutesOr(watch, DEFAULT_THRESHOLDS.watch),
      hurry: minutesOr(hurry, DEFAULT_THRESHOLDS.hurry),
      over: minutesOr(over, DEFAULT_THRESHOLDS.over),
    }),
  };
}

export function saveKitchenSettings(state: KitchenSettingValues): void {
  writeJson(STORAGE_KEY, { state, version: 0 });
}
