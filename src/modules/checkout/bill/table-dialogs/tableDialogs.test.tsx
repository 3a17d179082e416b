import { fireEvent, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { renderScreen } from '../../../../testing/renderScreen';
import { GuestCountDialog } from './GuestCountDialog';
import { ReasonDialog } from './ReasonDialog';

const tap = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

it.each([
  [2, 'Ein Gast mehr', 4],
  [2, 'Ein Gast weniger', 1],
  [98, 'Ein Gast mehr', 99],
])('%s guests and twice "%s" make %s', (value, key, guests) => {
  const onConfirm = vi.fn();
  renderScreen(<GuestCountDialog value={value} onCancel={vi.fn()} onConfirm={onConfirm} />);
  tap(key);
  tap(key);
  tap('Speichern');
  expect(onConfirm.mock.calls).toEqual([[guests]]);
});

it.each([
  [' Kalt ', false, [['Kalt']]],
  ['   ', false, []],
  ['Kalt', true, []],
])('the reason "%s" with busy %s confirms %j', (value, busy, confirmed) => {
  const onConfirm = vi.fn();
  const texts = { title: 'Storno', label: 'Grund', confirmLabel: 'Weiter' };
  renderScreen(<ReasonDialog {...texts} busy={busy} onCancel={vi.fn()} onConfirm={onConfirm} />);
  expect(document.activeElement).toBe(screen.getByLabelText('Grund'));
  fireEvent.change(screen.getByLabelText('Grund'), { target: { value } });
  tap('Weiter');
  expect(onConfirm.mock.calls).toEqual(confirmed);
});
