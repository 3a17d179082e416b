/*
 * Checks, for a card with one dish, which dish state is kept when Bump all or Recall finds no
 * server, depending on the state shown and the state already waiting.
 */
import { expect, it } from 'vitest';
import type { ItemStatus } from '../../../core/api/orders';
import { item } from '../../../testing/kitchenTickets';
import { waitingFormOf } from './waitingForm';

// A null under waiting means that nothing is queued for the dish; a null in the last two columns
// means that the action leaves nothing to keep.
it.each<[shown: ItemStatus, waiting: ItemStatus | null, bumped: ItemStatus | null, recalled: ItemStatus | null]>([
  ['SENT_TO_KDS', null, 'READY', null],
  ['PREPARING', null, 'READY', null],
  ['READY', null, null, 'PREPARING'],
  ['SERVED', null, null, 'PREPARING'],
  ['READY', 'PREPARING', 'READY', 'PREPARING'],
  // It has left the kitchen, although the card does not show it yet.
  ['READY', 'SERVED', 'SERVED', 'PREPARING'],
  ['PREPARING', 'SERVED', 'SERVED', null],
  ['PENDING', 'PREPARING', null, null],
  ['COMPED', 'PREPARING', null, null],
])('a dish shown as %s, with %s waiting, waits as %s after Bump all and as %s after Recall', (...row) => {
  const [shown, waiting, ...expected] = row;
  // A null makes an empty map.
  const waitingStates = new Map(waiting && [['Suppe', waiting]]);
  const forms = (['bump-all', 'recall'] as const).map((kind) =>
    waitingFormOf({ kind, orderId: '1' }, [item(shown)], waitingStates),
  );
  expect(forms).toEqual(expected.map((status) => (status ? [{ kind: 'item-status', itemId: 'Suppe', status }] : [])));
});
