import { buildSettings } from '../../core/buildSettings';
import { normalizeHttpUrl } from '../../core/device/endpoints';
import { isAndroidShell } from './apkInstall';
import { getAppVersion } from './appVersion';
import { evaluateManifest, parseManifest, type UpdateCheckResult, type VersionManifest } from './versions';

export const VERSION_MANIFEST_URL = `${normalizeHttpUrl(buildSettings.downloadHost)}/pos-version.json`;

/** Never fails: a manifest that cannot be read names no update. */
export async function checkForUpdate(manifestUrl = VERSION_MANIFEST_URL): Promise<UpdateCheckResult> {
  const current = await getAppVersion();
  return evaluateManifest(await fetchManifest(manifestUrl), current, isAndroidShell());
}

async function fetchManifest(url: string): Promise<VersionManifest | undefined> {
  try {
    const answer = await fetch(url, { cache: 'no-cache' });
    return answer.ok ? parseManifest(await answer.json()) : undefined;
  } catch {
    return undefined;
  }
}
