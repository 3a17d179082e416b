// The few words in which the areas of the client are written.

import { apiRequest } from './request';

export const get = <T>(path: string, token?: string) => apiRequest<T>(path, { token });

const sending =
  (method: 'POST' | 'PATCH' | 'DELETE') =>
  <T = unknown>(path: string, body?: object, token?: string) =>
    apiRequest<T>(path, { method, body: body && JSON.stringify(body), token });

export const post = sending('POST');
export const patch = sending('PATCH');
export const remove = sending('DELETE');

/** Tag for paths: every value stays one segment, wherever it came from. */
export const path = (parts: TemplateStringsArray, ...values: (string | number)[]): string =>
  String.raw({ raw: parts }, ...values.map(encodeSegment));

function encodeSegment(value: string | number): string {
  const segment = encodeURIComponent(value);
  // Browsers resolve "." and ".." even when the dots are percent-encoded once.
  return /^\.\.?$/.test(segment) ? segment.replaceAll('.', '%252E') : segment;
}

/** A query string without the parameters that are absent or empty. */
export function query(parameters: Record<string, string | undefined | null>): string {
  const pairs = Object.entries(parameters).flatMap(([name, value]) =>
    value ? [`${name}=${encodeURIComponent(value)}`] : [],
  );
  return `?${pairs.join('&')}`;
}

/** For optional fields of a body: an empty text is left out like a missing one. */
export const whenGiven = <T extends string>(value: T | undefined | null): T | undefined => value || undefined;
