import { describe, expect, it } from 'vitest';
import type { CashingMode } from '../../core/api/tables';
import { type CashingReason, type CashingRuleInput, evaluateCashingRule, tableCashingDecision } from './cashingRule';

const atColleaguesTable = { callerStaffId: 'me', callerStaffRole: 'WAITER', openerStaffId: 'opener' };
const NEWER_MODE = 'SECTION_ONLY' as CashingMode;

describe('evaluateCashingRule', () => {
  it.each<[CashingMode, Partial<CashingRuleInput>, CashingReason]>([
    ['OPEN', { callerStaffId: null, callerStaffRole: null }, 'OPEN_MODE'],
    ['OPEN', { callerStaffRole: 'MANAGER' }, 'OPEN_MODE'],
    [NEWER_MODE, {}, 'OPEN_MODE'],
    [NEWER_MODE, { callerStaffRole: 'MANAGER' }, 'ROLE_OVERRIDE'],

    ['WAITER_ONLY', {}, 'NOT_ASSIGNED'],
    ['WAITER_ONLY', { callerStaffRole: 'ADMIN' }, 'NOT_ASSIGNED'],
    ['WAITER_ONLY', { callerStaffRole: 'OWNER', hasVerifiedManagerOverride: true }, 'ROLE_OVERRIDE'],
    ['WAITER_ONLY', { hasVerifiedManagerOverride: true, assignedStaffIds: ['me'] }, 'MANAGER_OVERRIDE'],
    ['WAITER_ONLY', { assignedStaffIds: ['other', 'me'], teamMemberStaffIds: ['other'] }, 'ASSIGNED'],
    ['WAITER_ONLY', { openerStaffId: 'me' }, 'ASSIGNED'],
    ['WAITER_ONLY', { openerStaffId: 'me', servingStaffId: 'other' }, 'NOT_ASSIGNED'],
    ['WAITER_ONLY', { assignedStaffIds: ['other'], teamMemberStaffIds: ['other'] }, 'TEAM_OVERRIDE'],
    ['WAITER_ONLY', { teamMemberStaffIds: ['opener'] }, 'TEAM_OVERRIDE'],
    ['WAITER_ONLY', { openerOnShift: false }, 'NOT_ASSIGNED'],
    ['WAITER_ONLY', { callerStaffId: '', assignedStaffIds: [''] }, 'NOT_ASSIGNED'],

    ['OPENER_ONLY', { servingStaffId: 'me' }, 'OPENER'],
    ['OPENER_ONLY', { assignedStaffIds: ['me', 'other'], teamMemberStaffIds: ['other'] }, 'NOT_OPENER'],
    ['OPENER_ONLY', { teamMemberStaffIds: ['opener'], openerOnShift: false }, 'TEAM_OVERRIDE'],
    ['OPENER_ONLY', { openerOnShift: false }, 'SHIFT_CHANGE'],
    ['OPENER_ONLY', { openerOnShift: true }, 'NOT_OPENER'],
    ['OPENER_ONLY', { openerOnShift: null }, 'NOT_OPENER'],
    ['OPENER_ONLY', { callerStaffId: null, openerStaffId: null }, 'NOT_OPENER'],

    ['OPENER_ONLY', { callerPermissions: ['*'] }, 'ROLE_OVERRIDE'],
    ['OPENER_ONLY', { callerPermissions: ['pos:*'] }, 'ROLE_OVERRIDE'],
    ['OPENER_ONLY', { callerPermissions: ['pos:cashing:*'] }, 'ROLE_OVERRIDE'],
    ['OPENER_ONLY', { callerPermissions: ['pos:cashing:override'] }, 'ROLE_OVERRIDE'],
    ['OPENER_ONLY', { callerPermissions: ['pos:cashing', 'cashing:*', 'pos:cashing:override:*'] }, 'NOT_OPENER'],
  ])('%s with %j is %s', (mode, input, reason) => {
    const isDenied = reason === 'NOT_ASSIGNED' || reason === 'NOT_OPENER';
    expect(evaluateCashingRule({ mode, ...atColleaguesTable, ...input })).toEqual({
      allowed: !isDenied,
      reason,
      requiresOverride: isDenied,
    });
  });
});

describe('tableCashingDecision', () => {
  it.each([
    [null, 'OPEN_MODE'],
    [{ assignedStaffIds: [], openedByStaffId: 'me' }, 'OPENER'],
    [{ assignedStaffIds: [], servingStaffId: 'mate' }, 'TEAM_OVERRIDE'],
    [{ assignedStaffIds: [], servingStaffId: 'other', cashierOnShift: false }, 'SHIFT_CHANGE'],
    [{ assignedStaffIds: [], servingStaffId: 'other', openedByStaffId: 'me' }, 'NOT_OPENER'],
  ])('at %j is %s', (table, reason) => {
    expect(tableCashingDecision(table, 'OPENER_ONLY', ['mate'], { callerStaffId: 'me' }).reason).toBe(reason);
  });
});
