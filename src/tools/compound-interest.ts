/** How often interest is credited in a year. */
const PERIODS_PER_YEAR = { monthly: 12, quarterly: 4, semiannual: 2, yearly: 1 } as const;
export type Compounding = keyof typeof PERIODS_PER_YEAR;

export type CompoundInput = {
  principal: number;
  monthlyContribution: number;
  /** Percent a year, as is `inflationPct`. */
  annualRatePct: number;
  /** Whole years count. */
  years: number;
  compounding: Compounding;
  /** When in a month its contribution is made. */
  timing: 'start' | 'end';
  inflationPct?: number;
};

type CompoundYear = {
  /** From 1. */
  year: number;
  contributed: number;
  interest: number;
  balance: number;
  /** In today's money. */
  realBalance: number;
};

export type CompoundResult = {
  finalBalance: number;
  totalContributed: number;
  totalInterest: number;
  interestShareOfFinalPct: number;
  realFinalBalance: number;
  effectiveAnnualRatePct: number;
  doublingYears: number | null;
  yearly: CompoundYear[];
};

/** What a quoted rate earns in a year, in percent. */
export function effectiveAnnualRate(annualRatePct: number, compounding: Compounding): number {
  const periods = PERIODS_PER_YEAR[compounding];
  return ((1 + annualRatePct / 100 / periods) ** periods - 1) * 100;
}

/** Null when the money never doubles. */
export function doublingYears(annualRatePct: number, compounding: Compounding): number | null {
  if (annualRatePct <= 0) return null;
  return Math.LN2 / Math.log1p(effectiveAnnualRate(annualRatePct, compounding) / 100);
}

export function computeCompound(input: CompoundInput): CompoundResult {
  const { principal, monthlyContribution, annualRatePct, compounding } = input;
  const years = Math.max(0, Math.floor(input.years));
  const periods = PERIODS_PER_YEAR[compounding];
  const rate = annualRatePct / 100 / periods;
  const months = 12 / periods;
  // Until interest is credited, each contribution earns it for the months it has been there: simple interest.
  const periodsPresent = (months + (input.timing === 'start' ? 1 : -1)) / 2;
  const added = monthlyContribution * months;
  const earlyInterest = monthlyContribution * periodsPresent * rate;
  const inTodaysMoney = (amount: number, year: number) =>
    amount / (1 + (input.inflationPct ?? 0) / 100) ** year;

  let balance = principal;
  let contributed = principal;
  const yearly: CompoundYear[] = [];
  for (let year = 1; year <= years; year++) {
    for (let period = 0; period < periods; period++) {
      balance += balance * rate + earlyInterest + added;
      contributed += added;
    }
    const interest = balance - contributed;
    yearly.push({ year, contributed, interest, balance, realBalance: inTodaysMoney(balance, year) });
  }

  const totalInterest = balance - contributed;
  return {
    finalBalance: balance,
    totalContributed: contributed,
    totalInterest,
    interestShareOfFinalPct: balance > 0 ? (totalInterest / balance) * 100 : 0,
    realFinalBalance: inTodaysMoney(balance, years),
    effectiveAnnualRatePct: effectiveAnnualRate(annualRatePct, compounding),
    doublingYears: doublingYears(annualRatePct, compounding),
    yearly,
  };
}
