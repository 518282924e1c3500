import { monthsLater } from '@/core/months';
import { roundTo, roundUp } from '@/core/number-format';
import { today } from '@/core/today';
import { monthlyLoanRate } from '@/goals/retirement';

// Amounts are in whatever currency the caller works in; `annualRate` is percent a year.

/** In the order of every list of methods. */
export const LOAN_METHODS = ['EqualPrincipal', 'Annuity', 'FlatRate'] as const;
export type LoanMethod = (typeof LOAN_METHODS)[number];

const MAX_TERM_MONTHS = 600;
/** Percent of the monthly income that the heaviest payment may take. */
export const DTI_SAFE = 36;

/** Without `months` it lasts for the rest of the term. */
type RatePhase = { months?: number | null; annualRate: number };

export type LoanTerms = {
  termMonths: number;
  method: LoanMethod;
  phases: readonly RatePhase[];
  /** First periods that repay nothing. */
  gracePrincipalMonths?: number;
  /** First periods whose interest is added to the balance instead of paid. */
  graceInterestMonths?: number;
};

export type LoanRequest = LoanTerms & {
  principal: number;
  /** The date of the first payment; a month from today without one, when the first interest is due. */
  startDate?: string;
  /** Of the currency, in which payments are made: the last one takes what rounding leaves. Unrounded without them. */
  decimals?: number;
};

export type LoanPeriod = {
  /** From 1. */
  period: number;
  date: string;
  annualRate: number;
  opening: number;
  /** Repaid and paid in this period; `total` is both. */
  principal: number;
  interest: number;
  total: number;
  closing: number;
};

export type LoanSchedule = {
  periods: LoanPeriod[];
  totalPrincipal: number;
  /** Contains the interest that was added to the balance and repaid with it. */
  totalInterest: number;
  totalPaid: number;
  capitalisedInterest: number;
  /** When the first interest has to be paid. */
  owedAfterGrace: number;
  firstPayment: number;
  maxPayment: number;
  /** What the loan really costs, in percent a year, not compounded. */
  effectiveRate: number;
};

const NO_LOAN: LoanSchedule = {
  periods: [],
  totalPrincipal: 0,
  totalInterest: 0,
  totalPaid: 0,
  capitalisedInterest: 0,
  owedAfterGrace: 0,
  firstPayment: 0,
  maxPayment: 0,
  effectiveRate: 0,
};

/** Rounds to the decimals of a currency; without them amounts stay as they are. */
export const rounderOf = (decimals: number | undefined) => (amount: number) =>
  decimals === undefined ? amount : roundTo(amount, decimals);

const wholeMonths = (months: number, most: number) => Math.min(Math.max(0, Math.round(months)), most);

/** The yearly rate of each month; the last phase goes on to the end of the term. */
export function expandPhases(phases: readonly RatePhase[], termMonths: number): number[] {
  const term = wholeMonths(termMonths, MAX_TERM_MONTHS);
  const rates: number[] = [];
  const add = (annualRate: number, months: number) => {
    for (let month = 0; month < months; month++) rates.push(annualRate);
  };
  for (const { months, annualRate } of phases) {
    const left = term - rates.length;
    add(annualRate, months == null ? left : wholeMonths(months, left));
  }
  add(phases.at(-1)?.annualRate ?? 0, term - rates.length);
  return rates;
}

/** The first phase that leaves no month for those after it, or −1. */
export function swallowingPhaseIndex(phases: readonly RatePhase[]): number {
  return phases.slice(0, -1).findIndex(({ months }) => months == null);
}

/** The level payment that repays the principal with its interest. */
function annuityPayment(principal: number, monthlyRate: number, months: number): number {
  if (months <= 0) return 0;
  if (Math.abs(monthlyRate) < 1e-12) return principal / months;
  return (principal * monthlyRate) / (1 - (1 + monthlyRate) ** -months);
}

/** Halving an interval of 1 more often than this changes nothing that a number can hold. */
const HALVINGS = 60;

/** The monthly rate at which the payments, one at the end of each month, are worth the principal; at most 1. */
function effectiveMonthlyRate(principal: number, payments: readonly number[]): number {
  const worthAt = (rate: number) =>
    payments.reduceRight((worth, payment) => (worth + payment) / (1 + rate), 0);
  if (principal <= 0 || worthAt(0) <= principal) return 0;
  let [low, high] = [0, 1];
  for (let step = 0; step < HALVINGS; step++) {
    const middle = (low + high) / 2;
    if (worthAt(middle) > principal) low = middle;
    else high = middle;
  }
  return (low + high) / 2;
}

export function buildLoanSchedule(request: LoanRequest): LoanSchedule {
  const { method, startDate, decimals } = request;
  // Every date is counted from the same day: a month after the 31st may be a 28th, on which the others would stay.
  const [countedFrom, firstAfter] = startDate === undefined ? [today(), 1] : [startDate, 0];
  const round = rounderOf(decimals);
  // What is paid every month is rounded up, so that the last payment is the smaller one.
  const enough = (amount: number) => (decimals === undefined ? amount : roundUp(amount, decimals));
  const principal = Math.max(0, request.principal);
  const rates = expandPhases(request.phases, request.termMonths);
  const term = rates.length;
  if (principal === 0 || term === 0) return NO_LOAN;
  if (!LOAN_METHODS.includes(method))
    throw new Error(`buildLoanSchedule: phương thức trả nợ không hợp lệ: ${String(method)}`);
  const principalGrace = wholeMonths(request.gracePrincipalMonths ?? 0, term - 1);
  const interestGrace = wholeMonths(request.graceInterestMonths ?? 0, term - 1);

  let balance = principal;
  let slice = 0;
  let level = 0;
  const periods = rates.map((annualRate, index): LoanPeriod => {
    const opening = balance;
    const left = term - index;
    const rate = monthlyLoanRate(annualRate);
    // What is owed is spread anew over the months left when a grace ends; a level payment with every new rate too.
    const graceEnded = index === principalGrace || index === interestGrace;
    if (graceEnded) slice = enough(opening / left);
    if (graceEnded || annualRate !== rates[index - 1]) level = enough(annuityPayment(opening, rate, left));

    const charged = round((method === 'FlatRate' ? principal : opening) * rate);
    const interest = index < interestGrace ? 0 : charged;
    const owed = opening + charged - interest;
    let due = method === 'Annuity' ? level - charged : slice;
    if (index < principalGrace) due = 0;
    // Nothing may stay behind.
    if (left === 1) due = owed;
    const repaid = round(Math.min(Math.max(0, due), owed));
    balance = round(owed - repaid);
    return {
      period: index + 1,
      date: monthsLater(countedFrom, firstAfter + index),
      annualRate,
      opening,
      principal: repaid,
      interest,
      total: round(repaid + interest),
      closing: balance,
    };
  });

  const payments = periods.map(({ total }) => total);
  const totalPaid = round(payments.reduce((sum, payment) => sum + payment, 0));
  const totalRepaid = periods.reduce((sum, period) => sum + period.principal, 0);
  return {
    periods,
    totalPrincipal: principal,
    totalInterest: round(totalPaid - principal),
    totalPaid,
    capitalisedInterest: Math.max(0, roundTo(totalRepaid - principal, decimals ?? 0)),
    owedAfterGrace: periods[interestGrace - 1]?.closing ?? principal,
    firstPayment: payments[0] ?? 0,
    maxPayment: Math.max(...payments),
    // Payments in whole cents move its further digits: a loan at 6.35 would show as 6.3.
    effectiveRate: roundTo(effectiveMonthlyRate(principal, payments) * 12 * 100, 3),
  };
}

/** The largest principal whose heaviest payment is this one. */
export function maxLoanForPayment(payment: number, terms: LoanTerms): number {
  if (!(payment > 0)) return 0;
  // Payments grow in proportion to the principal, so any loan on these terms tells it.
  const principal = 1_000_000_000;
  const { maxPayment } = buildLoanSchedule({ ...terms, principal, startDate: '2026-01-01' });
  return maxPayment > 0 ? (payment * principal) / maxPayment : 0;
}
