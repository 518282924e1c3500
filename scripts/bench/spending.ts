/*
 * Times the figures of the spending screens, and the repeated reading of one unchanged answer,
 * over an invented household, and prints the results without judging them. A fixed day and a
 * seeded generator make the entries, so two runs measure the same data. benchSpending builds the
 * ledger once, outside the clock, and hands closures over it to medianTime one after another.
 * benchRefreshes turns the ledger into JSON instead and carries one kept list from round to round,
 * so that memory held too long shows up as growth.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';

import { mulberry32 } from '../../src/goals/simulated-markets.ts';
import type { Budget, Txn } from '../../src/spending/records.ts';

import './app-modules.ts';
import { medianOf, medianTime } from './median.ts';

const TODAY = '2026-03-17';
const PAYDAY = 25;
const ME = 'me';
const ENTRIES = 20_000;
const DAYS = 3 * 365;

const wallets = Array.from({ length: 12 }, (_, index) => `wallet-${index}`);
const categories = Array.from({ length: 80 }, (_, index) => `category-${index}`);
/** Twenty parents with three children each. */
const parents = new Map(
  categories.map((id, index) => [id, index < 20 ? null : (categories[index % 20] ?? null)]),
);
/** Earlier versions, which are measured beside this one, take the parents alone. */
const parentOf = Object.assign(parents, { parents, counted: new Map<string, string>() });
const idsFrom = (first: number, last: number) => new Set(categories.slice(first, last));
/**
 * The end index is left out: invest is category-0, otherIn category-1 to category-3, otherOut
 * category-4 and category-5. All six are parents, being among the first twenty.
 */
const [invest, otherIn, otherOut] = [idsFrom(0, 1), idsFrom(1, 4), idsFrom(4, 6)];

const words = 'Cà phê|Ăn trưa|Siêu thị|Xăng xe|Tiền điện|Netflix|Thuốc|Sách|Quà sinh nhật|Gửi mẹ'.split('|');

/** Three years of a busy household, newest first, the last two weeks still to come. */
function ledger(addDays: (date: string, days: number) => string): Txn[] {
  // Each roll moves the generator on, so adding, dropping or reordering one changes the entries
  // that follow, and the figures no longer compare with earlier ones.
  const random = mulberry32(7);
  const roll = (limit: number) => Math.floor(random() * limit);
  // The roll stays below the length, so the cast holds as long as the list is not empty.
  const pick = <T>(list: readonly T[]) => list[roll(list.length)] as T;
  return Array.from({ length: ENTRIES }, (_, index): Txn => {
    // The second roll happens only when the first gave no transfer: about 5% transfers, 8% income
    // and 87% expenses.
    const kind = roll(20) === 0 ? 'transfer' : roll(12) === 0 ? 'income' : 'expense';
    // The offset falls from 14 to -1080 days, some 18 entries a day: index 0 lies on 2026-03-31,
    // and index 19,999 gives 14 - 1094. This keeps the list newest first without a sort.
    const date = addDays(TODAY, 14 - Math.floor((index * DAYS) / ENTRIES));
    // Amounts run from 0.01 to 5,000.00. Comparing dates as text works because ISO dates sort like
    // the days they name.
    return {
      id: `txn-${index}`,
      kind,
      amount: (1 + roll(500_000)) / 100,
      wallet_id: pick(wallets),
      to_wallet_id: kind === 'transfer' ? pick(wallets) : null,
      category_id: kind === 'transfer' ? null : pick(categories),
      note: `${pick(words)} ${roll(150)}${roll(9) === 0 ? ' #family' : ''}`,
      tags: [],
      occurred_on: date,
      happened: date <= TODAY,
      created_at: `${date}T08:00:00Z`,
      in_wealth: true,
      owner_id: roll(5) === 0 ? 'partner' : ME,
      inherited: false,
      asset_cashflow_id: null,
      debt_payment_id: null,
      location: null,
      goal_id: null,
      pays: null,
      debt_interest: roll(3) === 0 ? 1.25 : 0,
    };
  });
}

/**
 * Budgets 0 and 12 are totals and name no categories; the others take three neighbours, such as
 * category-5 to category-7 for budget-5. Those whose index divides by three are tied to one
 * wallet: budget-15 has wallet-3.
 */
const budgets = Array.from({ length: 24 }, (_, index): Budget => ({
  id: `budget-${index}`,
  category_id: null,
  amount: 5_000,
  wallet_id: index % 3 === 0 ? (wallets[index % 12] ?? null) : null,
  name: null,
  is_total: index % 12 === 0,
  category_ids: index % 12 === 0 ? [] : categories.slice(index, index + 3),
  icon: null,
  color: null,
  note: null,
}));

/** How long the figures of the spending screens take, in milliseconds. */
export async function benchSpending(): Promise<void> {
  const [calendar, periods, buckets, totals, breakdowns, changes, tree, budgeting, recurring, window] =
    await Promise.all([
      import('../../src/core/calendar.ts'),
      import('../../src/spending/periods.ts'),
      import('../../src/spending/buckets.ts'),
      import('../../src/spending/totals.ts'),
      import('../../src/spending/breakdowns.ts'),
      import('../../src/spending/changes.ts'),
      import('../../src/spending/category-tree.ts'),
      import('../../src/spending/budgets.ts'),
      import('../../src/spending/recurring.ts'),
      import('../../src/spending/txn-window.ts'),
    ]);
  const [filters, { searchTxns }] = await Promise.all([
    import('../../src/spending-ui/transactions/txn-filter.ts'),
    import('../../src/spending-ui/transactions/txn-search.ts'),
  ]);
  const all = ledger(calendar.addDays);
  const inView = new Set(wallets);
  const cycle = calendar.payCycleOf(TODAY, PAYDAY);

  /** What the spending overview shows for a period. */
  function overview(preset: 'cur' | 'c12') {
    const range = periods.rangeForPreset(preset, TODAY, PAYDAY);
    const before = periods.previousRange(range, PAYDAY);
    const compared = periods.alignedCompare(range, before, TODAY, PAYDAY);
    // One slice from the start of the earlier period to the end of the chosen one serves both, so
    // the figures below need not go through the whole ledger again.
    const rows = window.sliceTxns(all, before.start, range.end);
    const report = totals.reportRows(rows, otherIn, otherOut);
    // An entry without a category falls back to an empty id, which is not in invest, so it stays.
    const living = tree.rollUpCategories(
      report.filter((row) => !invest.has(row.category_id ?? '')),
      parentOf,
    );
    const chart = buckets.bucketsFor(range, PAYDAY).buckets;
    const rolledUp = tree.rollUpCategories(rows, parentOf);
    return [
      totals.balanceAt(1_000, rows, inView, compared.before.end, TODAY),
      totals.totalsFor(totals.realizedRows(report, TODAY), inView, range, invest),
      totals.totalsFor(report, inView, range, invest),
      buckets.flowSeries(report, inView, chart).income.length,
      buckets.flowSeries(living, inView, chart).expense.length,
      buckets.flowSeries(living, inView, buckets.bucketsFor(before, PAYDAY).buckets),
      changes.categoryChanges(living, inView, compared.now, compared.before),
      breakdowns.categoryBreakdown(rolledUp, inView, range, 'expense'),
      breakdowns.categoryBreakdown(
        totals.reportRows(rolledUp, new Set(), otherOut),
        inView,
        range,
        'expense',
      ),
      totals.otherOutTotal(rows, inView, range, otherOut),
      breakdowns.largestExpenses(rows, inView, cycle),
      breakdowns.frequentExpenses(rows, inView, range, 6),
      budgeting.topBudgets(budgeting.budgetProgress(report, budgets, cycle, ME, TODAY, invest, parentOf), 5),
    ];
  }

  const named = (ids: readonly string[]) => new Map(ids.map((id) => [id, id]));
  const names = {
    categories: named(categories),
    topics: categories,
    wallets: named(wallets),
    people: named([ME]),
  };

  /** What a letter typed above the list of all entries costs before it is drawn. */
  function typed() {
    // Each step works on what the one before it left: the kind first, then the text, then the
    // totals. The dates of the last step are wide enough for the whole ledger.
    const expenses = filters.filterTxns(all, { ...filters.NO_FILTER, kind: 'expense' }, inView, parentOf);
    const found = totals.reportRows(searchTxns(expenses, 'ca ph', names, parentOf), otherIn, otherOut);
    return totals.totalsFor(found, inView, periods.customRange('2000-01-01', '2099-12-31'), invest);
  }

  // Worked out once here, so that the closures for budgets and recurring payments do not time it.
  const years = recurring.recurringYears(TODAY);
  const range = periods.rangeForPreset('c12', TODAY, PAYDAY);
  const figures = {
    'overview of this month': () => overview('cur'),
    'overview of a year': () => overview('c12'),
    'a letter typed over all entries': typed,
    'budgets over a year': () => budgeting.budgetProgress(all, budgets, range, ME, TODAY, invest, parentOf),
    'recurring payments of four years': () =>
      years.map((year) => recurring.findRecurring(all, year, ME, invest)),
  };
  console.log(`Spending, ${ENTRIES} entries, ${wallets.length} wallets, ${categories.length} categories`);
  for (const [name, run] of Object.entries(figures))
    console.log(`  ${medianTime(run).toFixed(1).padStart(6)} ms  ${name}`);
}

/** What a refresh does with the entries it reads: time, and memory after a hundred of them. */
export async function benchRefreshes(): Promise<void> {
  const { keepRows } = await import('../../src/core/unchanged.ts');
  const { asTxn, sameTxn } = await import('../../src/spending/records.ts');
  const { addDays } = await import('../../src/core/calendar.ts');
  // The running context was made before this flag was set and so has no gc function. A context
  // created afterwards has one, and it collects the heap that both share.
  setFlagsFromString('--expose-gc');
  const collect: () => void = runInNewContext('gc');
  // Kept as text so that each round parses new objects, equal in content to the held ones but
  // never identical.
  const answer = JSON.stringify(ledger(addDays));
  // Collecting first leaves what is still reachable, so the garbage of the rounds does not count.
  const usedMB = () => {
    collect();
    return process.memoryUsage().heapUsed / 1024 ** 2;
  };

  let held: readonly Txn[] = JSON.parse(answer).map(asTxn);
  const first = held;
  const times: number[] = [];
  // Filled when round 10 begins, so the growth covers the hundred rounds from 10 to 109.
  let before = 0;
  for (let round = 0; round < 110; round += 1) {
    // The first rounds warm up.
    if (round === 10) before = usedMB();
    // Parsing stays outside the clock; converting the rows and comparing them are inside.
    const rows: Txn[] = JSON.parse(answer);
    const start = performance.now();
    // The result goes into the next round, so whatever it keeps alive adds up. The same array has
    // to come back each time for it to equal the first one at the end.
    held = keepRows(held, rows.map(asTxn), sameTxn);
    times.push(performance.now() - start);
  }
  const growth = usedMB() - before;
  console.log(`A refresh of ${ENTRIES} entries that brings nothing new`);
  console.log(
    `  ${medianOf(times).toFixed(1).padStart(6)} ms  ${held === first ? 'every' : 'NOT every'} row kept`,
  );
  console.log(`  ${growth.toFixed(1).padStart(6)} MB  more memory after a hundred`);
}
