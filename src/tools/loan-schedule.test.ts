/*
 * Checks loan schedules month by month: payments under the three methods, grace periods, changing
 * rates, rounding to the currency, payment dates and the reverse question of the largest
 * affordable loan. Most tests vary one loan of 120 million over 12 months at 12 %, which makes 1 %
 * a month and figures that can be followed by hand.
 */
import {
  buildLoanSchedule,
  expandPhases,
  type LoanRequest,
  maxLoanForPayment,
  swallowingPhaseIndex,
} from './loan-schedule';

/**
 * The start on the 31st matters for the test of dates, where shorter months must fall back to
 * their last day.
 */
const twelveMonths: LoanRequest = {
  principal: 120_000_000,
  termMonths: 12,
  method: 'EqualPrincipal',
  phases: [{ annualRate: 12 }],
  startDate: '2026-01-31',
};

// The expected figures come from a spreadsheet's payment and rate functions and from closed formulas.
test.each([
  // Method, graces of principal and interest → first, heaviest and last payment, interest, added to the balance, real rate
  ['EqualPrincipal', 0, 0, 11_200_000, 11_200_000, 10_100_000, 7_800_000, 0, 12],
  ['Annuity', 0, 0, 10_661_854.641, 10_661_854.641, 10_661_854.641, 7_942_255.697, 0, 12],
  ['FlatRate', 0, 0, 11_200_000, 11_200_000, 11_200_000, 14_400_000, 0, 21.457],
  ['EqualPrincipal', 3, 0, 1_200_000, 14_533_333.333, 13_466_666.667, 9_600_000, 0, 12],
  ['EqualPrincipal', 0, 3, 10_000_000, 11_303_920.089, 10_474_274.578, 8_001_876, 3_335_120, 12],
  ['Annuity', 3, 3, 0, 14_433_325.51, 14_433_325.51, 9_899_929.59, 3_636_120, 12],
  // No grace is longer than the term but for its last month.
  ['EqualPrincipal', 20, 0, 1_200_000, 121_200_000, 121_200_000, 14_400_000, 0, 12],
] as const)(
  '%s with graces of %d and %d months',
  (method, gracePrincipalMonths, graceInterestMonths, first, heaviest, last, interest, added, rate) => {
    // Without graces, equal principal starts with 10 million + 1 % of 120 million = 11.2 million
    // and ends with 10.1 million. Three months of principal grace leave 9 slices of 13,333,333, so
    // the heaviest payment is the first after the grace. A grace of 20 months is cut to 11, and
    // the last month repays the whole 120 million with its interest.
    const loan = buildLoanSchedule({
      ...twelveMonths,
      method,
      gracePrincipalMonths,
      graceInterestMonths,
    });
    expect(loan.firstPayment).toBeCloseTo(first, 2);
    expect(loan.maxPayment).toBeCloseTo(heaviest, 2);
    expect(loan.periods.at(-1)).toMatchObject({ total: expect.closeTo(last, 2), closing: 0 });
    expect(loan.totalInterest).toBeCloseTo(interest, 2);
    expect(loan.capitalisedInterest).toBe(added);
    // Flat interest is charged on the full principal to the end, so 12 % flat really costs 21.457
    // %. The graces leave the rate at 12, since deferred interest bears interest itself.
    expect(loan.effectiveRate).toBe(rate);
  },
);

// Small and odd amounts are used because rounding the payments to the currency's decimals weighs
// more on them; the rate found must still be exactly the quoted one.
test.each([
  ['EqualPrincipal', 25_000_000, 0],
  ['Annuity', 250_000, 2],
  ['EqualPrincipal', 8000, 2],
] as const)('an honest loan really costs what it quotes: %s on %d', (method, principal, decimals) => {
  const loan = buildLoanSchedule({
    ...{ method, principal, decimals },
    termMonths: 240,
    phases: [{ annualRate: 6.35 }],
  });
  expect(loan.effectiveRate).toBe(6.35);
});

test.each([
  [0, 93_335_120],
  [3, 123_636_120],
])('owed after an interest grace with a principal grace of %d months', (gracePrincipalMonths, owed) => {
  // With no principal grace, 10 million are repaid each month while the interest is added: 120 →
  // 111.2 → 102.312 → 93.33512 million. With both graces nothing is paid, and the debt grows to
  // 120 million × 1.01³.
  const loan = buildLoanSchedule({
    ...twelveMonths,
    method: 'EqualPrincipal',
    gracePrincipalMonths,
    graceInterestMonths: 3,
  });
  expect(loan.owedAfterGrace).toBeCloseTo(owed, 2);
});

test('a level payment changes with the rate and stays level in between', () => {
  // The second phase names no months and fills the last 12. From month 25 on, what is still owed
  // is spread anew over these 12 at 11 %, hence one step between two level stretches.
  const phases = [{ months: 24, annualRate: 7 }, { annualRate: 11 }];
  const loan = buildLoanSchedule({ principal: 360_000_000, termMonths: 36, method: 'Annuity', phases });
  const payments = loan.periods.map(({ total }) => total.toFixed(2));
  expect(payments).toEqual([...Array(24).fill('11115754.87'), ...Array(12).fill('11354048.26')]);
  expect(loan.totalInterest).toBeCloseTo(43_026_696.08, 2);
});

test('phases fill the term', () => {
  const [seven, eleven] = [{ annualRate: 7 }, { months: 2, annualRate: 11 }];
  // The last phase runs to the end of the term even when it names only 2 months.
  expect(expandPhases([{ months: 1, annualRate: 7 }, eleven], 5)).toEqual([7, 11, 11, 11, 11]);
  // A phase without months takes the whole term, and the one behind it never comes into force.
  expect(expandPhases([seven, eleven], 3)).toEqual([7, 7, 7]);
  // No phases mean a rate of 0, and a term of 700 months is cut to 600.
  expect(expandPhases([], 2)).toEqual([0, 0]);
  expect(expandPhases([eleven], 700)).toHaveLength(600);
  // An open phase swallows only if others follow it; in last place it is normal and gives −1.
  expect([swallowingPhaseIndex([seven, eleven]), swallowingPhaseIndex([eleven, seven])]).toEqual([0, -1]);
});

test.each([
  ['EqualPrincipal', 140_000.55, 2],
  ['Annuity', 140_000.55, 2],
  ['FlatRate', 100_000, 0],
] as const)(
  '%s payments of %d are whole units that make the total, and the last is no larger',
  (method, principal, decimals) => {
    const { periods, ...loan } = buildLoanSchedule({
      ...twelveMonths,
      termMonths: 240,
      method,
      principal,
      decimals,
    });
    // Sums are made in whole units of the currency, as adding decimal fractions would bring in
    // binary rounding errors.
    const inUnits = (amount: number) => Math.round(amount * 10 ** decimals);
    const sum = (of: (period: (typeof periods)[number]) => number) =>
      periods.reduce((total, period) => total + inUnits(of(period)), 0);
    for (const { opening, principal: repaid, interest, total, closing } of periods) {
      // Each amount must already be a whole number of units: rounding it once more changes
      // nothing.
      expect(
        [opening, repaid, interest, total, closing].map((amount) => inUnits(amount) / 10 ** decimals),
      ).toEqual([opening, repaid, interest, total, closing]);
      // Within a row, principal and interest make the total, and the opening balance less the
      // principal makes the closing one.
      expect([inUnits(repaid) + inUnits(interest), inUnits(opening) - inUnits(repaid)]).toEqual([
        inUnits(total),
        inUnits(closing),
      ]);
    }
    expect([
      sum((period) => period.principal),
      sum((period) => period.interest),
      sum((period) => period.total),
    ]).toEqual([principal, loan.totalInterest, loan.totalPaid].map(inUnits));
    expect(periods.at(-1)).toMatchObject({ period: periods.length, closing: 0 });
    // What rounding leaves over must not make any payment, the last included, heavier than the
    // first.
    expect(loan.maxPayment).toBe(loan.firstPayment);
  },
);

test('payments fall on the start day or the last day of a shorter month', () => {
  const dates = (loan: LoanRequest) => buildLoanSchedule(loan).periods.map(({ date }) => date);
  // Taking the start date out makes the schedule count from today, which the fake clock sets to
  // the same day.
  const { startDate, ...fromToday } = twelveMonths;
  const expected = ['2026-01-31', '2026-02-28', '2026-03-31', '2026-04-30'];
  expect(dates(twelveMonths).slice(0, 4)).toEqual(expected);
  jest.useFakeTimers({ now: new Date(`${startDate}T12:00:00`) });
  // Without a start date the first payment is a month after today, whereas a given start date is
  // itself the first payment day. March returns to the 31st, so the day comes from the start and
  // not from the payment before.
  expect(dates(fromToday).slice(0, 3)).toEqual(expected.slice(1));
  jest.useRealTimers();
});

// These give an empty schedule with nothing paid instead of an error.
test.each([{ principal: 0 }, { principal: -5 }, { termMonths: 0 }])('%j is no loan', (change) => {
  expect(buildLoanSchedule({ ...twelveMonths, ...change })).toMatchObject({ periods: [], totalPaid: 0 });
});

test('the largest loan has the affordable payment as its heaviest', () => {
  // Six months of principal grace leave 234 of the 240 months to repay in, and the heaviest
  // payment comes right after the grace, when the interest is still on the whole loan.
  const terms = { ...twelveMonths, termMonths: 240, gracePrincipalMonths: 6 };
  const principal = maxLoanForPayment(18_000_000, terms);
  // Feeding the result back into the schedule checks that the two functions agree.
  expect(buildLoanSchedule({ ...terms, principal }).maxPayment).toBeCloseTo(18_000_000, 2);
  // 240 months at 12 %: a slice of 1/234 and a hundredth of the whole.
  expect(principal).toBeCloseTo(18_000_000 / (1 / 234 + 0.01), 0);
  expect(maxLoanForPayment(0, terms)).toBe(0);
});
