/*
 * Checks the comparison of renting and buying against figures worked out separately, and at its
 * edges: a short loan, no loan, and years that aren't whole.
 */
import { compareRentVsBuy, type RentVsBuyInput } from './rent-vs-buy';

const home: RentVsBuyInput = {
  housePrice: 3_000_000_000,
  downPayment: 900_000_000,
  mortgageRate: 10,
  loanYears: 20,
  buyCostPct: 2,
  sellCostPct: 2,
  ownCostPct: 1,
  appreciationPct: 6,
  monthlyRent: 12_000_000,
  rentGrowthPct: 5,
  investRatePct: 7,
  horizonYears: 10,
};

// Worked out apart from this code, month by month.
test.each<[Partial<RentVsBuyInput>, string, number, number | null]>([
  [{}, 'buy', 377_097_942, 5],
  [{ horizonYears: 3 }, 'rent', -63_897_405, null],
  [{ appreciationPct: 0 }, 'rent', -1_814_535_027, null],
])('%j', (change, verdict, difference, breakEvenYear) => {
  const result = compareRentVsBuy({ ...home, ...change });
  // 900 million down plus 2% of 3 billion; no case changes these inputs.
  expect(result).toMatchObject({ verdict, breakEvenYear, upfrontCash: 960_000_000 });
  expect(Math.round(result.difference)).toBe(difference);
});

test('a loan ends before the comparison, or is none at all', () => {
  const short = compareRentVsBuy({ ...home, loanYears: 5 });
  // The fifth row is taken after the last payment, so it already shows no balance.
  expect(short.years.map(({ loanBalance }) => loanBalance > 0)).toEqual([
    ...Array(4).fill(true),
    ...Array(6).fill(false),
  ]);
  expect(compareRentVsBuy({ ...home, downPayment: 3_000_000_000 })).toMatchObject({
    monthlyPayment: 0,
    totalInterestPaid: 0,
  });
});

test('years that are not whole end with a row of their own', () => {
  const yearsOf = (horizonYears: number) =>
    compareRentVsBuy({ ...home, horizonYears }).years.map(({ year }) => year);
  // 2.25 years are 27 months: rows fall on months 12, 24 and 27, and the last is rounded up to
  // year 3.
  expect([yearsOf(0.5), yearsOf(2.25)]).toEqual([[1], [1, 2, 3]]);
});
