import { roundTo } from '@/core/number-format';
import type { Liability, LiabilityCategory } from '@/core/records';

import { isGoodDebt, isSecured, isSecuredDeclared, monthlyInterestOf } from './classification';
import { isOwed } from './payments';

// What the household owes, what it costs a month, and which part of it is good or has an asset behind it.

export type DebtLine = {
  id: string;
  name: string;
  category: LiabilityCategory;
  balance: number;
  /** Percent; 0 when not stated. */
  annualRate: number;
  rateDeclared: boolean;
  monthlyInterest: number;
  good: boolean;
  secured: boolean;
  /** False: guessed from the category. */
  securedDeclared: boolean;
};

export type DebtSlice = {
  total: number;
  /** Whole percent of all debt. */
  pct: number;
  count: number;
  /** What the lines with a stated rate cost together, in percent of their balance a year. */
  avgRate: number | null;
  /** The balance of these lines. */
  rated: number;
  monthlyInterest: number;
};

export type DebtReportFigures = {
  totalDebt: number;
  monthlyInterest: number;
  good: DebtSlice;
  bad: DebtSlice;
  secured: DebtSlice;
  unsecured: DebtSlice;
  /** The most expensive first. */
  lines: DebtLine[];
  costliest: DebtLine | null;
  securedGuessCount: number;
};

function lineOf(debt: Liability): DebtLine {
  const { id, name, category, current_balance, interest_rate } = debt;
  const annualRate = Math.max(0, interest_rate ?? 0);
  return {
    id,
    name,
    category,
    balance: current_balance,
    annualRate,
    rateDeclared: interest_rate !== null,
    monthlyInterest: monthlyInterestOf(debt),
    good: isGoodDebt(category),
    secured: isSecured(debt),
    securedDeclared: isSecuredDeclared(debt),
  };
}

const balanceOf = (lines: readonly DebtLine[]) => lines.reduce((sum, { balance }) => sum + balance, 0);
const interestOf = (lines: readonly DebtLine[]) =>
  lines.reduce((sum, { monthlyInterest }) => sum + monthlyInterest, 0);

function sliceOf(lines: readonly DebtLine[], pct: number): DebtSlice {
  const rated = lines.filter((line) => line.rateDeclared);
  const ratedBalance = balanceOf(rated);
  return {
    total: balanceOf(lines),
    pct,
    count: lines.length,
    // Without the noise of counting: a single loan at 6.35 has 6.35, which shows as 6.4.
    avgRate: ratedBalance > 0 ? roundTo((interestOf(rated) * 1200) / ratedBalance, 6) : null,
    rated: ratedBalance,
    monthlyInterest: interestOf(lines),
  };
}

/** Two parts whose whole percentages add up to 100. */
function splitBy(lines: readonly DebtLine[], test: (line: DebtLine) => boolean): [DebtSlice, DebtSlice] {
  const [first, second] = [lines.filter(test), lines.filter((line) => !test(line))];
  const [a, b] = [balanceOf(first), balanceOf(second)];
  if (a + b <= 0) return [sliceOf(first, 0), sliceOf(second, 0)];
  const smaller = Math.round((Math.min(a, b) * 100) / (a + b));
  const firstPct = a <= b ? smaller : 100 - smaller;
  return [sliceOf(first, firstPct), sliceOf(second, 100 - firstPct)];
}

/** Takes the debts with the balances owed today. */
export function buildDebtReport(liabilities: readonly Liability[]): DebtReportFigures {
  const lines = liabilities
    .filter(isOwed)
    .map(lineOf)
    .sort((a, b) => b.monthlyInterest - a.monthlyInterest || b.balance - a.balance);
  const [good, bad] = splitBy(lines, (line) => line.good);
  const [secured, unsecured] = splitBy(lines, (line) => line.secured);
  const [first] = lines;
  return {
    totalDebt: balanceOf(lines),
    monthlyInterest: interestOf(lines),
    good,
    bad,
    secured,
    unsecured,
    lines,
    costliest: first && first.monthlyInterest > 0 ? first : null,
    securedGuessCount: lines.filter((line) => !line.securedDeclared).length,
  };
}
