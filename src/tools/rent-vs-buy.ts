import { monthlyInvestRate } from '@/goals/retirement';

import { buildLoanSchedule, rounderOf } from './loan-schedule';

/** Rates and costs are percent, those that recur a year. */
export type RentVsBuyInput = {
  housePrice: number;
  /** Paid at once; the rest is borrowed. */
  downPayment: number;
  mortgageRate: number;
  loanYears: number;
  buyCostPct: number;
  /** Of what the home is worth when it is sold. */
  sellCostPct: number;
  /** Of what the home is worth in each month. */
  ownCostPct: number;
  appreciationPct: number;
  monthlyRent: number;
  rentGrowthPct: number;
  /** On what either side saves. */
  investRatePct: number;
  horizonYears: number;
  /** Of the currency; amounts stay unrounded without them. */
  decimals?: number;
};

type RentVsBuyYear = {
  /** From 1. */
  year: number;
  /** As if the home were sold then and the loan repaid. */
  buyNetWorth: number;
  rentNetWorth: number;
  houseValue: number;
  loanBalance: number;
  /** Of the month that follows. */
  rentPerMonth: number;
};

export type RentVsBuyResult = {
  years: RentVsBuyYear[];
  monthlyPayment: number;
  upfrontCash: number;
  buyNetWorth: number;
  rentNetWorth: number;
  /** What buying is ahead by. */
  difference: number;
  /** From this year on buying stays ahead. */
  breakEvenYear: number | null;
  verdict: 'buy' | 'rent' | 'tie';
  totalRentPaid: number;
  totalInterestPaid: number;
};

const monthsOf = (years: number) => Math.max(1, Math.round(years * 12));

/** Both sides spend the same each month: whoever lives for less invests the difference. */
export function compareRentVsBuy(input: RentVsBuyInput): RentVsBuyResult {
  const { housePrice, downPayment } = input;
  const round = rounderOf(input.decimals);
  const loan = buildLoanSchedule({
    principal: housePrice - downPayment,
    termMonths: monthsOf(input.loanYears),
    method: 'Annuity',
    phases: [{ annualRate: input.mortgageRate }],
  });
  const upfrontCash = downPayment + (housePrice * input.buyCostPct) / 100;
  const returns = 1 + monthlyInvestRate(input.investRatePct);
  const appreciation = 1 + monthlyInvestRate(input.appreciationPct);
  const rentGrowth = 1 + monthlyInvestRate(input.rentGrowthPct);

  let houseValue = housePrice;
  let rent = input.monthlyRent;
  let buyerInvested = 0;
  // The renter keeps what the purchase would have taken.
  let renterInvested = upfrontCash;
  let totalRentPaid = 0;
  let totalInterestPaid = 0;
  const years: RentVsBuyYear[] = [];
  const horizon = monthsOf(input.horizonYears);
  for (let month = 1; month <= horizon; month++) {
    const period = loan.periods[month - 1];
    const owningCosts = (period?.total ?? 0) + (houseValue * input.ownCostPct) / 100 / 12;
    totalInterestPaid += period?.interest ?? 0;
    totalRentPaid += rent;
    renterInvested = (renterInvested + Math.max(0, owningCosts - rent)) * returns;
    buyerInvested = (buyerInvested + Math.max(0, rent - owningCosts)) * returns;
    houseValue *= appreciation;
    rent *= rentGrowth;
    if (month % 12 !== 0 && month !== horizon) continue;
    const loanBalance = period?.closing ?? 0;
    years.push({
      year: Math.ceil(month / 12),
      buyNetWorth: round(houseValue * (1 - input.sellCostPct / 100) - loanBalance + buyerInvested),
      rentNetWorth: round(renterInvested),
      houseValue,
      loanBalance,
      rentPerMonth: rent,
    });
  }

  const { buyNetWorth = 0, rentNetWorth = 0 } = years.at(-1) ?? {};
  const difference = round(buyNetWorth - rentNetWorth);
  const lastBehind = years.findLastIndex((year) => year.buyNetWorth < year.rentNetWorth);
  const whole = Math.round(difference);
  return {
    years,
    monthlyPayment: loan.firstPayment,
    upfrontCash,
    buyNetWorth,
    rentNetWorth,
    difference,
    breakEvenYear: years[lastBehind + 1]?.year ?? null,
    verdict: whole === 0 ? 'tie' : whole > 0 ? 'buy' : 'rent',
    totalRentPaid,
    totalInterestPaid,
  };
}
