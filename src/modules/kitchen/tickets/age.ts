/*
 * Works out how long a ticket has waited and which level of urgency that is. The age counts from
 * the ticket's reference time, and `ageLevelOf` compares it with three rising thresholds.
 * `normalizeThresholds` keeps them rising.
 */
import type { KitchenTicket } from '../../../core/api/kitchen';
import { sum } from '../../../core/money/cents';
import { elapsedMinutes } from '../../../core/time';

export const MAX_THRESHOLD_MINUTES = 240;

export const THRESHOLD_LEVELS = ['watch', 'hurry', 'over'] as const;

/** The age in whole minutes at which a ticket reaches each level. */
export type KitchenThresholds = Record<(typeof THRESHOLD_LEVELS)[number], number>;

export type AgeLevel = 'calm' | keyof KitchenThresholds;

export const DEFAULT_THRESHOLDS: KitchenThresholds = { watch: 5, hurry: 10, over: 15 };

export const AGE_GLYPHS: Record<AgeLevel, string> = { calm: '·', watch: '•', hurry: '‼', over: '⏰' };

/**
 * An empty `firedAt` counts as missing too, hence `||`.
 */
export const referenceTimeOf = (ticket: KitchenTicket): string => ticket.firedAt || ticket.createdAt;

export const ticketAgeMinutes = (referenceTime: string | null | undefined, now: number): number =>
  elapsedMinutes(referenceTime ?? '', now) ?? 0;

/**
 * Needs at least one ticket, as it divides by their number.
 */
export const averageWaitMinutes = (tickets: readonly KitchenTicket[], now: number): number =>
  Math.round(sum(tickets.map((ticket) => ticketAgeMinutes(referenceTimeOf(ticket), now))) / tickets.length);

/**
 * Takes the last level reached, which is the highest because the thresholds rise. With 5, 10 and
 * 15, 12 minutes is 'hurry' and 4 is 'calm'.
 */
export const ageLevelOf = (minutes: number, thresholds: KitchenThresholds): AgeLevel =>
  THRESHOLD_LEVELS.findLast((level) => minutes >= thresholds[level]) ?? 'calm';

/** A lower threshold pushes the higher ones up, if need be beyond the maximum. */
export function normalizeThresholds(thresholds: KitchenThresholds): KitchenThresholds {
  // Rounds and keeps within 1 to the maximum; NaN and infinity become 1.
  const clamp = (minutes: number) =>
    Math.min(MAX_THRESHOLD_MINUTES, Math.max(1, Number.isFinite(minutes) ? Math.round(minutes) : 0));
  // The order matters, as each value sets the floor for the next: 20, 10, 15 becomes 20, 21, 22,
  // and three times 240 becomes 240, 241, 242.
  const watch = clamp(thresholds.watch);
  const hurry = Math.max(watch + 1, clamp(thresholds.hurry));
  return { watch, hurry, over: Math.max(hurry + 1, clamp(thresholds.over)) };
}
