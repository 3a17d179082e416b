import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from '@playwright/test';
import type { Fault } from '../../../demo/venue-server/http/faults';
import type { RouteName } from '../../../demo/venue-server/http/routes';
import type { RunningVenue } from '../../../demo/venue-server/startVenue';
import { createDice, type Dice } from './dice';

const FAULT_RATE = 0.2;
const STEP_MS = 1000;
const PATIENCE_MS = 300_000;

/** A booking has no request key: one that reaches the server late can stand twice, and no terminal can prevent it. */
const BOOKINGS: RouteName[] = ['orders.create', 'orders.addItems'];

/** Read on the way from the floor to a table, before any money is at stake. */
const WAY_TO_A_TABLE = /^(tables|menu)\./;

/**
 * Fails a fifth of the requests. It also keeps the page's clock, which it moves on only while the terminal waits
 * for nothing but time: so a run takes as long as its taps, and a busy machine causes no time-outs.
 */
export class BadNetwork {
  faultCount = 0;
  private now = 0;
  private isOnTheWay = false;
  private requestsUnderWay = 0;
  private slow: { fault: Fault; until: number }[] = [];
  /** One for each route, so that the order in which parallel requests arrive does not matter. */
  private readonly diceByRoute = new Map<RouteName, Dice>();
  private readonly page: Page;
  private readonly venue: RunningVenue;

  constructor(page: Page, venue: RunningVenue, seed: string) {
    this.page = page;
    this.venue = venue;
    const underWay = new Set<unknown>();
    const count = () => {
      this.requestsUnderWay = underWay.size;
    };
    page.on('request', (request) => underWay.add(request) && count());
    page.on('requestfinished', (request) => underWay.delete(request) && count());
    page.on('requestfailed', (request) => underWay.delete(request) && count());
    venue.faults.beforeEach((route) => {
      if (this.isOnTheWay && WAY_TO_A_TABLE.test(route)) return;
      const dice = this.diceByRoute.get(route) ?? createDice(`${seed} ${route}`);
      this.diceByRoute.set(route, dice);
      if (dice.chance(FAULT_RATE)) this.strike(route, dice);
    });
  }

  /** Answers what `look` has found, as soon as that is something. */
  async until<T>(what: string, look: () => Promise<T>): Promise<NonNullable<T>> {
    const giveUpAt = this.now + PATIENCE_MS;
    while (this.now < giveUpAt) {
      const found = await look();
      if (found) return found;
      await this.tick();
    }
    throw new Error(`Waited in vain for ${what}.`);
  }

  async sparingTheWay(walkToTable: () => Promise<void>): Promise<void> {
    this.isOnTheWay = true;
    await walkToTable();
    this.isOnTheWay = false;
  }

  async letPass(ms: number): Promise<void> {
    const end = this.now + ms;
    while (this.now < end) await this.tick();
  }

  private async tick(): Promise<void> {
    await sleep(5);
    if (this.requestsUnderWay > this.slow.length) return;
    await this.page.clock.fastForward(STEP_MS);
    this.now += STEP_MS;
    for (const { fault, until } of this.slow) if (until <= this.now) fault.release();
    this.slow = this.slow.filter(({ until }) => until > this.now);
  }

  private strike(route: RouteName, dice: Dice): void {
    const { faults } = this.venue;
    const when = dice.pick(['before', 'after']);
    const kind = dice.pick(['lost', 'lost', '5xx', '5xx', 'slow', 'cut off']);
    this.faultCount++;
    if (kind === 'lost') faults.drop(route, { when });
    else if (kind === '5xx') faults.status(route, dice.pick([500, 502, 503, 504]), { when });
    else if (kind === 'cut off') faults.unreadable(route, { when });
    else {
      // Some outlast the terminal's ten seconds.
      const fault = faults.hold(route, { when: BOOKINGS.includes(route) ? 'after' : when });
      this.slow.push({ fault, until: this.now + dice.between(2, 13) * STEP_MS });
    }
  }
}
