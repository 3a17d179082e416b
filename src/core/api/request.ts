import { resolveApiUrl } from '../device/endpoints';
import { asText, isRecord } from '../values';
import { ApiError, markTransportFailure } from './errors';

export const REQUEST_TIMEOUT_MS = 10_000;
/** From the headers on: a large answer over a weak connection takes its time. */
const BODY_TIMEOUT_MS = 30_000;

interface RequestOptions {
  method?: 'GET' | 'POST' | 'PATCH' | 'DELETE';
  /** JSON text. */
  body?: string;
  token?: string;
}

/** The one way to the server. It never retries: only the caller knows whether a request may be repeated. */
export async function apiRequest<T = unknown>(path: string, options: RequestOptions = {}): Promise<T> {
  const request = new AbortController();
  const answer = await inTime(send(path, options, request.signal), REQUEST_TIMEOUT_MS, request);
  return inTime(read<T>(answer), BODY_TIMEOUT_MS, request);
}

/** Fails as a time-out, and aborts the request, when this step of it takes too long. */
export function inTime<T>(step: Promise<T>, limitMs: number, request: AbortController): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      reject(new ApiError('TIMEOUT', `Zeitüberschreitung: Server antwortet nicht (${limitMs / 1000}s)`, 0));
      request.abort();
    }, limitMs);
    step.finally(() => clearTimeout(timer)).then(resolve, reject);
  });
}

async function send(
  path: string,
  { method = 'GET', body, token }: RequestOptions,
  signal: AbortSignal,
): Promise<Response> {
  const headers = { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) };
  try {
    return await fetch(resolveApiUrl() + path, { method, headers, body, signal });
  } catch (failure) {
    markTransportFailure(failure);
    throw failure;
  }
}

async function read<T>(answer: Response): Promise<T> {
  if (!answer.ok) throw await errorOf(answer);
  const text = answer.status === 204 ? '' : await answer.text();
  return text === '' ? (undefined as T) : JSON.parse(text);
}

async function errorOf(answer: Response): Promise<ApiError> {
  const body: unknown = await answer.json().catch(() => null);
  const { error, message } = isRecord(body) ? body : ({} as Record<string, unknown>);
  const detail = isRecord(error) ? error : {};
  return new ApiError(
    asText(detail.code) ?? asText(error) ?? 'HTTP_ERROR',
    asText(detail.message) ?? (Array.isArray(message) ? message.join(', ') : asText(message)) ?? answer.statusText,
    answer.status,
  );
}
