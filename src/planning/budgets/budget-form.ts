import { changedFields } from '@/core/changed-fields';
import { hasTotalIn, takenCategories } from '@/spending/budgets';
import { type Look, lookToStored } from '@/spending/looks';
import type { saveBudget } from '@/spending/planning-requests';
import type { Budget, Category } from '@/spending/records';
import { amountFits } from '@/ui/amount-limits';

/** What a budget limits: every expense, or those of these categories, in the order they were chosen. */
type Covers = 'total' | readonly string[];

export type BudgetForm = {
  /** Null: all wallets. */
  walletId: string | null;
  covers: Covers;
  name: string;
  amount: number;
  note: string;
  /** Null until one is chosen: the budget looks as it is stored, else like its first category. */
  look: Look | null;
};

export const BUDGET_NAME_MAX = 60;
export const BUDGET_NOTE_MAX = 300;

export function newBudgetForm(walletId: string | null): BudgetForm {
  return { walletId, covers: [], name: '', amount: 0, note: '', look: null };
}

export function budgetFormOf(budget: Budget): BudgetForm {
  return {
    walletId: budget.wallet_id,
    covers: budget.is_total ? 'total' : budget.category_ids,
    name: budget.name ?? '',
    amount: budget.amount,
    note: budget.note ?? '',
    look: null,
  };
}

/** The budget that a form describes, for its name and its look. */
export function draftOf({ walletId, covers, amount }: BudgetForm): Budget {
  const isTotal = covers === 'total';
  return {
    id: '',
    category_id: null,
    amount,
    wallet_id: walletId,
    name: null,
    is_total: isTotal,
    category_ids: isTotal ? [] : covers,
    icon: null,
    color: null,
    note: null,
  };
}

/** In another scope, what its budgets hold already is no longer chosen. */
export function withScope(
  form: BudgetForm,
  walletId: string | null,
  budgets: readonly Budget[],
  editing: string | null,
): BudgetForm {
  const { covers } = form;
  if (covers === 'total')
    return { ...form, walletId, covers: hasTotalIn(budgets, walletId, editing) ? [] : covers };
  const taken = takenCategories(budgets, walletId, editing);
  return { ...form, walletId, covers: covers.filter((category) => !taken.has(category)) };
}

/** Categories that were chosen here and deleted since are no choice any more. */
export function withoutLostCategories(
  form: BudgetForm,
  opened: BudgetForm,
  categories: readonly Category[],
): BudgetForm {
  const { covers } = form;
  if (covers === 'total' || covers === opened.covers) return form;
  const left = covers.filter((chosen) => categories.some(({ id }) => id === chosen));
  return left.length === covers.length ? form : { ...form, covers: left };
}

export function withCategoryToggled(form: BudgetForm, category: string): BudgetForm {
  const chosen = form.covers === 'total' ? [] : form.covers;
  const covers = chosen.includes(category)
    ? chosen.filter((other) => other !== category)
    : [...chosen, category];
  return { ...form, covers };
}

export function withTotalToggled(form: BudgetForm): BudgetForm {
  return { ...form, covers: form.covers === 'total' ? [] : 'total' };
}

/** Several categories need a name of their own. */
export function canSaveBudget({ covers, name, amount }: BudgetForm): boolean {
  if (!amountFits(amount)) return false;
  return covers === 'total' || covers.length === 1 || (covers.length > 1 && name.trim() !== '');
}

/** Of an edited budget only what was changed in the form; the rest as it is stored by now. */
export function budgetInputOf(
  form: BudgetForm,
  opened: BudgetForm,
  stored: Budget | null,
): Parameters<typeof saveBudget>[0] {
  const { walletId, covers, name, amount, note, look } = stored
    ? { ...budgetFormOf(stored), ...changedFields(opened, form) }
    : form;
  return {
    id: stored?.id ?? null,
    walletId,
    categoryIds: covers === 'total' ? [] : covers,
    name: name.trim(),
    amount,
    look: {
      icon: look ? lookToStored(look) : (stored?.icon ?? null),
      color: look ? look.color : (stored?.color ?? null),
      note,
    },
  };
}
