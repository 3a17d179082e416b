import { resolveApiUrl } from '../device/endpoints';
import { asText, isRecord } from '../values';
import { ApiError, markTransportFailure } from './errors';

export const REQUEST_TIMEOUT_MS = 10_000;

interface RequestOptions {
  method?: 'GET' | 'POST' | 'PATCH' | 'DELETE';
  /** JSON text. */
  body?: string;
  token?: string;
}

/** The one way to the server. It never retries: only the caller knows whether a request may be repeated. */
export async function apiRequest<T = unknown>(path: string, options: RequestOptions = {}): Promise<T> {
  const answer = await send(path, options);
  if (!answer.ok) throw await errorOf(answer);
  const text = answer.status === 204 ? '' : await answer.text();
  return text === '' ? (undefined as T) : JSON.parse(text);
}

async function send(path: string, { method = 'GET', body, token }: RequestOptions): Promise<Response> {
  const headers = { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) };
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), REQUEST_TIMEOUT_MS);
  try {
    return await fetch(resolveApiUrl() + path, { method, headers, body, signal: abort.signal });
  } catch (failure) {
    if (abort.signal.aborted) {
      throw new ApiError('TIMEOUT', `Zeitüberschreitung: Server antwortet nicht (${REQUEST_TIMEOUT_MS / 1000}s)`, 0);
    }
    markTransportFailure(failure);
    throw failure;
  } finally {
    clearTimeout(timer);
  }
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
