import { cycleLength, type DateSpan, daysLeftInCycle, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { ratioOf, sumOf } from '@/core/money-sums';
import { remember } from '@/core/remember';

import { type CategoryParents, countedAs, parentMap } from './category-tree';
import { type Budget, isSpentBy, type Txn } from './records';
import { isScheduled } from './totals';

type Ids = ReadonlySet<string>;

/** From here on a budget is nearly used up. */
const NEAR_RATIO = 0.8;
/** The days of a period after which its pace says something. */
const PACE_MIN_DAYS = 7;

/** A category is covered with its parent. */
export function coversCategory(
  listed: readonly string[],
  category: string | null,
  parentOf: CategoryParents,
): boolean {
  if (!category) return false;
  const own = countedAs(category, parentOf);
  return listed.includes(own) || listed.includes(parentOf.parents.get(own) ?? '');
}

/** What the budgets of single wallets take from those over all wallets: asked for with every entry. */
const claimsOf = remember((budgets: readonly Budget[]) => {
  const total = new Set<string>();
  const categories = new Map<string, string[]>();
  for (const { wallet_id: wallet, is_total, category_ids } of budgets) {
    if (!wallet) continue;
    if (is_total) total.add(wallet);
    else categories.set(wallet, [...(categories.get(wallet) ?? []), ...category_ids]);
  }
  return { total, categories };
});

export type BudgetContext = {
  me: string;
  /** All of them: the budget of a wallet goes before one over all wallets. */
  budgets: readonly Budget[];
  /** Categories that no total budget counts: investing. */
  excludeFromTotal: Ids;
  parentOf: CategoryParents;
};

/** Whether an entry counts toward a budget. */
export function budgetIncludes(budget: Budget, txn: Txn, context: BudgetContext): boolean {
  if (txn.kind !== 'expense') return false;
  const { me, budgets, excludeFromTotal, parentOf } = context;
  const category = txn.category_id;
  const counts = budget.is_total
    ? category === null || !excludeFromTotal.has(category)
    : coversCategory(budget.category_ids, category, parentOf);
  if (!counts || budget.wallet_id) return counts && budget.wallet_id === txn.wallet_id;
  if (!isSpentBy(me, txn)) return false;
  const claims = claimsOf(budgets);
  return budget.is_total
    ? !claims.total.has(txn.wallet_id)
    : !coversCategory(claims.categories.get(txn.wallet_id) ?? [], category, parentOf);
}

/** What others spent in the wallets in view that these budgets would count, had the person spent it. */
export function spentByOthers(
  rows: readonly Txn[],
  budgets: readonly Budget[],
  period: DateSpan,
  context: BudgetContext,
): number {
  const { me } = context;
  const own = budgets.filter(({ wallet_id: wallet }) => !wallet); // Those of a wallet count what anybody spends there.
  return sumOf(rows, (row) => {
    if (!isWithin(period, row.occurred_on) || isSpentBy(me, row)) return 0;
    const asOwn = { ...row, owner_id: me, inherited: false };
    return own.some((budget) => budgetIncludes(budget, asOwn, context)) ? row.amount : 0;
  });
}

export type BudgetStatus = 'over' | 'near' | 'pace' | 'ok';

export type BudgetProgressRow = Budget & {
  spent: number;
  /** Spent of the amount; 0 for a budget of nothing. */
  ratio: number;
  /** Negative when over. */
  left: number;
  /** What will have been spent when the period ends, at the pace so far. */
  projected: number;
  status: BudgetStatus;
  /** What makes `spent` up. Budgets that count the same expenses hold the same objects. */
  expenses: readonly AlikeExpenses[];
};

/** A limit is passed by more than half a cent: what is less comes from counting. */
export function isOver(spent: number, amount: number): boolean {
  return spent - amount > 0.005;
}

/** Whether a budget was made for a single payment, like the rent, and that has come: nobody needs to be warned then. */
export function isOnePayment({ amount, status, expenses }: BudgetProgressRow): boolean {
  const largest = Math.max(0, ...expenses.map((alike) => Math.max(alike.largest, alike.scheduled)));
  return status === 'near' && !isOver(amount, largest);
}

/** How much of a budget is used, in whole percent: 100 is only the limit itself. */
export function usedPercentOf(ratio: number): number {
  const percent = Math.round(ratio * 100);
  return percent === 100 ? percent + Math.sign(ratio - 1) : percent;
}

/** Expenses that every budget treats alike, added up: with one wallet, category and author. `largest` is of the realized. */
type AlikeExpenses = { example: Txn; largest: number; realized: number; scheduled: number };

function alikeExpenses(rows: readonly Txn[], period: DateSpan, today: string): AlikeExpenses[] {
  const groups = new Map<string, AlikeExpenses>();
  for (const row of rows) {
    if (row.kind !== 'expense' || !isWithin(period, row.occurred_on)) continue;
    const key = `${row.wallet_id} ${row.category_id} ${row.owner_id} ${row.inherited}`;
    const group = groups.get(key) ?? { example: row, largest: 0, realized: 0, scheduled: 0 };
    if (isScheduled(row, today)) group.scheduled += row.amount;
    else {
      group.realized += row.amount;
      group.largest = Math.max(group.largest, row.amount);
    }
    groups.set(key, group);
  }
  return [...groups.values()];
}

/** How far each budget has gone in a period, the most used first. */
export function budgetProgress(
  rows: readonly Txn[],
  budgets: readonly Budget[],
  period: DateSpan,
  me: string,
  today: string,
  excludeFromTotal: Ids = new Set(),
  parentOf: CategoryParents = parentMap([], me),
  allBudgets: readonly Budget[] = budgets,
): BudgetProgressRow[] {
  const context = { me, budgets: allBudgets, excludeFromTotal, parentOf };
  const expenses = alikeExpenses(rows, period, today);
  const length = cycleLength(period);
  const remaining = daysLeftInCycle(period, today);
  const elapsed = remaining > 0 ? length - remaining + 1 : length;

  function progressOf(budget: Budget): BudgetProgressRow {
    const own = expenses.filter(({ example }) => budgetIncludes(budget, example, context));
    const realized = sumOf(own, (alike) => alike.realized);
    const scheduled = sumOf(own, (alike) => alike.scheduled);
    const { amount } = budget;
    const spent = exact(realized + scheduled);
    const ratio = ratioOf(spent, amount);
    // Rent, which outweighs all else in its category, and what is scheduled come once and say nothing about the pace.
    const repeated = sumOf(own, (alike) => {
      const others = alike.realized - alike.largest;
      return alike.largest > others ? others : alike.realized;
    });
    const projected = remaining > 0 ? exact((repeated / elapsed) * length + spent - repeated) : spent;
    let status: BudgetStatus = 'ok';
    if (isOver(spent, amount)) status = 'over';
    else if (ratio >= NEAR_RATIO) status = 'near';
    else if (elapsed >= PACE_MIN_DAYS && isOver(projected, amount)) status = 'pace';
    return { ...budget, spent, ratio, left: exact(amount - spent), projected, status, expenses: own };
  }

  return budgets.map(progressOf).sort((a, b) => b.ratio - a.ratio);
}

/** What each budget adds to those before it: an expense that several count is spent only once. */
export function spentOnce(progress: readonly BudgetProgressRow[]): number[] {
  const seen = new Set<AlikeExpenses>();
  return progress.map(({ expenses }) => {
    const fresh = expenses.filter((alike) => !seen.has(alike));
    for (const alike of fresh) seen.add(alike);
    return sumOf(fresh, ({ realized, scheduled }) => realized + scheduled);
  });
}

/** The budgets to show first: those of categories, when there are any. */
export function topBudgets(progress: readonly BudgetProgressRow[], most: number): BudgetProgressRow[] {
  const limited = progress.filter((budget) => budget.amount > 0);
  const ofCategories = limited.filter((budget) => !budget.is_total);
  return (ofCategories.length > 0 ? ofCategories : limited)
    .sort((a, b) => b.ratio - a.ratio || b.spent - a.spent)
    .slice(0, most);
}

/** The other budgets of one wallet, or of those over all wallets. */
function othersIn(budgets: readonly Budget[], wallet: string | null, editing: string | null): Budget[] {
  return budgets.filter((budget) => (budget.wallet_id ?? '') === (wallet ?? '') && budget.id !== editing);
}

/** The categories that other budgets of the scope hold, each with that budget's id. */
export function takenCategories(
  budgets: readonly Budget[],
  wallet: string | null,
  editing: string | null,
): Map<string, string> {
  return new Map(
    othersIn(budgets, wallet, editing).flatMap(({ id, category_ids: listed }) =>
      listed.map((category) => [category, id] as const),
    ),
  );
}

export function hasTotalIn(
  budgets: readonly Budget[],
  wallet: string | null,
  editing: string | null,
): boolean {
  return othersIn(budgets, wallet, editing).some((budget) => budget.is_total);
}
