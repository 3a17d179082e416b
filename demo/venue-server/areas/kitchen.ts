/*
 * Connects the kitchen display to the kitchen rules: it reads tickets, active stations and the
 * automatic firing setting, and passes on changes to single items, whole orders or courses. The
 * routes for orders share orderRoute, which finds the order in the operator's venue before the
 * rule runs.
 */
import { operatorRoute } from '../http/route';
import { bumpAll, fireCourse, holdCourse, recall, setItemStatus } from '../rules/kitchen';
import { ticketsOf } from '../rules/kitchenBoard';
import { findOrder } from '../rules/orders';
import type { Order, Venue } from '../state';

/**
 * Only the paths of fireCourse and holdCourse contain a course; the number that bumpAll and recall
 * are handed means nothing.
 */
const orderRoute = (action: string, handle: (venue: Venue, order: Order, course: number) => void) =>
  operatorRoute('POST', `/pos/orders/:orderId/${action}`, ({ venue }, { param }) =>
    handle(venue, findOrder(venue, param('orderId')), Number(param('course'))),
  );

export const kitchenRoutes = {
  'kds.active': operatorRoute('GET', '/pos/orders/kds/active', ({ venue }, { query }) =>
    ticketsOf(venue, query.station),
  ),

  'kds.stations': operatorRoute('GET', '/pos/orders/kds/stations', ({ venue }) =>
    venue.kitchen.stations.filter(({ isActive }) => isActive).map(({ name }) => name),
  ),

  'kds.config': operatorRoute('GET', '/pos/orders/kds/config', ({ venue }) => ({ autoFire: venue.kitchen.autoFire })),

  'kds.setItemStatus': operatorRoute('POST', '/pos/orders/items/:itemId/status', ({ venue }, { param, body }) =>
    setItemStatus(venue, param('itemId'), body.oneOf('status', ['PREPARING', 'READY', 'SERVED', 'CANCELLED'])),
  ),

  'kds.bumpAll': orderRoute('ready', bumpAll),
  'kds.recall': orderRoute('recall', recall),
  'kds.fireCourse': orderRoute('fire-course/:course', fireCourse),
  'kds.holdCourse': orderRoute('hold-course/:course', holdCourse),
};
