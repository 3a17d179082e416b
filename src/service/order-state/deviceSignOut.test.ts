/*
 * Checks that an operator's logout leaves the kept order ids in local storage and that a device
 * logout removes them.
 */
import { expect, it } from 'vitest';
import { useSessionStore } from '../../core/session/sessionStore';
import { useCounterOrderId } from './counterOrder';
import { setFireRetry, watchOrder } from './kitchenDebts';

const storedKeys = () => Object.keys(localStorage).filter((key) => key.startsWith('pos.checkout.'));

it('keeps the orders owed to the kitchen and the counter order until the device is signed out', () => {
  useSessionStore.setState({ venueId: 'venue', accessToken: 'token' });
  setFireRetry('unsent', true, { isPaid: true });
  watchOrder('watched');
  useCounterOrderId.setState('counter');

  useSessionStore.getState().logoutOperator();
  // Two keys for three orders: the unsent and the watched one share a record, the counter order
  // has its own.
  expect(storedKeys()).toHaveLength(2);
  useSessionStore.getState().logoutDevice();
  expect(storedKeys()).toEqual([]);
});
