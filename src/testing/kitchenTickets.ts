/*
 * Builds kitchen items and tickets for tests, timed from a fixed noon so that their times do not
 * depend on the clock.
 */
import type { KitchenItem, KitchenTicket } from '../core/api/kitchen';

export const NOON = Date.parse('2026-03-02T12:00:00Z');

export const minutesBeforeNoon = (minutes: number) => new Date(NOON - minutes * 60_000).toISOString();

/**
 * The id follows the name, so two items of the same name need ids of their own.
 */
export const item = (status: string, fields?: Partial<KitchenItem>): KitchenItem => ({
  id: fields?.name ?? 'Suppe',
  name: 'Suppe',
  quantity: 1,
  status: status as KitchenItem['status'],
  ...fields,
});

export const ticket = (id: string, items = [item('SENT_TO_KDS')], fields?: Partial<KitchenTicket>): KitchenTicket => ({
  id,
  orderNumber: id,
  createdAt: minutesBeforeNoon(0),
  recentlyCompleted: false,
  items,
  ...fields,
});
