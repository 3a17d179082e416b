/*
 * Signs an operator in by PIN, at a restaurant or a hotel, and writes the result into the session
 * store. Both paths ask the server first, drop the answer if the attempt was aborted or the device
 * lost its venue meanwhile, and then hand one common shape to `admit`. A failed request is passed
 * on to the caller, which can single out a wrong PIN with `isWrongPin`.
 */
import { apiClient } from '../../core/api/client';
import { ApiError } from '../../core/api/errors';
import { autoConfigureSyncUrl } from '../../core/device/endpoints';
import { startAutoClockIn } from '../../core/offline/autoClock';
import type { SessionState } from '../../core/session/sessionState';
import { useSessionStore } from '../../core/session/sessionStore';
import { identifyOperator, posEvents } from '../../core/telemetry/analytics';
import type { PinArea } from './pinRules';

interface Operator extends Pick<SessionState, 'accessToken' | 'area' | 'organization' | 'modules'> {
  id: string;
  name: string;
  role: string;
  venueId: string;
}

/** The answer to an attempt that was abandoned meanwhile signs nobody in. */
export const signInWithPin = (area: PinArea, venueId: string, pin: string, attempt: AbortSignal): Promise<void> =>
  area === 'hotel' ? signInHotelStaff(venueId, pin, attempt) : signInRestaurantStaff(venueId, pin, attempt);

export const isWrongPin = (failure: unknown): boolean =>
  failure instanceof ApiError && (failure.code === 'AUTH_INVALID_PIN' || failure.code === 'INVALID_HOTEL_PIN');

// An answer that arrives after the device was signed out must not enrol it again.
const isStillEnrolled = () => useSessionStore.getState().venueId !== undefined;

async function signInRestaurantStaff(deviceVenueId: string, pin: string, attempt: AbortSignal): Promise<void> {
  const answer = await apiClient.auth.loginPin(deviceVenueId, pin);
  // Checked after the wait, because both can change during it. A dropped answer ends without an
  // error, so the caller sees a normal finish.
  if (attempt.aborted || !isStillEnrolled()) return;

  const { accessToken, staff, organization, role } = answer;
  // `||` lets an empty venue id fall back to that of the device too, not just a missing one.
  const venueId = staff.venueId || deviceVenueId;
  void autoConfigureSyncUrl(answer.syncEndpoint);
  startAutoClockIn(venueId, pin, staff.name);
  admit({
    id: staff.id,
    name: staff.name,
    role,
    venueId,
    accessToken,
    area: 'restaurant',
    organization,
    modules: answer.modules ?? [],
  });
}

async function signInHotelStaff(deviceVenueId: string, pin: string, attempt: AbortSignal): Promise<void> {
  const { accessToken, hotelStaff } = await apiClient.auth.loginHotelPin(deviceVenueId, pin);
  if (attempt.aborted || !isStillEnrolled()) return;

  const { id, name, role, venueId } = hotelStaff;
  // Organization and modules are left out here: only the restaurant path supplies them.
  admit({ id, name, role, venueId: venueId || deviceVenueId, accessToken, area: 'hotel' });
}

function admit({ id, name, ...fields }: Operator): void {
  useSessionStore.getState().setAuth({ ...fields, refreshToken: undefined, user: { id, email: '', name } });
  // Read back from the store, so this has to follow `setAuth`.
  const orgId = useSessionStore.getState().organization?.id ?? '';
  identifyOperator({ userId: id, role: fields.role, orgId, venueId: fields.venueId });
  posEvents.pinLogin({ venue_id: fields.venueId });
}
