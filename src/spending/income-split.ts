import { addDays, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';

import { fundContributions, netTransfersOut } from './fund-transfers';
import { type InvestAsked, lastingInvestments, RENEWAL_DAYS } from './lasting-investments';
import type { Txn } from './records';
import { lentAndRepaid, type LoanIds, reportRows, type SystemIds, totalsFor, transferredIn } from './totals';

type Ids = ReadonlySet<string>;

export type SplitAsked = SystemIds & InvestAsked & { fundWallets: Ids; loans: LoanIds };

/** What came in during a period, and what became of it. */
export function incomeSplit(held: readonly Txn[], asked: SplitAsked) {
  const { wallets, fundWallets, range, loans, invest, otherIn, otherOut } = asked;
  // Each figure goes through the rows again, and Insights asks for one month after the other.
  const reach = { start: addDays(range.start, -RENEWAL_DAYS), end: range.end };
  const rows = held.filter((row) => isWithin(reach, row.occurred_on));
  // A savings book that is renewed passes through a wallet, and is not put aside a second time; shares that were sold are not
  // put aside any more.
  const investments = lastingInvestments(rows, asked);
  const totals = totalsFor(reportRows(investments.counted, otherIn, otherOut), wallets, range, invest);
  // What a wallet puts into a fund out of view is told as that, and is not set off against what it received.
  const fundsAway = new Set([...fundWallets].filter((id) => !wallets.has(id)));
  const putAway = fundContributions(rows, wallets, fundsAway, range);
  // Transfers and repayments are no part of the entries as reports count them.
  const aside = {
    fund: fundContributions(rows, wallets, fundWallets, range),
    otherOut: lentAndRepaid(rows, wallets, range, loans),
    moved: netTransfersOut(rows, wallets, fundWallets, range),
  };
  return {
    income: totals.earned,
    spend: totals.living,
    invest: totals.invested,
    investments,
    ...aside,
    /**
     * No income, though it may have paid for what went out: a car that was sold, or savings. What went back into loans or
     * investments is no part of it.
     */
    otherIn: exact(totalsFor(rows, wallets, range).net - totals.net + aside.otherOut),
    /** The same of transfers from wallets out of view, as a partner's for the household; 0 when more went there. */
    received: Math.max(0, exact(transferredIn(rows, wallets, range) + putAway)),
    /** Negative when more went out. */
    left: exact(totals.net - aside.fund - aside.otherOut - aside.moved),
  };
}
