/*
 * Keeps the selection of the modifier dialog as state and derives everything else from it on each
 * render, so surcharge and validation cannot drift away from the choices.
 */
import { useState } from 'react';
import type { ModifierGroup } from '../../../../core/api/menu';
import {
  defaultModifierSelection,
  pickModifiers,
  structureKey,
  surchargeOf,
  toggleOption,
  validateSelection,
} from './modifierSelection';

/** The choices made in one open dialog. They start again from the defaults when the groups' structure changes. */
export function useModifierSelection(groups: readonly ModifierGroup[]) {
  const structure = structureKey(groups);
  const [knownStructure, setKnownStructure] = useState(structure);
  const [selection, setSelection] = useState(() => defaultModifierSelection(groups));
  // Setting state while rendering makes React start over before it paints, so old choices are not
  // shown with new groups. Storing the new key ends the repetition.
  if (structure !== knownStructure) {
    setKnownStructure(structure);
    setSelection(defaultModifierSelection(groups));
  }

  const pickedModifiers = pickModifiers(selection, groups);
  const validation = validateSelection(selection, groups);
  return {
    selection,
    pickedModifiers,
    surcharge: surchargeOf(pickedModifiers),
    validation,
    isValid: validation.length === 0,
    toggle: (group: ModifierGroup, optionId: string) =>
      setSelection((current) => toggleOption(current, group, optionId)),
  };
}
