import { fireEvent, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { renderScreen } from '../../testing/renderScreen';
import { type ActionEntry, ActionMenu } from './ActionMenu';

const BLOCKED: ActionEntry = { id: 'fireToKitchen', disabledReason: 'needsTable' };

function openMenu(...actions: ActionEntry[]) {
  const outcomes = { onPick: vi.fn(), onClose: vi.fn() };
  renderScreen(<ActionMenu actions={actions} {...outcomes} />);
  return outcomes;
}

it('says what an action lacks, starts at the first usable one and reports only those', () => {
  const { onPick, onClose } = openMenu(BLOCKED, { id: 'tableNote' }, { id: 'cancelOrder' });
  expect(document.activeElement).toBe(screen.getByTestId('kasse-action-tableNote'));
  expect(screen.getByTestId('kasse-action-fireToKitchen').textContent).toBe('An Küche senden Erst einen Tisch wählen');

  for (const entry of screen.getAllByRole('menuitem')) fireEvent.click(entry);
  fireEvent.click(screen.getByRole('menu', { name: 'Tisch-Aktionen' }));
  expect(onPick.mock.calls).toEqual([['tableNote'], ['cancelOrder']]);
  expect(onClose).not.toHaveBeenCalled();

  fireEvent.click(screen.getByTestId('kasse-table-actions-menu'));
  expect(onClose).toHaveBeenCalledOnce();
});

it('starts at the close button when nothing can be used', () => {
  openMenu(BLOCKED);
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Abbrechen' }));
});
