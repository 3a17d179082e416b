import { act, fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { apiClient } from '../../core/api/client';
import { ApiError } from '../../core/api/errors';
import { renderScreen } from '../../testing/renderScreen';
import { StaffTransferDialog } from './StaffTransferDialog';

const STAFF = [
  { id: 'lena', name: 'Lena', role: 'WAITER' },
  { id: 'omar', name: 'Omar', role: 'CASHIER' },
];

async function openDialog() {
  const outcomes = { onClose: vi.fn(), onConfirm: vi.fn(), onFailureAfterClose: vi.fn() };
  const { unmount } = await act(async () =>
    renderScreen(<StaffTransferDialog token="token" venueId="venue" currentStaffId="lena" {...outcomes} />),
  );
  return { ...outcomes, unmount };
}

const listed = () => screen.queryAllByTestId(/^transfer-staff-/).map((button) => button.textContent);
const confirmButton = () => screen.getByTestId<HTMLButtonElement>('transfer-confirm');
const typeReason = (value: string) =>
  fireEvent.change(screen.getByLabelText('Grund (optional)'), { target: { value } });

beforeEach(() => {
  vi.spyOn(apiClient.auth, 'listStaff').mockResolvedValue(STAFF);
});

it('lists everyone but who serves now, even when the desktop cache cannot store the list', async () => {
  const putStaff = vi.fn(() => {
    throw new Error('disk full');
  });
  vi.stubGlobal('velmora', { cache: { putStaff } });
  await openDialog();
  expect(listed()).toEqual(['Omar CASHIER']);
  expect(putStaff).toHaveBeenCalledWith('venue', STAFF);
  expect(screen.queryByRole('alert')).toBeNull();
  expect(screen.queryByTestId('transfer-offline-hint')).toBeNull();
  expect(confirmButton().disabled).toBe(true);
});

it('falls back to the cached list and says so', async () => {
  vi.mocked(apiClient.auth.listStaff).mockRejectedValue(new TypeError('Failed to fetch'));
  const cache = { getStaff: async (venueId: string) => (venueId === 'venue' ? STAFF : null), putStaff: vi.fn() };
  vi.stubGlobal('velmora', { cache });
  await openDialog();
  expect(listed()).toEqual(['Omar CASHIER']);
  expect(screen.getByTestId('transfer-offline-hint').textContent).toContain('Offline');
  expect(cache.putStaff).not.toHaveBeenCalled();
});

it.each([
  ['no bridge', undefined],
  ['an empty cache', { cache: { getStaff: async () => [] } }],
  ['a failing cache', { cache: { getStaff: () => Promise.reject(new Error('locked')) } }],
])('reports a failed load with %s', async (_, bridge) => {
  vi.mocked(apiClient.auth.listStaff).mockRejectedValue(new TypeError('Failed to fetch'));
  vi.stubGlobal('velmora', bridge);
  await openDialog();
  expect(screen.getByRole('alert').textContent).toBe('Kellnerliste konnte nicht geladen werden.');
  screen.getByText('Keine anderen Kellner verfügbar.');
});

it('stays usable after a failure and busy after a success, when only the backdrop closes it', async () => {
  const { onConfirm, onClose } = await openDialog();
  onConfirm.mockRejectedValueOnce(new ApiError('HTTP_ERROR', 'Nicht erlaubt', 403));
  fireEvent.click(screen.getByTestId('transfer-staff-omar'));
  typeReason(' Pause ');
  await act(async () => confirmButton().click());
  expect(screen.getByRole('alert').textContent).toBe('Nicht erlaubt');

  typeReason('  ');
  await act(async () => {
    confirmButton().click();
    confirmButton().click();
  });
  expect(onConfirm.mock.calls).toEqual([
    ['omar', 'Pause'],
    ['omar', undefined],
  ]);
  expect(screen.queryByRole('alert')).toBeNull();
  expect(confirmButton()).toMatchObject({ disabled: true, textContent: 'Übergebe…' });

  fireEvent.keyDown(document.body, { key: 'Escape' });
  fireEvent.click(screen.getByRole('button', { name: 'Abbrechen' }));
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.click(screen.getByTestId('transfer-modal'));
  expect(onClose).toHaveBeenCalledOnce();
});

it('shows a failure that has no message, and hands on one that comes after it was closed', async () => {
  const { onConfirm, onFailureAfterClose, unmount } = await openDialog();
  onConfirm.mockRejectedValueOnce(new ApiError('HTTP_ERROR', '', 403));
  fireEvent.click(screen.getByTestId('transfer-staff-omar'));
  await act(async () => confirmButton().click());
  expect(screen.getByRole('alert').textContent).toBe('Ein unerwarteter Fehler ist aufgetreten.');

  let refuse = (_failure: Error) => {};
  onConfirm.mockReturnValueOnce(new Promise((_resolve, reject) => (refuse = reject)));
  await act(async () => confirmButton().click());
  unmount();
  await act(async () => refuse(new ApiError('HTTP_ERROR', 'Falsche PIN', 403)));
  expect(onFailureAfterClose.mock.calls).toEqual([['Falsche PIN']]);
});
