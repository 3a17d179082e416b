/*
 * Drives the discount dialog as a cashier would: choose a kind, type a value, read the preview,
 * then enter the PIN or back out. The helpers find elements by their German texts, so a changed
 * translation breaks these tests too.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { renderScreen } from '../../../../testing/renderScreen';
import { DiscountDialog } from './DiscountDialog';

const FORTY_EUROS = [
  { rate: 0.19, gross: 25 },
  { rate: 0.07, gross: 15 },
];

const FIELDS = { 'Fester Betrag': 'Betrag (€)', Prozent: 'Prozent (%)', 'Auf runde Summe': 'Zielsumme (€)' };
type Tab = keyof typeof FIELDS;

function openDialog(buckets = FORTY_EUROS) {
  const outcomes = { onCancel: vi.fn(), onApply: vi.fn() };
  renderScreen(<DiscountDialog buckets={buckets} {...outcomes} />);
  return outcomes;
}

const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });
/**
 * The async act lets updates that follow the key press settle before the test goes on.
 */
const press = (key: string) => act(async () => void fireEvent.keyDown(document.body, { key }));
/**
 * An error takes precedence over the new total, and undefined means that neither is shown.
 * Whitespace is unified because the formatted amount has a no-break space before the euro sign.
 */
const preview = () => (screen.queryByRole('alert') ?? screen.queryByRole('status'))?.textContent?.replace(/\s/g, ' ');

/**
 * The tab comes first, since the label of the value field changes with it.
 */
function enter(tab: Tab, value: string) {
  fireEvent.click(button(tab));
  fireEvent.change(screen.getByLabelText(FIELDS[tab]), { target: { value } });
}

// The last column differs from "no error": 0 percent and a target of 40 are valid and show a
// total, yet take nothing off. A target of -1 would take 41 off 40.
it.each<[Tab, string, string | undefined, boolean]>([
  ['Fester Betrag', '12,50', 'Neue Summe: 27,50 €', true],
  ['Fester Betrag', ' 12abc', 'Neue Summe: 28,00 €', true],
  ['Fester Betrag', '40.00', 'Neue Summe: 0,00 €', true],
  ['Fester Betrag', '40,01', 'Rabatt darf die Summe nicht überschreiten.', false],
  ['Fester Betrag', '-5', 'Rabatt darf nicht negativ sein.', false],
  ['Fester Betrag', 'abc', undefined, false],
  ['Fester Betrag', '1e999', undefined, false],
  ['Prozent', '12,5', 'Neue Summe: 35,00 €', true],
  ['Prozent', '0', 'Neue Summe: 40,00 €', false],
  ['Prozent', '150', 'Prozent muss zwischen 0 und 100 liegen.', false],
  ['Auf runde Summe', '35', 'Neue Summe: 35,00 €', true],
  ['Auf runde Summe', '40', 'Neue Summe: 40,00 €', false],
  ['Auf runde Summe', '41', 'Zielsumme liegt über der aktuellen Summe.', false],
  ['Auf runde Summe', '-1', 'Rabatt darf die Summe nicht überschreiten.', false],
])('%s "%s" shows %s', (tab, text, shown, canApply) => {
  openDialog();
  enter(tab, text);
  expect(preview()).toBe(shown);
  expect(button('Rabatt anwenden').disabled).toBe(!canApply);
});

it('has nothing to apply without lines', () => {
  openDialog([]);
  enter('Prozent', '10');
  expect(preview()).toBe('Neue Summe: 0,00 €');
  expect(button('Rabatt anwenden').disabled).toBe(true);
});

it('keeps a text for each kind and applies only the chosen one, with the PIN', async () => {
  const { onApply } = openDialog();
  enter('Fester Betrag', '12,50');
  enter('Prozent', '10');
  fireEvent.click(button('Fester Betrag'));
  // A blank reason has to end up undefined, which toEqual treats like a missing key.
  fireEvent.change(screen.getByLabelText('Grund (optional)'), { target: { value: '  ' } });
  fireEvent.click(button('Rabatt anwenden'));
  // The sixth digit submits without a further key, and the PIN stays a string, so its leading zero
  // survives.
  for (const digit of '012345') await press(digit);
  expect(onApply.mock.calls).toEqual([[{ type: 'FIXED', amount: 12.5, managerPin: '012345' }]]);
});

it('closes the pad with the first Escape and itself with the second', async () => {
  const { onCancel } = openDialog();
  enter('Prozent', '10');
  fireEvent.click(button('Rabatt anwenden'));
  await press('Escape');
  expect(screen.queryByLabelText('PIN-Eingabe')).toBeNull();
  expect(onCancel).not.toHaveBeenCalled();
  // Throws if the typed percentage was lost when the pad closed.
  screen.getByDisplayValue('10');
  await press('Escape');
  expect(onCancel).toHaveBeenCalledOnce();
});
