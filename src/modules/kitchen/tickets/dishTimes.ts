import type { KitchenItem, KitchenTicket } from '../../../core/api/kitchen';
import { elapsedMinutes } from '../../../core/time';
import { referenceTimeOf } from './age';
import { courseNumberOf } from './courses';
import { isInWork } from './states';

/** When each dish in work came to the kitchen, by its id. Null: the automatic "ready" leaves it to the cook. */
export type DishTimes = ReadonlyMap<string, string | null>;

interface DishAge {
  dish: KitchenItem;
  minutes: number;
}

/** All equally far in one course: nothing says that one of them joined the order later. */
const cameTogether = ({ items }: KitchenTicket): boolean =>
  items.every(isInWork) && new Set(items.map((dish) => `${courseNumberOf(dish)} ${dish.status}`)).size === 1;

/** One in preparation may have been served, and sent back by the guest. */
const isUntouched = ({ items }: KitchenTicket): boolean => items.every(({ status }) => status === 'SENT_TO_KDS');

const laterOf = (a: string, b = a): string => (Date.parse(b) > Date.parse(a) ? b : a);

interface Reading {
  now: number;
  /** The display was closed, asleep or offline: it has not seen what came and went. */
  wasAway: boolean;
}

/**
 * No dish says when it was sent: the display notes when it sees it come, be it for the first time or back from being
 * held or finished. What has come while it was away is as old as its order, or nobody knows how old.
 */
export function noteDishTimes(orders: KitchenTicket[], before: DishTimes | null, { now, wasAway }: Reading): DishTimes {
  const times = new Map<string, string | null>();
  const readAt = new Date(now).toISOString();
  for (const order of orders) {
    const isAsOldAsOrder = wasAway && cameTogether(order) && (!before || isUntouched(order));
    const missedAt = isAsOldAsOrder ? referenceTimeOf(order) : null;
    for (const dish of order.items) {
      const known = before?.get(dish.id);
      if (known === null) times.set(dish.id, null);
      // One that is known may have been held, and fired again with its order.
      else if (isInWork(dish)) times.set(dish.id, wasAway ? missedAt && laterOf(missedAt, known) : (known ?? readAt));
    }
  }
  return times;
}

/** Of the dishes in work on a card; none while one of them is left to the cook. */
export function dishAgesOf(card: KitchenTicket, times: DishTimes | null, now: number): DishAge[] {
  const ages: DishAge[] = [];
  for (const dish of card.items.filter(isInWork)) {
    const minutes = elapsedMinutes(times?.get(dish.id) ?? '', now);
    if (minutes === null) return [];
    ages.push({ dish, minutes });
  }
  return ages;
}
