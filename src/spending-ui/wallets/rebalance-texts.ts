import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { exact } from '@/core/exact';
import { useText } from '@/i18n/text';
import type { Reconciliation, Slip } from '@/spending/rebalance';
import type { Wallet } from '@/spending/records';
import type { Rebalance } from '@/spending/wallet-requests';

/** What is said of a reconciliation: in the sheet, in the question before it, and once it is done. */
export function useRebalanceTexts(wallet: Wallet) {
  const t = useText();
  const { money, signedMoney } = useApp();
  const formatDate = useDateFormat();

  const slipGoes = ({ change, date }: Slip) =>
    t('flow.rebalance.slip', { amount: signedMoney(change), date: formatDate(date) });

  /** `since`: how many entries follow the day. */
  function willBe({ preview: { mode, diff }, byOpening }: Reconciliation, since: number): string {
    if (mode === 'none') return t('flow.rebalance.previewNone');
    if (byOpening) return t('flow.rebalance.previewOpeningOnly');
    if (mode === 'opening')
      return t(since > 0 ? 'flow.rebalance.previewOpeningBefore' : 'flow.rebalance.previewOpening', {
        amount: money(wallet.opening_balance + diff),
      });
    return t(diff > 0 ? 'flow.rebalance.previewIn' : 'flow.rebalance.previewOut', {
      amount: money(Math.abs(diff)),
    });
  }

  function toAgree({ preview: { mode, diff }, slip, byOpening }: Reconciliation, actual: number): string {
    if (mode === 'none') return '';
    if (mode === 'opening') {
      const opening = exact(wallet.opening_balance + diff);
      const change = byOpening
        ? t('flow.rebalance.previewOpeningOnly')
        : t('flow.rebalance.confirmOpening', { amount: money(opening) });
      if (opening === actual) return change;
      // With entries in between it is another figure than the one just typed.
      const typed = wallet.kind === 'credit_card' ? -actual : actual;
      return `${change} ${t('flow.rebalance.confirmMatches', { amount: money(typed) })}`;
    }
    const record = t(diff > 0 ? 'flow.rebalance.confirmIn' : 'flow.rebalance.confirmOut', {
      amount: money(Math.abs(diff)),
    });
    // With a former one that goes, "the adjustment" could be either.
    return slip ? record : `${record} ${t('flow.rebalance.confirmNote')}`;
  }

  return {
    previewed: (plan: Reconciliation, since: number): string[] => {
      const { slip, preview } = plan;
      if (!slip) return [willBe(plan, since)];
      return preview.mode === 'none' ? [slipGoes(slip)] : [slipGoes(slip), willBe(plan, since)];
    },
    asked: (plan: Reconciliation, actual: number): string =>
      [plan.slip && slipGoes(plan.slip), toAgree(plan, actual)].filter(Boolean).join(' '),
    done: ({ mode, diff }: Rebalance, { slip }: Reconciliation): string => {
      if (mode === 'txn') return t('flow.rebalance.doneTxn', { amount: money(Math.abs(diff)) });
      if (mode === 'opening') return t('flow.rebalance.doneOpening');
      return t(slip ? 'common.saved' : 'flow.rebalance.previewNone');
    },
  };
}
