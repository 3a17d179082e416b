/*
 * Finds a Chromium for the tests and installs one only if the search fails. The sources are tried
 * in turn and the first path wins; each installer searches again afterwards, so a failed
 * installation simply yields no path and the next source gets its chance.
 */
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { createRequire } from 'node:module';
import { delimiter, join } from 'node:path';
import { chromium } from '@playwright/test';

const COMMANDS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

const USUAL_PLACES = [
  '/usr/bin/chromium',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
];

function findChromium(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter).filter(Boolean);
  const onPath = COMMANDS.flatMap((command) => folders.map((folder) => join(folder, command)));
  // The command's rank comes before the folder's: a chromium in the last folder of PATH beats a
  // google-chrome in the first.
  return [...onPath, ...USUAL_PLACES, chromium.executablePath()].find((path) => existsSync(path));
}

function run(command: string, ...args: string[]): void {
  spawnSync(command, args, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } });
}

function installWithApt(): string | undefined {
  // apt needs root. Windows has no getuid, so it leaves here as well.
  if (process.getuid?.() !== 0) return undefined;
  run('apt-get', 'update', '-qq');
  run('apt-get', 'install', '-y', '-qq', 'chromium');
  return findChromium();
}

function installWithPlaywright(): string | undefined {
  run(process.execPath, createRequire(import.meta.url).resolve('@playwright/test/cli'), 'install', 'chromium');
  return findChromium();
}

/** The path of a Chromium; installs one on a machine that has none. */
export function ensureChromium(): string {
  // With || an empty CHROMIUM_PATH counts as unset; any other value is used as given, without a
  // search.
  const path = process.env.CHROMIUM_PATH || findChromium() || installWithApt() || installWithPlaywright();
  if (!path) throw new Error('No Chromium was found and none could be installed: name yours in CHROMIUM_PATH.');
  return path;
}
