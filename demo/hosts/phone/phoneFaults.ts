import type { Faults } from '../faults';

/** What can go wrong in the phone host, and what it then says. */
export const PHONE_FAULTS = {
  version: 'The version cannot be read',
  browser: 'The in-app browser does not open',
  openDatabase: 'The database does not open',
  writeDatabase: 'The database is full',
};

export type PhoneStep = keyof typeof PHONE_FAULTS;

export type PhoneFaults = Faults<PhoneStep>;
