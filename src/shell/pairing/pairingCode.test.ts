import { expect, it } from 'vitest';
import { parsePairingPayload } from './pairingCode';

const everything = { apiUrl: 'http://hub:4900', syncUrl: 'ws://hub/sync', pairingToken: 'a b', venueId: 'v1' };

it.each([
  ['JSON', ` ${JSON.stringify({ ...everything, other: 1 })}\n`, everything],
  ['JSON with unusable values', '{"apiUrl":" hub ","syncUrl":"  ","pairingToken":7,"venueId":true}', { apiUrl: 'hub' }],
  ['a link', 'vm-pair://pair?api=http%3A%2F%2Fhub%3A4900&sync=ws://hub/sync&token=a+b&venue=v1', everything],
  ['a link with long keys', `https://any.example/x?${new URLSearchParams(everything)}`, everything],
  ['a scheme in capitals', 'VM-PAIR://pair?api=hub', { apiUrl: 'hub' }],
  ['the short key before the long one', 'vm-pair://pair?apiUrl=long&api=short&api=again', { apiUrl: 'short' }],
  ['the long key when the short one is blank', 'vm-pair://pair?api=+&apiUrl=long', { apiUrl: 'long' }],
])('reads %s', (_, code, payload) => {
  expect(parsePairingPayload(code)).toEqual(payload);
});

it.each([
  undefined,
  '  ',
  '{"api":"hub"}',
  '{"apiUrl":4900}',
  '{ vm-pair://pair?api=hub',
  'pair?api=hub',
  'vm-pair://pair?sync=hub',
])('%s is no pairing code', (code) => {
  expect(parsePairingPayload(code)).toBeUndefined();
});
