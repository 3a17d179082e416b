import { act, fireEvent, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { button, doubleTap, field, fill, press, settle, textOf } from '../../../testing/controls';
import { renderScreen } from '../../../testing/renderScreen';
import { stubFetch } from '../../../testing/stubFetch';
import { TableDetailsModal } from './TableDetailsModal';

type Answer = () => Response | Promise<Response>;

const stored: Answer = () => Response.json({ guestCount: 4, note: ' Fenster ' });
const failing: Answer = () => Response.json({ error: { message: 'Gesperrt' } }, { status: 500 });

async function open(read: Answer, save: Answer = () => new Response(null, { status: 204 })) {
  const requests = stubFetch(({ method }) => (method === 'GET' ? read() : save()));
  const heard = { onClose: vi.fn(), onSaved: vi.fn(), onFailureAfterClose: vi.fn() };
  const { unmount } = renderScreen(<TableDetailsModal token="t" orderId="o" tableName="T1" {...heard} />);
  await settle();
  return { ...heard, unmount, sent: () => requests.flatMap(({ body }) => (body ? [JSON.parse(body)] : [])) };
}

const guests = () => screen.getByRole<HTMLInputElement>('spinbutton', { name: 'Gäste' });
const typeGuests = (value: string) => fireEvent.change(guests(), { target: { value } });

it.each<[string, Answer, { guests?: string; note?: string }, object]>([
  ['nothing changed', stored, {}, { guestCount: 4, note: 'Fenster' }],
  ['both cleared', stored, { guests: '', note: '  ' }, { guestCount: null, note: null }],
  ['too much', stored, { guests: '1200', note: 'x'.repeat(600) }, { guestCount: 999, note: 'x'.repeat(500) }],
  ['a fraction', stored, { guests: '2.5' }, { guestCount: 2, note: 'Fenster' }],
  ['only guests after a failed read', failing, { guests: '3', note: ' ' }, { guestCount: 3 }],
  ['only guests after a senseless read', () => Response.json([]), { guests: '3' }, { guestCount: 3 }],
])('saves %s, once', async (_, read, typed, body) => {
  const dialog = await open(read);
  if (typed.guests !== undefined) typeGuests(typed.guests);
  if (typed.note !== undefined) fill('Notiz', typed.note);
  await doubleTap(button('Speichern'));
  expect(dialog.sent()).toEqual([body]);
  expect(dialog.onSaved).toHaveBeenCalledOnce();
});

it('never writes over a note or a count that it could not read, and says what it has not saved', async () => {
  let read = failing;
  const dialog = await open(() => read());
  await press('Weniger Gäste');
  fill('Notiz', 'Torte');
  await press('Speichern');
  expect([textOf('alert'), dialog.sent()]).toEqual(['Konnte nicht gespeichert werden.', []]);
  expect(dialog.onSaved).not.toHaveBeenCalled();

  read = () => Response.json({ guestCount: 4, note: 'Nussallergie' });
  await press('Speichern');
  expect(dialog.sent()).toEqual([{ guestCount: 4, note: 'Nussallergie\nTorte' }]);
  expect(dialog.onSaved).toHaveBeenCalledOnce();
});

it('lets a slow answer take nothing away that was typed, and keeps all when saving fails', async () => {
  let answer = (_: Response | Promise<Response>) => {};
  const slow = new Promise<Response>((resolve) => {
    answer = resolve;
  });
  const dialog = await open(() => slow, failing);
  fill('Notiz', 'Torte');
  await act(async () => answer(stored()));
  await press('Speichern');
  expect([guests().value, field('Notiz').value, textOf('alert')]).toEqual(['4', ' Fenster \nTorte', 'Gesperrt']);
  expect(button('Speichern').disabled).toBe(false);
  expect(dialog.onSaved).not.toHaveBeenCalled();
});

it('hands on a failure that comes after it was closed', async () => {
  const dialog = await open(stored, failing);
  fireEvent.click(button('Speichern'));
  dialog.unmount();
  await vi.waitFor(() => expect(dialog.onFailureAfterClose).toHaveBeenCalledWith('Gesperrt'));
});
