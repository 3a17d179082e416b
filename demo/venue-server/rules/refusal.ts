/**
 * A "no" of the server, worded for the operator, who sees it as it is.
 * 401 and 403 open the terminal's manager pad: they are kept for sign-in and approval.
 */
export class Refusal extends Error {
  readonly status: number;
  readonly code: string;
  /** How long the answer is held back. */
  pauseMs = 0;

  constructor(status: number, code: string, message: string) {
    super(message);
    this.status = status;
    this.code = code;
  }
}

export function found<T>(value: T | undefined, what: string): T {
  if (value === undefined) throw new Refusal(404, 'NOT_FOUND', `${what} nicht gefunden.`);
  return value;
}

export function byId<T extends { id: string }>(records: readonly T[], id: unknown, what: string): T {
  const record = records.find((candidate) => candidate.id === id);
  return found(record, what);
}
