/*
 * Supplies the rows that say how a printer is reached: host and port on the network, or a device.
 * The printer stays with the parent: its values come in as props, and each change goes out through
 * `onEdit` with just the field concerned. `UsbRows` keeps only the devices found, as suggestions
 * for a field that still takes free text.
 */
import { useEffect, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { DEFAULT_PRINTER_PORT, type PrinterSettings } from '../../core/preferences/printers';
import { findUsbPrinters, isWindowsDesktop } from './desktopPrinter';
import { NumberRow, TextRow } from './rows';

/**
 * Ties the field to its `datalist`. The id is fixed, so only one `UsbRows` may be on the page at a
 * time.
 */
const DEVICE_LIST_ID = 'pos-usb-devices';

/**
 * All entries are translation keys except `example`, which is shown untranslated as the
 * placeholder.
 */
const WINDOWS_WORDING = {
  label: 'printer.deviceWin',
  search: 'printer.usbSearchWin',
  noneFound: 'printer.usbNoneWin',
  hint: 'printer.usbHintWin',
  example: 'EPSON TM-T20III Receipt',
} as const;

const DEVICE_PATH_WORDING = {
  label: 'printer.device',
  search: 'printer.usbSearch',
  noneFound: 'printer.usbNone',
  hint: 'printer.usbHintLinux',
  example: '/dev/escpos-receipt',
} as const;

interface PrinterRowsProps {
  printer: PrinterSettings;
  onEdit: (change: Partial<PrinterSettings>) => void;
}

/**
 * `exampleHost` is a placeholder and is never stored. The host is kept left to right, also when
 * the terminal runs in Arabic.
 */
export function NetworkRows({ printer, exampleHost, onEdit }: PrinterRowsProps & { exampleHost: string }) {
  const t = useTranslator();

  return (
    <>
      <TextRow
        label={t('printer.host')}
        inputMode="decimal"
        dir="ltr"
        placeholder={exampleHost}
        value={printer.host}
        onChange={(host) => onEdit({ host })}
      />
      <NumberRow
        label={t('printer.port')}
        min={1}
        max={65535}
        fallback={DEFAULT_PRINTER_PORT}
        value={printer.port}
        onChange={(port) => onEdit({ port })}
      />
    </>
  );
}

/** Looks for devices whenever it appears. */
export function UsbRows({ printer, onEdit }: PrinterRowsProps) {
  const t = useTranslator();
  const wording = isWindowsDesktop() ? WINDOWS_WORDING : DEVICE_PATH_WORDING;
  const [devices, setDevices] = useState<string[]>([]);
  // Needs no error handling, because `findUsbPrinters` turns a failure into an empty list.
  useEffect(() => void findUsbPrinters().then(setDevices), []);

  // The hint depends on the list alone, so the text for no devices also stands there until the
  // first search has answered.
  return (
    <>
      <TextRow
        label={t(wording.label)}
        list={DEVICE_LIST_ID}
        dir="ltr"
        placeholder={wording.example}
        value={printer.device}
        onChange={(device) => onEdit({ device })}
      />
      <datalist id={DEVICE_LIST_ID}>
        {devices.map((device) => (
          <option key={device} value={device} />
        ))}
      </datalist>
      <button type="button" className="btn" onClick={() => findUsbPrinters().then(setDevices)}>
        {t(wording.search)}
      </button>
      <p className="hint">{t(devices.length > 0 ? wording.hint : wording.noneFound)}</p>
    </>
  );
}
