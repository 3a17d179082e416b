/*
 * Tests the printer cards against a stubbed desktop bridge: what is shown without printing
 * support, how test prints are reported, how numbers are stored and how devices are suggested.
 * Every test goes through `open`, which sets up the bridge and the stored printer before
 * rendering, and then works the page by its German labels.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import type { BridgeResult, DesktopBridge } from '../../core/host/bridge';
import { type PrinterProvider, readPrinterConfig, savePrinterConfig } from '../../core/preferences/printers';
import { renderScreen } from '../../testing/renderScreen';
import { PrinterCards } from './PrinterCards';

/**
 * The default `printReceipt` makes the terminal count as able to print; it is spread first so that
 * a test can take it away again. The asynchronous `act` lets searches started by the first render
 * finish.
 */
async function open(provider: PrinterProvider, bridge: DesktopBridge = {}) {
  vi.stubGlobal('velmora', { printReceipt: () => undefined, ...bridge });
  savePrinterConfig({ ...readPrinterConfig(), provider });
  await act(async () => renderScreen(<PrinterCards />));
}

const enter = (label: string, value: string) =>
  act(async () => fireEvent.change(screen.getByLabelText(label), { target: { value } }));
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })));

it('has only a note where the bridge cannot print', async () => {
  await open('NETWORK_ESCPOS', { printReceipt: undefined });
  // Anchored at both ends, so any further control or card on the page would fail the test.
  expect(document.body.textContent).toMatch(/^DruckerBon-Druck läuft nur.*Drucker-Anschluss\.$/);
});

// The last row rejects with a bare string instead of an `Error`; its text is not shown, and the
// general message takes its place.
it.each<[string, DesktopBridge['testPrinter'], string]>([
  ['is missing', undefined, 'Bon-Druck läuft nur auf dem Desktop-Terminal'],
  ['says why not', () => ({ ok: false, error: 'No paper' }), 'No paper'],
  ['says nothing', () => undefined, 'Druck fehlgeschlagen.'],
  ['fails', () => Promise.reject(new Error('Refused')), 'Refused'],
  ['fails without a message', () => Promise.reject('EPIPE'), 'Druck fehlgeschlagen.'],
])('reports a printer test that %s', async (_, testPrinter, message) => {
  await open('NETWORK_ESCPOS', { testPrinter });
  await press('Test-Bon drucken');
  expect(screen.getByRole('alert').textContent).toContain(`Druck fehlgeschlagen: ${message}`);
});

it('does not credit a changed address with the test of the old one', async () => {
  // Keeps the resolver of the running test print, so that the test decides when the printer
  // answers.
  let answer = (_: BridgeResult) => {};
  await open('NETWORK_ESCPOS', {
    testPrinter: () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  });
  await press('Test-Bon drucken');
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Test-Bon drucken' }).disabled).toBe(true);

  await enter('Drucker-IP', '10.0.0.9');
  await act(async () => answer({ ok: true }));
  // The success came after the address had changed, so neither it nor the progress note may be
  // left.
  expect(screen.queryByRole('status')).toBeNull();
});

it('stores any positive number, and the default for an emptied field, which shows it once it is left', async () => {
  await open('NETWORK_ESCPOS');
  await enter('Zeichen pro Zeile', '10');
  await enter('Port', '');
  // 10 is below the minimum of the width field and is stored all the same; the emptied port is
  // stored as 9100.
  expect(readPrinterConfig()).toMatchObject({ columns: 10, port: 9100 });

  const port = screen.getByLabelText<HTMLInputElement>('Port');
  expect(port.value).toBe('');
  fireEvent.blur(port);
  expect(port.value).toBe('9100');
});

it.each([
  ['win32', 'Windows-Drucker', 'Installierte Drucker suchen', /^Installierten Drucker ausw/, /in Windows zuerst/],
  [undefined, 'USB-Gerät', 'USB-Geräte suchen', /^Gerät auswählen/, /Pfad manuell eintragen/],
])('on %s suggests the devices found, none after a failure', async (platform, label, search, hint, none) => {
  const listUsbPrinters = vi.fn().mockResolvedValue(['lp0']);
  await open('USB_ESCPOS', { platform, listUsbPrinters });
  // Read through the `list` of the input, which also proves that the field and its suggestions are
  // linked.
  const suggestions = () => [...(screen.getByLabelText<HTMLInputElement>(label).list?.options ?? [])];
  await enter('Anschlussart', 'NONE');
  expect(screen.queryByLabelText('Zeichen pro Zeile')).toBeNull();
  await enter('Anschlussart', 'USB_ESCPOS');
  // Once for the first appearance and once for the return from `NONE`, which mounts the rows anew.
  expect(listUsbPrinters).toHaveBeenCalledTimes(2);
  expect(suggestions().map(({ value }) => value)).toEqual(['lp0']);
  screen.getByText(hint);

  listUsbPrinters.mockRejectedValue(new Error('no access'));
  await press(search);
  // The failed search must also clear the device found before.
  expect(suggestions()).toEqual([]);
  screen.getByText(none);
});
