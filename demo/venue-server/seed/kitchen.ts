/*
 * Supplies the stations of the demo kitchen and the routing from menu categories to them. Each
 * call of seedKitchen copies the stations, so a venue can change its own without touching
 * STATIONS.
 */
import type { KdsStation } from '../../../src/core/api/kitchen';
import type { Kitchen } from '../state';
import { CATEGORIES as C } from './menu';

/**
 * `satisfies` checks every station but keeps the keys known to the compiler, so a misspelt one
 * fails to compile. The grill is inactive and has neither display name nor colour, which covers
 * the null cases.
 */
export const STATIONS = {
  stove: { id: 'station-herd', name: 'herd', displayName: 'Herd', color: '#c77d2e', isActive: true },
  oven: { id: 'station-ofen', name: 'ofen', displayName: 'Pizzaofen', color: '#c8463c', isActive: true },
  pantry: { id: 'station-kalt', name: 'kalt', displayName: 'Kalte Küche', color: '#3d8f7a', isActive: true },
  bar: { id: 'station-bar', name: 'bar', displayName: 'Bar', color: '#5884b1', isActive: true },
  terraceGrill: { id: 'station-grill', name: 'grill', displayName: null, color: null, isActive: false },
} satisfies Record<string, KdsStation>;

/**
 * The grill is left out because no category is routed to it.
 */
const { stove, oven, pantry, bar } = STATIONS;

/** Coffee has only the older routing; the farm shop has none. */
export const seedKitchen = (): Kitchen => ({
  autoFire: false,
  stations: structuredClone(Object.values(STATIONS)),
  routing: {
    [C.starters.id]: { stationId: pantry.id },
    [C.salads.id]: { stationId: pantry.id },
    [C.desserts.id]: { stationId: pantry.id },
    [C.mains.id]: { stationId: stove.id },
    [C.sides.id]: { stationId: stove.id },
    [C.pizza.id]: { stationId: oven.id },
    [C.softDrinks.id]: { stationId: bar.id },
    [C.beer.id]: { stationId: bar.id },
    [C.wine.id]: { stationId: bar.id },
    [C.coffee.id]: { printStation: bar.name },
  },
});
