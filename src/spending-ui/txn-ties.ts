import { useApp } from '@/core/app-state';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { useRead } from '@/core/read';
import type { Txn } from '@/spending/records';
import { fetchDebtPayment, fetchInvestLinks } from '@/spending/wealth-requests';

type Tied = Pick<Txn, 'asset_cashflow_id' | 'debt_payment_id'>;
type TieIds = { asset: string | null; debt: string | null };

async function fetchTies({
  asset_cashflow_id: cashflow,
  debt_payment_id: payment,
}: Tied): Promise<Outcome<TieIds>> {
  const [links, tie] = await Promise.all([
    fetchInvestLinks([cashflow]),
    payment ? fetchDebtPayment(payment) : succeeded(null),
  ]);
  if (links.error) return failed(links.error);
  if (tie.error) return failed(tie.error);
  return succeeded({ asset: links.data.get(cashflow ?? '') ?? null, debt: tie.data?.liability_id ?? null });
}

/** The asset and the debt of the wealth ledger that an entry moved too, as far as the person sees them. */
export function useTxnTies(txn: Tied) {
  const { assets, liabilities } = useApp();
  const { asset_cashflow_id: cashflow, debt_payment_id: payment } = txn;
  const tied = cashflow !== null || payment !== null;
  const { data, waiting } = useRead(tied ? `${cashflow} ${payment}` : null, () => fetchTies(txn));
  return {
    waiting,
    asset: assets.find(({ id }) => id === data?.asset),
    debt: liabilities.find(({ id }) => id === data?.debt),
  };
}

export type TxnTies = ReturnType<typeof useTxnTies>;
