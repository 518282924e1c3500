import { exact } from '@/core/exact';
import { sumOf } from '@/core/money-sums';
import { roundTo } from '@/core/number-format';
import { monthlyLoanRate } from '@/goals/retirement';

/** One debt, in the household's base currency. */
export type PayoffDebt = {
  id: string;
  name: string;
  balance: number;
  /** Percent a year as recorded. */
  annualRate: number;
  /** The amount on which a flat-rate loan charges interest, however much is repaid already. */
  flatBase?: number | null;
};

/** The dearest debt first, or the smallest. */
export type PayoffStrategy = 'avalanche' | 'snowball';

type PayoffLine = {
  id: string;
  name: string;
  /** From 1. */
  clearedMonth: number;
  interestPaid: number;
};

export type PayoffPlan =
  | {
      ok: true;
      strategy: PayoffStrategy;
      months: number;
      totalInterest: number;
      /** In the order in which the debts are cleared. */
      lines: PayoffLine[];
    }
  | { ok: false; reason: 'noDebt' | 'tooLong' }
  | { ok: false; reason: 'budgetTooLow'; monthlyInterest: number };

export type PayoffComparison = {
  avalanche: PayoffPlan;
  snowball: PayoffPlan;
  /** By the avalanche. */
  interestSaved: number;
  monthsSaved: number;
};

type Debts = readonly PayoffDebt[];

export const SUGGEST_TARGET_MONTHS = 120;
const PAYOFF_MAX_MONTHS = 600;
/** A debt of no more than this is cleared. */
const CLEARED = 0.005;
const SUGGEST_HALVINGS = 40;

const isOwed = ({ balance }: PayoffDebt) => balance > CLEARED;

/** The rate on what is still owed; a flat-rate loan charges more than it quotes. */
export function effectiveAnnualRate({ annualRate, flatBase, balance }: PayoffDebt): number {
  if (!flatBase || flatBase <= 0 || balance <= 0) return annualRate;
  return (Math.max(annualRate, 0) * flatBase) / balance;
}

function monthlyInterestAmount({ annualRate, flatBase }: PayoffDebt, balance: number): number {
  if (balance <= 0) return 0;
  return (flatBase && flatBase > 0 ? flatBase : balance) * monthlyLoanRate(Math.max(annualRate, 0));
}

function monthlyInterestOf(debts: Debts): number {
  return debts.reduce((sum, debt) => sum + monthlyInterestAmount(debt, debt.balance), 0);
}

export function payoffOrder(debts: Debts, strategy: PayoffStrategy): PayoffDebt[] {
  const dearest = (a: PayoffDebt, b: PayoffDebt) => effectiveAnnualRate(b) - effectiveAnnualRate(a);
  const smallest = (a: PayoffDebt, b: PayoffDebt) => a.balance - b.balance;
  const [first, then] = strategy === 'avalanche' ? [dearest, smallest] : [smallest, dearest];
  return [...debts].sort((a, b) => first(a, b) || then(a, b));
}

/**
 * Pays the interest of every debt each month and puts the rest of the budget on the first one still owed. What each debt costs is
 * rounded to the currency's decimals, so that the total is the sum of what is shown.
 */
export function simulatePayoff(
  debts: Debts,
  budget: number,
  strategy: PayoffStrategy,
  decimals: number,
): PayoffPlan {
  const owed = debts.filter(isOwed);
  if (owed.length === 0) return { ok: false, reason: 'noDebt' };
  const monthlyInterest = monthlyInterestOf(owed);
  if (exact(budget - monthlyInterest) <= 0) return { ok: false, reason: 'budgetTooLow', monthlyInterest };

  const accounts = payoffOrder(owed, strategy).map((debt) => ({ debt, left: debt.balance, interest: 0 }));
  const lines: PayoffLine[] = [];
  for (let month = 1; month <= PAYOFF_MAX_MONTHS; month++) {
    let money = budget;
    for (const account of accounts) {
      const interest = monthlyInterestAmount(account.debt, account.left);
      account.interest += interest;
      money -= interest;
    }
    for (const account of accounts) {
      if (money <= 0) break;
      if (account.left <= 0) continue;
      const paid = Math.min(account.left, money);
      money -= paid;
      account.left -= paid;
      if (account.left > CLEARED) continue;
      account.left = 0;
      const { id, name } = account.debt;
      lines.push({ id, name, clearedMonth: month, interestPaid: roundTo(account.interest, decimals) });
    }
    if (lines.length === accounts.length) {
      const totalInterest = sumOf(lines, ({ interestPaid }) => interestPaid);
      return { ok: true, strategy, months: month, totalInterest, lines };
    }
  }
  return { ok: false, reason: 'tooLong' };
}

export function comparePayoff(debts: Debts, budget: number, decimals: number): PayoffComparison {
  const avalanche = simulatePayoff(debts, budget, 'avalanche', decimals);
  const snowball = simulatePayoff(debts, budget, 'snowball', decimals);
  const both = avalanche.ok && snowball.ok;
  return {
    avalanche,
    snowball,
    interestSaved: both ? Math.max(0, exact(snowball.totalInterest - avalanche.totalInterest)) : 0,
    monthsSaved: both ? Math.max(0, snowball.months - avalanche.months) : 0,
  };
}

/** What a suggested budget is rounded up to: 50 for thousands, 500 for tens of thousands. */
export function suggestStep(amount: number): number {
  return amount > 0 ? Math.max(1, 5 * 10 ** (Math.floor(Math.log10(amount)) - 2)) : 1;
}

/** The budget that clears everything in time; null without debts. */
export function suggestBudget(debts: Debts, targetMonths = SUGGEST_TARGET_MONTHS): number | null {
  const owed = debts.filter(isOwed);
  const inTime = (budget: number) => {
    const plan = simulatePayoff(owed, budget, 'avalanche', 0);
    return plan.ok && plan.months <= targetMonths;
  };
  let low = monthlyInterestOf(owed);
  let high = owed.reduce((sum, { balance }) => sum + balance, low);
  if (!inTime(high)) return null;
  for (let halving = 0; halving < SUGGEST_HALVINGS; halving++) {
    const middle = (low + high) / 2;
    if (inTime(middle)) high = middle;
    else low = middle;
  }
  const step = suggestStep(high);
  return Math.ceil(high / step) * step;
}
