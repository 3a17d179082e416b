// The mobile shell's plug-ins: those that it has put on the page, else their packages, loaded on first use.

import { getMobilePlugins, importMobilePackage, isMobileShell, type MobilePlugins } from './host';

/** Answers a record around the plug-in: the plug-in itself has every method, even `then`, and cannot be awaited. */
async function loadPlugin<Name extends keyof MobilePlugins>(
  name: Name,
  load: () => Promise<Pick<MobilePlugins, Name>>,
): Promise<Pick<MobilePlugins, Name>> {
  // Loading a package creates the very global that says "mobile shell": elsewhere none may be loaded.
  if (!isMobileShell()) throw new Error('MOBILE_SHELL_UNAVAILABLE');
  const onPage = getMobilePlugins();
  return onPage[name] ? (onPage as MobilePlugins) : importMobilePackage(load);
}

const loadApp = () => loadPlugin('App', () => import('@capacitor/app'));

const withoutPlugin = () => undefined;

/** Answers the function that ends the subscription. Without the plug-in there is no hardware back. */
export function onHardwareBack(listener: () => void): () => void {
  // Subscribing and ending take a while; a press in between must not reach a listener that has left.
  let isListening = true;
  const subscription = loadApp().then(({ App }) =>
    App.addListener('backButton', () => {
      if (isListening) listener();
    }),
  );
  subscription.catch(withoutPlugin);
  return () => {
    isListening = false;
    subscription.then((handle) => handle.remove()).catch(withoutPlugin);
  };
}

export function exitApp(): void {
  loadApp()
    .then(({ App }) => App.exitApp())
    .catch(withoutPlugin);
}

export const readMobileVersion = (): Promise<string | undefined> =>
  loadApp()
    .then(async ({ App }) => (await App.getInfo()).version || undefined)
    .catch(withoutPlugin);

/** Rejects without the plug-in. */
export async function openInAppBrowser(url: string): Promise<void> {
  const { Browser } = await loadPlugin('Browser', () => import('@capacitor/browser'));
  await Browser.open({ url });
}
