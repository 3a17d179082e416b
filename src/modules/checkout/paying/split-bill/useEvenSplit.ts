import { useState } from 'react';
import { type EvenSplitPlan, evenShareDue, makePlan, planFor } from './evenSplit';
import type { SplitMethod } from './splitStatus';
import type { SplitBill } from './useSplitBill';

export type EvenSplit = NonNullable<ReturnType<typeof useEvenSplit>>;

const withEntry = <T>(list: readonly T[], index: number, entry: T) => list.map((old, i) => (i === index ? entry : old));

/** Lives as long as the screen, so that a plan survives a visit to another tab. Nothing before the first plan. */
export function useEvenSplit(bill: SplitBill, isShown: boolean) {
  const [plan, setPlan] = useState<EvenSplitPlan>();

  // A share in doubt may have lowered the remaining amount: its plan must wait for the repetition.
  if (isShown && bill.status && !bill.isLocked) {
    const fitting = planFor(plan, bill.open);
    if (fitting !== plan) setPlan(fitting);
  }
  if (!plan) return undefined;

  const dueOf = (index: number) =>
    bill.unsettled?.shareIndex === index ? bill.unsettled.amount : evenShareDue(plan.plan, plan.paid, index, bill.open);

  return {
    plan,
    dueOf,
    replan: (n: number) => setPlan(makePlan(plan, n, bill.open)),
    chooseMethod: (index: number, method: SplitMethod) =>
      setPlan({ ...plan, methods: withEntry(plan.methods, index, method) }),
    charge(index: number): void {
      const markPaid = () => setPlan({ ...plan, paid: withEntry(plan.paid, index, true) });
      const amount = dueOf(index);
      if (amount <= 0) {
        markPaid();
        return;
      }
      const of = { key: `even-${bill.orderId}-${plan.seq}-${index}` };
      bill.charge({ amount, method: plan.methods[index] ?? 'CASH', of, shareIndex: index, onRecorded: markPaid });
    },
  };
}
