import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { setOskPref } from '../../core/preferences/switches';
import { renderScreen } from '../../testing/renderScreen';
import { OnScreenKeyboard } from './OnScreenKeyboard';

function Form() {
  const [note, setNote] = useState('');
  return (
    <>
      <textarea aria-label="note" value={note} onChange={(event) => setNote(event.target.value)} />
      <input aria-label="name" />
      <input aria-label="count" type="number" />
      <OnScreenKeyboard />
    </>
  );
}

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
const focus = (label: string) => act(() => field(label).focus());
const isShown = () => screen.queryByRole('group', { name: 'Bildschirmtastatur' }) !== null;

function press(...names: string[]) {
  for (const name of names) fireEvent.pointerDown(screen.getByRole('button', { name }));
}

beforeEach(() => {
  vi.useFakeTimers();
  renderScreen(<Form />);
  focus('note');
});

it.each([
  [['Umschalten', 'SS', 'ü', 'Umschalten', 'Ü'], 'SSüÜ'],
  [['Umschalten', 'Umschalten', 'a'], 'a'],
  [['Umschalten', 'Zeichen', '#', 'Zeichen', 'a'], '#a'],
  [['Umschalten', 'Leerzeichen', 'a'], ' a'],
  [['a', 'b', 'Umschalten', 'Löschen', 'Zeichen', 'Zeichen', 'C'], 'aC'],
])('%j types "%s"', (keys, text) => {
  press(...keys);
  expect(field('note').value).toBe(text);
});

it.each(['Eingabe', 'Fertig'])('%s closes without typing; the next field gets letters and the shift', (key) => {
  press('Umschalten', 'Zeichen', key);
  expect(isShown()).toBe(false);
  expect(document.activeElement).toBe(document.body);

  focus('name');
  press('A');
  expect([field('note').value, field('name').value]).toEqual(['', 'A']);
});

it('stays with its field until an element outside takes the focus', () => {
  act(() => field('note').blur());
  const key = screen.getByRole('button', { name: 'x' });
  act(() => key.focus());
  fireEvent.click(key);
  press('a');
  expect(field('note').value).toBe('a');

  focus('count');
  expect(isShown()).toBe(false);
});

it('goes with its field', async () => {
  const dialog = renderScreen(<input aria-label="reason" />);
  focus('reason');
  await act(async () => dialog.unmount());
  expect(isShown()).toBe(false);
});

it('hides when it is switched off, and comes back only with the next focus', () => {
  act(() => setOskPref(false));
  focus('name');
  expect(isShown()).toBe(false);

  act(() => setOskPref(true));
  expect(isShown()).toBe(false);
  focus('note');
  expect(isShown()).toBe(true);
});
