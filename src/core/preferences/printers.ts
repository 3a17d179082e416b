import { readJson, writeJson } from '../storage';
import { asText, isRecord, trimmed } from '../values';

const PRIMARY_KEY = 'pos-terminal-printer';
const EXTRAS_KEY = 'pos-terminal-printers';
const PRIMARY_ID = 'primary';

export const DEFAULT_PRINTER_PORT = 9100;
export const DEFAULT_PRINTER_COLUMNS = 42;

export type PrinterProvider = 'NONE' | 'NETWORK_ESCPOS' | 'USB_ESCPOS';

/** How a printer is reached. The primary printer is stored as just this. */
export interface PrinterSettings {
  provider: PrinterProvider;
  host: string;
  port: number;
  columns: number;
  device: string;
}

export interface PrinterConfig extends PrinterSettings {
  id: string;
  name: string;
}

function positiveWhole(value: unknown, fallback: number): number {
  const number = Math.trunc(Number(value));
  return Number.isFinite(number) && number > 0 ? number : fallback;
}

function toSettings(record: Record<string, unknown>, text: (value: unknown) => string | undefined): PrinterSettings {
  const { provider } = record;
  return {
    provider: provider === 'NETWORK_ESCPOS' || provider === 'USB_ESCPOS' ? provider : 'NONE',
    host: text(record.host) ?? '',
    port: positiveWhole(record.port, DEFAULT_PRINTER_PORT),
    columns: positiveWhole(record.columns, DEFAULT_PRINTER_COLUMNS),
    device: text(record.device) ?? '',
  };
}

export function readPrinterConfig(): PrinterSettings {
  const stored = readJson(PRIMARY_KEY);
  return toSettings(isRecord(stored) ? stored : {}, asText);
}

export function savePrinterConfig(printer: PrinterSettings): void {
  writeJson(PRIMARY_KEY, toSettings({ ...printer }, trimmed));
}

export function normalizeExtraPrinter(record: unknown, position: number): PrinterConfig | undefined {
  if (!isRecord(record)) return undefined;
  const id = trimmed(record.id) ?? `printer-${position + 1}`;
  return id === PRIMARY_ID ? undefined : { id, name: trimmed(record.name) ?? '', ...toSettings(record, trimmed) };
}

const normalizeExtraPrinters = (records: readonly unknown[]): PrinterConfig[] =>
  records
    .flatMap((record, position) => normalizeExtraPrinter(record, position) ?? [])
    .filter((printer, index, all) => all.findIndex(({ id }) => id === printer.id) === index);

export function readExtraPrinters(): PrinterConfig[] {
  const stored = readJson(EXTRAS_KEY);
  return Array.isArray(stored) ? normalizeExtraPrinters(stored) : [];
}

export function saveExtraPrinters(printers: readonly PrinterConfig[]): void {
  writeJson(EXTRAS_KEY, normalizeExtraPrinters(printers));
}

export const listAllPrinters = (): [PrinterConfig, ...PrinterConfig[]] => [
  { id: PRIMARY_ID, name: '', ...readPrinterConfig() },
  ...readExtraPrinters(),
];
