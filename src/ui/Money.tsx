import { formatMoney } from '../core/money/cents';

/** An amount in euros that keeps its German order inside right-to-left text. */
export function Money({ amount }: { amount: number }) {
  return <bdi className="money">{formatMoney(amount)}</bdi>;
}
