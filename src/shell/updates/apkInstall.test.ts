/*
 * Checks which addresses `openApkInstall` refuses and how it falls back from the in-app browser to
 * a new window. Both ways out are mocks, so nothing is really opened.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { openInAppBrowser } from '../../core/host/mobile';
import { openApkInstall } from './apkInstall';

vi.mock('../../core/host/mobile', () => ({ openInAppBrowser: vi.fn() }));

const APK_URL = 'https://download.example/pos.apk';
const openWindow = vi.fn();

// The reset also drops implementations, so a window that throws in one test does not throw in the
// next. The platform stub works after the import because `openApkInstall` asks for the platform on
// every call.
beforeEach(() => {
  vi.resetAllMocks();
  vi.stubGlobal('Capacitor', { getPlatform: () => 'android' });
  vi.stubGlobal('open', openWindow);
});

it.each([
  ['', 'No APK URL provided'],
  ['http://download.example/pos.apk', 'APK URL is not https'],
  ['javascript:alert(1)//https://', 'APK URL is not https'],
])('does not open "%s"', async (url, message) => {
  expect(await openApkInstall(url)).toEqual({ status: 'error', message });
  expect(openInAppBrowser).not.toHaveBeenCalled();
  expect(openWindow).not.toHaveBeenCalled();
});

it('falls back on a new window without the in-app browser', async () => {
  vi.mocked(openInAppBrowser).mockRejectedValue(new Error('no plug-in'));
  expect(await openApkInstall(APK_URL)).toEqual({ status: 'opened' });
  expect(openWindow).toHaveBeenCalledWith(APK_URL, '_blank', 'noopener');
});

it.each([
  [new Error('no plug-in'), 'no plug-in'],
  [undefined, 'Unknown install error'],
])('tells the first failure (%s) when the window fails too', async (failure, message) => {
  vi.mocked(openInAppBrowser).mockRejectedValue(failure);
  openWindow.mockImplementation(() => {
    throw new Error('no windows');
  });
  expect(await openApkInstall(APK_URL)).toEqual({ status: 'error', message });
});
