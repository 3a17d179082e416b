/*
 * Runs the stations dialog against a stubbed server and checks what is sent, what is shown and
 * when the parent is told. The stub keeps one category in memory, so a re-read after a change
 * shows whether the change was made. A table of tokens also checks which role is read from each.
 */
import { fireEvent, screen, within } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { button, buttons, doubleTap, field, fill, press, settle, textOf } from '../../../testing/controls';
import { renderScreen } from '../../../testing/renderScreen';
import { stubFetch } from '../../../testing/stubFetch';
import { KitchenStationsModal } from './KitchenStationsModal';
import { tokenRole } from './stationRights';

const STATIONS = [
  { id: 's1', name: 'grill', displayName: 'Grill', color: '#c8463c', isActive: true },
  { id: 's2', name: 'eis', displayName: null, color: null, isActive: false },
];
const STEAKS = { id: 'c1', name: 'Steaks', stationId: 's1', printStation: null, isActive: true };

/**
 * Renders the dialog and waits for the category, so that the lists are loaded before a test acts.
 * `changeStatus` is the answer to every request other than a GET.
 */
async function open({ role = 'OWNER', jobRole = 'OWNER', changeStatus = 200 } = {}) {
  let category = STEAKS;
  const requests = stubFetch(({ method, url, body }) => {
    // Both lists are read with GET; the address tells them apart.
    if (method === 'GET') return Response.json(url.includes('categories') ? [category] : STATIONS);
    // A gateway's error says nothing about the change.
    if (changeStatus !== 409) category = { ...category, ...JSON.parse(body ?? '') };
    return Response.json({ message: 'Gibt es schon.' }, { status: changeStatus });
  });
  const calls = { onClose: vi.fn(), onChanged: vi.fn() };
  renderScreen(<KitchenStationsModal token="t" venueId="v" role={role} jobRole={jobRole} {...calls} />);
  await screen.findByText('Steaks');
  // Reads carry no body and drop out, which leaves the bodies of the changes in the order they
  // were sent.
  const changes = () => requests.flatMap(({ body }) => (body ? [JSON.parse(body)] : []));
  return { ...calls, changes };
}

/**
 * Only the middle part of the token is read, so the outer two can be anything.
 */
const tokenWith = (payload: string) => `x.${Buffer.from(payload).toString('base64url')}.y`;

// In the first payload, `???` is encoded as `Pz8_` and `>>>` as `Pj4-`. Both characters must be
// turned back before `atob`, which would otherwise throw and make the role STAFF. The other rows
// have a role that is no string, a payload that is null and no payload at all.
it.each([
  [tokenWith('{"name":"???>>>ü","role":"manager"}'), 'MANAGER'],
  [tokenWith('{"role":7}'), 'STAFF'],
  [tokenWith('null'), 'STAFF'],
  ['opaque', 'STAFF'],
])('the token %s claims %s', (token, role) => {
  expect(tokenRole(token)).toBe(role);
});

// The token's role is STAFF in both rows, so the controls stay locked even for a manager by PIN.
// The job role changes nothing but the note, and its lower case counts too.
it.each([
  ['manager', /^Am Terminal gesperrt/],
  ['WAITER', /^Nur Lesen/],
])('only shows the lists to a %s whose token claims no right', async (jobRole, note) => {
  await open({ role: 'STAFF', jobRole });
  expect(screen.getByText(note)).toBeTruthy();
  expect(screen.getAllByRole('button')).toEqual(buttons('Schließen'));
  expect(screen.getByRole<HTMLSelectElement>('combobox').disabled).toBe(true);
});

it('creates a station once, with only what was given, and empties the form', async () => {
  const { changes, onChanged } = await open();
  fill('Technischer Name', '  ');
  expect(button('Anlegen').disabled).toBe(true);
  fill('Technischer Name', ' pass ');
  // A blank display name must be missing from the body, not sent as an empty string.
  fill('Anzeigename', ' ');
  await doubleTap(button('Anlegen'));
  await vi.waitFor(() => expect(onChanged).toHaveBeenCalledOnce());
  expect(changes()).toEqual([{ venueId: 'v', name: 'pass' }]);
  expect(field('Technischer Name').value).toBe('');
});

it('keeps the form when the server refuses', async () => {
  const { changes, onChanged } = await open({ changeStatus: 409 });
  fill('Technischer Name', 'grill');
  await press(screen.getByRole('checkbox', { name: 'Farbe' }));
  await press('Anlegen');
  await screen.findByRole('alert');
  expect(changes()).toEqual([{ venueId: 'v', name: 'grill', color: '#71717a' }]);
  expect([textOf('alert'), field('Technischer Name').value]).toEqual(['Gibt es schon.', 'grill']);
  expect(onChanged).not.toHaveBeenCalled();
});

// Both answers are errors with the same message, but the stub makes the change for 503 and not for
// 409. After 409 the old station stands without a reload; after 503 the lists are read again and
// the parent is told once.
it.each([
  [409, 'Grill', 0],
  [503, 'Keine Station', 1],
])('after the answer %s to a routing, the category stands at “%s”', async (changeStatus, station, reloads) => {
  const { onChanged } = await open({ changeStatus });
  const select = screen.getByRole<HTMLSelectElement>('combobox');
  fireEvent.change(select, { target: { value: '' } });
  await screen.findByRole('alert');
  await vi.waitFor(() => expect(select.disabled).toBe(false));
  expect([select.selectedOptions[0]?.textContent, textOf('alert')]).toEqual([station, 'Gibt es schon.']);
  expect(onChanged).toHaveBeenCalledTimes(reloads);
});

it('clears a display name, a colour and a routing with null', async () => {
  const { changes, onChanged } = await open();
  // The first edit button belongs to Grill, which has both a display name and a colour to clear.
  await press(buttons('Bearbeiten')[0] as HTMLElement);
  const editor = within(screen.getByRole('dialog', { name: 'Station bearbeiten' }));
  fireEvent.change(editor.getByRole('textbox'), { target: { value: ' ' } });
  await press(editor.getByRole('checkbox', { name: 'Farbe' }));
  await press('Speichern');
  await vi.waitFor(() => expect(onChanged).toHaveBeenCalled());
  await settle();

  // The inactive station `eis` is not offered as a target.
  expect(screen.getAllByRole('option').map(({ textContent }) => textContent)).toEqual(['Keine Station', 'Grill']);
  fireEvent.change(screen.getByRole('combobox'), { target: { value: '' } });
  expect(changes()).toEqual([{ displayName: null, color: null, isActive: true }, { stationId: null }]);
});

it('closes both dialogs on Escape', async () => {
  const { onClose } = await open();
  await press(buttons('Bearbeiten')[0] as HTMLElement);
  // One key press has to reach both dialogs: the editor closes and passes Escape on to the one
  // below.
  fireEvent.keyDown(window, { key: 'Escape' });
  expect(onClose).toHaveBeenCalledOnce();
  expect(buttons('Speichern')).toEqual([]);
});
