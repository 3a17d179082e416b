import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { DAILY_NOTES, STAFF } from '../demo/venue-server/seed/world';
import { openCheckout } from './support/checkout';
import { outwaitDoubleTap } from './support/doubleTap';
import { expect, test } from './support/fixtures';
import { expectNothingCutOff, PHONE } from './support/layout';

test('every operator acknowledges each note; one that the server missed comes again', async ({
  page,
  terminal,
  venue,
}) => {
  const { urgent, untitled } = DAILY_NOTES;
  venue.addNote(urgent);
  venue.addNote(untitled);
  const note = page.getByRole('dialog');
  await terminal.open();
  await terminal.signIn(STAFF.waiter);

  await expect(note).toHaveAccessibleName(urgent.title);
  expect(await note.innerText()).toContain(urgent.body);
  await page.keyboard.press('Escape');
  await page.keyboard.press('Enter');
  await note.click({ position: { x: 5, y: 5 } });
  await expect(note).toContainText('1 / 2');

  await outwaitDoubleTap(page);
  await note.getByRole('button', { name: 'Verstanden — weiter' }).click();
  await expect(note).toHaveAccessibleName('Tagesaushang');
  await outwaitDoubleTap(page);
  venue.faults.drop('dailyNotes.acknowledge', { when: 'before' });
  await note.getByRole('button', { name: 'Verstanden' }).click();
  await expect(note).toBeHidden();

  await terminal.signOut();
  await terminal.signIn(STAFF.waiter);
  await expect(note).toHaveText(`📣Tagesaushang${untitled.body}Verstanden`);
  await outwaitDoubleTap(page);
  await note.getByRole('button').click();

  await terminal.signOut();
  await terminal.signIn(STAFF.cashier);
  await expect(note).toContainText('1 / 2');
});

test('a long note that arrives in mid-sale keeps its button in view and the keys to itself', async ({
  page,
  terminal,
  venue,
}) => {
  await page.setViewportSize(PHONE);
  await page.clock.install();
  const firstPoll = page.waitForResponse(/daily-notes\/unacked/);
  const checkout = await openCheckout(terminal);
  await (await firstPoll).finished();
  await checkout.tap(PRODUCTS.pils);

  venue.addNote({ title: 'Rindfleischetikettierungsüberwachung', priority: 'URGENT', body: 'Zeile\n'.repeat(80) });
  await page.clock.fastForward('05:00');
  const button = page.getByRole('button', { name: 'Verstanden' });
  await expect(button).toBeInViewport({ ratio: 1 });
  await expectNothingCutOff(page);

  await page.keyboard.press('3');
  await outwaitDoubleTap(page);
  await button.click();
  await checkout.tap(PRODUCTS.pils);
  await expect(page.getByTestId('kasse-bon-bar')).toContainText('7,60');
});
