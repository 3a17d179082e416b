import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from '@playwright/test';
import type { Fault } from '../../../demo/venue-server/http/faults';
import type { RouteName } from '../../../demo/venue-server/http/routes';
import type { RunningVenue } from '../../../demo/venue-server/startVenue';
import { createDice, type Dice } from './dice';

const STEP_MS = 1000;
const PATIENCE_MS = 300_000;
const SETTLED_LOOKS = 3;
/** A browser opens six connections to a server, and lets all further requests wait. */
const MOST_SLOW_AT_ONCE = 3;

type Trouble = 'lost' | '5xx' | 'slow' | 'cut off';

interface Weather {
  routes: RegExp;
  /** The share of their requests that meet a fault. */
  rate: number;
  kinds: readonly Trouble[];
  /** The terminal waits ten seconds for an answer. */
  slowSeconds: readonly [least: number, most: number];
}

const FAILING: Weather = {
  routes: /./,
  rate: 0.2,
  kinds: ['lost', 'lost', '5xx', '5xx', 'slow', 'cut off'],
  slowSeconds: [2, 13],
};

/** Nothing fails, but some answers about orders take their time. */
export const SLOW: Weather = {
  routes: /^(orders|payment|operations)\.|^tables\.floorPlan$|^venues\.settings$/,
  rate: 0.3,
  kinds: ['slow'],
  slowSeconds: [2, 8],
};

/** A booking has no request key: one that reaches the server late can stand twice, and no terminal can prevent it. */
const BOOKINGS: RouteName[] = ['orders.create', 'orders.addItems'];

/** Read on the way from the floor to a table, before any money is at stake. */
const WAY_TO_A_TABLE = /^(tables|menu)\./;

/**
 * Lets requests fail or wait, as the weather says. It also keeps the page's clock, which it moves on only while the terminal waits
 * for nothing but time: so a run takes as long as its taps, and a busy machine causes no time-outs.
 */
export class BadNetwork {
  faultCount = 0;
  /** On the page, since the start. */
  now = 0;
  private spared?: RegExp;
  private requestsUnderWay = 0;
  private slow: { fault: Fault; until: number }[] = [];
  /** One for each route, so that the order in which parallel requests arrive does not matter. */
  private readonly diceByRoute = new Map<RouteName, Dice>();
  private readonly page: Page;
  private readonly venue: RunningVenue;
  private readonly weather: Weather;
  private readonly onSlow: (route: RouteName, seconds: number) => void;

  constructor(
    page: Page,
    venue: RunningVenue,
    seed: string,
    weather = FAILING,
    onSlow = (_route: RouteName, _seconds: number) => {},
  ) {
    this.page = page;
    this.venue = venue;
    this.weather = weather;
    this.onSlow = onSlow;
    const underWay = new Set<unknown>();
    const count = () => {
      this.requestsUnderWay = underWay.size;
    };
    page.on('request', (request) => {
      // The realtime channel is never done.
      if (!request.url().includes('/socket.io/')) underWay.add(request);
      count();
    });
    page.on('requestfinished', (request) => underWay.delete(request) && count());
    page.on('requestfailed', (request) => underWay.delete(request) && count());
    venue.faults.beforeEach((route) => {
      if (this.spared?.test(route) || !weather.routes.test(route) || this.slow.length === MOST_SLOW_AT_ONCE) return;
      const dice = this.diceByRoute.get(route) ?? createDice(`${seed} ${route}`);
      this.diceByRoute.set(route, dice);
      if (dice.chance(weather.rate)) this.strike(route, dice);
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

  async sparingTheWay(walk: () => Promise<void>, routes = WAY_TO_A_TABLE): Promise<void> {
    this.spared = routes;
    await walk();
    this.spared = undefined;
  }

  async letPass(ms: number): Promise<void> {
    const end = this.now + ms;
    while (this.now < end) await this.tick(Math.min(STEP_MS, end - this.now));
  }

  get hasSlowAnswers(): boolean {
    return this.slow.length > 0;
  }

  /** Until all requests have their answers, but for those that are slow. An answer may lead to the next request. */
  async settle(): Promise<void> {
    for (let looks = 0; looks < SETTLED_LOOKS; looks++) {
      await sleep(5);
      if (this.requestsUnderWay > this.slow.length) looks = -1;
    }
  }

  private async tick(ms = STEP_MS): Promise<void> {
    await sleep(5);
    if (this.requestsUnderWay > this.slow.length) return;
    await this.page.clock.fastForward(ms);
    this.now += ms;
    for (const { fault, until } of this.slow) if (until <= this.now) fault.release();
    this.slow = this.slow.filter(({ until }) => until > this.now);
  }

  private strike(route: RouteName, dice: Dice): void {
    const { faults } = this.venue;
    const { kinds, slowSeconds } = this.weather;
    const when = dice.pick(['before', 'after']);
    const kind = dice.pick(kinds);
    this.faultCount++;
    if (kind === 'lost') faults.drop(route, { when });
    else if (kind === '5xx') faults.status(route, dice.pick([500, 502, 503, 504]), { when });
    else if (kind === 'cut off') faults.unreadable(route, { when });
    else {
      const fault = faults.hold(route, { when: BOOKINGS.includes(route) ? 'after' : when });
      const seconds = dice.between(...slowSeconds);
      this.slow.push({ fault, until: this.now + seconds * STEP_MS });
      this.onSlow(route, seconds);
    }
  }
}
