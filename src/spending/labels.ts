import { useApp } from '@/core/app-state';
import { dotted } from '@/core/dotted';
import { groupedBy } from '@/core/grouped';
import { listed } from '@/i18n/listed';
import { type Translate, useText } from '@/i18n/text';

import { type CategoryParents, orderTree, parentMap } from './category-tree';
import { useHf } from './hf-provider';
import { type CategoryKey, DEFAULT_CATEGORY_LOOK } from './look-tables';
import { categoryLook, type Look, walletLook } from './looks';
import type { Budget, Category, CategoryKind, Wallet } from './records';
import { isPrivateWallet, walletPickOrder } from './wallets';

function isCategoryKey(key: string | null): key is CategoryKey {
  return key !== null && Object.hasOwn(DEFAULT_CATEGORY_LOOK, key);
}

export type NamedCategory = Pick<Category, 'name' | 'system_key' | 'default_key'>;

/** A key from a newer version, which has no text here, is passed over. */
export function categoryLabelOf(t: Translate, category: NamedCategory): string {
  const { name, system_key: systemKey, default_key: defaultKey } = category;
  if (isCategoryKey(systemKey)) return t(`flow.cat.${systemKey}`);
  return name || t(`flow.cat.${isCategoryKey(defaultKey) ? defaultKey : 'other_expense'}`);
}

export function useCategoryLabel(): (category: Category) => string {
  const t = useText();
  return (category) => categoryLabelOf(t, category);
}

export function useCategoryParents(): CategoryParents {
  return parentMap(useHf().categories, useApp().session?.user.id ?? '');
}

/** A category or a wallet as the searchable picker shows it. */
type PickerItem = { id: string; title: string; sub?: string; look: Look };

export type CategoryItem = PickerItem & {
  /** A child under its parent. */
  indent: boolean;
  group: CategoryKind;
  /** Searched, never shown. */
  keywords: string;
};

/** One category, or several. */
type Selected = string | readonly string[] | null;

function categoryItemsOf(t: Translate, categories: readonly Category[], selected?: Selected): CategoryItem[] {
  const kept = [selected].flat();
  const shown = categories.filter((category) => !category.hidden || kept.includes(category.id));
  const labelById = new Map(shown.map((category) => [category.id, categoryLabelOf(t, category)]));
  const namesakes = groupedBy(shown, ({ id }) => labelById.get(id));
  /** "Balance adjustment" is money in as well as money out. */
  const hasTwin = ({ id, kind }: Category) =>
    namesakes.get(labelById.get(id))?.some((other) => other.kind !== kind) ?? false;
  return orderTree(shown).map(({ cat, depth }) => {
    const parent = cat.parent_id ? labelById.get(cat.parent_id) : undefined;
    const twin = hasTwin(cat) ? t(`flow.add.${cat.kind}`) : undefined;
    return {
      id: cat.id,
      title: labelById.get(cat.id) ?? '',
      sub: cat.hidden ? t('flow.cats.hiddenBadge') : (parent ?? twin),
      indent: depth === 1,
      look: categoryLook(cat),
      group: cat.kind,
      keywords: [cat.default_key, cat.system_key, parent].filter(Boolean).join(' '),
    };
  });
}

/** Hidden categories are offered only when selected. */
export function useCategoryItems(): (categories: readonly Category[], selected?: Selected) => CategoryItem[] {
  const t = useText();
  return (categories, selected) => categoryItemsOf(t, categories, selected);
}

export type WalletItem = PickerItem & {
  avatarUrl: string | null;
  /** The balance. */
  right: string;
  /** The heading over the wallets of one owner. */
  section: string;
};

/** The heading over a group of wallets: "private" or what one owner shares. */
export function useWalletGroupLabel(): (group: string) => string {
  const t = useText();
  const { members, session } = useApp();
  return (group) => {
    if (group === 'private') return t('flow.wallet.groupPrivate');
    if (group === session?.user.id) return t('flow.wallet.sharedByMe');
    const owner = members.find((member) => member.user_id === group);
    return owner ? t('flow.wallet.sharedBy', { name: owner.name }) : t('flow.wallet.someone');
  };
}

/** Who sees private wallets, where somebody else in the household could ask and no shared one shows the difference. */
export function usePrivateWalletNote(): string | undefined {
  const t = useText();
  const { members, session } = useApp();
  const { wallets } = useHf();
  const me = session?.user.id ?? '';
  const hasOthers = members.some(({ user_id: user }) => user !== null && user !== me);
  const explained = wallets.some((wallet) => !isPrivateWallet(wallet, me));
  return hasOthers && !explained ? t('flow.wallet.privateNote') : undefined;
}

/** Whose wallet it is; nothing is said of one's own. */
export function useWalletOwner(): (wallet: Wallet) => string | undefined {
  const t = useText();
  const { members } = useApp();
  return (wallet) => {
    if (wallet.my_role === 'owner') return undefined;
    const owner = members.find((member) => member.user_id === wallet.owner_id);
    return owner && t('flow.wallet.ownedBy', { name: owner.name });
  };
}

export function useWalletItems(): (wallets: readonly Wallet[]) => WalletItem[] {
  const t = useText();
  const { money, session } = useApp();
  const groupLabel = useWalletGroupLabel();
  const me = session?.user.id ?? '';

  return (wallets) =>
    walletPickOrder(wallets, me).map(({ wallet, group }) => {
      const kind = t(`flow.wallet.kinds.${wallet.kind}`, {}, wallet.kind);
      return {
        id: wallet.id,
        title: wallet.name,
        sub: wallet.owner_id === me ? kind : dotted(kind, t(`flow.walletRoles.${wallet.my_role}`)),
        look: walletLook(wallet),
        avatarUrl: wallet.avatar_url,
        right: money(wallet.balance),
        section: groupLabel(group),
      };
    });
}

export type BudgetLabels = {
  name: (budget: Budget) => string;
  /** The wallets it watches. */
  scope: (budget: Budget) => string;
  /** Its name, with the wallet where it watches just one. */
  fullName: (budget: Budget) => string;
  /** Its categories that still exist. */
  catsOf: (budget: Budget) => Category[];
  firstCat: (budget: Budget) => Category | null;
};

export function useBudgetLabel(): BudgetLabels {
  const t = useText();
  const { categories, walletById } = useHf();

  // As they are listed, whatever the order they were chosen in: the first one gives the budget its look.
  const catsOf = ({ category_ids: ids }: Budget) =>
    orderTree(categories.filter(({ id }) => ids.includes(id))).map(({ cat }) => cat);
  function name(budget: Budget) {
    const labels = budget.is_total ? [] : catsOf(budget).map((category) => categoryLabelOf(t, category));
    return budget.name?.trim() || listed(t, labels) || t('flow.budget.total');
  }
  function scope({ wallet_id: wallet }: Budget) {
    if (!wallet) return t('flow.budget.allWallets');
    return walletById.get(wallet)?.name ?? t('flow.budget.unknownWallet');
  }
  return {
    name,
    scope,
    fullName: (budget) => name(budget) + (budget.wallet_id ? ` · ${scope(budget)}` : ''),
    catsOf,
    firstCat: (budget) => catsOf(budget)[0] ?? null,
  };
}
