/** The page's cookies as name and raw value; none where they cannot be read. */
export function readCookies(): [name: string, value: string][] {
  try {
    return document.cookie.split(';').map((cookie) => {
      const [name = '', ...value] = cookie.trim().split('=');
      return [name, value.join('=')];
    });
  } catch {
    return [];
  }
}

/** A cookie goes only when its domain is named as it was when it was set, and the page cannot ask how that was. */
export function expireCookie(name: string): void {
  const { hostname } = location;
  const labels = hostname.split('.');
  const domains = [
    hostname,
    labels.length > 2 && `.${labels.slice(-2).join('.')}`,
    labels.length >= 2 && `.${hostname}`,
  ].filter(Boolean);

  for (const attribute of ['', ...domains.map((domain) => `; domain=${domain}`)]) {
    // biome-ignore lint/suspicious/noDocumentCookie: pages on plain http have no cookie store
    document.cookie = `${name}=; path=/; expires=Thu, 01 Jan 1970 00:00:00 GMT${attribute}`;
  }
}
