import { computeCompound, type CompoundInput, doublingYears, effectiveAnnualRate } from './compound-interest';

const savings: CompoundInput = {
  principal: 100_000_000,
  monthlyContribution: 5_000_000,
  annualRatePct: 8,
  years: 10,
  compounding: 'yearly',
  timing: 'end',
};

// The expected figures come from a spreadsheet's future-value function.
test.each<[Partial<CompoundInput>, number]>([
  [{}, 1_116_956_685],
  [{ years: 20.9 }, 3_312_489_894],
  [{ years: 30 }, 8_052_481_420],
  [{ compounding: 'quarterly' }, 1_132_873_912],
  [{ compounding: 'monthly', timing: 'start' }, 1_142_792_401],
  [{ years: 20, monthlyContribution: 0 }, 466_095_714],
  [{ years: 20, monthlyContribution: 0, compounding: 'monthly' }, 492_680_277],
  [{ annualRatePct: 0 }, 700_000_000],
  [{ years: -1 }, 100_000_000],
])('%j', (change, balance) => {
  expect(Math.round(computeCompound({ ...savings, ...change }).finalBalance)).toBe(balance);
});

test('the parts of the balance and its worth in today’s money', () => {
  const result = computeCompound({ ...savings, years: 20, inflationPct: 4 });
  expect(result).toMatchObject({ totalContributed: 1_300_000_000, yearly: { length: 20 } });
  expect(result.interestShareOfFinalPct).toBeCloseTo(60.75, 2);
  expect(Math.round(result.realFinalBalance)).toBe(1_511_777_147);
  expect(result.yearly.at(-1)).toMatchObject({ year: 20, realBalance: result.realFinalBalance });
  const nothing = computeCompound({ ...savings, principal: 0, monthlyContribution: 0 });
  expect(nothing.interestShareOfFinalPct).toBe(0);
});

test('what a quoted rate comes to', () => {
  expect(effectiveAnnualRate(8, 'semiannual')).toBeCloseTo(8.16, 10);
  expect(effectiveAnnualRate(8, 'monthly')).toBeCloseTo(8.3, 2);
  expect(doublingYears(8, 'yearly')).toBeCloseTo(9.006, 3);
  expect(doublingYears(8, 'monthly')).toBeCloseTo(8.693, 3);
  expect(doublingYears(0, 'yearly')).toBeNull();
});
