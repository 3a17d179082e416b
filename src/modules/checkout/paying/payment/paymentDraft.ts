import type { CheckedInReservation } from '../../../../core/api/guests';
import { toCents } from '../../../../core/money/cents';
import type { Payment } from '../../../../service/order-state/payment';
import type { PayTile } from '../../sale/steps/payMethods';
import { parseAmountCents, typedAmount } from './amountInput';

export type TipMode = 'TIP' | 'TOTAL';
type TipError = 'INVALID' | 'BELOW_DUE';

/** Euros. */
export const quickCashAmounts = [5, 10, 20, 50] as const;

/** The inputs that shape a payment. None of them belongs to one method: they outlast a change of the tile. */
export interface PaymentDraft {
  tipMode: TipMode;
  tipText: string;
  partialText: string;
  reservation: CheckedInReservation | null;
  guestNameVerify: string;
}

export const EMPTY_DRAFT: PaymentDraft = {
  tipMode: 'TIP',
  tipText: '',
  partialText: '',
  reservation: null,
  guestNameVerify: '',
};

export interface PaymentFigures {
  /** Without the tip. */
  amountCents: number;
  tipCents: number;
  /** Still open after this payment. */
  remainingCents: number;
  tipError?: TipError;
  isPartialInvalid: boolean;
}

export function computeTip(
  mode: TipMode,
  text: string,
  amountCents: number,
): Pick<PaymentFigures, 'tipCents' | 'tipError'> {
  if (text.trim() === '') return { tipCents: 0 };
  const typedCents = parseAmountCents(text);
  if (typedCents === null) return { tipCents: 0, tipError: 'INVALID' };
  const tipCents = mode === 'TIP' ? typedCents : typedCents - Math.max(0, amountCents);
  return tipCents < 0 ? { tipCents: 0, tipError: 'BELOW_DUE' } : { tipCents };
}

export function figuresOfDraft({ tipMode, tipText, partialText }: PaymentDraft, amountDue: number): PaymentFigures {
  const dueCents = toCents(amountDue);
  const partialCents = parseAmountCents(partialText);
  const amountCents = Math.min(partialCents ?? dueCents, dueCents);
  return {
    amountCents,
    ...computeTip(tipMode, tipText, amountCents),
    remainingCents: dueCents - amountCents,
    isPartialInvalid: partialCents === null && partialText.trim() !== '',
  };
}

/** Names no remainder: nobody knows whether the amount due already counts a payment in doubt. */
export const figuresOfRequest = ({ amount, tip = 0 }: Payment): PaymentFigures => ({
  amountCents: toCents(amount),
  tipCents: toCents(tip),
  remainingCents: 0,
  isPartialInvalid: false,
});

/** As if typed, so that nothing changes by itself once the payment is no longer in doubt. */
export const draftOfRequest = ({
  amount,
  tip,
}: Payment): Pick<PaymentDraft, 'tipMode' | 'tipText' | 'partialText'> => ({
  tipMode: 'TIP',
  tipText: tip ? typedAmount(tip) : '',
  partialText: typedAmount(amount),
});

/** What the guest hands over. */
export const totalCents = ({ amountCents, tipCents }: PaymentFigures): number => amountCents + tipCents;

export const changeCents = (figures: PaymentFigures, givenCents: number): number =>
  Math.max(0, givenCents - totalCents(figures));

export function canConfirm(method: PayTile, draft: PaymentDraft, figures: PaymentFigures, givenCents: number): boolean {
  if (figures.amountCents <= 0 || figures.tipError || figures.isPartialInvalid) return false;
  if (method === 'CASH') return givenCents >= totalCents(figures);
  if (method === 'ROOM') return draft.reservation !== null && draft.guestNameVerify.trim() !== '';
  // The guest's phone and the voucher dialog record their payments themselves.
  return method === 'CARD';
}
