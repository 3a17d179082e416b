/*
 * Draws the primary printer with its test print, and the extra printers below. `usePrimaryPrinter`
 * holds the printer and the state of the test: the controls send it partial changes through `edit`
 * and show the printer it returns. The provider decides which rows appear, and `NONE` hides the
 * width and the test as well. Where the desktop shell cannot print, a note replaces everything.
 */
import { useTranslator } from '../../core/i18n/translator';
import { DEFAULT_PRINTER_COLUMNS, type PrinterProvider } from '../../core/preferences/printers';
import { hasDesktopPrinter, type PrinterTestState } from './desktopPrinter';
import { ExtraPrintersCard } from './ExtraPrintersCard';
import { NetworkRows, UsbRows } from './printerRows';
import { NumberRow, SelectRow } from './rows';
import { SettingsCard } from './SettingsCard';
import { usePrimaryPrinter } from './usePrimaryPrinter';

/** The primary printer and the extra ones; only the desktop shell can print. */
export function PrinterCards() {
  const t = useTranslator();
  const { printer, test, edit, runTest } = usePrimaryPrinter();

  // Stays below the hooks, which React needs in the same order on every render.
  if (!hasDesktopPrinter()) {
    return (
      <SettingsCard title={t('printer.sectionTitle')}>
        <p className="hint">{t('printer.notSupported')}</p>
      </SettingsCard>
    );
  }

  // Extra printers remain available when the primary one is `NONE`. They get its width, or the
  // default when that is 0, as after the field was emptied. The limits 24 and 64 only mark the
  // input; a typed 10 still reaches `edit`. The test button is locked while a test runs, so a
  // second cannot start from it.
  return (
    <>
      <SettingsCard title={t('printer.sectionTitle')}>
        <SelectRow<PrinterProvider>
          label={t('printer.provider')}
          value={printer.provider}
          options={[
            { value: 'NONE', label: t('printer.providerNone') },
            { value: 'NETWORK_ESCPOS', label: t('printer.providerNetwork') },
            { value: 'USB_ESCPOS', label: t('printer.providerUsb') },
          ]}
          onChange={(provider) => edit({ provider })}
        />
        {printer.provider === 'NETWORK_ESCPOS' && (
          <NetworkRows printer={printer} exampleHost="192.168.1.50" onEdit={edit} />
        )}
        {printer.provider === 'USB_ESCPOS' && <UsbRows printer={printer} onEdit={edit} />}
        {printer.provider !== 'NONE' && (
          <>
            <NumberRow
              label={t('printer.columns')}
              min={24}
              max={64}
              fallback={DEFAULT_PRINTER_COLUMNS}
              value={printer.columns}
              onChange={(columns) => edit({ columns })}
            />
            <button type="button" className="btn" disabled={test.phase === 'testing'} onClick={runTest}>
              {t('printer.testButton')}
            </button>
            <TestOutcome test={test} />
          </>
        )}
      </SettingsCard>
      <ExtraPrintersCard columns={printer.columns || DEFAULT_PRINTER_COLUMNS} />
    </>
  );
}

/**
 * Progress and success use the role `status`, which screen readers announce when they are idle; a
 * failure uses `alert`, which interrupts.
 */
function TestOutcome({ test }: { test: PrinterTestState }) {
  const t = useTranslator();

  switch (test.phase) {
    case 'idle':
      return null;
    case 'testing':
      return (
        <p className="hint" role="status">
          {t('printer.testing')}
        </p>
      );
    case 'ok':
      return (
        <p className="alert alert-success" role="status">
          {t('printer.testOk')}
        </p>
      );
    // Only this phase carries a message, and the switch is what lets TypeScript see it.
    case 'error':
      return (
        <p className="alert" role="alert">
          {t('printer.testFailed', { message: test.message })}
        </p>
      );
  }
}
