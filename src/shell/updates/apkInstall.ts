import { getMobilePlatform } from '../../core/host/host';
import { openInAppBrowser } from '../../core/host/mobile';
import { ownMessageOf } from '../../core/values';

type ApkInstallResult = { status: 'opened' } | { status: 'not-android' } | { status: 'error'; message: string };

export const isAndroidShell = (): boolean => getMobilePlatform() === 'android';

export const IS_ANDROID_SHELL = isAndroidShell();

/** Hands the download of the Android package to the platform. Never fails. */
export async function openApkInstall(apkUrl: string | undefined): Promise<ApkInstallResult> {
  if (!apkUrl) return { status: 'error', message: 'No APK URL provided' };
  if (!isAndroidShell()) return { status: 'not-android' };
  // The address comes from outside, and what lies behind it gets installed.
  if (!/^https:\/\//i.test(apkUrl)) return { status: 'error', message: 'APK URL is not https' };
  try {
    await openInAppBrowser(apkUrl);
  } catch (failure) {
    try {
      window.open(apkUrl, '_blank', 'noopener');
    } catch {
      return { status: 'error', message: ownMessageOf(failure) ?? 'Unknown install error' };
    }
  }
  return { status: 'opened' };
}
