export const MINUTE_MS = 60_000;

/** Whole minutes: seconds are cut, and the future counts as 0. Null for an instant that cannot be read. */
export function elapsedMinutes(instant: string, nowMs: number): number | null {
  const elapsedMs = nowMs - Date.parse(instant);
  return Number.isNaN(elapsedMs) ? null : Math.max(0, Math.floor(elapsedMs / MINUTE_MS));
}
