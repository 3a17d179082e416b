/*
 * Checks which text the note dialog hands over after presses on preset chips and on save.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { renderScreen } from '../../../../testing/renderScreen';
import { NoteDialog } from './NoteDialog';

// A single space already counts as text and gets the comma; repeated chips are not merged.
it.each([
  ['', ['gut durch'], 'gut durch'],
  ['ohne Zwiebeln', ['extra scharf', 'extra scharf'], 'ohne Zwiebeln, extra scharf, extra scharf'],
  [' ', ['rare'], ' , rare'],
  ['', [], ''],
])('saves "%s" with the chips %j as "%s"', (initial, chips, saved) => {
  const onConfirm = vi.fn();
  renderScreen(<NoteDialog initial={initial} onCancel={() => {}} onConfirm={onConfirm} />);
  // Save is clicked last, after all chips are appended.
  for (const name of [...chips, 'Speichern']) fireEvent.click(screen.getByRole('button', { name }));
  expect(onConfirm).toHaveBeenCalledExactlyOnceWith(saved);
});
