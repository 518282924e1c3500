import { addDays, type DateSpan, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { sumOf } from '@/core/money-sums';
import { roundTo } from '@/core/number-format';
import { compareText } from '@/core/sorting';
import { cycleShare, keptMonths } from '@/spending/buckets';
import {
  type BudgetContext,
  budgetIncludes,
  type BudgetProgressRow,
  budgetProgress,
  coversCategory,
  isOver,
  spentOnce,
} from '@/spending/budgets';
import type { CategoryParents } from '@/spending/category-tree';
import type { Budget, Txn, Wallet } from '@/spending/records';
import { isScheduled } from '@/spending/totals';

/** What the figures of budgets are reckoned from. */
export type BudgetBooks = BudgetContext & {
  /** The entries as reports count them. */
  rows: readonly Txn[];
  today: string;
  /** On which the months of the shown range begin. */
  payday: number;
  /** Of the currency. */
  decimals: number;
};

/** The budgets of one wallet, or those over all wallets. */
export type BudgetGroup = { wallet: string | null; budgets: readonly Budget[] };

/** Those over all wallets that say something about one wallet, beside the wallet's own. */
function concerning(wallet: string, budgets: readonly Budget[], parentOf: CategoryParents): Budget[] {
  const own = budgets.filter((budget) => budget.wallet_id === wallet);
  const ownTotal = own.some((budget) => budget.is_total);
  const ownCategories = own.flatMap((budget) => budget.category_ids);
  return budgets.filter((budget) => {
    if (budget.wallet_id) return false;
    if (budget.is_total) return !ownTotal;
    return budget.category_ids.some((category) => !coversCategory(ownCategories, category, parentOf));
  });
}

/** The budgets to show, for one wallet or all; the first group is the one that the page begins with. */
export function budgetGroups(
  budgets: readonly Budget[],
  pickedWallet: string | null,
  nameOf: (wallet: string) => string,
  parentOf: CategoryParents,
): BudgetGroup[] {
  const of = (wallet: string | null) => ({
    wallet,
    budgets: budgets.filter((budget) => budget.wallet_id === wallet),
  });
  const wallets = [...new Set(budgets.flatMap((budget) => budget.wallet_id ?? []))];
  const groups = pickedWallet
    ? [of(pickedWallet), { wallet: null, budgets: concerning(pickedWallet, budgets, parentOf) }]
    : [of(null), ...wallets.sort((a, b) => compareText(nameOf(a), nameOf(b))).map(of)];
  return groups.filter((group) => group.budgets.length > 0);
}

/** How far budgets have gone in a period, whose length their limits follow; those of all spending first. */
export function progressIn(
  period: DateSpan,
  budgets: readonly Budget[],
  { rows, me, today, payday, decimals, excludeFromTotal, parentOf, budgets: all }: BudgetBooks,
): BudgetProgressRow[] {
  const share = cycleShare(period, payday);
  const scaled =
    share === 1
      ? budgets
      : budgets.map((budget) => ({ ...budget, amount: roundTo(budget.amount * share, decimals) }));
  return budgetProgress(rows, scaled, period, me, today, excludeFromTotal, parentOf, all).sort(
    (a, b) => Number(b.is_total) - Number(a.is_total),
  );
}

/** Without the budgets of subcategories whose parents have one: what they hold is in that one. */
function topLevel(progress: readonly BudgetProgressRow[], parentOf: CategoryParents): BudgetProgressRow[] {
  const heldElsewhere = (budget: Budget, category: string) => {
    const parent = parentOf.parents.get(category);
    return (
      Boolean(parent) &&
      progress.some(({ id, category_ids }) => id !== budget.id && category_ids.includes(parent!))
    );
  };
  return progress.filter(
    (budget) => !budget.is_total && !budget.category_ids.every((category) => heldElsewhere(budget, category)),
  );
}

export type Usage = {
  cap: number;
  used: number;
  /** What the budgets of categories have of it, each expense in one of them. */
  parts: readonly { budget: BudgetProgressRow; spent: number }[];
};

/** Of a whole group: its budget of all spending, or else the others together. */
export function usageOf(progress: readonly BudgetProgressRow[], parentOf: CategoryParents): Usage {
  const counted = topLevel(progress, parentOf);
  const spent = spentOnce(counted);
  const parts = counted.map((budget, place) => ({ budget, spent: spent[place] ?? 0 }));
  const total = progress.find((budget) => budget.is_total);
  return total
    ? { cap: total.amount, used: total.spent, parts }
    : { cap: sumOf(counted, ({ amount }) => amount), used: sumOf(parts, (part) => part.spent), parts };
}

/** The expenses ahead that a whole group counts as spent already. */
export function comingIn({ budgets }: BudgetGroup, books: BudgetBooks): Txn[] {
  const total = budgets.find((budget) => budget.is_total);
  const counting = total ? [total] : budgets;
  return books.rows.filter(
    (row) => isScheduled(row, books.today) && counting.some((budget) => budgetIncludes(budget, row, books)),
  );
}

/** What came in: into one wallet from anybody, or the person's own into their own wallets. */
export function incomeIn(
  period: DateSpan,
  wallet: string | null,
  { rows, me }: BudgetBooks,
  walletById: ReadonlyMap<string, Wallet>,
): number {
  const counts = ({ wallet_id, owner_id }: Txn) =>
    wallet ? wallet_id === wallet : owner_id === me && walletById.get(wallet_id)?.owner_id === me;
  return sumOf(rows, (row) =>
    row.kind === 'income' && isWithin(period, row.occurred_on) && counts(row) ? row.amount : 0,
  );
}

/** One budget over several pay cycles. */
export type BudgetHistory = {
  cycles: readonly (DateSpan & { spent: number })[];
  /** The cycles that went over. */
  over: number;
  /** By how much the worst of them did; 0 when none. */
  worst: number;
  average: number;
};

/**
 * `since` is the day on which the wallets begin: the average leaves out what lies before it and before any expense. Once a cycle
 * is over that was recorded from its first week on, it leaves out the running one, too, and one begun later than that. Months
 * away from the books don't count either.
 */
export function budgetHistory(
  budget: Budget,
  columns: readonly DateSpan[],
  books: BudgetBooks,
  since: string,
): BudgetHistory {
  const progress = columns.map((column) => ({ column, now: progressIn(column, [budget], books)[0] }));
  const overspent = progress.flatMap(({ now }) => (now && isOver(now.spent, now.amount) ? -now.left : []));
  const cycles = progress.map(({ column, now }) => ({ ...column, spent: now?.spent ?? 0 }));
  const begun = cycles.slice(cycles.findIndex(({ end, spent }) => end >= since || spent > 0));
  const ended = begun.filter(
    ({ start, end }) => end <= books.today && !isWithin({ start: addDays(start, 7), end }, since),
  );
  const counted = ended.length > 0 ? keptMonths(ended, books.rows) : begun;
  return {
    cycles,
    over: overspent.length,
    worst: Math.max(0, ...overspent),
    average: exact(sumOf(counted, ({ spent }) => spent) / Math.max(1, counted.length)),
  };
}
