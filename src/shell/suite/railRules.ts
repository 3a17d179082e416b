import type { Translator } from '../../core/i18n/translator';
import type { SuiteModuleId } from '../../core/navigation/moduleStore';

const MODULE_ORDER: readonly SuiteModuleId[] = ['kasse', 'tische', 'kds', 'timeclock'];

const NAMED_ROLES = ['OWNER', 'MANAGER', 'WAITER', 'CASHIER', 'STAFF', 'SERVER'] as const;

/** A module that the rail does not know comes last. */
export function moduleOrderIndex(id: SuiteModuleId): number {
  const index = MODULE_ORDER.indexOf(id);
  return index < 0 ? MODULE_ORDER.length : index;
}

export function initialsOf(name?: string): string {
  const [first = '', ...others] = (name ?? '').trim().split(/\s+/);
  // Spread, not indexed: half of an emoji is no character.
  const initials = [first, ...others.slice(-1)].map((word) => [...word][0]).join('');
  return initials.toUpperCase() || '–';
}

export function roleLabel(role: string, t: Translator): string {
  const named = NAMED_ROLES.find((code) => code === role);
  try {
    return named ? t(`roles.${named}`) : role;
  } catch {
    return role;
  }
}
