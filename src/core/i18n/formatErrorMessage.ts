import { asText, isRecord, trimmed } from '../values';
import type { MessageKey, Translator } from './translator';

const GENERAL_ERROR = 'Ein unerwarteter Fehler ist aufgetreten.';

/** One line for the user, whatever failed. */
export function formatErrorMessage(failure: unknown, t?: Translator): string {
  const { code, message, params, traceId } = isRecord(failure) ? failure : ({} as Record<string, unknown>);
  const ownText = trimmed(message) && asText(message);
  const text = (t && catalogueText(t, code, params)) || ownText || GENERAL_ERROR;
  return asText(traceId) ? `${text} (Trace: ${traceId})` : text;
}

function catalogueText(t: Translator, code: unknown, params: unknown): string | undefined {
  // The code comes from the server: it must not reach into other keys or into what every object inherits.
  if (typeof code !== 'string' || !/^\w+$/.test(code) || code in Object.prototype) return undefined;
  const key = `errors.${code}` as MessageKey;
  try {
    return t.has(key) ? t(key, params as Record<string, string> | undefined) : undefined;
  } catch {
    return undefined;
  }
}
