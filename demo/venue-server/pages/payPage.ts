/*
 * Lets guests pay the open bill of their table in a browser. A GET shows the bill with a button
 * that carries the current offer; the button posts to the same address, where the offer is worked
 * out again and must match before anything is charged. Seats and orders are looked up anew on each
 * request, so nothing is remembered between showing a bill and paying it.
 */
import { Hono } from 'hono';
import { html } from 'hono/html';
import { remainingCents } from '../rules/balance';
import { payDirectly } from '../rules/payments';
import { allTables, openOrderAt } from '../rules/tables';
import type { Order, Suite, Table, Venue } from '../state';
import { bill, euros, page } from './layout';

interface Seat {
  venue: Venue;
  table: Table;
}

/**
 * A token does not say which venue it belongs to, so each table is paired with its venue and the
 * search runs over the whole suite.
 */
const seatsOf = (suite: Suite): Seat[] =>
  suite.venues.flatMap((venue) => allTables(venue).map((table) => ({ venue, table })));

/** What the guest saw: a second tap, or a bill that changed meanwhile, must not be charged unseen. */
const offerOf = (venue: Venue, order: Order) => `${order.id}:${remainingCents(venue, order)}`;

const tablePage = ({ venue, table }: Seat, content: unknown) =>
  page(venue.name, html`<p>Tisch ${table.name}</p>${content}`);

function openBill({ venue, table }: Seat) {
  const order = openOrderAt(venue, table);
  // An order with nothing left to pay gets no button, since payDirectly refuses an amount of 0.
  if (!order || remainingCents(venue, order) === 0) return html`<p>An diesem Tisch ist nichts offen.</p>`;
  return html`${bill(venue, order)}
    <form method="post">
      <button name="offer" value="${offerOf(venue, order)}">${euros(remainingCents(venue, order))} bezahlen</button>
    </form>`;
}

/** Where the QR code of a table leads its guests. */
export function payPage(suite: Suite) {
  const app = new Hono();

  // A phone cannot follow a code to this machine, so the demo lists the links.
  app.get('/', (context) => {
    const links = seatsOf(suite)
      .filter(({ venue, table }) => table.qrCodeToken && openOrderAt(venue, table))
      .map(
        ({ venue, table }) => html`<li><a href="/t/${table.qrCodeToken}">${venue.name}, Tisch ${table.name}</a></li>`,
      );
    return context.html(page('Am Tisch bezahlen', html`<ul>${links}</ul>`));
  });

  app.on(['GET', 'POST'], '/t/:token', async (context) => {
    const seat = seatsOf(suite).find(({ table }) => table.qrCodeToken === context.req.param('token'));
    if (!seat) return context.html(page('Tisch nicht gefunden', ''), 404);
    if (context.req.method !== 'POST') return context.html(tablePage(seat, openBill(seat)));

    const { offer } = await context.req.parseBody();
    const { venue, table } = seat;
    // Looked up only after the body has been awaited. From here to payDirectly nothing waits, so
    // no other request can change the bill between the comparison and the charge.
    const order = openOrderAt(venue, table);
    // A bill shown with 2000 cents open posts an offer ending in 2000. If a colleague has taken
    // 500 meanwhile, the offer now ends in 1500, and the guest gets the new bill instead of a
    // charge.
    if (!order || offer !== offerOf(venue, order)) {
      const notice = html`<p role="alert">Die Rechnung hat sich inzwischen geändert.</p>${openBill(seat)}`;
      return context.html(tablePage(seat, notice), 409);
    }
    payDirectly(venue, order, remainingCents(venue, order), 'ONLINE');
    // The bill is rendered after the payment from the same order object, so it already shows the
    // new amounts.
    return context.html(tablePage(seat, html`<p role="status">Bezahlt. Vielen Dank!</p>${bill(venue, order)}`));
  });

  return app;
}
