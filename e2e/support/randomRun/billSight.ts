/*
 * Reads the checkout in one synchronous pass inside the browser, so nothing is rendered between
 * two fields and all of them show the same moment. Plain data comes back instead of elements, and
 * it stays as it was however the page goes on.
 */
import type { Page } from '@playwright/test';

/**
 * Follows from what the function returns, so a new field needs no second declaration.
 */
export type BillSight = ReturnType<typeof look>;

/** What the waiter sees of the checkout at one moment. Dishes go by their notes. */
export const lookAtBill = (page: Page): Promise<BillSight> => page.evaluate(look);

/**
 * Is sent to the page as source text, so it can use nothing from outside its own body.
 */
function look() {
  // A missing element reads as '', just like an empty one.
  const textOf = (selector: string, within: ParentNode = document) => within.querySelector(selector)?.textContent ?? '';
  const rows = (selector: string) => [...document.querySelectorAll(selector)];
  const noteOf = (row: Element) => textOf('.order-row-note', row);
  return {
    /** Empty while another module is open. */
    place: textOf('.kasse-title h1'),
    lines: rows('.order-line').map((row) => ({
      note: noteOf(row),
      isBeingBooked: row.getAttribute('aria-disabled') === 'true',
    })),
    booked: rows('.order-booked').map(noteOf),
    isTakeaway: document.querySelector('.kasse-consumption button:last-child')?.getAttribute('aria-pressed') === 'true',
    quantity: textOf('.kasse-quantity'),
    isHalfHalf: document.querySelector('.kasse-tools button')?.getAttribute('aria-pressed') === 'true',
    isQrChosen: document.querySelector('[data-testid="kasse-paytile-QR"]')?.getAttribute('aria-pressed') === 'true',
    message: textOf('.kasse-message'),
    /** The uppermost. */
    dialog: rows('[role="dialog"]').at(-1)?.getAttribute('aria-label') ?? '',
    tabs: rows('.table-tabs button').map((tab) => ({
      testId: tab.getAttribute('data-testid') ?? '',
      name: textOf('b', tab),
      owes: /[1-9]/.test(textOf('.money', tab)),
      isPressed: tab.getAttribute('aria-pressed') === 'true',
    })),
  };
}
