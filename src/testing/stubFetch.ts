import { vi } from 'vitest';

export interface SentRequest {
  method: string;
  url: string;
  headers: Record<string, string>;
  /** As it was sent. */
  body?: string;
}

/** Plays the network for one test and answers the requests so far. An abort ends the wait, as it does in a browser. */
export function stubFetch(answer: (request: SentRequest) => Response | Promise<Response>): SentRequest[] {
  const requests: SentRequest[] = [];
  vi.stubGlobal('fetch', (url: string, init: Partial<SentRequest> & { signal?: AbortSignal } = {}) => {
    const request = { method: init.method ?? 'GET', url, headers: init.headers ?? {}, body: init.body };
    requests.push(request);
    return new Promise((resolve, reject) => {
      init.signal?.addEventListener('abort', () => reject(init.signal?.reason));
      Promise.resolve(answer(request)).then(resolve, reject);
    });
  });
  return requests;
}
