import { expireCookie, readCookies } from './cookies';

/** The analytics client's own, for cookies and storage keys. */
const PREFIX = 'ph_';

const isOfClient = (name: string) => name.startsWith(PREFIX);

export function wipeAnalyticsStorage(): void {
  for (const [name] of readCookies()) {
    if (isOfClient(name)) expireCookie(name);
  }
  for (const storageName of ['localStorage', 'sessionStorage'] as const) {
    try {
      const storage = window[storageName];
      for (const key of Object.keys(storage).filter(isOfClient)) storage.removeItem(key);
    } catch {
      // A storage that cannot be opened holds nothing of the client.
    }
  }
}
