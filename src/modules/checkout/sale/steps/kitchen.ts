import { isRefusal } from '../../../../core/api/errors';
import type { OrderDetails } from '../../../../core/api/orders';
import {
  dropKitchenDebts,
  setFireRetry,
  unwatchOrder,
  useKitchenDebts,
} from '../../../../service/order-state/kitchenDebts';
import { isNotFound, readDetails } from '../../../../service/order-state/orderReading';
import { holdsBackItems, logUnsent, sendToKitchen } from '../../../../service/order-state/sending';
import { useLineStore } from '../lines/lineStore';
import { bookLines } from './booking';
import { getSale, isAtTable, showMessage } from './saleStore';
import { failureText, runStep, type Till } from './step';

const noConnection = ({ t }: Till) => t('errors.ConnectException');

/** Books the table's lines and sends them. */
export async function fireToKitchen(till: Till): Promise<void> {
  if (isAtTable(getSale())) await bookAndFire(till, noConnection(till));
}

/** The same before a guest pays by phone, where a booking that fails is a payment that cannot begin. */
export const fireBeforeGuestPays = (till: Till): Promise<void> => bookAndFire(till);

async function bookAndFire(till: Till, unbookedText?: string): Promise<void> {
  if (useLineStore.getState().lines.length === 0) return;
  const step = async () => {
    const order = await bookLines(till, { isForKitchen: true });
    if (!order) return;
    await sendToKitchen(till.token, order.id, { isPaid: false }).then(till.refreshTables, (error) =>
      showMessage(failureText(error, noConnection(till))),
    );
  };
  await runStep(till, step, unbookedText);
}

/** Answers the text for the cashier when it fails: the payment stands all the same. */
export async function fireAfterPayment(till: Till, orderId: string): Promise<string | undefined> {
  try {
    await sendToKitchen(till.token, orderId, { isPaid: true });
    return undefined;
  } catch (error) {
    logUnsent(error);
    unwatchOrder(orderId);
    return till.t('suite.kasse.fireFailed');
  }
}

/** For an order that has ended outside the pay step. When it cannot be read, sending twice is the lesser harm. */
export async function fireHeldBack(till: Till, orderId: string, known?: OrderDetails): Promise<void> {
  const details = known ?? (await readDetails(till.token, orderId).catch(() => null));
  if (details && !holdsBackItems(details)) return dropKitchenDebts(orderId);
  const failure = await fireAfterPayment(till, orderId);
  if (failure) showMessage(failure);
}

export const resendToKitchen = (till: Till): Promise<void> =>
  runStep(till, async () => {
    const { fireRetryOrderIds, paidOrderIds } = useKitchenDebts.getState();
    const failures = await Promise.all(fireRetryOrderIds.map((id) => resend(till, id, paidOrderIds.includes(id))));
    if (failures.some(Boolean)) showMessage(...new Set(failures));
    else if (fireRetryOrderIds.every((id) => paidOrderIds.includes(id))) showMessage(till.t('suite.kasse.paid'));
    till.refreshTables();
  });

/** Answers the text for the cashier when it fails. */
async function resend(till: Till, orderId: string, isPaid: boolean): Promise<string | undefined> {
  try {
    await sendToKitchen(till.token, orderId, { isPaid });
  } catch (error) {
    console.error('[pos-terminal] fire retry failed', error);
    // An order that was cancelled meanwhile would keep the button for ever.
    if (isRefusal(error) && !(await isStillOwed(till, orderId))) setFireRetry(orderId, false);
    else return isPaid ? till.t('suite.kasse.fireFailed') : failureText(error, noConnection(till));
  }
  return undefined;
}

const isStillOwed = ({ token }: Till, orderId: string): Promise<boolean> =>
  readDetails(token, orderId).then(holdsBackItems, (error) => !isNotFound(error));
