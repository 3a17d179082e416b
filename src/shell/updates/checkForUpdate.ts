/*
 * Fetches the version manifest and judges it against the running version and the platform.
 * `tryUpdateCheck` keeps an unreadable manifest apart as `undefined`, so that a caller can report
 * it; `checkForUpdate` turns that case into a result without an update.
 */
import { inTime } from '../../core/api/request';
import { buildSettings } from '../../core/buildSettings';
import { normalizeHttpUrl } from '../../core/device/endpoints';
import { isRecord } from '../../core/values';
import { isAndroidShell } from './apkInstall';
import { getAppVersion } from './appVersion';
import { evaluateManifest, parseManifest, type UpdateCheckResult } from './versions';

export const VERSION_MANIFEST_URL = `${normalizeHttpUrl(buildSettings.downloadHost)}/pos-version.json`;

const MANIFEST_TIMEOUT_MS = 30_000;

/** Never fails: a manifest that cannot be read names no update. */
export const checkForUpdate = async (manifestUrl = VERSION_MANIFEST_URL): Promise<UpdateCheckResult> =>
  (await tryUpdateCheck(manifestUrl)) ?? evaluateManifest(undefined, await getAppVersion(), isAndroidShell());

/** No result when the manifest cannot be read. */
export async function tryUpdateCheck(manifestUrl = VERSION_MANIFEST_URL): Promise<UpdateCheckResult | undefined> {
  const current = await getAppVersion();
  const request = new AbortController();
  // A lost connection, a timeout and broken JSON all end as `undefined`, like an error answer.
  const body = await inTime(fetchJson(manifestUrl, request.signal), MANIFEST_TIMEOUT_MS, request).catch(
    () => undefined,
  );
  return isRecord(body) ? evaluateManifest(parseManifest(body), current, isAndroidShell()) : undefined;
}

async function fetchJson(url: string, signal: AbortSignal): Promise<unknown> {
  // With `no-cache` a stored copy is checked with the server before use, so a new release is not
  // hidden by an old manifest.
  const answer = await fetch(url, { cache: 'no-cache', signal });
  return answer.ok ? answer.json() : undefined;
}
