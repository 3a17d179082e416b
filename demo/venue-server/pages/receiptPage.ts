/*
 * Shows the receipt of one order to whoever opens its token, searching the suite's venues one
 * after another. The bill and the signature are worked out on each request, so reloading a link
 * shows the present state.
 */
import { Hono } from 'hono';
import { html } from 'hono/html';
import { signatureOf } from '../rules/signature';
import type { Suite } from '../state';
import { bill, page } from './layout';

/** Open to whoever has the link, so it names nobody. */
export const receiptPage = (suite: Suite) =>
  new Hono().get('/:token', (context) => {
    for (const venue of suite.venues) {
      const order = venue.books.orders.find(({ receiptToken }) => receiptToken === context.req.param('token'));
      if (!order) continue;
      // An order may have no signature yet; hono's html then renders the missing value as nothing.
      const signature = signatureOf(venue, order);
      const content = html`<p>Beleg Nr. ${order.orderNumber}</p>
        ${bill(venue, order)}
        ${signature && html`<p>TSE ${signature.serialNumber} · Signaturzähler ${signature.signatureCounter}</p>`}`;
      return context.html(page(venue.name, content));
    }
    return context.html(page('Beleg nicht gefunden', ''), 404);
  });
