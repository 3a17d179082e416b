/*
 * Holds the rules for choosing options in modifier groups, as functions without state. A selection
 * starts from the defaults, and toggleOption answers each press with a new map or the same one.
 * From the result, validateSelection finds the broken rules by counting, and pickModifiers looks
 * up names and prices, which surchargeOf then adds up.
 */
import type { ModifierGroup } from '../../../../core/api/menu';
import { fromCents, sum, toCents } from '../../../../core/money/cents';
import type { PickedModifier } from '../../sale/lines/lines';

/** The chosen option ids of each group, in the order of choosing. */
export type ModifierSelection = ReadonlyMap<string, readonly string[]>;

interface ValidationEntry {
  groupId: string;
  message: string;
}

export const isSingleChoice = (group: ModifierGroup): boolean => group.maxSelect === 1;

export const chosenIn = (selection: ModifierSelection, group: ModifierGroup): readonly string[] =>
  selection.get(group.id) ?? [];

/**
 * The higher of two demands: minSelect 0 with isRequired gives 1, minSelect 2 gives 2 either way.
 */
export const leastToChoose = (group: ModifierGroup): number => Math.max(group.minSelect, group.isRequired ? 1 : 0);

/** A single choice is never full: another option replaces the chosen one. */
export const isGroupFull = (selection: ModifierSelection, group: ModifierGroup): boolean =>
  group.maxSelect > 1 && chosenIn(selection, group).length >= group.maxSelect;

export const defaultModifierSelection = (groups: readonly ModifierGroup[]): ModifierSelection =>
  new Map(
    groups.map((group) => {
      const defaults = group.options.filter((option) => option.isDefault).map((option) => option.id);
      // A single choice keeps only its first default. In other groups all defaults stay, even
      // beyond maxSelect, and validation then reports them.
      return [group.id, isSingleChoice(group) ? defaults.slice(0, 1) : defaults];
    }),
  );

export function toggleOption(selection: ModifierSelection, group: ModifierGroup, optionId: string): ModifierSelection {
  const chosen = chosenIn(selection, group);
  // Copies the map first, so the selection passed in stays unchanged and React sees a new
  // reference.
  const choose = (ids: string[]) => new Map(selection).set(group.id, ids);
  // Comes before the single choice rule, so pressing the chosen option again clears it, even in a
  // required group. Validation then reports the gap.
  if (chosen.includes(optionId)) return choose(chosen.filter((id) => id !== optionId));
  if (isSingleChoice(group)) return choose([optionId]);
  // A full group gives back the same object, which a state setter takes as no change.
  return chosen.length < group.maxSelect ? choose([...chosen, optionId]) : selection;
}

export const validateSelection = (selection: ModifierSelection, groups: readonly ModifierGroup[]): ValidationEntry[] =>
  groups.flatMap((group) => {
    const rule = brokenRule(group, chosenIn(selection, group).length);
    return rule ? { groupId: group.id, message: `${group.name}: ${rule}` } : [];
  });

/** German in every language of the interface. */
function brokenRule({ isRequired, minSelect, maxSelect }: ModifierGroup, count: number): string | null {
  // The first broken rule wins. With isRequired and minSelect 2, no choice gives this message and
  // one choice gives "mind. 2 wählen".
  if (isRequired && count === 0) return 'Pflicht — mind. 1 wählen';
  if (count < minSelect) return `mind. ${minSelect} wählen`;
  if (count > maxSelect) return `max. ${maxSelect} erlaubt`;
  return null;
}

export const pickModifiers = (selection: ModifierSelection, groups: readonly ModifierGroup[]): PickedModifier[] =>
  groups.flatMap((group) =>
    chosenIn(selection, group).flatMap((optionId) => {
      // An id without an option in its group is left out. The result follows the order of the
      // groups and, within each, the order of choosing.
      const option = group.options.find(({ id }) => id === optionId);
      return option ? { groupId: group.id, optionId, name: option.name, price: option.price } : [];
    }),
  );

/** Added in cents, so that prices which cancel out give exactly 0. */
export const surchargeOf = (modifiers: readonly PickedModifier[]): number =>
  fromCents(sum(modifiers.map(({ price }) => toCents(price))));

/** Changes with the rules and the options of the groups, not with their names or prices. */
export const structureKey = (groups: readonly ModifierGroup[]): string =>
  JSON.stringify(
    groups.map(({ id, minSelect, maxSelect, isRequired, options }) => [
      [id, minSelect, maxSelect, isRequired],
      options.map((option) => [option.id, option.isDefault]),
    ]),
  );
