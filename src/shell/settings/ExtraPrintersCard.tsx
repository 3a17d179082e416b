/*
 * Edits the list of additional network printers. The list lives in local state and in the stored
 * preferences, and additions, changes and removals all build a new list and pass it to `save`,
 * which updates both. A printer is found by its id, never by its position.
 */
import './ExtraPrintersCard.css';
import { useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import {
  DEFAULT_PRINTER_PORT,
  type PrinterConfig,
  readExtraPrinters,
  saveExtraPrinters,
} from '../../core/preferences/printers';
import { NetworkRows } from './printerRows';
import { TextRow } from './rows';
import { SettingsCard } from './SettingsCard';

/**
 * The width has to be handed in, because the card has no field for it. Name and host start empty
 * and are filled in by the rows.
 */
const newPrinter = (columns: number): PrinterConfig => ({
  id: `printer-${Date.now().toString(36)}`,
  name: '',
  provider: 'NETWORK_ESCPOS',
  host: '',
  port: DEFAULT_PRINTER_PORT,
  columns,
  device: '',
});

/** A printer that is added takes over `columns`. */
export function ExtraPrintersCard({ columns }: { columns: number }) {
  const t = useTranslator();
  // As typed: the stored list is trimmed, and would swallow the blank between two words.
  const [printers, setPrinters] = useState(readExtraPrinters);

  // Stores at once, on every keystroke; the state gets the untrimmed list, so the fields show
  // exactly what was typed.
  function save(edited: PrinterConfig[]) {
    saveExtraPrinters(edited);
    setPrinters(edited);
  }

  // Replaces only the fields named in `change`: `{ port: 9101 }` leaves name and host alone. The
  // other printers and the order stay as they were.
  const edit = (id: string, change: Partial<PrinterConfig>) =>
    save(printers.map((printer) => (printer.id === id ? { ...printer, ...change } : printer)));

  // Keyed by id, so that removing a printer does not pass the half-typed port of one row to its
  // neighbour.
  return (
    <SettingsCard title={t('printer.extraTitle')}>
      <p className="hint">{t('printer.extraHint')}</p>
      {printers.length === 0 && <p className="hint">{t('printer.extraEmpty')}</p>}
      {printers.map((printer) => (
        <div key={printer.id} className="settings-extra-printer" role="group" aria-label={printer.name}>
          <TextRow
            label={t('printer.extraName')}
            placeholder={t('printer.extraNamePlaceholder')}
            value={printer.name}
            onChange={(name) => edit(printer.id, { name })}
          />
          <NetworkRows printer={printer} exampleHost="192.168.1.51" onEdit={(change) => edit(printer.id, change)} />
          <button type="button" className="btn" onClick={() => save(printers.filter(({ id }) => id !== printer.id))}>
            {t('printer.extraRemove')}
          </button>
        </div>
      ))}
      <button type="button" className="btn" onClick={() => save([...printers, newPrinter(columns)])}>
        {t('printer.extraAdd')}
      </button>
    </SettingsCard>
  );
}
