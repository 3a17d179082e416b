import { createTranslator } from 'use-intl';
import { describe, expect, it, vi } from 'vitest';
import type { DesktopBridge } from '../../../../core/host/bridge';
import { GERMAN_CATALOGUE } from '../../../../core/i18n/catalogues';
import { openCashDrawer, printReceipt } from './printing';
import { absoluteReceiptUrl, type ReceiptContent } from './receiptContent';
import { buildReceiptHeader, parseReceiptSettings } from './receiptHeader';

const org = {
  name: 'Linde Gastro',
  legalName: 'Linde Gastro GmbH',
  taxId: ' 12/345 ',
  billingAddress: { street: 'Postfach 7', zip: '80331', city: 'München' },
};

describe('the header', () => {
  it.each([
    [
      'a blank first line stands for the venue, and the legal name follows the header lines',
      { name: 'Zur Linde', address: { street: ' Markt 1 ', city: 'Dachau' } },
      { headerLines: [' ', 'Seit 1887'], footerLines: ['Danke', 7, ' ', 'Bis bald'] },
      {
        venue: 'Zur Linde',
        addressLines: ['Seit 1887', 'Linde Gastro GmbH', 'Markt 1', 'Dachau'],
        taxId: '12/345',
        footer: 'Danke\nBis bald',
      },
    ],
    [
      'a legal name in the footer is not printed twice, and an empty address gives way to the billing address',
      { name: 'Zur Linde', address: { street: ' ' } },
      { footerLines: ['LINDE GASTRO GMBH'] },
      {
        venue: 'Zur Linde',
        addressLines: ['Postfach 7', '80331 München'],
        taxId: '12/345',
        footer: 'LINDE GASTRO GMBH',
      },
    ],
    [
      'what the venue has set wins',
      { name: 'Zur Linde' },
      { logoText: ' ZL ', headerLines: ['Linde Gastro GmbH'], addressLines: ['Am See'], taxId: '9', vatNumber: 'DE1' },
      { venue: 'Linde Gastro GmbH', addressLines: ['Am See'], taxId: '9', vatNumber: 'DE1', logoText: 'ZL' },
    ],
  ])('%s', (_name, venue, settings, header) => {
    expect(buildReceiptHeader(undefined, { ...venue, org, receipt: parseReceiptSettings(settings) })).toEqual(header);
  });

  it('names the organisation alone when the settings are unknown', () => {
    expect(buildReceiptHeader(org, null)).toEqual({ venue: 'Linde Gastro' });
  });
});

describe('printer and drawer', () => {
  const t = createTranslator({ locale: 'de', messages: GERMAN_CATALOGUE, namespace: 'pos' });
  const content: ReceiptContent = {
    items: [],
    total: 10,
    discountCents: 0,
    taxBreakdown: [{ rate: 0.19, net: 8.4, tax: 1.6, gross: 10 }],
  };
  const print = (receipt = {}) => printReceipt({ t, venueSettings: async () => ({ receipt, settings: {} }) }, content);
  const broken = () => Promise.reject(new Error('Kabel'));

  it.each<[string, DesktopBridge | undefined, RegExp | undefined, RegExp | undefined]>([
    ['no bridge', undefined, /^Kein Bon gedruckt/, undefined],
    [
      'no answer counts as success',
      { printReceipt: () => undefined, openCashDrawer: () => undefined },
      undefined,
      undefined,
    ],
    ['no printer', { printReceipt: () => ({ ok: true, provider: 'NONE' }) }, /^Kein Drucker/, undefined],
    [
      'a reported failure',
      { printReceipt: () => ({ ok: false, error: 'Papier' }), openCashDrawer: () => ({ ok: false, error: 'Klemmt' }) },
      /fehlgeschlagen: Papier$/,
      /werden: Klemmt$/,
    ],
    ['a failing call', { printReceipt: broken, openCashDrawer: broken }, /fehlgeschlagen: Kabel$/, /werden: Kabel$/],
  ])('%s', async (_name, bridge, printText, drawerText) => {
    vi.stubGlobal('velmora', bridge);
    expect(await print()).toEqual(printText && expect.stringMatching(printText));
    expect(await openCashDrawer(t)).toEqual(drawerText && expect.stringMatching(drawerText));
  });

  it('leaves the VAT table out only where the venue says so', async () => {
    const bridge = { printReceipt: vi.fn() };
    vi.stubGlobal('velmora', bridge);
    await print();
    await print({ showTaxBreakdown: false });
    expect(bridge.printReceipt.mock.calls.map(([job]) => job.taxBreakdown)).toEqual([content.taxBreakdown, undefined]);
  });
});

it.each([
  ['/receipts/a', 'http://venue:4000/receipts/a'],
  ['receipts/a', 'http://venue:4000/receipts/a'],
  [' HTTPS://beleg.example/a ', 'HTTPS://beleg.example/a'],
  ['  ', undefined],
])('finds the guest receipt %j at %s', (text, address) => {
  vi.stubGlobal('__API_URL', 'http://venue:4000/');
  expect(absoluteReceiptUrl(text)).toBe(address);
});
