/*
 * Tests the display settings from storage to screen and back: which stored values are accepted,
 * that choices made in the dialog are saved, and how number fields correct what is typed. The
 * tests share one store and one storage key, so the store is reset before each.
 */
import { fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, it } from 'vitest';
import { press, textOf } from '../../../testing/controls';
import { renderScreen } from '../../../testing/renderScreen';
import { useKitchenDisplaySettings } from './displaySettings';
import { KitchenDisplaySettingsModal } from './KitchenDisplaySettingsModal';
import { loadKitchenSettings } from './storedSettings';

/**
 * Read while the module loads, before any test has stored something.
 */
const DEFAULTS = loadKitchenSettings();
const AUTO_BUMP = 'Auto-fertig (Minuten, 0 = aus)';

// setState merges, so the store's actions survive. It also notifies the subscriber that saves,
// which puts the defaults back into storage.
beforeEach(() => useKitchenDisplaySettings.setState(DEFAULTS));

// Each setting is judged by itself, so one bad value does not cost the others. With a first limit
// of 12 and an unusable second, the second becomes 13, just above it, and the third stays 15. For
// automatic bumping 60 is accepted and 61 falls back to the default.
it.each([
  [null, {}],
  [
    { view: 'grid', density: 'huge', stations: 'grill', soundEnabled: false },
    { view: 'grid', soundEnabled: false },
  ],
  [{ stations: ['grill', 7], thresholds: null, autoBumpMinutes: -1, flashOnNew: 0 }, { stations: ['grill'] }],
  [
    { thresholds: { watch: 12, hurry: 'bald' }, autoBumpMinutes: 61 },
    { thresholds: { watch: 12, hurry: 13, over: 15 } },
  ],
  [{ setView: 'lanes', autoBumpMinutes: 60 }, { autoBumpMinutes: 60 }],
])('of the stored settings %j it takes %j', (state, taken) => {
  localStorage.setItem('velmora-pos-kitchen-display', JSON.stringify({ state }));
  expect(loadKitchenSettings()).toEqual({ ...DEFAULTS, ...taken });
});

it('keeps every choice for the next start', async () => {
  renderScreen(<KitchenDisplaySettingsModal onClose={() => {}} />);
  await press('Raster');
  await press('Groß');
  await press(screen.getByRole('checkbox', { name: /Ton bei neuen Bestellungen/ }));
  expect(loadKitchenSettings()).toEqual({ ...DEFAULTS, view: 'grid', density: 'large', soundEnabled: false });
});

// A limit is held above the one before it: 0 for the second becomes 6 after a first of 5, and 3
// for the third becomes 11 after 10. An emptied field returns to its old value.
it.each([
  ['läuft', '12', '12', '12–12 min'],
  ['eilt', '0', '6', '6–14 min'],
  ['überfällig', '3', '11', 'ab 11 min'],
  ['läuft', '', '5', 'bis 5 min'],
  [AUTO_BUMP, '61', '60', ''],
  [AUTO_BUMP, '2.5', '3', ''],
  [AUTO_BUMP, '-5', '0', ''],
])('the field "%s" takes "%s" as %s, once it is left', (name, typed, shown, legend) => {
  renderScreen(<KitchenDisplaySettingsModal onClose={() => {}} />);
  const input = screen.getByRole<HTMLInputElement>('spinbutton', { name });
  fireEvent.change(input, { target: { value: typed } });
  // Typing alone must not store anything.
  expect(loadKitchenSettings()).toEqual(DEFAULTS);
  // Covers both ways to commit: Enter for automatic bumping, leaving the field for the limits.
  if (name === AUTO_BUMP) fireEvent.keyDown(input, { key: 'Enter' });
  else fireEvent.blur(input);
  expect(input.value).toBe(shown);
  expect(textOf('list')).toContain(legend);
});
