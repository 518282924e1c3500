import type { Outcome } from '@/core/outcome';
import { t } from '@/i18n/text';

import { ensureDefaultCategories, fetchCategories, fetchCategoryWallets } from './category-requests';
import { fetchFunds } from './planning-requests';
import type { Category, CategoryScopes, Fund, SpendingSettings, Tag } from './records';
import { type CurrencyPending, fetchCurrencyPending, fetchSettings } from './settings-requests';
import { fetchTags, seedStarterTags } from './tag-requests';
import { fetchWallets, type WalletLists } from './wallet-requests';

/** Each list stands for itself: one that could not be read leaves the others valid. */
export type LedgerLists = {
  wallets: Outcome<WalletLists>;
  categories: Outcome<Category[]>;
  categoryScopes: Outcome<CategoryScopes>;
  tags: Outcome<Tag[]>;
  funds: Outcome<Fund[]>;
  currencyPending: Outcome<CurrencyPending | null>;
  settings: Outcome<SpendingSettings>;
};

/** So many new categories mean that the person has just begun, and gets starter tags too. */
export const STARTER_SEED_COUNT = 28;

/** Whose starter categories have been seen to since the app started. */
let seeded: { userId: string; tagsDue: boolean } | undefined;

async function readCategories(userId: string): Promise<Outcome<Category[]>> {
  const isFirst = seeded?.userId !== userId;
  if (isFirst) {
    const made = await ensureDefaultCategories();
    if (made.error) return made;
    seeded = { userId, tagsDue: made.data >= STARTER_SEED_COUNT };
  }
  const read = await fetchCategories();
  if (isFirst || !read.data || read.data.some(({ owner_id }) => owner_id === userId)) return read;
  // Whoever has erased everything begins anew.
  seeded = undefined;
  return readCategories(userId);
}

export async function readLists(userId: string): Promise<LedgerLists> {
  const [wallets, categories, categoryScopes, tags, funds, currencyPending, settings] = await Promise.all([
    fetchWallets(userId),
    readCategories(userId),
    fetchCategoryWallets(),
    fetchTags(),
    fetchFunds(),
    fetchCurrencyPending(),
    fetchSettings(userId),
  ]);
  return { wallets, categories, categoryScopes, tags, funds, currencyPending, settings };
}

/** The tags read, or the starter tags of somebody new who has none. */
export async function withStarterTags(userId: string, tags: Outcome<Tag[]>): Promise<Outcome<Tag[]>> {
  if (!tags.data || seeded?.userId !== userId || !seeded.tagsDue) return tags;
  seeded.tagsDue = false;
  if (tags.data.length > 0) return tags;
  await seedStarterTags(t('flow.starterTags').split('|').filter(Boolean));
  const made = await fetchTags();
  return made.error ? tags : made;
}
