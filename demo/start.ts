// `npm start` and `npm run dev`: the terminal with the demo venue behind it.

import { createServer, preview } from 'vite';
import { messageOf } from '../src/core/values';
import { desktopHostScript, phoneHostScript } from './hosts/hostScript';
import { serveInHost } from './hosts/serveInHost';
import { LOCAL_HOST } from './venue-server/http/listen';
import { MID_SERVICE } from './venue-server/seed/midService';
import { ACCOUNTS, HOTEL_STAFF, STAFF, STAYS, VENUES, VOUCHERS } from './venue-server/seed/world';
import { startVenue } from './venue-server/startVenue';

// On this port the page looks for its API on 4000, and for the pay page on 3006.
const TERMINAL_PORT = 3009;
const API_PORT = 4000;
const PAY_PORT = 3006;
const DESKTOP_PORT = 3010;
const PHONE_PORT = 3011;

async function serveTerminal(withHotReload: boolean): Promise<string> {
  // With strictPort Vite fails if the port is taken. It would otherwise move to the next free one,
  // while the address returned below stayed the same.
  const address = { host: LOCAL_HOST, port: TERMINAL_PORT, strictPort: true };
  // The dev server compiles the sources on request and listens only when told to. The preview
  // listens at once, but serves the finished build, which must exist by then.
  if (withHotReload) await (await createServer({ server: address, clearScreen: false })).listen();
  else await preview({ preview: address });
  return `http://localhost:${TERMINAL_PORT}`;
}

function printSection(title: string, rows: string[][]): void {
  // Rows may differ in length; a missing cell counts as 0. In the first section "… in the desktop
  // shell" makes the first column 22 wide, so "Terminal" gets 14 spaces of padding before the gap
  // of three.
  const widthOf = (column: number) => Math.max(...rows.map((row) => row[column]?.length ?? 0));
  const lines = rows.map((row) => row.map((cell, column) => cell.padEnd(widthOf(column))).join('   '));
  // Takes the padding off the last cell, which has nothing to align behind it.
  console.log(`\n${title}\n${lines.map((line) => `  ${line.trimEnd()}`).join('\n')}`);
}

/**
 * The order matters: the host scripts need the venue's address, and the hosts fetch their page
 * from the terminal's.
 */
async function start(): Promise<void> {
  const venue = await startVenue({ port: API_PORT, payPort: PAY_PORT, ...MID_SERVICE });
  const terminalUrl = await serveTerminal(process.argv.includes('--dev'));
  const desktopScript = await desktopHostScript({ globals: { __API_URL: venue.url } });
  const desktop = await serveInHost(terminalUrl, desktopScript, DESKTOP_PORT);
  const phone = await serveInHost(terminalUrl, await phoneHostScript({ apiUrl: venue.url }), PHONE_PORT);
  const { oneVenue, twoVenues, twoOrganizations, noVenue } = ACCOUNTS;

  printSection('Open the terminal', [
    ['Terminal', terminalUrl],
    ['… in the desktop shell', desktop.url, 'receipts, cash drawer, updater: see the bar at the upper edge'],
    ['… on a phone', phone.url, 'back button, offline sales in SQLite'],
    ["Guests' pay page", venue.payUrl],
    ['Demo venue API', venue.url],
  ]);
  printSection(`1. Enrol the device (password: ${oneVenue.password})`, [
    [oneVenue.email, `${VENUES.restaurant.name}: a restaurant with open tables. Start here.`],
    [twoVenues.email, `${VENUES.mixed.name} (restaurant, rooms, daily notes) and ${VENUES.hotel.name} (rooms)`],
    [twoOrganizations.email, 'both organisations'],
    [noVenue.email, 'no venue'],
  ]);
  printSection(
    "2. Sign in with a PIN (the manager's and the owner's also approve)",
    [...Object.values(STAFF), ...Object.values(HOTEL_STAFF)].map(({ pin, name, role }) => [
      pin,
      name,
      role.toLowerCase(),
    ]),
  );
  printSection('To pay with', [
    ['Vouchers', `${VOUCHERS.large.code}, ${VOUCHERS.small.code}`],
    ['Room', `${STAYS.room2.roomNumber}, ${STAYS.room2.guestName} (${VENUES.mixed.name})`],
  ]);
  console.log('\nThe demo venue keeps nothing: Ctrl+C ends it, the next start is a fresh day.');
}

await start().catch((failure) => {
  console.error(`The demo could not start: ${messageOf(failure)}`);
  // Servers that are already listening would keep the process alive after a failure, so it has to
  // be ended explicitly.
  process.exit(1);
});
