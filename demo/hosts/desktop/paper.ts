/*
 * Draws a receipt or a printer test as a DOM article for the tray. The small helpers turn values
 * into paragraphs and leave out missing ones, so an optional field simply vanishes from the paper.
 * The results are grouped into sections, which paper() joins with dashed lines. Sums are printed
 * as the job states them; only the lines of items and modifiers are multiplied by their quantity.
 */
import type { ReceiptItem, ReceiptPrintJob, ReceiptTse } from '../../../src/core/host/bridge';
import type { TaxBucket } from '../../../src/core/money/tax';
import type { PrinterSettings } from '../../../src/core/preferences/printers';
import { element } from '../tray';

/**
 * Takes euros, not cents: 3.5 is printed as 3,50 €.
 */
const euros = new Intl.NumberFormat('de-DE', { style: 'currency', currency: 'EUR' });
/**
 * Takes a fraction: 0.19 is printed as 19 %.
 */
const percent = new Intl.NumberFormat('de-DE', { style: 'percent', maximumFractionDigits: 1 });

/**
 * Drops empty texts as well as undefined ones, so callers can pass optional fields as they are.
 */
const lines = (texts: (string | undefined)[], className = '') =>
  texts.flatMap((text) => (text ? element('p', { className }, text) : []));

/**
 * Tests for undefined and not for falsy values, so that a counter of 0 still prints as "Counter
 * 0".
 */
const labelled = (label: string, value?: string | number) => (value === undefined ? undefined : `${label} ${value}`);

const row = (text: string, amount: number, className = '') =>
  element('p', { className: `row ${className}` }, element('span', {}, text), element('span', {}, euros.format(amount)));

/** Sections that have anything to say, with a dashed line between them. */
function paper(...sections: Node[][]): Node {
  // Each section that is left gets a line in front, and slice(1) below removes the first. Sections
  // A, empty, B become A, line, B.
  const ruled = sections.filter((section) => section.length > 0).flatMap((section) => [element('hr', {}), ...section]);
  return element('article', { className: 'paper' }, ...ruled.slice(1));
}

// The halves share the unit price; modifiers come on top of it.
const itemLines = ({ quantity, name, unitPrice, parts = [], modifiers, note }: ReceiptItem) => [
  row(`${quantity}× ${name}`, quantity * unitPrice),
  ...lines(parts.map((part) => `   ${part.name} (${euros.format(part.price)})`)),
  ...modifiers.map((modifier) => row(`   + ${modifier.name}`, quantity * modifier.price)),
  ...lines([labelled('   *', note)]),
];

const taxLine = ({ rate, net, tax }: TaxBucket) => row(`VAT ${percent.format(rate)} on ${euros.format(net)}`, tax);

/**
 * A job without fiscal data falls back to an empty record, gives no lines, and so loses its
 * section and the dashed line too.
 */
const fiscalLines = (tse: ReceiptTse = {}) =>
  lines([
    labelled('TSE transaction', tse.transactionNumber),
    labelled('Serial number', tse.serialNumber),
    labelled('Counter', tse.signatureCounter),
    labelled('Start', tse.startTime),
    labelled('End', tse.endTime),
    labelled('Signature', tse.signatureValue),
  ]);

/**
 * The discount arrives as a positive amount and is printed negated: 2 becomes -2,00 €. It is not
 * subtracted here, so the total must already include it.
 */
export const receiptPaper = (job: ReceiptPrintJob): Node =>
  paper(
    [
      ...lines([job.logoText, job.venue], 'centred strong'),
      ...lines(job.addressLines ?? [], 'centred'),
      ...lines([labelled('Tax no.', job.taxId), labelled('VAT ID', job.vatNumber)], 'centred'),
    ],
    [...lines([labelled('Order', job.orderNumber)]), ...job.items.flatMap(itemLines)],
    [
      ...(job.discount ? [row(job.discount.label, -job.discount.amountEuro)] : []),
      row('Total', job.total, 'strong'),
      ...lines([job.paymentMethod]),
      ...(job.taxBreakdown ?? []).map(taxLine),
    ],
    fiscalLines(job.tse),
    lines([job.footer], 'centred'),
  );

/**
 * A network printer is named by host and port, another by its device.
 */
export const testPaper = ({ provider, host, port, device, columns }: PrinterSettings): Node =>
  paper(
    lines(['Printer test'], 'centred strong'),
    lines([provider, provider === 'NETWORK_ESCPOS' ? `${host}:${port}` : device, `${columns} columns`]),
  );
