import { STAFF, VENUES } from '../demo/venue-server/seed/world';
import { expect, test } from './support/hosts';
import { storageOf } from './support/storage';

test('language and theme change at once, and outlast sign-out and reload', async ({ page, terminal }) => {
  // Read afresh on each call. The test compares colours with each other and names none, so a
  // change of palette does not break it.
  const background = () => page.evaluate(() => getComputedStyle(document.body).backgroundColor);
  await terminal.open();
  await terminal.signIn();
  const dark = await background();

  const dialog = await terminal.openSettings();
  await dialog.getByRole('button', { name: '☀ Hell' }).click();
  const light = await background();
  expect(light).not.toBe(dark);

  await dialog.getByRole('combobox', { name: 'Sprache' }).selectOption('العربية');
  // Fetched after the switch, because from here on the elements are found by their names in the
  // new language.
  const { settings, suite, termPinLogin } = await terminal.texts();
  await expect(page.getByRole('dialog', { name: settings.title })).toHaveCSS('direction', 'rtl');
  await expect(page.getByTestId('kasse-search')).toHaveAttribute('placeholder', suite.searchPlaceholder);
  // In a right-to-left layout the rail sits at the right edge. Without a bounding box the value is
  // undefined and the check fails.
  expect((await page.locator('#suite-rail').boundingBox())?.x).toBeGreaterThan(1000);

  await page.getByRole('button', { name: settings.logout, exact: true }).click();
  await expect(page.getByRole('heading', { name: termPinLogin.title })).toBeVisible();
  await terminal.signIn();
  await expect(page.getByRole('dialog')).toBeHidden();

  await page.reload();
  // Checked before anyone signs in, so the language must come from the device and not from the
  // operator.
  await expect(page.getByRole('heading', { name: termPinLogin.title })).toHaveCSS('direction', 'rtl');
  expect(await background()).toBe(light);
});

test('in a browser it tells the connection, offers no printer and shares its switches', async ({ page, terminal }) => {
  const { id, organization } = VENUES.restaurant;
  await terminal.open({ globals: { __POS_VERSION: '2.3.4' } });
  await terminal.signIn();
  // Leaves the pictures off, which is why the switch in the dialog is looked up below as
  // unchecked. Clicking it there turns them on, and the toggle outside must then be pressed.
  await page.getByTestId('product-images-toggle').click();

  const dialog = await terminal.openSettings();
  await expect(dialog.getByRole('definition')).toHaveText([
    organization.name,
    `${STAFF.waiter.name} · WAITER`,
    new URL(terminal.venue.url).host,
    '● connecting',
    id,
    '2.3.4',
  ]);
  await expect(dialog.getByText('Bon-Druck läuft nur auf dem Desktop-Terminal')).toBeVisible();

  await dialog.getByRole('switch', { name: 'Aus', description: 'Bilder', checked: false }).click();
  await dialog.getByRole('switch', { name: 'An', description: 'Bildschirmtastatur', checked: true }).click();
  expect(await storageOf(page)).toMatchObject({ 'pos-terminal-product-images': 'on', 'pos-terminal-osk': 'off' });
  await page.keyboard.press('Escape');
  await expect(dialog).toBeHidden();
  await expect(page.getByTestId('product-images-toggle')).toHaveAttribute('aria-pressed', 'true');
});

test('in the desktop shell printers are set up, tested and kept', async ({ page, terminal, desktop }) => {
  // What the shell should receive: the host without the blanks typed around it, port and columns
  // as numbers.
  const primary = { provider: 'NETWORK_ESCPOS', host: '10.0.0.7', port: 9101, columns: 48, device: '' };
  await desktop.install();
  await terminal.open();
  await terminal.signIn();

  const dialog = await terminal.openSettings();
  await dialog.getByLabel('Anschlussart').selectOption('Netzwerk (IP)');
  await dialog.getByLabel('Drucker-IP').fill(' 10.0.0.7 ');
  await dialog.getByLabel('Port').fill('9101');
  await dialog.getByLabel('Zeichen pro Zeile').fill('48');

  await desktop.fail('testPrinter', 'Out of paper');
  await dialog.getByRole('button', { name: 'Test-Bon drucken' }).click();
  await expect(dialog.getByRole('alert')).toHaveText('Druck fehlgeschlagen: Out of paper');
  await desktop.mend('testPrinter');
  await dialog.getByRole('button', { name: 'Test-Bon drucken' }).click();
  await expect(dialog.getByText('Test-Bon gedruckt.')).toBeVisible();
  // Two clicks but one record, as the attempt that failed is not among the tests.
  expect(await desktop.printerTests()).toEqual([primary]);

  for (const name of ['Bar', 'Warme Küche']) {
    await dialog.getByRole('button', { name: 'Drucker hinzufügen' }).click();
    // Typed key by key, so the field has to survive the renaming of its own group after each
    // letter.
    await dialog.getByLabel('Name', { exact: true }).last().pressSequentially(name);
  }
  const kitchen = dialog.getByRole('group', { name: 'Warme Küche' });
  await kitchen.getByLabel('Drucker-IP').fill('10.0.0.8');
  await dialog.getByRole('group', { name: 'Bar' }).getByRole('button', { name: 'Entfernen' }).click();
  await dialog.getByRole('button', { name: 'Abmelden' }).click();

  await page.reload();
  await terminal.signIn();
  await terminal.openSettings();
  await expect(dialog.getByLabel('Drucker-IP').first()).toHaveValue(primary.host);
  await expect(kitchen.getByLabel('Drucker-IP')).toHaveValue('10.0.0.8');
  // The list holds the additional printers without the primary one. Port 9100 is what a printer
  // gets when none is typed, and the removed one must not come back.
  expect(JSON.parse(String((await storageOf(page))['pos-terminal-printers']))).toEqual([
    { ...primary, id: expect.stringMatching(/^printer-\w+$/), name: 'Warme Küche', host: '10.0.0.8', port: 9100 },
  ]);
});
