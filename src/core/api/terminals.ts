/*
 * Registers a device as a terminal of a venue, under a name and one of two types.
 */
import { post } from './calls';

export interface TerminalRegistration {
  venueId: string;
  name: string;
  type: 'HANDHELD_ANDROID' | 'POS_WINDOWS';
  deviceId: string;
}

export const terminals = {
  create: (token: string, registration: TerminalRegistration) => post('/pos/terminals', registration, token),
};
