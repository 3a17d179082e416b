/*
 * Describes what a cook can do to a dish, an order or a course, and sends it to the server. The
 * kind field picks the branch in each function: one derives the key by which a later action
 * replaces an earlier one, one checks a value of unknown origin, and one makes the matching API
 * call. A new kind needs a case in all three.
 */
import { apiClient } from '../../../core/api/client';
import type { ItemStatus } from '../../../core/api/orders';
import { isRecord } from '../../../core/values';

export type KitchenAction =
  | { kind: 'item-status'; itemId: string; status: ItemStatus }
  | { kind: 'bump-all' | 'recall'; orderId: string }
  | { kind: 'fire-course' | 'hold-course'; orderId: string; courseNumber: number };

export type KitchenActionKind = KitchenAction['kind'];

/** Actions with the same key aim at the same thing: only the latest of them counts. */
export function kitchenActionKey(action: KitchenAction): string {
  // Item 1 gives "item:1", order 1 "order:1" and its second course "course:1:2", so equal ids of
  // different things do not collide. Opposite actions share a key, which lets a recall replace a
  // waiting bump.
  switch (action.kind) {
    case 'item-status':
      return `item:${action.itemId}`;
    case 'bump-all':
    case 'recall':
      return `order:${action.orderId}`;
    case 'fire-course':
    case 'hold-course':
      return `course:${action.orderId}:${action.courseNumber}`;
  }
}

/**
 * The cast only lets the cases be checked against the known kinds; at run time any other value
 * ends in the default and is refused.
 */
export function isKitchenAction(value: unknown): value is KitchenAction {
  if (!isRecord(value)) return false;
  switch (value.kind as KitchenActionKind) {
    case 'item-status':
      return typeof value.itemId === 'string' && typeof value.status === 'string';
    case 'bump-all':
    case 'recall':
      return typeof value.orderId === 'string';
    case 'fire-course':
    case 'hold-course':
      return typeof value.orderId === 'string' && typeof value.courseNumber === 'number';
    default:
      return false;
  }
}

export function sendKitchenAction(token: string, action: KitchenAction): Promise<unknown> {
  switch (action.kind) {
    case 'item-status':
      return apiClient.kds.setItemStatus(token, action.itemId, action.status);
    case 'bump-all':
      return apiClient.kds.bumpAll(token, action.orderId);
    case 'recall':
      return apiClient.kds.recall(token, action.orderId);
    case 'fire-course':
      return apiClient.kds.fireCourse(token, action.orderId, action.courseNumber);
    case 'hold-course':
      return apiClient.kds.holdCourse(token, action.orderId, action.courseNumber);
  }
}
