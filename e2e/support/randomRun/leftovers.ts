import { textsOf } from '../texts';
import type { BillSight } from './billSight';

const READING_MS = 2000;

const { suite } = textsOf('de');
/** Said wherever the waiter stands, for as long as it is true. */
const STANDING_WORDS = [suite.kasse.paymentRetry, suite.kasse.fireFailed];

/** Whenever the guests change, nothing that was typed, chosen or said for the last ones may be left on the screen. */
export class Leftovers {
  #last?: BillSight;
  #lastSeenAt = 0;
  #saidAt = 0;
  /** Chosen at the counter, it holds there from sale to sale. */
  #isTakeawayAtCounter = false;
  /** Until then everything is sold as takeaway. */
  #areSettingsRead = false;

  choose(place: string, isTakeaway: boolean): void {
    if (place === suite.kasse.counter) this.#isTakeawayAtCounter = isTakeaway;
  }

  /** After a reload or a sign-in. */
  startAnew(): void {
    this.#last = undefined;
    this.#areSettingsRead = false;
  }

  /** Answers what is left. */
  see(sight: BillSight, now: number): string[] {
    const last = this.#last;
    if (!sight.place) return [];
    const wasRead = this.#lastSeenAt - this.#saidAt >= READING_MS;
    if (sight.message !== last?.message) this.#saidAt = now;
    this.#last = sight;
    this.#lastSeenAt = now;
    this.#areSettingsRead ||= !sight.isTakeaway;
    if (!last || sight.place === last.place) return [];

    const mayTakeAway = sight.lines.length > 0 || (sight.place === suite.kasse.counter && this.#isTakeawayAtCounter);
    const isOldWord = wasRead && sight.message === last.message && !STANDING_WORDS.includes(sight.message);
    const left: [unknown, string][] = [
      [sight.quantity, `the quantity ${sight.quantity}`],
      [sight.isHalfHalf, '"Halb/Halb"'],
      [sight.isQrChosen, '"QR"'],
      [sight.isTakeaway && this.#areSettingsRead && !mayTakeAway, '"Außer Haus"'],
      [isOldWord && sight.message, `"${sight.message}"`],
    ];
    return left.flatMap(([isLeft, what]) => (isLeft ? `${what} is left of ${last.place} at ${sight.place}.` : []));
  }
}
