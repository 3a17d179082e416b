/*
 * Drives the panel through its rendered fields and buttons and then compares the whole of
 * `localStorage` with what should be there. Each test starts from the entries in `STORED` and a
 * page reload that does nothing but count its calls.
 */
import { fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { reloadPage } from '../../core/host/host';
import { renderScreen } from '../../testing/renderScreen';
import { ServerAddressPanel } from './ServerAddressPanel';

// With `spy` the module keeps its real functions, merely watched; `reloadPage` alone is silenced,
// in `beforeEach`.
vi.mock('../../core/host/host', { spy: true });

/**
 * The order counts: the first three values match the fields from top to bottom, and the cancel
 * test compares them by position.
 */
const STORED = {
  'pos.apiUrl': 'https://api.old.example',
  'pos.payUrl': 'https://guests.old.example',
  'pos.syncUrl': 'ws://hub/sync',
  'pos.syncUrl.manual': '1',
};

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const fields = () => screen.getAllByRole<HTMLInputElement>('textbox');

function openAndType(...texts: string[]) {
  renderScreen(<ServerAddressPanel />);
  press('Server: api.old.example · ändern');
  // Texts go to the fields by position: API, pay, sync. Without texts the panel is just opened.
  texts.forEach((value, index) => {
    fireEvent.change(fields()[index] as HTMLElement, { target: { value } });
  });
}

beforeEach(() => {
  vi.mocked(reloadPage).mockReset().mockReturnValue();
  for (const [key, value] of Object.entries(STORED)) localStorage.setItem(key, value);
});

it.each([
  [
    ['hub:4900/', 'pay.example//', ' hub:9000 '],
    {
      'pos.apiUrl': 'https://hub:4900',
      'pos.payUrl': 'https://pay.example',
      'pos.syncUrl': 'ws://hub:9000',
      'pos.syncUrl.manual': '1',
    },
  ],
  [['', '', ''], { 'pos.apiUrl': STORED['pos.apiUrl'] }],
])('saves %j and reloads', (texts, stored) => {
  openAndType(...texts);
  press('Speichern');
  // Compares every key, so blank fields must also have removed the pay address, the sync address
  // and its manual mark.
  expect({ ...localStorage }).toEqual(stored);
  expect(reloadPage).toHaveBeenCalledOnce();
});

it('forgets what was typed when it is cancelled', () => {
  openAndType('other', 'other', 'other');
  press('Abbrechen');
  press(/ändern/);
  expect(fields().map(({ value }) => value)).toEqual(Object.values(STORED).slice(0, 3));
  expect({ ...localStorage }).toEqual(STORED);
});

it('offers the derived pay address, but no derived sync address', () => {
  localStorage.removeItem('pos.payUrl');
  localStorage.removeItem('pos.syncUrl');
  openAndType();
  expect(fields().map(({ value }) => value)).toEqual(['https://api.old.example', 'https://pay.old.example', '']);
  expect(screen.getByLabelText('Pay-Adresse (QR-Pay, leer = automatisch: pay.old.example)')).toBe(fields()[1]);
});
