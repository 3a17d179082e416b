import { vi } from 'vitest';

/** Makes these methods of local storage throw for one test; all of them when none is named. */
export function breakStorage(...methods: ('getItem' | 'setItem' | 'removeItem')[]): void {
  for (const method of methods.length > 0 ? methods : (['getItem', 'setItem', 'removeItem'] as const)) {
    vi.spyOn(Storage.prototype, method).mockImplementation(() => {
      throw new DOMException('Storage is not available.', 'SecurityError');
    });
  }
}
