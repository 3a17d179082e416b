import type { RunningVenue } from '../../../demo/venue-server/startVenue';
import type { Item, Order } from '../../../demo/venue-server/state';
import type { MenuProduct } from '../../../src/core/api/menu';
import type { OrderPayload } from '../../../src/core/api/orders';
import { formatMoney, fromCents, sum } from '../../../src/core/money/cents';
import { effectiveTaxRate } from '../../../src/core/money/tax';
import type { BillSight } from './billSight';

const COUNTER = 'Theke';
const USUAL_GUESTS = 2;

/** One portion, which its note makes traceable in the venue's books. */
export interface Dish {
  note: string;
  product: MenuProduct;
  /** Where its guest sits, as the checkout's head names it. */
  place: string;
  fate: 'wanted' | 'discarded' | 'voided';
  isSent: boolean;
  /** As the screen showed them last while the dish was on the bill. */
  taxRate?: number;
  guests?: number | 'any';
}

/** What the waiter means by the taps, held against the screen and in the end against the venue's books. */
export class Meant {
  readonly dishes: Dish[] = [];
  /** What the screen asked for and then called paid, and what was paid elsewhere. */
  takenCents = 0;
  /** By the order on which too much was paid, as the screen said. */
  readonly givenBackCents = new Map<string, number>();
  readonly wrongs: string[] = [];
  readonly #log: string[] = [];
  #slowAnswers: string[] = [];
  /** Set for the next order of a table. */
  readonly #guests = new Map<string, number | 'any'>();
  readonly #venue: RunningVenue;
  #creationsSeen = 0;

  constructor(venue: RunningVenue) {
    this.#venue = venue;
  }

  /** Every step in its order, with the answers that kept it waiting and with what was wrong by then. */
  get log(): string {
    return this.#log.join('\n');
  }

  tell(step: string): void {
    if (this.#slowAnswers.length > 0) this.#log.push(`   (slow: ${this.#slowAnswers.join(', ')})`);
    this.#slowAnswers = [];
    this.#log.push(step);
  }

  tellSlowAnswer(route: string, seconds: number): void {
    this.#slowAnswers.push(`${route} ${seconds} s`);
  }

  complain(text: string): void {
    if (this.wrongs.includes(text)) return;
    this.wrongs.push(text);
    this.tell(`   ✗ ${text}`);
  }

  ringUp(product: MenuProduct, place: string): Dish {
    const dish: Dish = { note: `D${this.dishes.length + 1}`, product, place, fate: 'wanted', isSent: false };
    this.dishes.push(dish);
    return dish;
  }

  noted = (notes: readonly string[]): Dish[] => this.dishes.filter(({ note }) => notes.includes(note));

  setGuests(place: string, count: number): void {
    this.#guests.set(place, count);
  }

  /** Nobody promises that a count outlives the page or the operator. */
  forgetGuests(): void {
    for (const place of this.#guests.keys()) this.#guests.set(place, 'any');
  }

  /** A count goes along with the lines. Where there was one already, either may hold. */
  takeAlong(dishes: readonly Dish[], place: string): void {
    for (const from of new Set(dishes.map((dish) => dish.place))) {
      const count = this.#guests.get(from);
      if (count !== undefined) this.#guests.set(from, 'any');
      if (this.#guests.has(place)) this.#guests.set(place, 'any');
      else if (count !== undefined) this.#guests.set(place, count);
    }
    for (const dish of dishes) dish.place = place;
  }

  /** Holds the bill on the screen against what was meant. */
  see({ place, lines, isTakeaway, message, dialog }: BillSight, isQuiet: boolean): void {
    this.#checkNewOrders();
    for (const { note, isBeingBooked } of lines) {
      const [dish] = this.noted([note]);
      if (!dish || !place) continue;
      // These are on their way, wherever the waiter stands by now.
      if (isBeingBooked) continue;
      if (dish.place !== place && !dialog) {
        this.complain(`${nameOf(dish)} is on the bill of ${place}.`);
        // One fault, one complaint: from here on the waiter takes it as it is.
        dish.place = place;
      }
      const { taxClass, taxRate: baseRate } = { ...dish.product, taxClass: dish.product.effectiveTaxClass };
      dish.taxRate = effectiveTaxRate({ taxClass, baseRate, consumptionType: isTakeaway ? 'TAKEAWAY' : 'IN_HOUSE' });
      dish.guests = this.#guests.get(dish.place) ?? USUAL_GUESTS;
      if (!dish.isSent || !(isQuiet || message)) continue;
      if (!message) this.complain(`${nameOf(dish)} was to be sent, is still on the bill, and nothing says so.`);
      dish.isSent = false;
    }
  }

  /** After the last step, before anything is paid that would send it. */
  checkKitchen(): void {
    for (const dish of this.dishes.filter(({ isSent, fate }) => isSent && fate === 'wanted')) {
      const found = this.#inBooks(dish);
      if (found.length === 0) this.complain(`${nameOf(dish)} was to be sent, and is not even booked.`);
      else if (found.some(({ item }) => item.status === 'PENDING'))
        this.complain(`${nameOf(dish)} was sent, not cooked.`);
    }
  }

  /** When all that the screen leads to has been settled. */
  checkBooks(): void {
    for (const dish of this.dishes) this.#checkDish(dish);
    const { orders, payments } = this.#venue.books;
    for (const order of orders) {
      const paidCents = sum(
        payments.filter(({ orderId }) => orderId === order.id).map(({ amountCents }) => amountCents),
      );
      const costCents = sum(order.items.map(({ totalCents }) => totalCents));
      if (paidCents - (this.givenBackCents.get(order.id) ?? 0) !== costCents) {
        this.complain(`${this.#describe(order)} costs ${euros(costCents)}, and ${euros(paidCents)} were paid.`);
      }
    }
    const bookedCents = sum(payments.map(({ amountCents, tipCents }) => amountCents + tipCents));
    if (bookedCents !== this.takenCents) {
      this.complain(`${euros(this.takenCents)} were taken, and ${euros(bookedCents)} are in the books.`);
    }
  }

  #checkDish(dish: Dish): void {
    const found = this.#inBooks(dish);
    const wanted = dish.fate === 'wanted' ? 1 : 0;
    if (found.length !== wanted) {
      this.complain(`${nameOf(dish)}, ${dish.fate}, stands ${found.length} times in the books.`);
    }
    for (const { order, item } of found) {
      const place = this.#placeOf(order);
      if (place !== dish.place) this.complain(`${nameOf(dish)} was booked at ${place}.`);
      if (item.status === 'PENDING') this.complain(`${nameOf(dish)} is not cooked.`);
      if (item.taxRate !== dish.taxRate) {
        this.complain(`${nameOf(dish)} was booked with ${item.taxRate} tax; the screen showed ${dish.taxRate}.`);
      }
    }
  }

  #checkNewOrders(): void {
    const creations = this.#venue.requestsTo('orders.create').slice(this.#creationsSeen);
    this.#creationsSeen += creations.length;
    for (const { body } of creations) {
      const { tableId, guestCount, items } = body as unknown as OrderPayload;
      const [dish] = this.noted(items.flatMap(({ note }) => note ?? []));
      if (!tableId || !dish) continue;
      const wanted = dish.guests;
      if (wanted !== 'any' && wanted !== guestCount) {
        this.complain(`The order of ${nameOf(dish)} was made for ${guestCount} guests in place of ${wanted}.`);
      }
      this.#guests.delete(dish.place);
    }
  }

  #inBooks = ({ note }: Dish): { order: Order; item: Item }[] =>
    this.#venue.books.orders.flatMap((order) =>
      order.items.filter((item) => item.note === note && item.status !== 'CANCELLED').map((item) => ({ order, item })),
    );

  #placeOf({ tableId }: Order): string {
    const tables = this.#venue.state.floorPlans.flatMap((plan) => plan.tables);
    return tables.find(({ id }) => id === tableId)?.name ?? COUNTER;
  }

  #describe = (order: Order): string =>
    `Order ${order.orderNumber} (${this.#placeOf(order)}, ${order.items.map(({ note }) => note).join(' ')})`;
}

const euros = (cents: number): string => formatMoney(fromCents(cents));

export const nameOf = ({ note, product, place }: Dish): string => `${note} (${product.name}, ${place})`;
