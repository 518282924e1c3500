/*
 * Holds a table of requests as data: each entry of calls names one request, the lowest role it is
 * open to, and a function that builds a working set of arguments from the ids of a household. The
 * optional fields tell how single arguments behave when they are swapped for another household's
 * record, set to null or taken below zero. The builders goal, debt and entry supply the common
 * part of several entries, which then add or override keys after the spread. The entries keep no
 * state between them, and dates come from the day the module is loaded.
 */
import { day, type Row } from './database.ts';
import { closedDay, type Ids } from './full-household.ts';

/**
 * Whose request is taken: any account's; that of anybody in a household, on what is their own or on what they see;
 * of every role but the viewer; of owner and partner; of the owner alone.
 */
export type Level = 'account' | 'member' | 'writer' | 'manager' | 'owner';

/** One request of the app, to a function or straight to a table, as the owner of a household makes it. */
export type Call = {
  /**
   * Either a function name or, with a space in it, a verb and a table, as in 'update families'. It
   * is no unique key: hf_save_transaction stands in the list five times, once for each shape of
   * its arguments, so a lookup by name alone would find just the first.
   */
  name: string;
  level: Level;
  /**
   * A function because the ids are known only once a household exists. Each run builds a new
   * object with new nested lists, so a changed argument does not leak into the next use.
   */
  args: (of: Ids) => Row;
  /** The household of these tests has no use for it. */
  refused?: boolean;
  /** For each argument that names a record: the answer when the record is of another household. */
  foreign?: Record<string, string>;
  /** Arguments that may be null although they have no default. */
  nulls?: string[];
  /** Arguments that may be below zero. */
  below?: string[];
  /** Arguments that are only compared, cut to length, or not used in this case: nothing in them does harm. */
  free?: string[];
};

/**
 * Taken once at import, so every entry agrees on the day, and a run that passes midnight keeps the
 * day it started with.
 */
const today = day(0);
/**
 * Says that this record was not found. It is the shared answer for households, cashflows, debts,
 * closings and goals, while assets and wallets answer with codes such as asset_not_found.
 */
const notFound = 'Không tìm thấy bản ghi này.';
/**
 * Says that no open debt was found because it is closed or was just deleted. Charging and paying
 * expect it; closing a debt expects the plain notFound instead, so the two are not
 * interchangeable.
 */
const debtNotOpen = 'Không tìm thấy khoản nợ đang mở. Khoản nợ này đã đóng hoặc vừa bị xoá.';

/**
 * Spread first by both save_goal entries. Keys written after the spread win, which is how the
 * second entry turns 'SaveUp' into 'Retirement'.
 */
const goal = (of: Ids) => ({
  p_family_id: of.family,
  p_name: 'x',
  p_type: 'SaveUp',
  p_target_amount: 5,
  p_target_date: today,
});
/**
 * The keys are column names without the p_ prefix, because these values go straight into the
 * liabilities table. The household or the row's id is left to the entry: an insert needs
 * family_id, an update needs id.
 */
const debt = (of: Ids) => ({
  name: 'x',
  category: 'Other',
  lender: 'x',
  current_balance: 5,
  original_amount: 5,
  interest_rate: 5,
  interest_type: 'Flat',
  is_secured: true,
  term_months: 5,
  reason: 'x',
  notes: 'x',
  start_date: today,
  owner_id: of.profile,
  avatar_url: 'x',
});
/**
 * An edit of an existing expense, since p_id is filled. An expense moves money out of one wallet,
 * hence the null p_to_wallet_id; the transfer entry reverses this by naming a second wallet and
 * setting the category to null.
 */
const entry = (of: Ids) => ({
  p_id: of.entry,
  p_kind: 'expense',
  p_wallet_id: of.wallet,
  p_to_wallet_id: null,
  p_amount: 5,
  p_category_id: of.category,
  p_note: 'x',
  p_tags: ['x'],
  p_occurred_on: today,
});
/**
 * Shared by all five hf_save_transaction entries. The transfer adds p_category_id to it, because
 * only there is the category null.
 */
const entryNulls = ['p_id', 'p_to_wallet_id', 'p_note', 'p_tags'];

/**
 * Keys of foreign may be paths: 'p_values.asset_id' means the asset_id inside the elements of
 * p_values. An answer is a message, an error code, or one of the words 'nothing' and 'ignored'
 * where no error is expected. A path must match a key that args really builds, so rename both
 * together.
 */
export const calls: Call[] = [
  // Household
  { name: 'accept_family_invite', level: 'account', args: (of) => ({ p_token: of.token }), refused: true },
  {
    name: 'ai_status',
    level: 'account',
    args: () => ({ p_policy_version: 'x' }),
    free: ['p_policy_version'],
  },
  {
    name: 'ai_ticket',
    level: 'account',
    args: () => ({ p_policy_version: 'x' }),
    free: ['p_policy_version'],
  },
  { name: 'change_base_currency', level: 'owner', args: () => ({ p_to: 'USD', p_rate: 2 }) },
  {
    name: 'create_family',
    level: 'account',
    args: () => ({ family_name: 'x', my_display_name: 'x' }),
    refused: true,
  },
  {
    name: 'create_family_invite',
    level: 'owner',
    args: (of) => ({ p_member_id: of.profile, p_family_role: 'basic', p_email: 'new@example.com' }),
    foreign: { p_member_id: 'Hồ sơ này không nhận được lời mời.' },
    nulls: ['p_member_id'],
  },
  { name: 'delete_my_account', level: 'account', args: () => ({ p_role: 'owner' }) },
  { name: 'invite_mail_ticket', level: 'owner', args: (of) => ({ p_token: of.token }), free: ['p_token'] },
  {
    name: 'preview_family_invite',
    level: 'account',
    args: (of) => ({ p_token: of.token }),
    free: ['p_token'],
  },
  {
    name: 'record_consent',
    level: 'account',
    args: () => ({ p_purpose: 'terms', p_granted: true, p_policy_version: 'x', p_app_version: 'x' }),
    nulls: ['p_app_version'],
  },
  {
    name: 'revoke_family_invite',
    level: 'owner',
    args: (of) => ({ p_invite_id: of.invite }),
    foreign: { p_invite_id: 'Lời mời không tồn tại.' },
  },
  { name: 'stored_answer', level: 'account', args: () => ({ p_key: 'x', p_left: true }), free: ['p_key'] },
  {
    name: 'transfer_family_ownership',
    level: 'owner',
    // Handing over the household and unlinking an account both take of.accountMember, whereas the
    // invitation above takes of.profile. Keep the two apart when copying an entry.
    args: (of) => ({ p_new_owner: of.accountMember }),
    foreign: { p_new_owner: 'Người nhận không thuộc gia đình này.' },
  },
  {
    name: 'unlink_member_account',
    level: 'owner',
    args: (of) => ({ p_member_id: of.accountMember }),
    foreign: { p_member_id: notFound },
  },

  // Assets
  {
    name: 'asset_realized_pnl',
    level: 'member',
    args: (of) => ({ p_asset: of.asset }),
    foreign: { p_asset: 'asset_not_found' },
  },
  {
    name: 'create_asset',
    level: 'writer',
    // p_owner_ids stands under both foreign and nulls: leaving the owners out is allowed, naming a
    // member of another household is not. The same pair of rules holds for set_asset_owners.
    args: (of) => ({
      p_family: of.family,
      p_name: 'Car',
      p_category: 'Business',
      p_currency: 'VND',
      p_liquidity: 'Low',
      p_start_date: today,
      p_owner_ids: [of.profile],
      p_initial_amount: 5,
      p_brand: 'x',
      p_notes: 'x',
      p_do_not_sell: true,
      p_avatar_url: 'x',
      p_foreign_amount: 2,
      p_initial_note: 'x',
    }),
    foreign: { p_family: notFound, p_owner_ids: 'Thành viên không thuộc gia đình này.' },
    nulls: ['p_owner_ids'],
  },
  {
    name: 'create_transfer',
    level: 'writer',
    // The amount of 5 is a part of the 50 given as the value before. p_raised is -1 because
    // anything above zero, say 3, would count as 0 and so tell nothing.
    args: (of) => ({
      p_from: of.asset,
      p_to: of.spareAsset,
      p_amount: 5,
      p_date: today,
      p_contributor: of.profile,
      p_foreign_amount: 1,
      p_foreign_out: 1,
      p_value_before: 50,
      p_note: 'x',
      p_raised: -1,
    }),
    free: ['p_raised', 'p_foreign_out'], // The first counts as zero above it, the second only between two foreign currencies.
    foreign: {
      p_from: 'asset_not_found',
      p_to: 'asset_not_found',
      p_contributor: 'contributor_other_family',
    },
  },
  {
    name: 'delete_cashflow',
    level: 'writer',
    args: (of) => ({ p_id: of.flow }),
    foreign: { p_id: notFound },
  },
  {
    name: 'merge_assets',
    level: 'manager',
    // The target and each source must share one household, so a foreign id on either side gives
    // the same answer.
    args: (of) => ({ p_target: of.asset, p_sources: [of.spareAsset] }),
    foreign: {
      p_target: 'Chỉ gộp được các tài sản cùng gia đình.',
      p_sources: 'Chỉ gộp được các tài sản cùng gia đình.',
    },
  },
  {
    name: 'reset_asset_cost_basis',
    level: 'writer',
    args: (of) => ({ p_asset: of.asset, p_principal: 5 }),
    foreign: { p_asset: 'asset_not_found' },
  },
  {
    name: 'revalue_asset',
    level: 'writer',
    args: (of) => ({ p_asset: of.asset, p_new_value: 5 }),
    foreign: { p_asset: 'asset_not_found' },
  },
  {
    name: 'set_asset_closed',
    level: 'writer',
    nulls: ['p_closed'],
    // Closing uses of.emptyAsset, not the of.asset of the neighbouring entries, just as closing a
    // debt below uses of.paidDebt. Swapping in the common record would change what is being asked.
    args: (of) => ({ p_asset: of.emptyAsset, p_closed: true }),
    foreign: { p_asset: 'asset_not_found' },
  },
  {
    name: 'set_asset_owners',
    level: 'writer',
    args: (of) => ({ p_asset: of.asset, p_owner_ids: [of.profile] }),
    foreign: { p_asset: 'asset_not_found', p_owner_ids: 'Thành viên không thuộc gia đình này.' },
    nulls: ['p_owner_ids'],
  },
  {
    name: 'wealth_withdraw_to_wallet',
    level: 'writer',
    // A foreign wallet has no single answer in this list. Here it is hf_withdraw_not_owner,
    // elsewhere not_wallet_owner, bad_wallet, import_bad_wallet, category_scope_wallet or
    // fund_wallet_invalid, so take the answer from the function in question and not from a similar
    // entry.
    args: (of) => ({
      p_asset_id: of.asset,
      p_amount: 5,
      p_date: today,
      p_note: 'x',
      p_contributor: of.profile,
      p_foreign_amount: 1,
      p_value_before: 50,
      p_wallet_id: of.wallet,
      p_raised: -1,
    }),
    free: ['p_raised'], // Above zero it counts as zero.
    foreign: {
      p_asset_id: 'asset_not_found',
      p_contributor: 'contributor_other_family',
      p_wallet_id: 'hf_withdraw_not_owner',
    },
    nulls: ['p_note', 'p_contributor', 'p_foreign_amount', 'p_value_before'],
  },

  // Debts
  {
    name: 'charge_debt',
    level: 'writer',
    // The debt has to be an open one, since the expected answer for a debt that cannot be found
    // speaks of closed and deleted debts alike.
    args: (of) => ({
      p_liability: of.debt,
      p_amount: 5,
      p_date: today,
      p_asset: of.asset,
      p_contributor: of.profile,
      p_note: 'x',
      p_borrowed: true,
    }),
    foreign: {
      p_liability: debtNotOpen,
      p_asset: 'asset_not_found',
      p_contributor: 'contributor_other_family',
    },
  },
  {
    name: 'pay_debt',
    level: 'writer',
    args: (of) => ({
      p_liability: of.debt,
      p_amount: 5,
      p_date: today,
      p_asset: of.asset,
      p_interest: 1,
      p_contributor: of.profile,
      p_note: 'x',
      p_raised: -1,
    }),
    free: ['p_raised'], // Above zero it counts as zero.
    foreign: {
      p_liability: debtNotOpen,
      p_asset: 'asset_not_found',
      p_contributor: 'contributor_other_family',
    },
  },
  {
    name: 'edit_debt_payment',
    level: 'writer',
    // Amount 6 differs from the 5 used for payments. The answer 'ignored' occurs only here: a
    // foreign contributor is no error but has no effect, while a foreign p_id is still refused.
    args: (of) => ({
      p_id: of.movement,
      p_amount: 6,
      p_date: today,
      p_interest: 1,
      p_note: 'x',
      p_contributor: of.profile,
    }),
    foreign: { p_id: notFound, p_contributor: 'ignored' }, // The member of a movement never changes.
  },
  {
    name: 'delete_debt_payment',
    level: 'writer',
    args: (of) => ({ p_id: of.movement }),
    foreign: { p_id: notFound },
  },
  {
    name: 'set_liability_closed',
    level: 'writer',
    nulls: ['p_closed'],
    args: (of) => ({ p_liability: of.paidDebt, p_closed: true }),
    foreign: { p_liability: notFound },
  },

  // Closings and goals
  {
    name: 'close_month',
    level: 'manager',
    // The closing is dated five days back, not today. Its values are a list of objects, so the
    // foreign asset is reached by a path, and one message covers both a closed asset and one of
    // another household.
    args: (of) => ({ p_family: of.family, p_as_of: day(-5), p_values: [{ asset_id: of.asset, value: 5 }] }),
    foreign: {
      p_family: notFound,
      'p_values.asset_id': 'Tài sản không hợp lệ: có tài sản đã đóng hoặc không thuộc gia đình.',
    },
    nulls: ['p_values'],
  },
  {
    name: 'delete_snapshot',
    level: 'manager',
    // Whether this is refused is worked out at import by comparing the first four characters of
    // two dates, which sort like numbers. With a closing on 2023-12-28 and day(-3.5) in 2024,
    // '2023' < '2024' is true and a refusal is expected; with both in 2024 it is false and the
    // deletion should go through.
    args: (of) => ({ p_id: of.closing }),
    refused: closedDay.slice(0, 4) < day(-3.5).slice(0, 4), // In January the closing lies in a year that is over.
    foreign: { p_id: notFound },
  },
  {
    name: 'get_health_score',
    level: 'member',
    free: ['p_as_of'],
    args: (of) => ({ p_family: of.family, p_as_of: today }),
    foreign: { p_family: notFound },
  },
  {
    name: 'save_goal',
    level: 'writer',
    // Changes an existing goal, as p_goal_id is given. This entry carries the foreign answers for
    // household, goal and owner, so the retirement entry after it does not repeat them.
    args: (of) => ({
      ...goal(of),
      p_goal_id: of.goal,
      p_owner_id: of.profile,
      p_template: 'x',
      p_illustration_id: 'x',
      p_note: 'x',
    }),
    foreign: {
      p_family_id: notFound,
      p_goal_id: notFound,
      p_owner_id: 'Người sở hữu mục tiêu không thuộc gia đình này.',
    },
  },
  {
    name: 'save_goal',
    level: 'writer',
    below: ['p_expected_return', 'p_inflation', 'p_rt_retirement_return'],
    // p_type has to come after the spread, or 'SaveUp' from goal would win. The ages rise from 40
    // to 60 to 90, which leaves 20 years before retirement and 30 after it; keep that order when
    // changing one. Returns and inflation may be negative, the other numbers are not listed as
    // such.
    args: (of) => ({
      ...goal(of),
      p_type: 'Retirement',
      p_goal_id: of.retirement,
      p_monthly_contribution: 5,
      p_expected_return: 5,
      p_start_date: today,
      p_inflation: 4,
      p_rt_current_age: 40,
      p_rt_retire_age: 60,
      p_rt_life_expectancy: 90,
      p_rt_monthly_spending: 5,
      p_rt_volatility: 9,
      p_rt_retirement_return: 5,
      p_rt_withdrawal_rate: 4,
    }),
  },
  {
    name: 'set_goal_allocations',
    level: 'writer',
    // The two lists run side by side, one percentage for each asset, so they must be kept at the
    // same length.
    args: (of) => ({ p_goal_id: of.goal, p_asset_ids: [of.asset], p_percentages: [5] }),
    foreign: { p_goal_id: notFound, p_asset_ids: 'Tài sản không thuộc gia đình này.' },
  },
  {
    name: 'set_goal_archived',
    level: 'writer',
    nulls: ['p_archived'],
    args: (of) => ({ p_goal: of.goal, p_archived: true }),
    foreign: { p_goal: notFound },
  },

  // Wallets
  {
    name: 'hf_save_wallet',
    level: 'member',
    // Edits a wallet that already has entries, so the opening balance has no effect and is listed
    // as free.
    args: (of) => ({
      p_id: of.sharedWallet,
      p_name: 'x',
      p_kind: 'cash',
      p_opening_balance: 5,
      p_shared: true,
      p_icon: 'x',
      p_avatar_url: 'x',
      p_color: 'x',
      p_exclude_from_total: true,
    }),
    foreign: { p_id: 'not_wallet_owner' },
    nulls: ['p_id', 'p_opening_balance'],
    free: ['p_opening_balance'], // The wallet is in use.
  },
  {
    name: 'hf_save_wallet',
    level: 'member',
    // With a null p_id a new wallet is made. Here the opening balance does count, which is why it
    // is listed under below and not under free.
    args: () => ({ p_id: null, p_name: 'x', p_kind: 'cash', p_opening_balance: 5 }),
    nulls: ['p_id', 'p_opening_balance'],
    below: ['p_opening_balance'],
  },
  {
    name: 'hf_create_card_wallet',
    level: 'member',
    args: () => ({ p_name: 'x', p_mode: 'new', p_balance: 5 }),
  },
  {
    name: 'hf_create_card_wallet',
    level: 'member',
    free: ['p_balance'],
    // In 'existing' mode the card is tied to a debt that is already there, and p_balance is free.
    // In the 'new' mode above, the same argument is not free.
    args: (of) => ({
      p_name: 'x',
      p_mode: 'existing',
      p_liability: of.cardDebt,
      p_balance: 5,
      p_icon: 'x',
      p_color: 'x',
      p_exclude: true,
      p_limit: 9,
      p_rate: 9,
      p_lender: 'x',
    }),
    foreign: { p_liability: 'hf_debt_missing' },
  },
  {
    name: 'hf_link_card_wallet',
    level: 'member',
    args: (of) => ({
      p_wallet: of.card,
      p_mode: 'existing',
      p_keep: 'wealth',
      p_liability: of.cardDebt,
      p_limit: 9,
      p_rate: 9,
      p_lender: 'x',
    }),
    foreign: { p_wallet: 'not_wallet_owner', p_liability: 'hf_debt_missing' },
  },
  {
    name: 'hf_unlink_card_wallet',
    level: 'member',
    args: (of) => ({ p_wallet: of.linkedCard }),
    foreign: { p_wallet: 'not_wallet_owner' },
  },
  { name: 'hf_linked_card_liabilities', level: 'account', args: () => ({}) },
  {
    name: 'hf_archive_wallet',
    level: 'member',
    args: (of) => ({ p_id: of.wallet, p_archived: true }),
    foreign: { p_id: 'not_wallet_owner' },
  },
  {
    name: 'hf_delete_wallet',
    level: 'member',
    // Deleting takes of.oldWallet because of.wallet is the one that the entry, budget and
    // subscription requests refer to. hf_import_reopen uses the old wallet as well.
    args: (of) => ({ p_id: of.oldWallet }),
    foreign: { p_id: 'not_wallet_owner' },
  },
  {
    name: 'hf_set_wallet_member_role',
    level: 'member',
    // p_user takes the id of an account, not of a member profile as the contributor arguments do.
    args: (of) => ({ p_wallet: of.sharedWallet, p_user: of.account, p_role: 'add' }),
    foreign: { p_wallet: 'not_wallet_owner', p_user: 'bad_contributor' },
  },
  {
    name: 'hf_rebalance_wallet',
    level: 'member',
    args: (of) => ({ p_wallet: of.wallet, p_actual: 5, p_on: today, p_note: 'x' }),
    foreign: { p_wallet: 'not_wallet_owner' },
    below: ['p_actual'],
  },
  {
    name: 'hf_rebalance_wallet',
    level: 'member',
    // The same request with an entry given as p_slip. It is expected to be refused even with the
    // household's own ids, and only p_slip has a foreign answer here since the entry above covers
    // the wallet.
    args: (of) => ({ p_wallet: of.wallet, p_actual: 5, p_on: today, p_slip: of.entry }),
    refused: true,
    foreign: { p_slip: 'entry_changed' },
    below: ['p_actual'],
  },

  // Entries
  {
    name: 'hf_save_transaction',
    level: 'member',
    free: ['p_location'],
    args: (of) => ({
      ...entry(of),
      p_in_wealth: true,
      p_location: 'x',
      p_goal_id: of.goal,
      p_goal_set: true,
    }),
    foreign: {
      p_id: 'not_txn_owner',
      p_wallet_id: 'bad_wallet',
      p_category_id: 'bad_category',
      p_goal_id: 'bad_goal',
    },
    nulls: entryNulls,
  },
  {
    name: 'hf_save_transaction',
    level: 'member',
    // The overrides follow the spread so that they replace the expense values. Only the second
    // wallet gets a foreign answer, as the plain expense above already covers p_id and
    // p_wallet_id.
    args: (of) => ({
      ...entry(of),
      p_kind: 'transfer',
      p_to_wallet_id: of.sharedWallet,
      p_category_id: null,
    }),
    foreign: { p_to_wallet_id: 'bad_wallet' },
    nulls: [...entryNulls, 'p_category_id'],
  },
  {
    name: 'hf_save_transaction',
    level: 'member',
    args: (of) => ({
      ...entry(of),
      p_category_id: of.invest,
      p_link_asset: true,
      p_asset_id: of.asset,
      p_foreign_amount: 1,
    }),
    foreign: { p_asset_id: 'asset_not_found' },
    nulls: entryNulls,
  },
  {
    name: 'hf_save_transaction',
    level: 'member',
    // Instead of naming an asset by p_asset_id, this variant describes a new one. Its owners sit
    // inside the object, so the foreign answer is keyed by a path, and it is bad_contributor where
    // create_asset answers with a sentence.
    args: (of) => ({
      ...entry(of),
      p_category_id: of.invest,
      p_link_asset: true,
      p_new_asset: { name: 'x', category: 'Cash', liquidity: 'High', owner_ids: [of.profile] },
    }),
    foreign: { 'p_new_asset.owner_ids': 'bad_contributor' },
    nulls: entryNulls,
  },
  {
    name: 'hf_save_transaction',
    level: 'member',
    // Repays a debt through an entry: 5 in all is sent with an interest of 1. A foreign debt gives
    // hf_debt_missing here, not the sentence that pay_debt returns.
    args: (of) => ({
      ...entry(of),
      p_category_id: of.debtRepay,
      p_debt_link: true,
      p_debt_liability: of.debt,
      p_debt_interest: 1,
    }),
    foreign: { p_debt_liability: 'hf_debt_missing' },
    nulls: entryNulls,
  },
  {
    name: 'hf_delete_transaction',
    level: 'member',
    args: (of) => ({ p_id: of.entry }),
    foreign: { p_id: 'not_txn_owner' },
  },
  {
    name: 'hf_import_txns',
    level: 'member',
    nulls: ['p_rows'],
    // Two rows are needed to cover every path in foreign: only the expense has a category_id and
    // only the transfer has a to_wallet_id. Dropping either row would leave a path that points at
    // nothing.
    args: (of) => ({
      p_rows: [
        { kind: 'expense', wallet_id: of.wallet, category_id: of.category, amount: 5, occurred_on: today },
        {
          kind: 'transfer',
          wallet_id: of.wallet,
          to_wallet_id: of.sharedWallet,
          amount: 5,
          occurred_on: today,
        },
      ],
      p_unchanged: [of.wallet],
    }),
    foreign: {
      'p_rows.wallet_id': 'import_bad_wallet',
      'p_rows.to_wallet_id': 'import_bad_wallet',
      'p_rows.category_id': 'bad_category',
      p_unchanged: 'import_bad_wallet',
    },
  },
  {
    name: 'hf_import_reopen',
    level: 'member',
    free: ['p_on'],
    args: (of) => ({ p_id: of.oldWallet, p_on: today }),
    foreign: { p_id: 'not_wallet_owner' },
  },
  {
    name: 'hf_import_categories',
    level: 'account',
    args: () => ({ p_categories: [{ kind: 'expense', name: 'x' }] }),
    nulls: ['p_categories'],
  },
  {
    name: 'hf_import_names',
    level: 'member',
    // The wallet id is the key of the first object, while the category id is a value in the
    // second. Both arguments are free, so neither has a foreign answer.
    args: (of) => ({ p_names: { [of.wallet]: 'x' }, p_categories: { x: of.category } }),
    free: ['p_names', 'p_categories'],
  },
  {
    name: 'hf_import_set_opening',
    level: 'member',
    free: ['p_on'],
    args: (of) => ({ p_wallet: of.wallet, p_balance: 5, p_on: today }),
    foreign: { p_wallet: 'import_bad_wallet' },
    below: ['p_balance'],
  },

  // Categories and tags
  { name: 'hf_ensure_default_categories', level: 'account', args: () => ({}) },
  {
    name: 'hf_save_category',
    level: 'account',
    // The parent must be a different category of the same account, hence of.otherCategory.
    // p_parent_id and p_parent_set are sent together, like p_goal_id and p_goal_set when saving an
    // entry.
    args: (of) => ({
      p_id: of.spareCategory,
      p_kind: 'expense',
      p_name: 'x',
      p_icon: 'x',
      p_hidden: true,
      p_color: 'x',
      p_parent_id: of.otherCategory,
      p_parent_set: true,
    }),
    foreign: { p_id: 'not_category_owner', p_parent_id: 'category_parent_owner' },
    nulls: ['p_id', 'p_name'],
  },
  {
    name: 'hf_set_category_wallets',
    level: 'account',
    args: (of) => ({ p_category: of.category, p_wallets: [of.wallet] }),
    foreign: { p_category: 'not_category_owner', p_wallets: 'category_scope_wallet' },
    nulls: ['p_wallets'],
  },
  { name: 'hf_category_counts', level: 'account', args: () => ({}) },
  {
    name: 'hf_merge_category',
    level: 'account',
    args: (of) => ({ p_from: of.category, p_into: of.otherCategory }),
    foreign: { p_from: 'not_category_owner', p_into: 'not_category_owner' },
  },
  {
    name: 'hf_delete_category',
    level: 'account',
    args: (of) => ({ p_id: of.spareCategory }),
    foreign: { p_id: 'not_category_owner' },
  },
  {
    name: 'hf_save_tag',
    level: 'account',
    args: (of) => ({ p_id: of.tag, p_name: 'x', p_color: 'x' }),
    foreign: { p_id: 'not_tag_owner' },
    nulls: ['p_id', 'p_color'],
  },
  {
    name: 'hf_merge_tags',
    level: 'account',
    // Merging needs at least two tags of one's own. With one of the two ids swapped for a foreign
    // tag only one is left, so the answer is tag_merge_need_two and not not_tag_owner.
    args: (of) => ({ p_ids: [of.tag, of.otherTag], p_name: 'pet', p_color: 'x' }),
    foreign: { p_ids: 'tag_merge_need_two' },
    nulls: ['p_color'],
  },
  {
    name: 'hf_delete_tag',
    level: 'account',
    args: (of) => ({ p_id: of.tag }),
    foreign: { p_id: 'not_tag_owner' },
  },
  { name: 'hf_tag_counts', level: 'account', args: () => ({}) },

  // Plans
  {
    name: 'hf_save_budget',
    level: 'member',
    args: (of) => ({
      p_category_id: of.otherCategory,
      p_amount: 5,
      p_icon: 'x',
      p_color: 'x',
      p_note: 'x',
      p_id: of.budget,
      p_wallet_id: of.wallet,
      p_name: 'x',
    }),
    foreign: { p_id: 'budget_not_found', p_category_id: 'bad_category', p_wallet_id: 'bad_wallet' },
  },
  {
    name: 'hf_save_budget',
    level: 'member',
    free: ['p_categories'],
    // Has no p_id, unlike the entry above that names of.budget, and gives its categories as a list
    // instead of a single p_category_id.
    args: (of) => ({ p_amount: 5, p_categories: [of.otherCategory], p_name: 'x' }),
    foreign: { p_categories: 'bad_category' },
  },
  {
    name: 'hf_delete_budget',
    level: 'member',
    args: (of) => ({ p_id: of.budget }),
    foreign: { p_id: 'budget_not_found' },
  },
  {
    name: 'hf_save_fund',
    level: 'member',
    args: (of) => ({
      p_id: of.fund,
      p_name: 'x',
      p_wallet_id: of.sharedWallet,
      p_target: 5,
      p_due_on: today,
      p_icon: 'x',
      p_color: 'x',
      p_exclude_from_total: true,
    }),
    foreign: { p_id: 'fund_not_found', p_wallet_id: 'fund_wallet_invalid' },
    nulls: ['p_id'],
  },
  {
    name: 'hf_delete_fund',
    level: 'member',
    args: (of) => ({ p_id: of.fund }),
    foreign: { p_id: 'fund_not_found' },
  },
  {
    name: 'hf_save_subscription',
    level: 'member',
    args: (of) => ({
      p_id: of.subscription,
      p_name: 'x',
      p_amount: 5,
      p_cycle: 'monthly', // As it is stored: the price of another one has no date of its own.
      p_next_due: today,
      p_category_id: of.category,
      p_wallet_id: of.wallet,
      p_note: 'x',
      p_price_from: today,
      p_icon: 'x',
      p_color: 'x',
      p_share_kind: 'shared',
      p_shared_with: 'x',
    }),
    foreign: { p_id: 'not_owner', p_category_id: 'bad_category', p_wallet_id: 'bad_wallet' },
    nulls: ['p_id'],
  },
  {
    name: 'hf_cancel_subscription',
    level: 'member',
    nulls: ['p_cancelled'],
    args: (of) => ({ p_id: of.subscription, p_cancelled: true }),
    foreign: { p_id: 'not_owner' },
  },
  {
    name: 'hf_delete_subscription',
    level: 'member',
    args: (of) => ({ p_id: of.subscription }),
    foreign: { p_id: 'not_owner' },
  },

  // Currency, settings and what the wealth screens ask
  { name: 'hf_former_imports', level: 'account', args: () => ({}) },
  { name: 'hf_currency_status', level: 'account', args: () => ({}) },
  { name: 'hf_convert_my_spending', level: 'member', args: () => ({ p_rate: 2 }), refused: true },
  { name: 'hf_save_settings', level: 'account', args: () => ({ p_payday: 5, p_include_in_wealth: true }) },
  { name: 'hf_delete_my_data', level: 'account', args: () => ({}) },
  { name: 'hf_family_flow_avg', level: 'account', args: () => ({ p_months: 3 }), below: ['p_months'] },
  { name: 'hf_family_flow_sharers', level: 'account', args: () => ({}) },
  {
    name: 'hf_entries',
    level: 'account',
    free: ['p_device', 'p_from', 'p_to'],
    // The shorthand { today } builds an object with one key of that name, not a bare date. The
    // period runs from closedDay up to today.
    args: () => ({ p_device: { today }, p_from: closedDay, p_to: today }),
  },
  { name: 'hf_wallet_figures', level: 'account', free: ['p_today'], args: () => ({ p_today: today }) },
  { name: 'hf_lists', level: 'account', free: ['p_today'], args: () => ({ p_today: today }) },
  { name: 'household_lists', level: 'account', free: ['p_today'], args: () => ({ p_today: today }) },
  {
    name: 'hf_asset_flow_ids',
    level: 'account',
    nulls: ['p_asset'],
    // A lookup does not raise an error for a foreign record but answers with nothing. The three
    // link lookups that follow behave alike.
    args: (of) => ({ p_asset: of.asset }),
    foreign: { p_asset: 'nothing' },
  },
  {
    name: 'hf_cashflow_link',
    level: 'account',
    nulls: ['p_cashflow'],
    // Uses of.tiedFlow, not of.flow: a cashflow without a link would give nothing for its own
    // household too, and could not be told from a foreign one. The debt payment lookup takes
    // of.tiedMovement for the same reason.
    args: (of) => ({ p_cashflow: of.tiedFlow }),
    foreign: { p_cashflow: 'nothing' },
  },
  {
    name: 'hf_debt_payment_link',
    level: 'account',
    nulls: ['p_dp'],
    args: (of) => ({ p_dp: of.tiedMovement }),
    foreign: { p_dp: 'nothing' },
  },
  {
    name: 'hf_debt_payment_flow_ids',
    level: 'account',
    nulls: ['p_liability'],
    args: (of) => ({ p_liability: of.debt }),
    foreign: { p_liability: 'nothing' },
  },

  // Straight to the tables
  {
    name: 'update families',
    level: 'manager',
    // For an update, id picks the row and the other keys are the columns to set. Row level
    // security hides foreign rows from updates and deletes, so these match no row and raise no
    // error.
    args: (of) => ({ id: of.family, name: 'x', monthly_income: 5, monthly_expense: 5 }),
    foreign: { id: 'nothing' },
  },
  {
    name: 'insert family_members',
    level: 'owner',
    // An insert has no existing row to be hidden, so a foreign household is an error: 42501 is the
    // PostgreSQL code for insufficient privilege, which a failed row policy raises.
    args: (of) => ({
      family_id: of.family,
      name: 'x',
      type: 'Child',
      relationship: 'x',
      avatar_url: 'x',
      user_id: null,
    }),
    foreign: { family_id: '42501' },
  },
  {
    name: 'update family_members',
    level: 'owner',
    args: (of) => ({
      id: of.accountMember,
      name: 'x',
      type: 'Adult',
      relationship: 'x',
      avatar_url: 'x',
      family_role: 'basic',
    }),
    foreign: { id: 'nothing' },
  },
  {
    name: 'delete family_members',
    level: 'owner',
    args: (of) => ({ id: of.profile }),
    foreign: { id: 'nothing' },
  },
  {
    name: 'update assets',
    level: 'writer',
    args: (of) => ({
      id: of.asset,
      name: 'x',
      category: 'Cash',
      currency: 'VND',
      brand: 'x',
      notes: 'x',
      do_not_sell: true,
      start_date: today,
      avatar_url: 'x',
    }),
    foreign: { id: 'nothing' },
  },
  {
    name: 'delete assets',
    level: 'manager',
    args: (of) => ({ id: of.emptyAsset }),
    foreign: { id: 'nothing' },
  },
  {
    name: 'insert cashflows',
    level: 'writer',
    // Unlike the member insert above, a foreign asset or contributor gives a named code here and
    // not 42501, the same codes that create_transfer gives.
    args: (of) => ({
      asset_id: of.asset,
      type: 'Out',
      kind: 'Normal',
      amount: 5,
      foreign_amount: 1,
      contributor_id: of.profile,
      date: today,
      note: 'x',
      value_before: 50,
      raised: -1,
    }),
    free: ['raised'],
    foreign: { asset_id: 'asset_not_found', contributor_id: 'contributor_other_family' },
  },
  {
    name: 'update cashflows',
    level: 'writer',
    args: (of) => ({
      id: of.flow,
      amount: 5,
      date: today,
      note: 'x',
      contributor_id: of.profile,
      value_before: null,
    }),
    foreign: { id: 'nothing', contributor_id: 'contributor_other_family' },
    free: ['value_before'], // This one is no sale.
  },
  {
    name: 'insert liabilities',
    level: 'writer',
    // The spread adds the shared columns to the household. A foreign family_id fails with the
    // privilege code, a foreign owner_id with the message that the member is not of this
    // household; the update below gives that same message.
    args: (of) => ({ family_id: of.family, ...debt(of) }),
    foreign: { family_id: '42501', owner_id: 'Thành viên không thuộc gia đình này.' },
  },
  {
    name: 'update liabilities',
    level: 'writer',
    args: (of) => ({ id: of.debt, ...debt(of) }),
    foreign: { id: 'nothing', owner_id: 'Thành viên không thuộc gia đình này.' },
  },
  {
    name: 'delete liabilities',
    level: 'manager',
    args: (of) => ({ id: of.debt }),
    foreign: { id: 'nothing' },
  },
  { name: 'delete goals', level: 'manager', args: (of) => ({ id: of.goal }), foreign: { id: 'nothing' } },
];
