/*
 * Turns the stored spending tables into two exports: one line for each entry of the exporting
 * person, and one mixed table of setup rows whose first column tells the kinds apart. Ids are
 * resolved to names through lookups that both tables share. Entries of other people stay out of
 * the list but still count in wallet balances, so the filtered and the unfiltered entries must not
 * be swapped. Planned amounts are taken out of the current balances.
 */
import type { CsvValue } from '@/core/csv';
import { exact } from '@/core/exact';
import { groupedBy } from '@/core/grouped';
import type { Asset, Cashflow, Goal } from '@/core/records';
import { t } from '@/i18n/text';
import { categoryLabelOf } from '@/spending/labels';
import {
  asTxn,
  budgetFromRow,
  type BudgetRow,
  type Category,
  type CategoryKind,
  type Fund,
  type Subscription,
  type SubscriptionPrice,
  type Tag,
  type TxnRow,
  type Wallet,
} from '@/spending/records';
import { balanceAt, scheduledByWallet } from '@/spending/totals';
import { WINDOW_END } from '@/spending/txn-window';

import { type ExportTable, listsIn, namesIn, tableOf, yesNo } from './export-table';

/** As stored: unlike the spending screens, the export reads whole tables. */
export type SpendingRows = {
  /**
   * The balance fields are left out because they are worked out here, from walletBalances and the
   * entries.
   */
  wallets: readonly Omit<Wallet, 'balance' | 'scheduled' | 'my_role' | 'recorders'>[];
  walletBalances: readonly { wallet_id: string; balance: number | null }[];
  txns: readonly TxnRow[];
  categories: readonly Category[];
  categoryWallets: readonly { category_id: string; wallet_id: string }[];
  budgets: readonly BudgetRow[];
  budgetCategories: readonly { budget_id: string; category_id: string }[];
  tags: readonly Tag[];
  subscriptions: readonly Subscription[];
  subscriptionPrices: readonly SubscriptionPrice[];
  funds: readonly Fund[];
  settings: readonly {
    user_id: string;
    payday: number;
    include_in_wealth: boolean;
    data_currency: string | null;
  }[];
};

type Context = {
  /** Of the person who exports: others' entries stay out. */
  userId: string;
  /**
   * Stands in as the entries' currency when the settings give none.
   */
  baseCurrency: string;
  today: string;
  assets: readonly Asset[];
  cashflows: readonly Cashflow[];
  goals: readonly Goal[];
};

/**
 * This order is that of both header and cells, and SetupRow takes its allowed keys from the list.
 */
const SETUP_COLUMNS = [
  'muc',
  'id',
  'ten',
  'loai',
  'so_du_dau',
  'so_du_hien_tai',
  'dung_chung',
  'khong_cong_vao_tong',
  'da_luu_tru',
  'an',
  'mau',
  'gia_tri',
  'ngay',
  'ghi_chu',
  'danh_muc_cha',
  'vi',
  'danh_muc',
] as const;

/** `muc` names the kind of row; each kind fills columns of its own. */
type SetupRow = { muc: string } & Partial<Record<(typeof SETUP_COLUMNS)[number], CsvValue>>;

/** What the person has recorded and set up for their own spending. */
export function spendingTables(
  rows: SpendingRows,
  { userId, baseCurrency, today, assets, cashflows, goals }: Context,
) {
  const isOwn = ({ owner_id }: { owner_id: string | null }) => owner_id === userId;
  const settings = rows.settings.find(({ user_id }) => user_id === userId);
  const walletName = namesIn(rows.wallets);
  const subscriptionName = namesIn(rows.subscriptions);
  const assetName = namesIn(assets);
  const goalName = namesIn(goals);
  // An entry knows its cashflow but not its asset, so the asset's name is found in two steps, by
  // way of this map.
  const assetOfFlow = new Map(cashflows.map(({ id, asset_id }) => [id, asset_id]));
  const txnsSeen = rows.txns.map(asTxn);
  const txns = txnsSeen.filter(isOwn);
  // Others have categories of the same names.
  const used = new Set(txns.map(({ category_id }) => category_id));
  // Someone else's category counts only if one of the person's entries uses it; otherwise its
  // equal name would force an id behind the person's own category.
  const labelsOf = (kind: CategoryKind) =>
    namesIn(
      rows.categories
        .filter((category) => category.kind === kind)
        .filter((category) => !category.owner_id || isOwn(category) || used.has(category.id))
        .map((category) => ({ id: category.id, name: categoryLabelOf(t, category) })),
    );
  // "Balance adjustment" is money in as well as money out, which each row says beside it.
  const [spentOn, earnedBy] = [labelsOf('expense'), labelsOf('income')];
  // A category has one kind, so at most one of the two lookups knows its id. A null or unread id
  // gives undefined and so an empty cell.
  const label = (id: string | null) => spentOn(id) ?? earnedBy(id);

  const expenseTxns = tableOf(txns, {
    id: (row) => row.id,
    ngay: (row) => row.occurred_on,
    loai: (row) => row.kind,
    so_tien: (row) => row.amount,
    // With || an empty data_currency falls back to the base currency too, which ?? would not do.
    tien_te: () => settings?.data_currency || baseCurrency,
    // An unread wallet is shown by its id, so the entry still tells that there was one.
    vi: (row) => walletName(row.wallet_id) ?? row.wallet_id,
    vi_dich: (row) => walletName(row.to_wallet_id) ?? row.to_wallet_id,
    // What is left of a transfer between people who parted is stored with one.
    danh_muc: (row) => (row.kind === 'transfer' ? null : label(row.category_id)),
    nhan: (row) => row.tags.join('; '),
    tinh_vao_gia_san: (row) => yesNo(row.in_wealth),
    tai_san_gia_san: (row) => assetName(assetOfFlow.get(row.asset_cashflow_id ?? '')),
    ghi_chu: (row) => row.note,
    dia_diem: (row) => row.location,
    muc_tieu: (row) => goalName(row.goal_id),
  });

  const balances = new Map(rows.walletBalances.map(({ wallet_id, balance }) => [wallet_id, balance]));
  const scheduled = scheduledByWallet(txnsSeen, today);
  // The stored balance includes planned entries, so they are subtracted: -12.5 with a planned
  // expense of 2 gives -12.5 - (-2) = -10.5. When the balance row is missing or holds null,
  // opening_balance is the starting figure.
  const balanceOf = ({ id, opening_balance }: { id: string; opening_balance: number }) =>
    exact((balances.get(id) ?? opening_balance) - (scheduled.get(id) ?? 0));
  // A linked card began with what its debt owed before these entries.
  const beginningOf = ({ id, liability_id, opening_balance }: (typeof rows.wallets)[number]) =>
    liability_id
      ? balanceAt(balances.get(id) ?? 0, txnsSeen, new Set([id]), '0000-01-01', WINDOW_END)
      : opening_balance;
  const walletsOf = listsIn(
    rows.categoryWallets,
    ({ category_id }) => category_id,
    ({ wallet_id }) => walletName(wallet_id) ?? wallet_id,
  );
  const categoriesByBudget = groupedBy(rows.budgetCategories, ({ budget_id }) => budget_id);

  function budgetSetup(row: BudgetRow): SetupRow {
    // budgetFromRow takes the categories nested in the row, so the separately read pairs are put
    // there first; a budget without pairs gets undefined.
    const budget = budgetFromRow({ ...row, hf_budget_categories: categoriesByBudget.get(row.id) });
    // A total budget is described by a fixed phrase, others by their categories. The same text
    // serves as the name of a budget that has none.
    const covered = budget.is_total ? t('flow.budget.total') : budget.category_ids.map(label).join(', ');
    return {
      muc: 'han_muc',
      id: budget.id,
      ten: budget.name || covered,
      vi: budget.wallet_id ? walletName(budget.wallet_id) : t('flow.budget.allWallets'),
      danh_muc: covered,
      gia_tri: budget.amount,
      mau: budget.color,
      ghi_chu: budget.note,
    };
  }

  // The kinds follow one another in the file in this order. Only wallets and categories are
  // filtered by owner here; the other tables are written as given.
  const setup: SetupRow[] = [
    ...rows.wallets.filter(isOwn).map((row) => ({
      muc: 'vi',
      id: row.id,
      ten: walletName(row.id),
      loai: row.kind,
      so_du_dau: beginningOf(row),
      so_du_hien_tai: balanceOf(row),
      dung_chung: yesNo(row.shared),
      khong_cong_vao_tong: yesNo(row.exclude_from_total),
      da_luu_tru: row.archived_at,
      mau: row.color,
    })),
    ...rows.categories.filter(isOwn).map((row) => ({
      muc: 'danh_muc',
      id: row.id,
      ten: label(row.id),
      loai: row.kind,
      an: yesNo(row.hidden),
      mau: row.color,
      danh_muc_cha: label(row.parent_id),
      vi: walletsOf(row.id).join(', '),
    })),
    ...rows.budgets.map(budgetSetup),
    ...rows.tags.map((row) => ({ muc: 'nhan', id: row.id, ten: row.name, mau: row.color })),
    ...rows.subscriptions.map((row) => ({
      muc: 'goi_dang_ky',
      id: row.id,
      ten: subscriptionName(row.id),
      loai: row.cycle,
      gia_tri: row.amount,
      ngay: row.next_due,
      da_luu_tru: row.cancelled_on,
      dung_chung: row.share_kind && [row.share_kind, row.shared_with].filter(Boolean).join(': '),
      mau: row.color,
      ghi_chu: row.note,
    })),
    ...rows.funds.map((row) => ({
      muc: 'quy_du_chi',
      id: row.id,
      ten: row.name,
      vi: walletName(row.wallet_id),
      gia_tri: row.target_amount,
      ngay: row.due_on,
      mau: row.color,
    })),
    ...rows.subscriptionPrices.map((row) => ({
      muc: 'gia_goi',
      id: row.subscription_id,
      ten: subscriptionName(row.subscription_id),
      gia_tri: row.amount,
      ngay: row.effective_from,
    })),
  ];
  // These rows carry no id, since they come from the person's one settings record; without it all
  // three are left out.
  if (settings)
    setup.push(
      { muc: 'ngay_luong', gia_tri: settings.payday },
      { muc: 'tinh_vao_gia_san', gia_tri: yesNo(settings.include_in_wealth) },
      { muc: 'tien_te_so_lieu', gia_tri: settings.data_currency },
    );
  // Each row is spread over all 17 columns, and a key that its kind lacks gives an undefined cell,
  // which keeps the lines equally wide.
  const expenseSetup = {
    header: SETUP_COLUMNS,
    rows: setup.map((row) => SETUP_COLUMNS.map((column) => row[column])),
  };
  return { expenseTxns, expenseSetup } satisfies Record<string, ExportTable>;
}
