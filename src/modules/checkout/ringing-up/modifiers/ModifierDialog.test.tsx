/*
 * Exercises the choice of options in a dialog with one group at a time: preselected defaults,
 * limits, messages, prices and what is handed back on confirming. The helpers name options by
 * single letters, so "AB" means a tap on A and then one on B.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import type { ModifierGroup } from '../../../../core/api/menu';
import { renderScreen } from '../../../../testing/renderScreen';
import { ModifierDialog } from './ModifierDialog';

/** The options are A, B, C and D; `defaults` names those that the menu preselects. */
const group = (rules: Partial<ModifierGroup>, defaults = '', prices = [0, 0, 0, 0]): ModifierGroup => ({
  id: 'extras',
  name: 'Extras',
  minSelect: 0,
  maxSelect: 4,
  isRequired: false,
  options: [...'ABCD'].map((id, index) => ({
    id,
    name: id,
    price: prices[index] ?? 0,
    isDefault: defaults.includes(id),
  })),
  ...rules,
});

/**
 * Shared by all tests here, which is why they look at the last call.
 */
const onConfirm = vi.fn();
const dialog = (...groups: ModifierGroup[]) => (
  <ModifierDialog productName="Burger" productPrice={12} groups={groups} onCancel={() => {}} onConfirm={onConfirm} />
);
const tap = (names: string) => {
  for (const name of names) fireEvent.click(screen.getByText(name));
};
/**
 * Reads the ticked options in the order on screen, which need not be the order of choosing.
 */
const chosen = (role = 'checkbox') =>
  screen
    .queryAllByRole(role, { checked: true })
    .map((option) => option.querySelector('bdi')?.textContent)
    .join('');
const confirmButton = () => screen.getByRole<HTMLButtonElement>('button', { name: /^In Warenkorb/ });

it('keeps one option of a single choice, which a second tap takes back', () => {
  // The menu preselects two options where one is allowed, and the first of them wins.
  renderScreen(dialog(group({ maxSelect: 1 }, 'BC')));
  expect(chosen('radio')).toBe('B');
  tap('D');
  expect(chosen('radio')).toBe('D');
  tap('D');
  expect(chosen('radio')).toBe('');
});

// In the last case three defaults exceed a maximum of two. They are not cut down; the tap on A
// unticks it and leaves B and C.
it.each([
  // rules, defaults, message, the taps that mend it
  [{ isRequired: true, minSelect: 2 }, '', '• Extras: Pflicht — mind. 1 wählen', 'AB'],
  [{ minSelect: 2 }, '', '• Extras: mind. 2 wählen', 'AB'],
  [{ maxSelect: 2 }, 'ABC', '• Extras: max. 2 erlaubt', 'A'],
])('with %j and the defaults "%s" holds the product back: %s', (rules, defaults, message, taps) => {
  renderScreen(dialog(group(rules, defaults)));
  expect(screen.getByRole('alert').textContent).toBe(message);
  expect(confirmButton().disabled).toBe(true);
  tap(taps);
  expect(screen.queryByRole('alert')).toBeNull();
  expect(screen.queryByText(/^Bitte mind/)).toBeNull();
  expect(confirmButton().disabled).toBe(false);
});

it('closes a full group and hands the options back in the order of choosing', () => {
  renderScreen(dialog(group({ maxSelect: 2 }, 'C', [1.5, 0, 0, 0])));
  // C is preselected, so A fills the group and the tap on B has no effect.
  tap('AB');
  expect(screen.getByRole<HTMLButtonElement>('checkbox', { name: 'B' }).disabled).toBe(true);
  fireEvent.click(confirmButton());
  // C comes before A because it was chosen first, although the menu lists A first.
  expect(onConfirm).toHaveBeenLastCalledWith([
    { groupId: 'extras', optionId: 'C', name: 'C', price: 0 },
    { groupId: 'extras', optionId: 'A', name: 'A', price: 1.5 },
  ]);
});

// Floating point makes 0.1 + 0.2 slightly more than 0.3, so adding -0.3 leaves a tiny rest. It
// must not appear as a surcharge.
it.each([
  ['AB', 'In Warenkorb (+0,30\u00a0€)'],
  ['C', 'In Warenkorb (−0,30\u00a0€)'],
  ['ABC', 'In Warenkorb'],
])('prices the options %s as "%s"', (taps, text) => {
  renderScreen(dialog(group({}, '', [0.1, 0.2, -0.3, 0])));
  tap(taps);
  expect(confirmButton().textContent).toBe(text);
});

it('keeps the choice over new prices and drops it over new rules', () => {
  const { rerender } = renderScreen(dialog(group({}, 'A')));
  tap('B');
  // Fresh group objects with other prices but the same rules: B, tapped by hand, stays chosen.
  rerender(dialog(group({}, 'A', [1, 1, 1, 1])));
  expect(chosen()).toBe('AB');
  // The maximum falls from 4 to 3, so the choice starts again from the default A, even though two
  // options would still fit.
  rerender(dialog(group({ maxSelect: 3 }, 'A')));
  expect(chosen()).toBe('A');
});

it('adds a product without groups as it is', () => {
  renderScreen(dialog());
  screen.getByText('Keine Modifier-Gruppen.');
  fireEvent.click(confirmButton());
  // Confirming is possible without any group and yields an empty list.
  expect(onConfirm).toHaveBeenLastCalledWith([]);
});
