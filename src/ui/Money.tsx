import { formatMoney } from '../core/money/cents';

/** An amount in euros that keeps its German order inside right-to-left text. Null is one that is not known yet. */
export function Money({ amount }: { amount: number | null }) {
  return <bdi className="money">{amount === null ? '…' : formatMoney(amount)}</bdi>;
}

/** A sentence around an amount: `<MoneyText amount={5} text={(amount) => t('…', { amount })} />`. */
export function MoneyText({ amount, text }: { amount: number; text: (formatted: string) => string }) {
  const formatted = formatMoney(amount);
  const [before, after] = text(formatted).split(formatted);
  return (
    <span>
      {before}
      <Money amount={amount} />
      {after}
    </span>
  );
}
