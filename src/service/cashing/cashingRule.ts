// Who may take payment for a table. The terminal only informs; the server enforces the same rule.

import type { CashingMode } from '../../core/api/tables';

/**
 * This is matched through hasPermission, so a caller holding "*", "pos:*" or "pos:cashing:*"
 * passes as well.
 */
const OVERRIDE_PERMISSION = 'pos:cashing:override';
const OVERRIDE_ROLES: readonly string[] = ['OWNER', 'MANAGER'];

export type CashingReason =
  | 'OPEN_MODE'
  | 'ROLE_OVERRIDE'
  | 'MANAGER_OVERRIDE'
  | 'ASSIGNED'
  | 'TEAM_OVERRIDE'
  | 'NOT_ASSIGNED'
  | 'OPENER'
  | 'SHIFT_CHANGE'
  | 'NOT_OPENER';

/**
 * The decisions of this rule come from allow or deny, so requiresOverride is the exact opposite of
 * allowed, and reason names the branch that decided.
 */
export interface CashingDecision {
  allowed: boolean;
  reason: CashingReason;
  requiresOverride: boolean;
}

interface CashingCaller {
  callerStaffId?: string | null;
  callerStaffRole?: string | null;
  callerPermissions?: readonly string[] | null;
}

/** One table with an open order. */
export interface TableCashingContext {
  mode: CashingMode;
  assignedStaffIds: readonly string[];
  servingStaffId?: string | null;
  openerStaffId?: string | null;
  /** Whether the opener is still on shift; none when the server does not say. */
  cashierOnShift?: boolean | null;
  teamMemberStaffIds: readonly string[];
}

export interface CashingRuleInput extends CashingCaller {
  mode: CashingMode;
  openerStaffId?: string | null;
  servingStaffId?: string | null;
  assignedStaffIds?: readonly string[] | null;
  openerOnShift?: boolean | null;
  hasVerifiedManagerOverride?: boolean | null;
  teamMemberStaffIds?: readonly string[] | null;
}

/** What the rule reads of an entry of the open-tables feed. */
interface CashedTable extends Pick<TableCashingContext, 'assignedStaffIds' | 'servingStaffId' | 'cashierOnShift'> {
  openedByStaffId?: string | null;
}

const allow = (reason: CashingReason): CashingDecision => ({ allowed: true, reason, requiresOverride: false });

const deny = (reason: CashingReason): CashingDecision => ({ allowed: false, reason, requiresOverride: true });

/** "*" grants everything, "pos:*" everything below "pos". */
export function hasPermission(permissions: readonly string[], permission: string): boolean {
  const parts = permission.split(':');
  // The index serves as the length of the prefix: "pos:cashing:override" yields "*", "pos:*" and
  // "pos:cashing:*". Together with the full name these are the four forms looked up.
  const wildcards = parts.map((_, length) => [...parts.slice(0, length), '*'].join(':'));
  return [permission, ...wildcards].some((form) => permissions.includes(form));
}

/**
 * The first matching check decides, so the order fixes the reason: a manager who is also assigned
 * gets ROLE_OVERRIDE, not ASSIGNED.
 */
export function evaluateCashingRule(input: CashingRuleInput): CashingDecision {
  const { mode, callerStaffId, callerStaffRole, callerPermissions } = input;
  if (mode === 'OPEN') return allow('OPEN_MODE');
  if (OVERRIDE_ROLES.includes(callerStaffRole ?? '') || hasPermission(callerPermissions ?? [], OVERRIDE_PERMISSION)) {
    return allow('ROLE_OVERRIDE');
  }
  if (input.hasVerifiedManagerOverride) return allow('MANAGER_OVERRIDE');

  // Whoever serves the table now takes the opener's place; the opener counts only while
  // servingStaffId is null or undefined.
  const serving = input.servingStaffId ?? input.openerStaffId;
  // The Boolean test matters when nobody is known: a missing staff id and a missing caller id are
  // both undefined and would otherwise count as equal.
  const isCaller = (staffId?: string | null) => Boolean(staffId) && staffId === callerStaffId;
  const isInTeam = (staffId?: string | null) => Boolean(staffId && input.teamMemberStaffIds?.includes(staffId));

  if (mode === 'WAITER_ONLY') {
    // The serving person counts even when not assigned: with "a" assigned and "b" serving, both
    // get ASSIGNED, and a caller whose team holds either one gets TEAM_OVERRIDE.
    const waiters = [...(input.assignedStaffIds ?? []), serving];
    if (waiters.some(isCaller)) return allow('ASSIGNED');
    return waiters.some(isInTeam) ? allow('TEAM_OVERRIDE') : deny('NOT_ASSIGNED');
  }
  if (mode === 'OPENER_ONLY') {
    if (isCaller(serving)) return allow('OPENER');
    if (isInTeam(serving)) return allow('TEAM_OVERRIDE');
    // Just an explicit false opens the table to others. Null or undefined means the shift is
    // unknown and keeps the refusal.
    return input.openerOnShift === false ? allow('SHIFT_CHANGE') : deny('NOT_OPENER');
  }
  // A newer server may know more modes.
  return allow('OPEN_MODE');
}

export const evaluateTableCashing = (
  { cashierOnShift, ...context }: TableCashingContext,
  caller: CashingCaller,
): CashingDecision => evaluateCashingRule({ ...context, ...caller, openerOnShift: cashierOnShift });

/** The decision for the checkout's table; without one (the counter, a free table) anyone may cash. */
export function tableCashingDecision(
  table: CashedTable | null | undefined,
  mode: CashingMode,
  teamMemberStaffIds: readonly string[],
  caller: CashingCaller,
): CashingDecision {
  if (!table) return allow('OPEN_MODE');
  // The feed says openedByStaffId where the rule says openerStaffId, so the rename here is what
  // connects the two.
  const { assignedStaffIds, servingStaffId, openedByStaffId: openerStaffId, cashierOnShift } = table;
  return evaluateTableCashing(
    { mode, assignedStaffIds, servingStaffId, openerStaffId, cashierOnShift, teamMemberStaffIds },
    caller,
  );
}
