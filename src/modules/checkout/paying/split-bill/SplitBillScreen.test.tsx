/*
 * Runs the whole split screen against a mocked server that keeps its own books for one order. The
 * tests press the real buttons and then compare three things: what the screen says, what the
 * server has recorded and whether the screen reported the order as paid. Many of them make an
 * answer get lost, be refused or arrive malformed, since that is where a guest could be charged
 * twice or a debt be forgotten.
 */
import { screen } from '@testing-library/react';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { apiClient } from '../../../../core/api/client';
import { ApiError } from '../../../../core/api/errors';
import type { OrderItem } from '../../../../core/api/orders';
import { sum } from '../../../../core/money/cents';
import { button, buttons, doubleTap, field, fill, press, settle, textOf } from '../../../../testing/controls';
import { renderScreen } from '../../../../testing/renderScreen';
import { forgetPaymentAttempts } from '../../sale/steps/paymentAttempts';
import { SplitBillScreen } from './SplitBillScreen';

/**
 * The error fetch throws when no answer arrives, which leaves open whether the server has acted on
 * the request.
 */
const LOST = new TypeError('Failed to fetch');
const CLOSED = new ApiError('ORDER_CLOSED', 'Schon bezahlt', 409);

// Attempts are remembered outside the component, so without this one test's unsettled charge would
// carry over to the next.
afterEach(() => forgetPaymentAttempts('order'));

/** An order of 10 € and a server that keeps its books. */
function serveOrder() {
  const item = (name: string, totalPrice: number, status: OrderItem['status']): OrderItem => ({
    id: name,
    name,
    quantity: 1,
    unitPrice: totalPrice,
    totalPrice,
    status,
  });
  // The two dishes make up the 10 €. The bread is free of charge and must not keep the order open.
  // The cancelled item is added only to the answer for the details and is no part of the total.
  const items = [item('Suppe', 4, 'SERVED'), item('Wein', 6, 'SERVED'), item('Brot', 0, 'COMPED')];
  // Amounts by request key. Keys are unique here, so a repeated request leaves the sum alone.
  const payments = new Map<string, number>();
  let nextFailure: Error | undefined;

  // Books first and fails afterwards, as when an answer is lost on its way back. The failure is
  // cleared before it is thrown, so just one request meets it and the repetition gets through.
  function record(key: string, amount: number): undefined {
    if (!payments.has(key)) payments.set(key, amount);
    const failure = nextFailure;
    nextFailure = undefined;
    if (failure) throw failure;
  }

  return {
    payments,
    loseNextAnswer(failure: Error = LOST) {
      nextFailure = failure;
    },
    details: vi.spyOn(apiClient.orders, 'details').mockImplementation(async () => ({
      orderNumber: 1,
      totalGross: 10,
      items: structuredClone([...items, item('Storniert', 3, 'CANCELLED')]),
    })),
    splitStatus: vi.spyOn(apiClient.payment, 'splitStatus').mockImplementation(async () => {
      // Worked out from the books at each call, so a payment whose answer was lost shows up as
      // soon as the status is read again.
      const paidBase = sum([...payments.values()]);
      return { total: 10, paidBase, remainingBase: 10 - paidBase };
    }),
    manual: vi
      .spyOn(apiClient.payment, 'manual')
      .mockImplementation(async (_token, { requestKey, amount }) => record(requestKey, amount)),
    splitByItems: vi.spyOn(apiClient.payment, 'splitByItems').mockImplementation(async (_token, _id, { itemIds }) => {
      // These are the server's own objects, and marking them below changes its books. The screen
      // gets clones and learns of it only by asking for the details again.
      const chosen = items.filter(({ id }) => itemIds.includes(id));
      if (chosen.some(({ paidPaymentId }) => paidPaymentId)) throw CLOSED;
      for (const paid of chosen) paid.paidPaymentId = itemIds.join();
      record(itemIds.join(), sum(chosen.map(({ totalPrice }) => totalPrice)));
    }),
  };
}

/**
 * Without a tab the screen stays on the items, where it starts. The callbacks are returned so that
 * a test can check them.
 */
async function open(tab?: string) {
  const callbacks = { onClose: vi.fn(), onAllPaid: vi.fn(async () => {}), onBusyChange: vi.fn() };
  const { unmount } = renderScreen(<SplitBillScreen orderId="order" accessToken="token" {...callbacks} />);
  await settle();
  if (tab) await press(tab);
  return { ...callbacks, unmount };
}

/**
 * Matches just the start of the name, because the button's text goes on with the price and, once
 * paid, a badge.
 */
const itemButton = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name: new RegExp(`^${name}`) });
/**
 * Equal shares have equal labels. A paid share loses its button, so the first match is the first
 * share still open.
 */
const firstShare = (amount: string) => buttons(`${amount} kassieren`)[0] as HTMLButtonElement;

it('offers nothing to charge without a status', async () => {
  serveOrder().splitStatus.mockRejectedValue(LOST);
  await open();
  expect(textOf('alert')).toContain('Restbetrag nicht abrufbar');
  // Both ways out carry this label, the one in the head and the one in the foot. Tabs and charge
  // buttons are gone.
  expect(screen.getAllByRole('button')).toEqual(buttons('Abbrechen'));
});

it.each([[{}], [{ total: 10, paidBase: 0, remainingBase: null }], [undefined]])(
  'takes the answer %j for no status, not for nothing open',
  async (answer) => {
    // The screen opens with a good status and gets the odd answer only after the first share,
    // which must not count as the end of the bill. The second half opens it with that answer from
    // the start.
    const server = serveOrder();
    const { onAllPaid, unmount } = await open('Gleichmäßig');
    server.splitStatus.mockResolvedValue(answer as never);
    await press(firstShare('5,00 €'));
    expect(onAllPaid).not.toHaveBeenCalled();
    expect(buttons('5,00 € kassieren')).toHaveLength(1);

    unmount();
    await open();
    expect(textOf('alert')).toContain('Restbetrag nicht abrufbar');
    expect(textOf('dialog')).not.toContain('0,00 €');
  },
);

it('leaves a refusal visible when someone else has paid the rest', async () => {
  const server = serveOrder();
  const { onAllPaid } = await open('Freier Betrag');
  // Put into the books after opening, so the screen still believes that 10 € are open.
  server.payments.set('elsewhere', 10);
  server.manual.mockRejectedValue(CLOSED);
  await press('Rest zahlen (10,00 €)');
  expect(textOf('alert')).toBe('Teilzahlung fehlgeschlagen: ORDER_CLOSED: Schon bezahlt');
  expect(textOf('status')).toBe('✓ Rechnung vollständig bezahlt');
  // The bill is paid, but not by this screen, so it must not report success for a charge that was
  // refused.
  expect(onAllPaid).not.toHaveBeenCalled();
});

it('does not call an order paid that a colleague has merged into another', async () => {
  const server = serveOrder();
  const { onAllPaid } = await open('Freier Betrag');
  // Nothing is open, yet nothing was paid either: the total itself is 0. Looking at the remainder
  // alone would take this for a paid bill.
  server.splitStatus.mockResolvedValue({ total: 0, paidBase: 0, remainingBase: 0 });
  server.manual.mockRejectedValue(CLOSED);
  await press('Rest zahlen (10,00 €)');
  expect(textOf('dialog')).toContain('Offen 0,00 €');
  expect(textOf('dialog')).not.toContain('vollständig bezahlt');
  expect(onAllPaid).not.toHaveBeenCalled();
});

describe('by items', () => {
  it('ends with the last item that costs something', async () => {
    const server = serveOrder();
    const { onAllPaid, onBusyChange } = await open();
    expect(textOf('dialog')).not.toContain('Storniert');
    await press(itemButton('Suppe'));
    await press('💳 Karte');
    // The second tap must not send a second request, which the single recorded call below
    // confirms.
    await doubleTap(button('4,00 € kassieren'));
    expect(server.splitByItems.mock.calls).toEqual([
      ['token', 'order', { itemIds: ['Suppe'], method: 'EXTERNAL_TERMINAL' }],
    ]);
    expect(itemButton('Suppe').disabled).toBe(true);
    expect(onAllPaid).not.toHaveBeenCalled();

    // 4 € and 6 € reach the total, so the order ends here although the bread was never chosen.
    await press(itemButton('Wein'));
    await press('6,00 € kassieren');
    expect(onAllPaid).toHaveBeenCalledOnce();
    // One pair for each of the two charges. The double tap adds none.
    expect(onBusyChange.mock.calls.flat()).toEqual([true, false, true, false]);
  });

  it('takes the refusal of a repetition for the success of the request whose answer was lost', async () => {
    const server = serveOrder();
    const { onAllPaid } = await open();
    await press(itemButton('Suppe'));
    await press(itemButton('Wein'));
    // The server books both items, and the two reads after it fail as well, so the screen has no
    // means of finding out yet.
    server.loseNextAnswer();
    server.details.mockRejectedValueOnce(LOST);
    server.splitStatus.mockRejectedValueOnce(LOST);
    await press('10,00 € kassieren');
    expect(textOf('alert')).toBe(
      'Teilzahlung fehlgeschlagen: Keine Verbindung zum Server. Netz oder Serveradresse prüfen.',
    );
    expect([itemButton('Suppe').disabled, button('Gleichmäßig').disabled]).toEqual([true, true]);

    // The server now refuses, because the items are marked as paid. That refusal is the proof that
    // the first request arrived.
    await press('10,00 € kassieren');
    expect(screen.queryByRole('alert')).toBeNull();
    expect(onAllPaid).toHaveBeenCalledOnce();
  });

  it('does not take the guest’s payment of the whole bill for its own lost one', async () => {
    const server = serveOrder();
    const { onAllPaid } = await open();
    await press(itemButton('Suppe'));
    // Unlike a lost answer, this request never reaches the books: the soup is still unpaid when
    // the guest pays for both items in one payment.
    server.splitByItems.mockRejectedValueOnce(LOST);
    await press('4,00 € kassieren');
    await apiClient.payment.splitByItems('guest', 'order', { itemIds: ['Suppe', 'Wein'], method: 'CASH' });
    await press('4,00 € kassieren');
    expect(textOf('alert')).toContain('Schon bezahlt');
    expect(onAllPaid).not.toHaveBeenCalled();
  });

  it('does not take items that a colleague has cashed for its own success', async () => {
    serveOrder();
    await open();
    await press(itemButton('Suppe'));
    // Paid behind the screen's back. No request of its own is unsettled, so the refusal has to be
    // shown as one.
    await apiClient.payment.splitByItems('colleague', 'order', { itemIds: ['Suppe'], method: 'CASH' });
    await press('4,00 € kassieren');
    expect(textOf('alert')).toContain('Schon bezahlt');
    expect(itemButton('Suppe').disabled).toBe(true);
  });
});

describe('evenly', () => {
  it('fixes the plan with its first share, until it is made anew', async () => {
    serveOrder();
    await open('Gleichmäßig');
    // Two people are the starting point, so two presses give four shares of 2.50 €.
    await press('+');
    await press('+');
    await press(firstShare('2,50 €'));
    expect([button('−').disabled, button('+').disabled]).toEqual([true, true]);
    expect(buttons('2,50 € kassieren')).toHaveLength(3);
    await press('Neu aufteilen');
    // The open 7.50 € do not divide evenly by four: three shares of 1.87 € make 5.61 €, and the
    // fourth takes the remaining 1.89 €.
    expect([buttons('1,87 € kassieren').length, buttons('1,89 € kassieren').length]).toEqual([3, 1]);
  });

  it.each([
    ['no answer', LOST],
    ['a 502', new ApiError('HTTP_ERROR', 'Bad Gateway', 502)],
  ])('allows nothing but the repetition of a share that got %s, even the last', async (_name, failure) => {
    const server = serveOrder();
    const { onAllPaid } = await open('Gleichmäßig');
    // The label of the foot button in each round. After the second share the books are full, so it
    // reads as done although that share is still unsettled.
    for (const foot of ['Abbrechen', 'Fertig']) {
      server.loseNextAnswer(failure);
      await press(firstShare('5,00 €'));
      const enabled = screen.getAllByRole<HTMLButtonElement>('button').filter(({ disabled }) => !disabled);
      // Closing stays possible, and the one share can be repeated. Everything else is disabled.
      expect(enabled).toEqual([buttons('Abbrechen')[0], firstShare('5,00 €'), buttons(foot).at(-1)]);
      expect(onAllPaid).not.toHaveBeenCalled();
      await press(firstShare('5,00 €'));
    }
    // Four requests leave two entries, because each repetition used the key of its first attempt.
    expect([...server.payments.keys()]).toEqual([
      expect.stringMatching(/^even-order-1-0-\w+$/),
      expect.stringMatching(/^even-order-1-1-\w+$/),
    ]);
    expect(onAllPaid).toHaveBeenCalledOnce();
  });

  it('does not ask the last guest for the whole bill when the status cannot be read again', async () => {
    const server = serveOrder();
    await open('Gleichmäßig');
    // From here on the last status read still says 10 € open, though 5 € are paid. The second
    // share must not be raised to that stale remainder.
    server.splitStatus.mockRejectedValue(LOST);
    await press(firstShare('5,00 €'));
    await press('5,00 € kassieren');
    expect([...server.payments.values()]).toEqual([5, 5]);
  });
});

describe('by free amounts', () => {
  it('records equal amounts one by one, also after opening again', async () => {
    const server = serveOrder();
    // Two payments in the first opening and one in the second, with the remembered attempts
    // dropped in between.
    for (const payments of [2, 1]) {
      const { unmount } = await open('Freier Betrag');
      for (let paid = 0; paid < payments; paid++) {
        fill('Betrag', '2');
        await doubleTap(button('2,00 € kassieren'));
      }
      unmount();
      forgetPaymentAttempts('order');
    }
    const keys = [...server.payments.keys()].map((key) => key.replace(/-\w+$/, ''));
    // The count starts again after the attempts are forgotten, so the third key equals the first
    // but for its ending, which was cut off here. That ending keeps the server from taking a new
    // payment of 2 € for the old one.
    expect(keys).toEqual(['free-order-0-200', 'free-order-1-200', 'free-order-0-200']);
  });

  it('repeats a percentage that got no answer with its first amount', async () => {
    const server = serveOrder();
    await open('Freier Betrag');
    await press('Prozent');
    fill('Prozent', '60');
    // The 6 € are booked, so 4 € are open. Taking 60 percent anew would ask for 2.40 € and leave
    // the first request unanswered.
    server.loseNextAnswer();
    await press('6,00 € kassieren');
    expect([field('Prozent').disabled, button('Rest zahlen (10,00 €)').disabled]).toEqual([true, true]);

    await press('6,00 € kassieren');
    expect([...server.payments.values()]).toEqual([6]);
    expect(field('Prozent')).toMatchObject({ value: '', disabled: false });
  });
});
