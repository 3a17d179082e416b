import { act, fireEvent, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { describe, expect, it, vi } from 'vitest';
import { apiClient } from '../../../../core/api/client';
import { button, field, fill, press, textOf } from '../../../../testing/controls';
import { renderScreen } from '../../../../testing/renderScreen';
import { PaymentDialog } from './PaymentDialog';

vi.mock('../../../../ui/QrCode', () => ({ QrCode: ({ text }: { text: string }) => <img alt={text} /> }));

type Props = ComponentProps<typeof PaymentDialog>;

function open(given: Partial<Props> = {}) {
  const props: Props = {
    amountDue: 12.5,
    method: 'CASH',
    orderId: 'order',
    accessToken: 'token',
    venueId: 'venue',
    hasHotelModule: false,
    hasUnbookedLines: false,
    busy: false,
    onMethod: vi.fn(),
    onConfirm: vi.fn(),
    onQrPaid: vi.fn(),
    onVoucher: vi.fn(),
    onPrintReceipt: vi.fn(),
    onEmailReceipt: vi.fn(),
    onClose: vi.fn(),
    ...given,
  };
  const { rerender } = renderScreen(<PaymentDialog {...props} />);
  return { ...props, change: (changes: Partial<Props>) => rerender(<PaymentDialog {...props} {...changes} />) };
}

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

it('says why a tile is unavailable, also when it was chosen before', () => {
  open({ method: 'QR', orderId: null, hasUnbookedLines: true });
  expect(['QR', 'Gutschein', 'Zimmer'].map(button).map(({ disabled, title }) => disabled && title)).toEqual([
    'Nur am Tisch mit Gast-Code',
    'Erst eine Bestellung anlegen',
    'Hotel-Modul nicht gebucht',
  ]);
  expect(textOf('dialog')).toContain('QR-Zahlung ist für dieses Terminal nicht eingerichtet.');
});

it('can be neither confirmed nor left while a payment runs', () => {
  const { onClose } = open({ method: 'CARD', busy: true });
  fireEvent.keyDown(window, { key: 'Escape' });
  expect(onClose).not.toHaveBeenCalled();
  expect([button('Abbrechen').disabled, button('Kassieren').disabled]).toEqual([true, true]);
});

it('keeps the amount first shown for the card machine, also while another table is being served', async () => {
  const { change } = open({ method: 'CARD', busy: true });
  change({ method: 'CARD', amountDue: 8 });
  expect(textOf('dialog')).toContain('12,50 €');
  await press('Karte');
  change({ method: 'CARD', amountDue: 8 });
  expect(textOf('dialog')).toContain('8,00 €');
});

it('shows change and total as confirmed until the pay step ends, and then what is due now', async () => {
  const readout = () => screen.getAllByRole('definition').map((value) => value.textContent.replaceAll('\u00a0', ' '));
  const { change } = open({ onConfirm: () => change({ busy: true }) });
  await press('20,00 €');
  await press('Kassieren');
  for (const amountDue of [0, null]) {
    change({ busy: true, amountDue });
    expect([textOf('banner'), ...readout()]).toEqual(['Bezahlen12,50 €', '20,00 €', '0,00 €', '7,50 €']);
  }
  change({ amountDue: 10 });
  expect([textOf('banner'), ...readout()]).toEqual(['Bezahlen10,00 €', '20,00 €', '0,00 €', '10,00 €']);
});

describe('a payment without an answer', () => {
  const unsettled = { orderId: 'order', amount: 5, tip: 1, method: 'CASH', requestKey: 'key' } as const;

  it('is shown as it was sent, whatever has changed since, and stays so when it is freed', async () => {
    const { change, onConfirm } = open();
    fill('Teilbetrag (€)', '5');
    fill('Trinkgeld (€)', '1');
    await press('Passend');
    await press('Kassieren');
    fill('Trinkgeld (€)', '2');
    await press('Eingabe löschen');

    change({ unsettled, amountDue: 0, method: 'CARD' });
    expect(textOf('banner')).toBe('Bezahlen6,00 €');
    expect(button('Bar').getAttribute('aria-pressed')).toBe('true');
    expect(field('Trinkgeld (€)').value).toBe('1,00');
    const inputs = [button('Karte'), button('Zahlbetrag'), field('Trinkgeld (€)'), field('Teilbetrag (€)')];
    expect(inputs.filter(({ disabled }) => !disabled)).toEqual([]);
    await press('Kassieren');
    expect(onConfirm).toHaveBeenNthCalledWith(2, expect.objectContaining({ amount: 5, tip: 1 }));

    change({ busy: true });
    expect(textOf('banner')).toBe('Bezahlen6,00 €');
    change({});
    expect(textOf('banner')).toBe('Bezahlen6,00 €Danach offen: 7,50 €');
    expect(field('Trinkgeld (€)')).toMatchObject({ value: '1,00', disabled: false });
  });

  it('stays as it is when it is freed in a later opening', async () => {
    const { change, onConfirm } = open({ unsettled });
    change({ unsettled: undefined });
    expect(textOf('banner')).toBe('Bezahlen6,00 €Danach offen: 7,50 €');
    await press('Kassieren');
    expect(onConfirm).toHaveBeenCalledWith(expect.objectContaining({ amount: 5, tip: 1 }));
  });

  it.each(['VOUCHER', 'ROOM_CHARGE'] as const)('by %s can be repeated in a later opening', (method) => {
    open({ unsettled: { ...unsettled, method }, hasHotelModule: true });
    expect(button('Kassieren').disabled).toBe(false);
    expect(screen.queryByRole('textbox')).toBeNull();
  });
});

describe('the QR section', () => {
  function watch(given: Partial<Props>) {
    vi.useFakeTimers();
    localStorage.setItem('pos.payUrl', 'https://pay.example/');
    const active = vi.spyOn(apiClient.orders, 'active').mockResolvedValue([]);
    return { active, ...open({ method: 'QR', tableQrToken: 'abc', ...given }) };
  }

  it('waits through failed reads and reports once that the order has gone', async () => {
    const { active, onQrPaid } = watch({});
    active
      .mockResolvedValueOnce([{ id: 'order', orderNumber: 1, totalGross: 12.5, items: [] }])
      .mockRejectedValueOnce(new Error('offline'));
    expect(screen.getByRole<HTMLImageElement>('img').alt).toBe('https://pay.example/t/abc');

    await pass(14_999);
    expect(onQrPaid).not.toHaveBeenCalled();
    await pass(1);
    expect(onQrPaid).toHaveBeenCalled();
    await pass(20_000);
    expect(onQrPaid).toHaveBeenCalledOnce();
  });

  it.each([
    ['lines are not booked', { hasUnbookedLines: true }, 0],
    ['there is no order', { orderId: null }, 1],
  ])('does not watch while %s', async (_case, given, codes) => {
    const { active } = watch(given);
    await pass(20_000);
    expect(active).not.toHaveBeenCalled();
    expect(screen.queryAllByRole('img')).toHaveLength(codes);
  });
});
