import { expect, it } from 'vitest';
import type { PayTile } from '../../sale/steps/payMethods';
import { canConfirm, EMPTY_DRAFT, figuresOfDraft, type PaymentDraft, type PaymentFigures } from './paymentDraft';

const stay = { id: 'stay', guestName: 'Berger', checkIn: '', checkOut: '' };

it.each<[Partial<PaymentDraft>, Partial<PaymentFigures>]>([
  [{ tipText: '1,5' }, { amountCents: 1250, tipCents: 150 }],
  [{ tipMode: 'TOTAL', tipText: '15' }, { tipCents: 250 }],
  [
    { tipMode: 'TOTAL', tipText: '12' },
    { tipCents: 0, tipError: 'BELOW_DUE' },
  ],
  [{ tipText: '1,234' }, { tipCents: 0, tipError: 'INVALID' }],
  [{ partialText: '5' }, { amountCents: 500, remainingCents: 750 }],
  [{ partialText: '20' }, { amountCents: 1250, remainingCents: 0 }],
  [{ partialText: '5,001' }, { amountCents: 1250, isPartialInvalid: true }],
  [
    { partialText: '5', tipMode: 'TOTAL', tipText: '6' },
    { amountCents: 500, tipCents: 100 },
  ],
])('on a due of 12,50 € %o comes to %o', (typed, figures) => {
  expect(figuresOfDraft({ ...EMPTY_DRAFT, ...typed }, 12.5)).toMatchObject(figures);
});

it.each<[PayTile, due: number, Partial<PaymentDraft>, givenCents: number, boolean]>([
  ['CASH', 12.5, {}, 1249, false],
  ['CASH', 12.5, {}, 1250, true],
  ['CASH', 12.5, { tipText: '1' }, 1250, false],
  ['CASH', 0.1 + 0.2, {}, 30, true],
  ['CARD', 12.5, {}, 0, true],
  ['CARD', 0, { tipText: '1' }, 0, false],
  ['CARD', Number.NaN, {}, 0, false],
  ['CARD', 12.5, { partialText: '0' }, 0, false],
  ['CARD', 12.5, { partialText: ',5' }, 0, false],
  ['CARD', 12.5, { tipText: ',5' }, 0, false],
  ['QR', 12.5, {}, 2000, false],
  ['VOUCHER', 12.5, {}, 2000, false],
  ['ROOM', 12.5, { guestNameVerify: 'Berger' }, 0, false],
  ['ROOM', 12.5, { reservation: stay, guestNameVerify: ' ' }, 0, false],
  ['ROOM', 12.5, { reservation: stay, guestNameVerify: 'Berger' }, 0, true],
])('%s on %s € with %o and %s cents given can be confirmed: %s', (method, due, typed, givenCents, expected) => {
  const draft = { ...EMPTY_DRAFT, ...typed };
  expect(canConfirm(method, draft, figuresOfDraft(draft, due), givenCents)).toBe(expected);
});
