/*
 * Settles who may act at a venue: it turns a PIN into a staff member and decides whether that
 * person may cash an order or needs a manager's PIN. The require functions return nothing when all
 * is well and throw a Refusal otherwise, so callers run them before they change anything. Wrong
 * PINs are counted on the venue, for staff and manager PINs together.
 */
import type { Order, Staff, Venue } from '../state';
import { Refusal } from './refusal';
import { matchesHash } from './secrets';
import { tableOf } from './tables';
import { isOnShift } from './timeClock';

const FREE_WRONG_PINS = 5;
const WRONG_PIN_PAUSE_MS = 1000;

export interface Operator {
  venue: Venue;
  staff: Staff;
}

export const isManager = ({ role }: Staff) => role === 'OWNER' || role === 'MANAGER';

/** Whose PIN it is. Guessing is slowed down. */
export function identify(venue: Venue, candidates: Staff[], pin: string, refusal: Refusal): Staff {
  const staff = candidates.find(({ pinHash }) => matchesHash(pin, pinHash));
  venue.wrongPins = staff ? 0 : venue.wrongPins + 1;
  if (staff) return staff;
  // The first five misses in a row are refused without a pause; from the sixth on, the refusal
  // carries one of 1000 ms. Nothing waits here, the pause is left to whoever handles the refusal.
  if (venue.wrongPins > FREE_WRONG_PINS) refusal.pauseMs = WRONG_PIN_PAUSE_MS;
  throw refusal;
}

export const identifyStaff = (venue: Venue, pin: string): Staff =>
  identify(venue, venue.staff, pin, new Refusal(401, 'AUTH_INVALID_PIN', 'Falsche PIN.'));

export function requireManagerPin(venue: Venue, managerPin: string | undefined): void {
  if (!managerPin) throw new Refusal(403, 'MANAGER_APPROVAL_REQUIRED', 'Dafür ist eine Manager-Freigabe nötig.');
  const refusal = new Refusal(403, 'MANAGER_PIN_INVALID', 'Die Manager-PIN ist falsch.');
  // Only managers are candidates, so a waiter's own correct PIN counts as a wrong one here.
  identify(venue, venue.staff.filter(isManager), managerPin, refusal);
}

export function requireApproval({ venue, staff }: Operator, managerPin: string | undefined): void {
  if (!isManager(staff)) requireManagerPin(venue, managerPin);
}

/**
 * The first check keeps people without a team apart, who would otherwise match each other as
 * undefined.
 */
export const teamOf = ({ venue, staff }: Operator): string[] =>
  venue.staff.filter(({ team }) => team && team === staff.team).map(({ id }) => id);

/**
 * Whoever opened the order counts only when no serving person is set. WAITER_ONLY also admits
 * those assigned to the table, themselves or through their team; in the remaining case others may
 * cash once the opener is no longer on shift.
 */
function mayCash(operator: Operator, order: Order): boolean {
  const { venue, staff } = operator;
  const table = tableOf(venue, order);
  if (!table || venue.cashingMode === 'OPEN' || isManager(staff)) return true;
  const ours = [staff.id, ...teamOf(operator)];
  if (ours.includes(order.servingStaffId ?? order.openedByStaffId)) return true;
  if (venue.cashingMode === 'WAITER_ONLY') return (table.assignedStaffIds ?? []).some((id) => ours.includes(id));
  return !isOnShift(venue, order.openedByStaffId);
}

export function requireCashingRight(operator: Operator, order: Order, managerPin: string | undefined): void {
  if (!mayCash(operator, order)) requireManagerPin(operator.venue, managerPin);
}
