/*
 * Checks that plug-ins are loaded in the mobile shell alone, and that failures and late arrivals
 * do not reach the caller where the functions promise silence. The app package is replaced by a
 * mock whose factory reports when it is loaded.
 */
import { expect, it, vi } from 'vitest';
import { exitApp, onHardwareBack, openInAppBrowser, readMobileVersion } from './mobile';

/**
 * `vi.mock` is moved above the imports, so what its factory uses must be hoisted too.
 */
const { App, onLoad } = vi.hoisted(() => ({ App: { addListener: vi.fn(), getInfo: vi.fn() }, onLoad: vi.fn() }));

vi.mock('@capacitor/app', () => {
  onLoad();
  return { App };
});

it('loads no plug-in outside the mobile shell', async () => {
  onHardwareBack(vi.fn())();
  exitApp();
  expect(await readMobileVersion()).toBeUndefined();
  await expect(openInAppBrowser('https://download.example/pos.apk')).rejects.toThrow('MOBILE_SHELL_UNAVAILABLE');
  expect(onLoad).not.toHaveBeenCalled();
  expect(globalThis).not.toHaveProperty('Capacitor');
});

it('ends a back subscription that was given up before it stood', async () => {
  // An empty object is enough to pass as the mobile shell, and having no plug-ins it forces the
  // package to be loaded.
  vi.stubGlobal('Capacitor', {});
  const [listener, remove] = [vi.fn(), vi.fn()];
  // The press comes while the subscription is still being set up, after the caller has already
  // ended it.
  App.addListener.mockImplementation(async (_event, press) => {
    press();
    return { remove };
  });
  onHardwareBack(listener)();
  await vi.waitFor(() => expect(remove).toHaveBeenCalledOnce());
  expect(listener).not.toHaveBeenCalled();
});

it.each([
  ['a version', () => ({ version: '2.1.0' }), '2.1.0'],
  ['an empty version', () => ({ version: '' }), undefined],
  ['a failure', () => Promise.reject(new Error('gone')), undefined],
])('reads %s from the plug-in', async (_answer, getInfo, version) => {
  vi.stubGlobal('Capacitor', {});
  App.getInfo.mockImplementation(getInfo);
  expect(await readMobileVersion()).toBe(version);
});
