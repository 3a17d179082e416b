import { useRef, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { type PrinterSettings, readPrinterConfig, savePrinterConfig } from '../../core/preferences/printers';
import { type PrinterTestState, testStoredPrinter } from './desktopPrinter';

/** The primary printer as typed, stored at every change, and its test. */
export function usePrimaryPrinter() {
  const t = useTranslator();
  const [printer, setPrinter] = useState(readPrinterConfig);
  const [test, setTest] = useState<PrinterTestState>({ phase: 'idle' });
  const editCount = useRef(0);

  return {
    printer,
    test,
    edit(change: Partial<PrinterSettings>) {
      const edited = { ...printer, ...change };
      editCount.current += 1;
      savePrinterConfig(edited);
      setPrinter(edited);
      setTest({ phase: 'idle' });
    },
    async runTest() {
      const editsBefore = editCount.current;
      setTest({ phase: 'testing' });
      const outcome = await testStoredPrinter(t);
      // The outcome says nothing about settings that were changed meanwhile.
      if (editCount.current === editsBefore) setTest(outcome);
    },
  };
}
