import type { Page } from '@playwright/test';

/** The buttons that are pressed by sight. */
export const BUTTONS = {
  checkout: '[data-testid="kasse-checkout"]',
  split: '[data-testid="kasse-split"]',
  resend: '.kasse-tools .btn-danger',
  confirm: '.pay-actions .btn-primary',
  cancel: '.pay-actions .btn:not(.btn-primary)',
  voucher: '.pay-voucher',
  voucherAction: '[role="dialog"]:has(.voucher-code) .btn-primary',
  share: '.split-share-charge',
  charge: '.split-charge .btn',
  item: '.split-items button',
  closeSplit: '.split-foot .btn',
};

/** What the cashier sees at one moment. */
export type Sight = ReturnType<typeof lookAndPress>;

interface Press {
  button: keyof typeof BUTTONS;
  /** Only while the dialog keeps a payment for its repetition. */
  ifLocked?: boolean;
}

/** Looks, and presses the button if it can be pressed. Both at one moment: no poll can come between them. */
export const glance = (page: Page, press?: Press): Promise<Sight> =>
  page.evaluate(lookAndPress, { buttons: BUTTONS, press });

function lookAndPress({ buttons, press }: { buttons: typeof BUTTONS; press?: Press }) {
  const find = (selector: string) => document.querySelector<HTMLButtonElement>(selector);
  const has = (selector: string) => find(selector) !== null;
  const shownCents = (element: Element | null) =>
    Number(element?.querySelector('.money')?.textContent.replace(/\D/g, ''));
  const dialogs = {
    voucher: '.voucher-code',
    split: '.split-dialog',
    receipt: '.pay-sheet-receipt',
    pay: '.pay-sheet',
  };
  const isBillEmpty = !has('.order-row');
  const isLocked = has('.voucher-code:disabled, .split-tabs button:disabled, .pay-methods button:first-child:disabled');
  const button = press && (isLocked || !press.ifLocked) ? find(`${buttons[press.button]}:enabled`) : null;
  const sight = {
    dialog: Object.entries(dialogs).find(([, selector]) => has(selector))?.[0],
    isBusy:
      has(`${buttons.closeSplit}:disabled, ${buttons.resend}:disabled, ${buttons.cancel}:disabled`) ||
      has('[role="dialog"]:has(.voucher-code) .btn:disabled') ||
      (!isBillEmpty && has(`${buttons.split}:disabled`)),
    isLocked,
    isBillEmpty,
    hasLines: has('.order-line'),
    hasResend: has(buttons.resend),
    hasBalance: has('.voucher-coverage'),
    hasFailure: has('[role="dialog"] [role="alert"]'),
    isSplitLoading:
      has('p.split-scroll') || (find('.split-summary .money')?.textContent === '…' && !has('.split-top .alert')),
    message: find('.kasse-message')?.textContent,
    /** In the head of the payment dialog. */
    askedCents: shownCents(find('.pay-amount')),
    wasPressed: button !== null,
    pressedCents: shownCents(button),
  };
  button?.click();
  return sight;
}
