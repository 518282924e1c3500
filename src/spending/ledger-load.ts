import { fieldOf } from '@/core/field-of';
import { isMissingFn } from '@/core/older-databases';
import { type Outcome, succeeded } from '@/core/outcome';
import { ask, expected } from '@/core/server-functions';
import { compareText } from '@/core/sorting';
import { today } from '@/core/today';
import { t } from '@/i18n/text';

import { ensureDefaultCategories, fetchCategories, fetchCategoryWallets } from './category-requests';
import { figuresIn, type LedgerVersion } from './ledger-answer';
import { fetchBudgets, fetchFunds } from './planning-requests';
import {
  type Budget,
  budgetFromRow,
  type BudgetRow,
  type Category,
  type CategoryScopes,
  type Fund,
  type SpendingSettings,
  type Tag,
  type WalletMember,
} from './records';
import {
  type CurrencyPending,
  currencyPendingIn,
  fetchCurrencyPending,
  fetchSettings,
  settingsIn,
  type SettingsRow,
} from './settings-requests';
import { fetchTags, seedStarterTags } from './tag-requests';
import { fetchWallets, type WalletLists, walletLists, type WalletRow } from './wallet-requests';
import { scopeMapOf } from './wallets';

/** Each list stands for itself: one that could not be read leaves the others valid. */
export type LedgerLists = {
  wallets: Outcome<WalletLists>;
  categories: Outcome<Category[]>;
  categoryScopes: Outcome<CategoryScopes>;
  tags: Outcome<Tag[]>;
  funds: Outcome<Fund[]>;
  budgets: Outcome<Budget[]>;
  currencyPending: Outcome<CurrencyPending | null>;
  settings: Outcome<SpendingSettings>;
  /** Which changes every list holds; null when they were read one by one, each at its own moment. */
  version: LedgerVersion | null;
};

// The server's own form: null for a list without rows.
type ListsAnswer = {
  figures: unknown;
  wallets: WalletRow[] | null;
  members: WalletMember[] | null;
  categories: Category[] | null;
  category_wallets: { category_id: string; wallet_id: string }[] | null;
  tags: Tag[] | null;
  funds: Fund[] | null;
  budgets: BudgetRow[] | null;
  currency: unknown;
  settings: SettingsRow | null;
};

const isListsAnswer = (answer: unknown): answer is ListsAnswer =>
  fieldOf(answer, 'category_wallets') !== undefined;

function listsIn(answer: unknown) {
  const figures = figuresIn(fieldOf(answer, 'figures'));
  return figures && isListsAnswer(answer) ? { ...answer, figures } : null;
}

async function fetchLists(userId: string): Promise<LedgerLists> {
  const answer = await ask('hf_lists', { p_today: today() });
  if (isMissingFn(answer.error)) return fetchOneByOne(userId);
  const read = expected(answer, listsIn);
  if (read.error)
    return {
      wallets: read,
      categories: read,
      categoryScopes: read,
      tags: read,
      funds: read,
      budgets: read,
      currencyPending: read,
      settings: read,
      version: null,
    };
  const lists = read.data;
  return {
    wallets: succeeded(walletLists(lists.wallets ?? [], lists.figures, lists.members ?? [], userId)),
    categories: succeeded(lists.categories ?? []),
    categoryScopes: succeeded(scopeMapOf(lists.category_wallets ?? [])),
    tags: succeeded((lists.tags ?? []).sort((a, b) => compareText(a.name, b.name))),
    funds: succeeded(lists.funds ?? []),
    budgets: succeeded((lists.budgets ?? []).map(budgetFromRow)),
    currencyPending: succeeded(currencyPendingIn(lists.currency)),
    settings: succeeded(await settingsIn(userId, lists.settings)),
    version: lists.figures.version,
  };
}

/** From a database that does not give them together. */
async function fetchOneByOne(userId: string): Promise<LedgerLists> {
  const [wallets, categories, categoryScopes, tags, funds, budgets, currencyPending, settings] =
    await Promise.all([
      fetchWallets(userId),
      fetchCategories(),
      fetchCategoryWallets(),
      fetchTags(),
      fetchFunds(),
      fetchBudgets(),
      fetchCurrencyPending(),
      fetchSettings(userId),
    ]);
  return {
    wallets,
    categories,
    categoryScopes,
    tags,
    funds,
    budgets,
    currencyPending,
    settings,
    version: null,
  };
}

/** So many new categories mean that the person has just begun, and gets starter tags too. */
const STARTER_SEED_COUNT = 28;

/** Who has just begun and has not got their tags yet. */
let tagsDueTo: string | undefined;

/** The lists, with starter categories for whoever has none of their own: who is new, or has erased everything. */
export async function readLists(userId: string): Promise<LedgerLists> {
  const lists = await fetchLists(userId);
  const { data: categories } = lists.categories;
  if (!categories || categories.some(({ owner_id }) => owner_id === userId)) return lists;
  const made = await ensureDefaultCategories();
  if (made.error) return { ...lists, categories: made, version: null };
  if (made.data >= STARTER_SEED_COUNT) tagsDueTo = userId;
  return fetchLists(userId);
}

/** The tags read, or the starter tags of somebody new who has none. */
export async function withStarterTags(userId: string, tags: Outcome<Tag[]>): Promise<Outcome<Tag[]>> {
  if (!tags.data || tagsDueTo !== userId) return tags;
  tagsDueTo = undefined;
  if (tags.data.length > 0) return tags;
  await seedStarterTags(t('flow.starterTags').split('|').filter(Boolean));
  const made = await fetchTags();
  return made.error ? tags : made;
}
