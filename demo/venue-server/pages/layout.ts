/*
 * Renders the HTML that the guest-facing pages share: a complete German document around the
 * content a page passes in, and an order's bill as a table. Amounts stay in cents until they are
 * formatted for display. The bill takes its sums from the balance rules instead of adding up its
 * own rows, so the page shows the same figures that the payment checks work with.
 */
import { html, raw } from 'hono/html';
import { formatMoney, fromCents } from '../../../src/core/money/cents';
import { isLive, paidCents, priceCents, remainingCents } from '../rules/balance';
import type { Order, Venue } from '../state';

const STYLES = `
  :root { color-scheme: light dark; font: 1rem/1.5 system-ui, sans-serif; }
  main { max-inline-size: 26rem; margin: 2rem auto; padding-inline: 0.75rem; }
  h1 { font-size: 1.5rem; margin-block-end: 0; }
  table { inline-size: 100%; margin-block: 1rem; border-collapse: collapse; }
  th, td { padding-block: 0.375rem; text-align: start; vertical-align: top; }
  td:last-child { padding-inline-start: 1rem; text-align: end; font-variant-numeric: tabular-nums; }
  tfoot { border-block-start: 1px solid GrayText; font-weight: bold; }
  button { inline-size: 100%; padding: 1rem; border: 0; border-radius: 0.75rem; font: inherit; font-weight: bold;
    background: #42d183; color: #021c0d; cursor: pointer; }
  footer { margin-block-start: 2rem; color: GrayText; font-size: 0.875rem; overflow-wrap: anywhere; }
`;

export const euros = (cents: number): string => formatMoney(fromCents(cents));

/**
 * Titles and plain strings are escaped by hono's html template, while nested html results go in as
 * they are. Only the fixed stylesheet passes through raw, because its characters must reach the
 * browser unescaped.
 */
export const page = (title: string, content: unknown) => html`<!doctype html>
<html lang="de">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${title}</title>
    <style>${raw(STYLES)}</style>
  </head>
  <body>
    <main>
      <h1>${title}</h1>
      ${content}
      <footer>Demo: Hier fließt kein echtes Geld.</footer>
    </main>
  </body>
</html>`;

const row = (label: string, cents: number) => html`<tr><td>${label}</td><td>${euros(cents)}</td></tr>`;

/**
 * With items of 12.00 and 8.00 and a payment of 5.00, the foot shows 20.00, 5.00 and 15.00. A
 * cancelled item gets no row and adds nothing to the sum, because withdrawing it set its price to
 * 0.
 */
export const bill = (venue: Venue, order: Order) => html`<table>
  <tbody>${order.items.filter(isLive).map((item) => row(`${item.quantity} × ${item.name}`, item.totalCents))}</tbody>
  <tfoot>
    ${row('Summe', priceCents(order.items))}
    ${row('Bezahlt', paidCents(venue, order))}
    ${row('Offen', remainingCents(venue, order))}
  </tfoot>
</table>`;
