import { expect, it } from 'vitest';
import { listAllPrinters, readPrinterConfig, savePrinterConfig } from './printers';

const defaults = { provider: 'NONE', host: '', port: 9100, columns: 42, device: '' };

it.each([
  ['{broken', {}],
  ['null', {}],
  ['{"provider":"LASER","host":7,"port":"9101","columns":0}', { port: 9101 }],
  [
    '{"provider":"USB_ESCPOS","device":" lp0 ","port":-1,"columns":32.9}',
    { provider: 'USB_ESCPOS', device: ' lp0 ', columns: 32 },
  ],
])('reads the primary printer %s', (stored, fields) => {
  localStorage.setItem('pos-terminal-printer', stored);
  expect(readPrinterConfig()).toEqual({ ...defaults, ...fields });
});

it('stores the primary printer trimmed, without id and name', () => {
  savePrinterConfig({ ...listAllPrinters()[0], provider: 'NETWORK_ESCPOS', host: ' 10.0.0.9 ', port: Number.NaN });
  expect(localStorage.getItem('pos-terminal-printer')).toBe(
    '{"provider":"NETWORK_ESCPOS","host":"10.0.0.9","port":9100,"columns":42,"device":""}',
  );
});

it('lists the primary printer first, then each extra printer once', () => {
  const extras = [
    { id: 'primary' },
    { id: ' ', host: ' bar ' },
    { id: 'printer-2' },
    null,
    { id: 'k', name: ' Kitchen ' },
  ];
  localStorage.setItem('pos-terminal-printers', JSON.stringify(extras));
  expect(listAllPrinters()).toEqual([
    { ...defaults, id: 'primary', name: '' },
    { ...defaults, id: 'printer-2', name: '', host: 'bar' },
    { ...defaults, id: 'k', name: 'Kitchen' },
  ]);
});
