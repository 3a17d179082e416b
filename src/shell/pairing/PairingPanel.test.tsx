import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { reloadPage } from '../../core/host/host';
import { putSecret } from '../../core/secrets/secrets';
import { renderScreen } from '../../testing/renderScreen';
import { PairingPanel } from './PairingPanel';

vi.mock('../../core/host/host', { spy: true });
vi.mock('../../core/secrets/secrets', () => ({ putSecret: vi.fn() }));
// There is no canvas here to draw on; the browser tests look at the image.
vi.mock('../../ui/QrCode', () => ({ QrCode: () => null }));

const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());

async function openPanel() {
  const view = renderScreen(<PairingPanel />);
  await press('📷 Kasse koppeln');
  return view;
}

async function paste(code: string) {
  fireEvent.change(screen.getByLabelText('… oder Kopplungs-Code einfügen'), { target: { value: code } });
  await press('Koppeln');
}

beforeEach(() => {
  vi.resetAllMocks();
  vi.mocked(reloadPage).mockReturnValue();
});

describe('a pasted code', () => {
  it('changes only the addresses that it carries', async () => {
    localStorage.setItem('pos.syncUrl', 'ws://old');
    await openPanel();
    await paste('{"apiUrl":"hub.example/","venueId":"v1"}');

    expect({ ...localStorage }).toEqual({ 'pos.apiUrl': 'https://hub.example', 'pos.syncUrl': 'ws://old' });
    expect(putSecret).not.toHaveBeenCalled();
    expect(reloadPage).toHaveBeenCalledOnce();
  });

  it('reloads only when the sealing of the token has ended, well or not', async () => {
    let failSealing = () => {};
    vi.mocked(putSecret).mockReturnValue(new Promise((_, reject) => (failSealing = reject)));
    await openPanel();
    await paste('vm-pair://pair?api=hub&token=secret');
    expect(reloadPage).not.toHaveBeenCalled();

    await act(async () => failSealing());
    expect(reloadPage).toHaveBeenCalledOnce();
  });

  it('is refused when it is no pairing code; closing clears the message and keeps the text', async () => {
    await openPanel();
    await paste('hello');
    expect(screen.getByRole('alert').textContent).toBe('Ungültiger Kopplungs-Code.');
    expect(reloadPage).not.toHaveBeenCalled();

    await press('Schließen');
    await press('📷 Kasse koppeln');
    expect(screen.queryByRole('alert')).toBeNull();
    expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe('hello');
  });
});

describe('a scan', () => {
  const stopTrack = vi.fn();
  const stream = { getTracks: () => [{ stop: stopTrack }] };
  const getUserMedia = vi.fn();
  const detect = vi.fn();
  class Detector {
    detect = detect;
  }

  beforeEach(() => {
    getUserMedia.mockResolvedValue(stream);
    vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } });
    vi.stubGlobal('BarcodeDetector', Detector);
    vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValue(new Error('not allowed'));
  });

  it('goes on after a failed detection and foreign codes, and takes the first pairing code', async () => {
    const codes = ['', 'https://menu.example', '{"apiUrl":"first"}', '{"apiUrl":"second"}'];
    detect.mockRejectedValueOnce(new Error('no picture')).mockResolvedValue(codes.map((rawValue) => ({ rawValue })));
    await openPanel();
    await press('QR scannen');

    await waitFor(() => expect(reloadPage).toHaveBeenCalledOnce());
    expect(localStorage.getItem('pos.apiUrl')).toBe('https://first');
    expect(stopTrack).toHaveBeenCalledOnce();
  });

  it('ignores a code that is detected after the scan was cancelled', async () => {
    let finishDetection = (_codes: unknown) => {};
    detect.mockReturnValue(new Promise((resolve) => (finishDetection = resolve)));
    await openPanel();
    await press('QR scannen');
    await waitFor(() => expect(detect).toHaveBeenCalled());
    await press('Scan abbrechen');

    await act(async () => finishDetection([{ rawValue: '{"apiUrl":"late"}' }]));
    expect(localStorage.getItem('pos.apiUrl')).toBeNull();
  });

  it.each(['closed', 'gone', 'asked again'])('releases a camera granted after the panel was %s', async (what) => {
    let grant = (_stream: unknown) => {};
    getUserMedia.mockReturnValue(new Promise(() => {}));
    getUserMedia.mockReturnValueOnce(new Promise((resolve) => (grant = resolve)));
    const { unmount } = await openPanel();
    await press('QR scannen');
    if (what === 'gone') unmount();
    else await press(what === 'closed' ? 'Schließen' : 'QR scannen');

    await act(async () => grant(stream));
    expect(stopTrack).toHaveBeenCalledOnce();
    expect(screen.queryByText('Scan abbrechen')).toBeNull();
  });

  it('says so when the camera is refused', async () => {
    getUserMedia.mockRejectedValue(new Error('denied'));
    await openPanel();
    await press('QR scannen');
    expect(screen.getByRole('alert').textContent).toBe('Kamera nicht verfügbar — Code einfügen.');
  });

  it('releases the camera when the detector cannot be created', async () => {
    vi.stubGlobal('BarcodeDetector', {});
    await openPanel();
    await press('QR scannen');
    expect(screen.getByRole('alert').textContent).toBe('Kamera nicht verfügbar — Code einfügen.');
    expect(stopTrack).toHaveBeenCalledOnce();
    expect(screen.queryByText('Scan abbrechen')).toBeNull();
  });
});

it.each([
  ['{"apiUrl":"http://hub:4900"}', 'Tablet koppeln · QR scannenhub:4900'],
  ['vm-pair://pair?api=http://hub:4900', 'Tablet koppeln · QR scannen'],
  ['  ', '📷 Kasse koppeln'],
])('with the host’s code "%s" the panel reads "%s"', (code, text) => {
  vi.stubGlobal('__PAIRING', code);
  expect(renderScreen(<PairingPanel />).container.textContent).toBe(text);
});
