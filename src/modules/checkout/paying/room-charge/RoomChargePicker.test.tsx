/*
 * Checks that the picker says why its list shows no stays. Each row of the table pairs a way for
 * the mocked request to end with the German text expected on the screen: still pending, no guests,
 * no match, a malformed answer and a refusal. The real hook, sorting and search run underneath,
 * since only the API call is replaced.
 */
import { screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { apiClient } from '../../../../core/api/client';
import { ApiError } from '../../../../core/api/errors';
import { fill, settle } from '../../../../testing/controls';
import { renderScreen } from '../../../../testing/renderScreen';
import { RoomChargePicker } from './RoomChargePicker';

const berger = { id: 'stay', guestName: 'Berger', checkIn: '2030-05-01', checkOut: '2030-05-03' };
/** What a proxy or another version of the server may send. */
const odd = { items: [berger] } as unknown as [];

it.each([
  ['Lade Reservierungen…', () => new Promise<never>(() => {})],
  ['Keine eingecheckten Gäste im Haus.', async () => []],
  ['Kein Treffer für die Suche.', async () => [berger]],
  ['Reservierungen nicht ladbar: Keine Verbindung zum Server. Netz oder Serveradresse prüfen.', async () => odd],
  ['Reservierungen nicht ladbar: DOWN: Wartung', () => Promise.reject(new ApiError('DOWN', 'Wartung', 503))],
])('explains an empty list: %s', async (text, listCheckedIn) => {
  vi.spyOn(apiClient.hotel, 'listCheckedIn').mockImplementation(listCheckedIn);
  renderScreen(
    <RoomChargePicker
      token="token"
      venueId="venue"
      value={null}
      guestNameVerify=""
      onChange={vi.fn()}
      onGuestNameVerify={vi.fn()}
    />,
  );
  // Typed while the request is still pending. Only the row that loads Berger gets as far as the
  // search, where Novak matches nothing.
  fill('Aktive CHECKED_IN-Reservierung auswählen:', 'Novak');
  await settle();
  expect(screen.queryByText(text)).not.toBeNull();
});
