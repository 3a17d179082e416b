/*
 * Runs the page with an analytics key, without one, without consent and as a desktop shell, and
 * checks what it loads and what leaves it. One helper records scripts and foreign requests,
 * another answers in place of the analytics host and collects the decoded events. Both hook into
 * the page, so they must be set up before the terminal opens. Checks that something is absent come
 * after a wait for a sign that the code in question has run, since an empty list would satisfy
 * them as well.
 */
import { gunzipSync } from 'node:zlib';
import type { Page, Request } from '@playwright/test';
import { TABLES } from '../demo/venue-server/seed/floorPlans';
import { PRODUCTS } from '../demo/venue-server/seed/menu';
import { ACCOUNTS, STAFF, VENUES, VOUCHERS } from '../demo/venue-server/seed/world';
import { Checkout } from './support/checkout';
import { expect, test } from './support/fixtures';
import { checkVoucher } from './support/otherPayments';
import type { Terminal } from './support/terminal';
import { textsOf } from './support/texts';

const ANALYTICS_HOST = 'https://analytics.example';
const WITH_KEY = { __ANALYTICS_KEY: 'phc_demo', __ANALYTICS_HOST: ANALYTICS_HOST };
const BROWSER = 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Safari/537.36';
const GZIP_MARK = 0x1f;
const { waiter } = STAFF;
const voucherCode = VOUCHERS.large.code;
const { termLogin } = textsOf('de');

interface AnalyticsEvent {
  event: string;
  properties: Record<string, unknown>;
}

// The analytics client sends nothing from a browser that it takes for a robot.
test.use({ userAgent: BROWSER });
// An init script runs before the page's own scripts on every navigation, so the client already
// finds these values when it first looks, also after a reload.
test.beforeEach(({ page }) =>
  page.addInitScript(() =>
    Object.defineProperties(navigator, { webdriver: { value: false }, userAgentData: { value: undefined } }),
  ),
);

/** What the page loads as scripts, and what it asks of hosts other than its own and the venue's. */
function watchNetwork(page: Page) {
  const scripts: Promise<string>[] = [];
  const foreignUrls: string[] = [];
  // The text is still a promise here; it is awaited only in `clientsLoaded`, so the listener never
  // holds up the page.
  page.on('response', (response) => response.request().resourceType() === 'script' && scripts.push(response.text()));
  page.on('request', (request) => {
    const { hostname } = new URL(request.url());
    if (!['127.0.0.1', 'localhost', 'download.suite.example'].includes(hostname)) foreignUrls.push(request.url());
  });
  // Takes the scripts seen up to the call and looks for a string that each client carries in its
  // code. A script that arrives later is not counted, so call it once the page has had its chance
  // to load the clients.
  async function clientsLoaded() {
    const code = (await Promise.all(scripts)).join();
    return { analytics: code.includes('$pageview'), errorReports: code.includes('sentry.javascript') };
  }
  return { foreignUrls, clientsLoaded };
}

/** The client packs its requests, and the parts of a recording once more. */
function unpack(bytes: Buffer) {
  const text = String(bytes[0] === GZIP_MARK ? gunzipSync(bytes) : bytes);
  // The reviver meets a packed part as a string in which each character stands for one byte.
  // Latin-1 turns it back into those bytes, so the first is 0x1f again and the nested call unzips
  // and parses it.
  return JSON.parse(text, (_key, value): unknown =>
    typeof value === 'string' && value.charCodeAt(0) === GZIP_MARK ? unpack(Buffer.from(value, 'latin1')) : value,
  );
}

/**
 * Accepts three shapes: `{ batch: [a, b] }` and `[a, b]` both give `[a, b]`, and a single event
 * `a` gives `[a]`. A request without a body gives an empty list.
 */
function eventsOf(request: Request): AnalyticsEvent[] {
  const body = request.postDataBuffer();
  const sent = body ? unpack(body) : [];
  return [sent.batch ?? sent].flat();
}

/** Plays the analytics service, with recordings and their network capture switched on, and answers the events that have reached it. */
async function playAnalyticsService(page: Page): Promise<AnalyticsEvent[]> {
  // The caller gets this same array, and the route goes on filling it. Tests therefore have to
  // filter it anew at each poll instead of keeping an early result.
  const events: AnalyticsEvent[] = [];
  await page.route(`${ANALYTICS_HOST}/**`, (route) => {
    events.push(...eventsOf(route.request()));
    // The service asks for bodies and headers here, so when a recording lacks them, it is the page
    // that held them back.
    const sessionRecording = { endpoint: '/s/', networkPayloadCapture: { recordBody: true, recordHeaders: true } };
    return route.fulfill({ json: { sessionRecording, capturePerformance: { network_timing: true } } });
  });
  return events;
}

/** From the PIN login to a voucher whose balance is shown. */
async function signInAndCheckVoucher(terminal: Terminal): Promise<void> {
  terminal.venue.openOrder({ table: TABLES[2], by: waiter, items: [PRODUCTS.schnitzel] });
  await terminal.signIn(waiter);
  const checkout = new Checkout(terminal.page);
  await checkout.goToTable(TABLES[2]);
  await checkVoucher(checkout, voucherCode);
}

test('where the host asks for none, neither client is loaded and nothing leaves', async ({ page, terminal }) => {
  const network = watchNetwork(page);
  // The wait starts before the page opens, because a warning printed during loading would
  // otherwise be missed.
  const warning = page.waitForEvent('console', (message) => message.text().includes('analytics is disabled'));
  await terminal.open();
  await warning;
  await terminal.signIn();
  await terminal.signOut();
  expect(await network.clientsLoaded()).toEqual({ analytics: false, errorReports: false });
  expect(network.foreignUrls).toEqual([]);
});

test('with a key, the analytics service learns who signed in where, but no name and no PIN', async ({
  page,
  terminal,
}) => {
  const events = await playAnalyticsService(page);
  const propertiesOf = (name: string) =>
    events.filter(({ event }) => event === name).map(({ properties }) => properties);
  const { id: venueId, organization } = VENUES.restaurant;

  await terminal.open({ enrolled: false, globals: WITH_KEY });
  await page.getByLabel(termLogin.email).fill(ACCOUNTS.oneVenue.email);
  await page.getByLabel(termLogin.password, { exact: true }).fill(ACCOUNTS.oneVenue.password);
  await page.keyboard.press('Enter');
  await terminal.signIn(waiter);

  const recording = () => JSON.stringify(propertiesOf('$snapshot'));
  // Waits until the recording has got past the login to the rail; only then do the checks below
  // for missing names and PINs mean anything.
  await expect.poll(recording, { timeout: 10_000 }).toContain('suite-rail');
  // Matching against an array also compares its length, so a second `pin_login` event would fail
  // here.
  await expect
    .poll(() => propertiesOf('pin_login'), { timeout: 10_000 })
    .toMatchObject([
      { venue_id: venueId, distinct_id: waiter.id, $groups: { organization: organization.id, venue: venueId } },
    ]);
  expect(propertiesOf('$pageview')).toHaveLength(1);
  expect(propertiesOf('$groupidentify')[0]).toMatchObject({ $group_set: { name: '[redacted]' } });

  // The PIN is searched for with its quotes, as a whole string value, since its bare digits could
  // turn up by chance inside a timestamp or an id.
  for (const secret of [waiter.name, `"${waiter.pin}"`, ACCOUNTS.oneVenue.email, ACCOUNTS.oneVenue.password]) {
    expect(JSON.stringify(events)).not.toContain(secret);
  }
  expect(recording(), 'the keys of the PIN pad').not.toContain('"class":"key-edit"');
});

test('a recording holds the addresses of requests, but no body, no header and no voucher code', async ({
  page,
  terminal,
  baseURL,
}) => {
  const events = await playAnalyticsService(page);
  const recording = () => JSON.stringify(events.filter(({ event }) => event === '$snapshot'));
  // The client records no requests of a page on 127.0.0.1.
  await terminal.open({ globals: WITH_KEY, path: baseURL?.replace('127.0.0.1', 'pos.localhost') });
  // Each attempt clicks before it reads, which gives the recorder new activity until the login
  // screen shows up in what it has sent.
  await expect.poll(() => page.mouse.click(1, 1).then(recording), { timeout: 10_000 }).toContain('pin-login');
  await signInAndCheckVoucher(terminal);

  // The voucher request must have reached the recording first, or the checks for its body, headers
  // and code would pass on data that is still on its way.
  await expect.poll(recording, { timeout: 10_000 }).toContain('/payment/vouchers/validate/');
  expect(recording()).toContain('/auth/login-pin');
  expect(recording().match(/(request|response)(Body|Headers)/g)).toBeNull();
  expect(JSON.stringify(events)).not.toContain(voucherCode);
});

test('with a key but without consent, nothing leaves and nothing is kept', async ({ page, terminal }) => {
  const network = watchNetwork(page);
  const storedKeys = () =>
    page.evaluate(() => [...Object.keys(localStorage), ...Object.keys(sessionStorage), document.cookie]);
  // Starts with consent refused and with a key left over from earlier analytics, which has to be
  // gone afterwards.
  await terminal.open({
    globals: WITH_KEY,
    storage: { 'velmora-cookie-consent': '{"policyVersion":1,"analytics":false}', ph_earlier_posthog: '{}' },
  });
  await terminal.signIn();
  await terminal.signOut();

  await expect.poll(storedKeys, 'the client has opted out').toContain('__ph_opt_in_out_phc_demo');
  // The opt-out key starts with `__ph_`, so this filter lets it stay and catches only keys such as
  // `ph_earlier_posthog`.
  expect((await storedKeys()).filter((key) => key.startsWith('ph_'))).toEqual([]);
  // Leaving the page sends whatever the client still holds.
  await page.reload();
  expect(network.foreignUrls).toEqual([]);
});

test.describe('in the desktop shell', () => {
  test.use({ userAgent: `${BROWSER} Electron/38.0.0` });

  test('an uncaught error goes to the shell, without the keys pressed and the voucher codes, and nowhere else', async ({
    page,
    terminal,
    pageErrors,
  }) => {
    const network = watchNetwork(page);
    const reports: string[] = [];
    // Gives the page a function that hands each report to the array in the test. The init script
    // below builds the shell's bridge on it, and both must exist before the client starts.
    await page.exposeFunction('takeReport', (report: string) => reports.push(report));
    await page.addInitScript(
      "window.__SENTRY_IPC__ = { 'sentry-ipc': { sendEnvelope: (report) => takeReport(report) } }",
    );
    await terminal.open();
    await page.waitForFunction('window.__SENTRY__');
    expect(await network.clientsLoaded()).toEqual({ analytics: false, errorReports: true });

    await signInAndCheckVoucher(terminal);
    // The timer throws after `evaluate` has returned. Thrown directly, the error would reject the
    // `evaluate` call instead of going uncaught in the page.
    await page.evaluate(() =>
      setTimeout(() => {
        throw new Error('Drawer jammed');
      }),
    );
    await expect.poll(() => reports.join()).toContain('Drawer jammed');
    expect(reports.join()).not.toContain('ui.click');
    // The voucher request's address shows that the report does carry the steps before the error,
    // so the missing clicks and code were left out of a filled report.
    expect(reports.join()).toContain('/payment/vouchers/validate/');
    expect(reports.join()).not.toContain(voucherCode);
    expect(network.foreignUrls).toEqual([]);
    // `splice(0)` empties the fixture's list while reading it, so the expected error does not stay
    // behind, and each attempt counts only errors that are new since the last.
    await expect.poll(() => pageErrors.splice(0)).toHaveLength(1);
  });
});
