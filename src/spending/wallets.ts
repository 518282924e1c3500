import { groupedBy } from '@/core/grouped';
import { deviceKeys } from '@/core/storage';

import { countedAs, parentMap, topOf } from './category-tree';
import type { Category, CategoryScopes, MemberRole, Wallet, WalletRole } from './records';

// A view is the id of one wallet or one of these.
export const ALL_WALLETS = 'all';
/** The person's own wallets that nobody else sees. */
export const ALL_PRIVATE = 'all-private';
export const ALL_SHARED = 'all-shared';

type Owned = Pick<Wallet, 'owner_id' | 'shared'>;

export function isPrivateWallet(wallet: Owned, me: string): boolean {
  return wallet.owner_id === me && !wallet.shared;
}

export type WalletView = { view: string; picked: Wallet | null; scope: readonly Wallet[] };

/**
 * The wallets of a view; one that names an archived or lost wallet shows all. The views of several hold archived wallets,
 * too: what went through them stays part of the past.
 */
export function resolveWalletView(
  wallets: readonly Wallet[],
  archived: readonly Wallet[],
  view: string,
  me: string,
): WalletView {
  const picked = wallets.find((wallet) => wallet.id === view);
  if (picked) return { view, picked, scope: [picked] };
  const all = [...wallets, ...archived];
  if (view !== ALL_PRIVATE && view !== ALL_SHARED) return { view: ALL_WALLETS, picked: null, scope: all };
  const wanted = view === ALL_PRIVATE;
  return { view, picked: null, scope: all.filter((wallet) => isPrivateWallet(wallet, me) === wanted) };
}

export type SharedGroup = { owner: string; items: readonly Wallet[] };

/** All but the person's private wallets by owner, the person's own first. */
export function sharedGroups(wallets: readonly Wallet[], me: string): SharedGroup[] {
  const others = wallets.filter((wallet) => !isPrivateWallet(wallet, me));
  return [...groupedBy(others, (wallet) => wallet.owner_id)]
    .map(([owner, items]) => ({ owner, items }))
    .sort((a, b) => Number(b.owner === me) - Number(a.owner === me));
}

/** `group` is "private" or the owner's user id. */
export type WalletPick = { wallet: Wallet; group: string };

/** The order in which wallets are offered. */
export function walletPickOrder(wallets: readonly Wallet[], me: string): WalletPick[] {
  return [
    ...wallets
      .filter((wallet) => isPrivateWallet(wallet, me))
      .map((wallet) => ({ wallet, group: 'private' })),
    ...sharedGroups(wallets, me).flatMap(({ owner, items }) =>
      items.map((wallet) => ({ wallet, group: owner })),
    ),
  ];
}

export async function getViewWallet(userId: string): Promise<string> {
  return (await deviceKeys.walletView(userId).read()) ?? ALL_WALLETS;
}

export async function setViewWallet(userId: string, view: string): Promise<void> {
  await deviceKeys
    .walletView(userId)
    .write(view)
    .catch(() => {});
}

export function walletRoleOf(
  wallet: Owned & Pick<Wallet, 'kind'> & Partial<Pick<Wallet, 'archived_at'>>,
  me: string,
  memberRole?: MemberRole,
): WalletRole {
  if (wallet.owner_id === me) return 'owner';
  // The debt of a credit card belongs to its owner, whoever was let in, and only they bring an archived wallet back.
  const open = wallet.shared && wallet.kind !== 'credit_card' && !wallet.archived_at;
  return open ? (memberRole ?? 'view') : 'view';
}

export function canWriteWallet(role: WalletRole): boolean {
  return role !== 'view';
}

/** The app's categories and the person's own. */
export function ownCategories(categories: readonly Category[], me: string | null): Category[] {
  return categories.filter(({ owner_id: owner }) => !owner || owner === me);
}

export function scopeMapOf(
  rows: readonly { category_id: string; wallet_id: string }[],
): Map<string, readonly string[]> {
  const byCategory = groupedBy(rows, (row) => row.category_id);
  return new Map([...byCategory].map(([id, scoped]) => [id, scoped.map((row) => row.wallet_id)]));
}

type ScopedCategory = Pick<Category, 'id' | 'owner_id' | 'parent_id'>;

/** The wallets that a category is limited to, or null; a child follows its parent. */
export function scopeOf(category: ScopedCategory, scopes: CategoryScopes): readonly string[] | null {
  if (!category.owner_id) return null;
  const wallets = scopes.get(category.parent_id ?? category.id);
  return wallets?.length ? wallets : null;
}

export function inWallet(category: ScopedCategory, wallet: string | null, scopes: CategoryScopes): boolean {
  return !wallet || (scopeOf(category, scopes)?.includes(wallet) ?? true);
}

export function forWallet<C extends ScopedCategory>(
  categories: readonly C[],
  wallet: string | null,
  scopes: CategoryScopes,
): C[] {
  return categories.filter((category) => inWallet(category, wallet, scopes));
}

/** What to offer as filters: the categories that the entries count in, with their parents, and the person's usable ones. */
export function filterableCategories(
  categories: readonly Category[],
  me: string | null,
  usedIds: Iterable<string | null | undefined>,
  pickedWallet: string | null,
  scopes: CategoryScopes,
): Category[] {
  const parentOf = parentMap(categories, me ?? '');
  const shown = new Set(forWallet(ownCategories(categories, me), pickedWallet, scopes).map(({ id }) => id));
  for (const used of new Set(usedIds)) {
    if (!used) continue;
    shown.add(countedAs(used, parentOf));
    shown.add(topOf(used, parentOf));
  }
  return categories.filter(({ id }) => shown.has(id));
}
