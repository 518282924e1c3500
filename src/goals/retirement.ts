import { SAFE_RATE_MIN } from './simulated-markets';
import {
  SAFE_RATE_HORIZONS,
  SAFE_RATE_RETURNS,
  SAFE_RATE_TABLE,
  SAFE_RATE_VOLATILITIES,
} from './safe-rate-table';

// Rates are percent a year (8 means 8 %), monthly rates fractions; horizons and ages are years.

/** The classic rule of thumb. */
export const CLASSIC_WITHDRAWAL_RATE = 4;
export const DEFAULT_INFLATION = 4;
/** A hundred years: what is not reached by then counts as never. */
export const MAX_MONTHS = 1200;

/** What a return is worth after inflation. */
export function realReturnOf(nominalReturn: number, inflation: number): number {
  const prices = 1 + inflation / 100;
  return prices > 0 ? ((1 + nominalReturn / 100) / prices - 1) * 100 : 0;
}

/** Twelve of them compound to the yearly rate. */
export function monthlyInvestRate(yearlyRate: number): number {
  const growth = 1 + yearlyRate / 100;
  return growth > 0 ? growth ** (1 / 12) - 1 : -1;
}

/** A lender's monthly rate: a twelfth of the yearly one. */
export function monthlyLoanRate(yearlyRate: number): number {
  return yearlyRate / 100 / 12;
}

/** The capital from which the spending can be drawn, in whole units: who has the amount shown has all of it. */
export function retirementCorpusOf(monthlySpending: number, withdrawalRate: number): number {
  if (!(monthlySpending > 0 && withdrawalRate > 0)) return 0;
  return Math.round((monthlySpending * 12) / (withdrawalRate / 100));
}

type Returns = {
  nominalReturn: number;
  /** After retiring; null: as while saving. */
  retirementReturn: number | null;
  inflation: number;
};

/** What savings that are drawn on earn after inflation. */
const drawnReturnOf = ({ nominalReturn, retirementReturn, inflation }: Returns) =>
  realReturnOf(retirementReturn ?? nominalReturn, inflation);

type Drawdown = Returns & {
  currentAge: number;
  savings: number;
  /** In today's money, as is the age's answer: returns count after inflation. */
  monthlySpending: number;
};

/** The age, with its fraction, at which the savings run out; null when they never do. */
export function drawdownLastsUntil(plan: Drawdown): number | null {
  const { currentAge, monthlySpending } = plan;
  if (!(monthlySpending > 0)) return null;
  let savings = Math.max(plan.savings, 0);
  if (savings === 0) return currentAge;
  const growth = 1 + monthlyInvestRate(drawnReturnOf(plan));
  for (let month = 1; month <= MAX_MONTHS; month++) {
    savings = savings * growth - monthlySpending;
    if (savings <= 0) return currentAge + month / 12;
  }
  return null;
}

/** The axis segment that a value lies in, and how far along; values outside are held to the axis. */
function segmentOf(axis: readonly number[], value: number): [index: number, weight: number] {
  const held = Math.min(Math.max(value, axis[0]!), axis.at(-1)!);
  const index = Math.max(0, axis.findIndex((point) => held <= point) - 1);
  const [from, to] = [axis[index]!, axis[index + 1]!];
  return [index, (held - from) / (to - from)];
}

const between = (from: number, to: number, weight: number) => from + (to - from) * weight;

/** What is left of a rate for money that keeps up with prices when it loses against them instead. */
function lossFactorOf(horizonYears: number, realReturn: number): number {
  if (realReturn >= 0) return 1;
  const [months, rate] = [horizonYears * 12, monthlyInvestRate(realReturn)];
  return (months * rate) / (1 - (1 + rate) ** -months);
}

/** The yearly withdrawal, in percent of the starting capital, that nine of ten simulated markets survive. */
export function safeRateFor(horizonYears: number, realReturn: number, volatility: number): number {
  const [h, horizonWeight] = segmentOf(SAFE_RATE_HORIZONS, horizonYears);
  const [r, returnWeight] = segmentOf(SAFE_RATE_RETURNS, realReturn);
  const [v, volatilityWeight] = segmentOf(SAFE_RATE_VOLATILITIES, volatility);

  const alongVolatility = (horizon: number, yearlyReturn: number) => {
    const place = (horizon * SAFE_RATE_RETURNS.length + yearlyReturn) * SAFE_RATE_VOLATILITIES.length + v;
    return between(SAFE_RATE_TABLE[place]!, SAFE_RATE_TABLE[place + 1]!, volatilityWeight);
  };
  const alongReturn = (horizon: number) =>
    between(alongVolatility(horizon, r), alongVolatility(horizon, r + 1), returnWeight);
  const [from, to] = [SAFE_RATE_HORIZONS[h]!, SAFE_RATE_HORIZONS[h + 1]!];
  // The fewer the years, the more the rate bends with them. Up to fifteen a straight line would promise too much, so it
  // runs through what all years draw together; nobody is taken to have fewer than the table does.
  const rate =
    horizonYears < 15
      ? between(from * alongReturn(h), to * alongReturn(h + 1), horizonWeight) / Math.max(horizonYears, from)
      : between(alongReturn(h), alongReturn(h + 1), horizonWeight);
  return rate * lossFactorOf(horizonYears, realReturn);
}

type WithdrawalPlan = Returns & {
  retireAge: number;
  lifeExpectancy: number | null;
  volatility: number | null;
};

export function safeRateForPlan(plan: WithdrawalPlan): number {
  const horizon = (plan.lifeExpectancy ?? 0) - plan.retireAge;
  if (!(horizon > 0)) return SAFE_RATE_MIN;
  return safeRateFor(horizon, drawnReturnOf(plan), plan.volatility ?? 0);
}
