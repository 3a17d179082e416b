/*
 * Records working time for staff who identify themselves by PIN in each request, without a token.
 * Most handlers get venue and person from stamping and pass them to the time rules, which do the
 * recording, correcting and summing up. Times that a terminal sends along are optional instants,
 * checked by Fields.
 */
import type { ToggleAnswer } from '../../../src/core/api/timeclock';
import { type Call, findVenue, route } from '../http/route';
import { identifyStaff, type Operator } from '../rules/access';
import { isOnShift, stamp } from '../rules/timeClock';
import { correctEntry } from '../rules/timeCorrections';
import { sessionOf, teamOverviewFor, throttlingGuesses } from '../rules/timeSheets';

/**
 * The venue comes first because the PIN is looked up within it.
 */
function stamping({ suite, body }: Call): Operator {
  const venue = findVenue(suite, body.text('venueId'));
  return { venue, staff: identifyStaff(venue, body.text('pin')) };
}

export const timeclockRoutes = {
  'timeclock.toggle': route('POST', '/hr/time/clock-toggle-pin', (call) => {
    const { venue, staff } = stamping(call);
    const opposite = isOnShift(venue, staff.id) ? 'out' : 'in';
    // A stated direction is taken as it is: 'in' from somebody already on shift stays 'in', while
    // a request without one would become 'out'. An explicit null counts as sent and is refused.
    const direction = call.body.has('direction') ? call.body.oneOf('direction', ['in', 'out']) : opposite;
    const { at, noop } = stamp(venue, staff.id, direction, call.body.optional('instant', 'at'));
    return { staffName: staff.name, at, noop } satisfies ToggleAnswer;
  }),

  // Only here is guessing throttled: a queue of stamps must not be held up by somebody else's typing.
  'timeclock.session': route('POST', '/hr/time/terminal/session', (call) => {
    // The throttle needs the venue before any PIN is checked. The PIN check is passed as a
    // function so that throttlingGuesses decides when it runs.
    const venue = findVenue(call.suite, call.body.text('venueId'));
    return sessionOf(throttlingGuesses(venue, () => stamping(call)));
  }),

  'timeclock.team': route('POST', '/hr/time/terminal/team', (call) => teamOverviewFor(stamping(call))),

  'timeclock.correction': route('POST', '/hr/time/terminal/correction', (call) => {
    const { body } = call;
    // clockOut has three states: left out gives undefined, null stays null, and an instant is
    // passed as text. The has() check is needed because optional() alone gives undefined for both
    // of the first two.
    const patch = {
      reason: body.text('reason'),
      clockIn: body.optional('instant', 'clockIn'),
      clockOut: body.has('clockOut') ? (body.optional('instant', 'clockOut') ?? null) : undefined,
      breakMinutes: body.optional('number', 'breakMinutes'),
    };
    // The PIN in the body says who asks for the correction; managerPin is a separate, optional
    // one.
    correctEntry(stamping(call), body.text('entryId'), patch, body.optional('text', 'managerPin'));
  }),

  'timeclock.stamp': route('POST', '/hr/time/terminal/stamp', (call) => {
    const { venue, staff } = stamping(call);
    const action = call.body.oneOf('action', ['in', 'break-start', 'break-end', 'out']);
    return stamp(venue, staff.id, action, call.body.optional('instant', 'at'));
  }),
};
