// The mobile shell's plug-ins, each loaded on first use.

import { isMobileShell } from './host';

/** Loading a plug-in creates the very global that says "mobile shell": elsewhere none may be loaded. */
const loadInShell = <Module>(load: () => Promise<Module>): Promise<Module> =>
  isMobileShell() ? load() : Promise.reject(new Error('MOBILE_SHELL_UNAVAILABLE'));

const loadApp = () => loadInShell(() => import('@capacitor/app'));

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
  const { Browser } = await loadInShell(() => import('@capacitor/browser'));
  await Browser.open({ url });
}
