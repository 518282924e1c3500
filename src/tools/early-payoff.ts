import { monthlyInvestRate, monthlyLoanRate } from '@/goals/retirement';

import { buildLoanSchedule, type LoanMethod, rounderOf } from './loan-schedule';

/** Keep the end date and pay less each month, or keep the payment and finish sooner. */
export type EarlyPayoffStrategy = 'keepTerm' | 'keepPayment';

export type EarlyPayoffRequest = {
  balance: number;
  remainingMonths: number;
  /** Percent a year, as is `opportunityRate`. */
  annualRate: number;
  method: LoanMethod;
  /** Paid early, today. */
  lumpSum: number;
  strategy: EarlyPayoffStrategy;
  feePct: number;
  /** What the fee is charged on: the amount paid early, or all that is owed before it. */
  feeBase: 'prepaid' | 'balance';
  /** What the money would earn elsewhere. */
  opportunityRate?: number;
  /** Of the currency; amounts stay unrounded without them. */
  decimals?: number;
};

type LoanSummary = { totalInterest: number; months: number; firstPayment: number };

export type EarlyPayoff = {
  baseline: LoanSummary;
  after: LoanSummary;
  interestSaved: number;
  fee: number;
  netSaving: number;
  monthsSaved: number;
  paymentDrop: number;
  /** What either choice is worth when the loan would have ended; null without a comparison. */
  payoffFutureValue: number | null;
  investFutureValue: number | null;
  betterChoice: 'payoff' | 'invest' | 'tie' | null;
  verdict: 'worth' | 'notWorth' | 'tie';
  /** The figures hold only if the lender charges interest on the new balance. */
  assumesRecalculation: boolean;
  paysOffCompletely: boolean;
};

type Plan = { totalInterest: number; payments: readonly number[] };

/** What is left of a balance by counting. */
const NOTHING_LEFT = 0.5;

/** Pays a smaller balance with the payments of the old schedule; null when they do not repay it. */
function simulateAlongSchedule(
  balance: number,
  monthlyRate: number,
  payments: readonly number[],
): Plan | null {
  const paid: number[] = [];
  let left = balance;
  let totalInterest = 0;
  for (const payment of payments) {
    if (left <= NOTHING_LEFT) break;
    const interest = left * monthlyRate;
    if (payment <= interest) return null;
    const amount = Math.min(payment, left + interest);
    totalInterest += interest;
    left += interest - amount;
    paid.push(amount);
  }
  return left > NOTHING_LEFT ? null : { totalInterest, payments: paid };
}

function summaryOf({ totalInterest, payments }: Plan): LoanSummary {
  return { totalInterest, months: payments.length, firstPayment: payments[0] ?? 0 };
}

/** Differences below half a unit come from counting. */
function decide<Better, Worse>(difference: number, better: Better, worse: Worse): Better | Worse | 'tie' {
  const whole = Math.round(difference);
  if (whole === 0) return 'tie';
  return whole > 0 ? better : worse;
}

export function computeEarlyPayoff(request: EarlyPayoffRequest): EarlyPayoff {
  const { balance, remainingMonths, annualRate, method, opportunityRate = 0, decimals } = request;
  const round = rounderOf(decimals);

  function planOf(principal: number): Plan {
    const { totalInterest, periods } = buildLoanSchedule({
      principal,
      termMonths: remainingMonths,
      method,
      phases: [{ annualRate }],
      decimals,
    });
    return { totalInterest, payments: periods.map(({ total }) => total) };
  }

  const prepaid = Math.min(Math.max(0, request.lumpSum), balance);
  const rest = balance - prepaid;
  const oldPlan = planOf(balance);
  const samePayments =
    request.strategy === 'keepPayment'
      ? simulateAlongSchedule(rest, monthlyLoanRate(annualRate), oldPlan.payments)
      : null;
  const newPlan = samePayments ?? planOf(rest);
  const [baseline, after] = [summaryOf(oldPlan), summaryOf(newPlan)];

  const fee = round(
    ((request.feeBase === 'prepaid' ? prepaid : balance) * Math.max(0, request.feePct)) / 100,
  );
  const interestSaved = round(baseline.totalInterest - after.totalInterest);
  const netSaving = round(interestSaved - fee);

  let payoffFutureValue: number | null = null;
  let investFutureValue: number | null = null;
  let betterChoice: EarlyPayoff['betterChoice'] = null;
  if (opportunityRate > 0 && prepaid > 0) {
    const growth = 1 + monthlyInvestRate(opportunityRate);
    const overTerm = growth ** baseline.months;
    investFutureValue = prepaid * overTerm;
    // Each payment that falls away is invested from its month on; so would the fee have been.
    const freed = oldPlan.payments.reduce(
      (value, payment, month) => value * growth + payment - (newPlan.payments[month] ?? 0),
      0,
    );
    payoffFutureValue = freed - fee * overTerm;
    betterChoice = decide(Math.round(payoffFutureValue) - Math.round(investFutureValue), 'payoff', 'invest');
  }

  return {
    baseline,
    after,
    interestSaved,
    fee,
    netSaving,
    monthsSaved: baseline.months - after.months,
    paymentDrop: baseline.firstPayment - after.firstPayment,
    payoffFutureValue,
    investFutureValue,
    betterChoice,
    verdict: decide(netSaving, 'worth', 'notWorth'),
    assumesRecalculation: method === 'FlatRate',
    paysOffCompletely: rest <= 0 && prepaid > 0,
  };
}
