import { trimmed } from '../../core/values';

export const UNKNOWN_VERSION = '0.0.0';

/** The file that the download host publishes about the newest release. */
export interface VersionManifest {
  version: string;
  apkUrl?: string;
  winUrl?: string;
  /** The lowest version that may keep working. */
  min?: string;
}

export interface UpdateCheckResult {
  updateAvailable: boolean;
  latest: string;
  mandatory?: boolean;
  apkUrl?: string;
  /** The download that suits this device. */
  downloadUrl?: string;
}

/** Above 0 when `a` is newer than `b`. Only major, minor and patch count; an unreadable part counts as 0. */
export function compareVersions(a: string, b: string): number {
  const part = (version: string, index: number) => Number.parseInt(version.split('.')[index] ?? '', 10) || 0;
  const difference = (index: number) => part(a, index) - part(b, index);
  return difference(0) || difference(1) || difference(2);
}

const isReleaseVersion = (version: string): boolean =>
  /^\d+(\.\d+)*$/.test(version) && compareVersions(version, UNKNOWN_VERSION) > 0;

export function parseManifest(body: Record<string, unknown>): VersionManifest | undefined {
  const version = trimmed(body.version);
  if (!version) return undefined;
  return { version, apkUrl: trimmed(body.apkUrl), winUrl: trimmed(body.winUrl), min: trimmed(body.min) };
}

export function evaluateManifest(
  manifest: VersionManifest | undefined,
  current: string,
  isAndroid: boolean,
): UpdateCheckResult {
  if (!manifest) return { updateAvailable: false, latest: current };
  const { version, apkUrl, winUrl, min } = manifest;
  const updateAvailable = compareVersions(version, current) > 0;
  // A version that is unknown, or no plain row of numbers, cannot be judged: it never locks the terminal.
  const mandatory = min !== undefined && isReleaseVersion(current) && compareVersions(current, min) < 0;
  const result = { updateAvailable, latest: version, mandatory };
  if (!updateAvailable && !mandatory) return result;
  return { ...result, apkUrl, downloadUrl: isAndroid ? apkUrl : (winUrl ?? apkUrl) };
}
