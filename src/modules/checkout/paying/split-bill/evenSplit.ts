import { clampCents, fromCents, toCents } from '../../../../core/money/cents';
import type { SplitMethod } from './splitStatus';

export const MIN_PEOPLE = 1;
export const MAX_PEOPLE = 20;
const FIRST_PEOPLE = 2;

export interface EvenSplitPlan {
  /** Counts the plans of one opening of the screen, from 1. */
  seq: number;
  /** The remaining amount that was divided. */
  base: number;
  n: number;
  /** The shares, in euros. */
  plan: number[];
  paid: boolean[];
  methods: SplitMethod[];
}

/** Equal shares in euros; the last takes the odd cents. */
export function planEvenSplit(amount: number, n: number): number[] {
  const count = Math.max(1, Math.floor(n));
  const amountCents = clampCents(toCents(amount));
  const shareCents = Math.floor(amountCents / count);
  return Array.from({ length: count }, (_, index) =>
    fromCents(index < count - 1 ? shareCents : amountCents - shareCents * index),
  );
}

export function makePlan(previous: EvenSplitPlan | undefined, n: number, base: number): EvenSplitPlan {
  const plan = planEvenSplit(base, n);
  return {
    seq: (previous?.seq ?? 0) + 1,
    base,
    n: plan.length,
    plan,
    paid: plan.map(() => false),
    methods: plan.map(() => 'CASH'),
  };
}

export const hasPaidShare = ({ paid }: EvenSplitPlan): boolean => paid.includes(true);

/** A plan follows the remaining amount until its first share is paid. */
export function planFor(current: EvenSplitPlan | undefined, remaining: number): EvenSplitPlan {
  if (current && (hasPaidShare(current) || toCents(current.base) === toCents(remaining))) return current;
  return makePlan(current, current?.n ?? FIRST_PEOPLE, remaining);
}

/** Never more than remains; the last unpaid share takes whatever does. Euros. */
export function evenShareDue(
  plan: readonly number[],
  paid: readonly boolean[],
  index: number,
  remaining: number,
): number {
  const remainingCents = clampCents(toCents(remaining));
  const isLast = paid.every((isPaid, other) => isPaid || other === index);
  return fromCents(isLast ? remainingCents : Math.min(clampCents(toCents(plan[index] ?? 0)), remainingCents));
}
