// Local storage may be missing, full or damaged: every read has a default and no write throws.

export function isStorageAvailable(): boolean {
  try {
    localStorage.getItem('');
    return true;
  } catch {
    return false;
  }
}

export function readText(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

/** Answers whether the text was stored. */
export function writeText(key: string, text: string): boolean {
  try {
    localStorage.setItem(key, text);
    return true;
  } catch {
    return false;
  }
}

export function removeKey(key: string): void {
  try {
    localStorage.removeItem(key);
  } catch {
    // Without storage there is nothing to remove.
  }
}

/** Kept for this window alone, through its reloads. */
export function readOfWindow(key: string): string | null {
  try {
    return sessionStorage.getItem(key);
  } catch {
    return null;
  }
}

export function writeOfWindow(key: string, text: string): void {
  try {
    sessionStorage.setItem(key, text);
  } catch {
    // The next start then finds nothing of this window's own.
  }
}

/** The keys that begin so, in a steady order. */
export function keysWith(prefix: string): string[] {
  try {
    return Object.keys(localStorage)
      .filter((key) => key.startsWith(prefix))
      .sort();
  } catch {
    return [];
  }
}

/** The stored value, of whatever shape, or null. */
export function readJson(key: string): unknown {
  return parseJson(readText(key));
}

export const writeJson = (key: string, value: unknown): boolean => writeText(key, JSON.stringify(value));

export function parseJson(text: string | null): unknown {
  try {
    return JSON.parse(text ?? 'null');
  } catch {
    return null;
  }
}
