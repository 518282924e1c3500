import { removeAvatarOf } from '@/core/avatar-files';
import { avatarPathsToPurge } from '@/core/avatars';
import { supabase } from '@/core/backend';
import { addDays } from '@/core/calendar';
import { exact } from '@/core/exact';
import { fieldOf, textIn } from '@/core/field-of';
import { written } from '@/core/lost-writes';
import { isMissingFn, withKnownColumns } from '@/core/older-databases';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { ask, expected, order, send } from '@/core/server-functions';
import { today } from '@/core/today';

import { figuresIn, type WalletFigures } from './ledger-answer';
import type { MemberRole, Wallet, WalletKind, WalletMember } from './records';
import { scheduledByWallet } from './totals';
import { fetchTxns } from './txn-requests';
import { WINDOW_END } from './txn-window';
import { canWriteWallet, walletRoleOf } from './wallets';

const always = 'id, owner_id, name, kind, shared, opening_balance, icon, avatar_url, created_at, archived_at';
const columnLists = [
  `${always}, color, exclude_from_total, liability_id`,
  `${always}, color, exclude_from_total`,
  always,
] as const;

export type WalletRow = Omit<
  Wallet,
  'balance' | 'scheduled' | 'my_role' | 'recorders' | 'opening_balance'
> & {
  opening_balance: number | null;
};

async function fetchMembers(): Promise<readonly WalletMember[]> {
  const { data } = await supabase.from('hf_wallet_members').select('wallet_id, user_id, role');
  // Without an answer people can look at what others share, no more.
  return data ?? [];
}

/** From a database that does not sum them up itself. */
async function addUpFigures(today: string): Promise<Outcome<WalletFigures['ofWallets']>> {
  const [balances, later] = await Promise.all([
    supabase.from('hf_wallet_balances').select('wallet_id, balance'),
    fetchTxns(addDays(today, 1), WINDOW_END),
  ]);
  if (balances.error) return failed(balances.error);
  if (later.error) return later;
  const scheduledOf = scheduledByWallet(later.data.rows, today);
  return succeeded(
    new Map(
      balances.data.map(({ wallet_id, balance }) => {
        const scheduled = scheduledOf.get(wallet_id ?? '') ?? 0;
        return [wallet_id ?? '', { balance: exact(Number(balance ?? 0) - scheduled), scheduled }];
      }),
    ),
  );
}

async function fetchFigures(today: string): Promise<Outcome<WalletFigures>> {
  const answer = await ask('hf_wallet_figures', { p_today: today });
  if (!isMissingFn(answer.error)) return expected(answer, figuresIn);
  const read = await addUpFigures(today);
  return read.error ? read : succeeded({ version: null, ofWallets: read.data });
}

export type WalletLists = {
  wallets: readonly Wallet[];
  archived: readonly Wallet[];
  figures: WalletFigures;
};

/** The wallets that the person sees, oldest first. */
export async function fetchWallets(userId?: string): Promise<Outcome<WalletLists>> {
  const [{ answer: read }, figures, members] = await Promise.all([
    withKnownColumns(columnLists, (columns) =>
      supabase
        .from('hf_wallets')
        .select(columns)
        .order('created_at')
        .order('id')
        .overrideTypes<WalletRow[], { merge: false }>(),
    ),
    fetchFigures(today()),
    fetchMembers(),
  ]);
  if (read.error) return failed(read.error);
  if (figures.error) return figures;
  return succeeded(walletLists(read.data, figures.data, members, userId));
}

/** The wallets as a person sees them; `members` are the rights that were given to them and by them. */
export function walletLists(
  rows: readonly WalletRow[],
  figures: WalletFigures,
  members: readonly WalletMember[],
  userId: string | undefined,
): WalletLists {
  const all = rows.map((row): Wallet => {
    const opening_balance = Number(row.opening_balance ?? 0);
    const given = members.filter(({ wallet_id }) => wallet_id === row.id);
    const mine = given.find(({ user_id }) => user_id === userId);
    return {
      ...row,
      opening_balance,
      ...(figures.ofWallets.get(row.id) ?? { balance: opening_balance, scheduled: 0 }),
      color: row.color ?? null,
      exclude_from_total: row.exclude_from_total ?? false,
      liability_id: row.liability_id ?? null,
      archived_at: row.archived_at ?? null,
      my_role: walletRoleOf(row, userId ?? '', mine?.role),
      recorders: given.flatMap(({ user_id: user, role }) =>
        user !== userId && canWriteWallet(walletRoleOf(row, user, role)) ? user : [],
      ),
    };
  });
  return {
    wallets: all.filter((wallet) => !wallet.archived_at),
    archived: all.filter((wallet) => wallet.archived_at),
    figures,
  };
}

export type WalletAsStored = Pick<Wallet, 'name' | 'kind' | 'opening_balance' | 'shared' | 'avatar_url'>;

/** Null when it is gone. */
export async function fetchWallet(id: string): Promise<Outcome<WalletAsStored | null>> {
  const { data, error } = await supabase
    .from('hf_wallets')
    .select('name, kind, opening_balance, shared, avatar_url')
    .eq('id', id)
    .maybeSingle();
  if (error) return failed(error);
  return succeeded(data && { ...data, opening_balance: Number(data.opening_balance) });
}

/** Roles on a shared wallet by user id; who is missing may look at it. */
export async function fetchWalletMembers(
  walletId: string,
): Promise<Outcome<ReadonlyMap<string, MemberRole>>> {
  const { data, error } = await supabase
    .from('hf_wallet_members')
    .select('user_id, role')
    .eq('wallet_id', walletId);
  return error ? failed(error) : succeeded(new Map(data.map((row) => [row.user_id, row.role])));
}

/** How many entries leave or reach the wallet. */
export async function fetchWalletTxnCount(walletId: string): Promise<Outcome<number>> {
  const { count, error } = await supabase
    .from('hf_transactions')
    .select('id', { count: 'exact', head: true })
    .or(`wallet_id.eq.${walletId},to_wallet_id.eq.${walletId}`);
  if (error) return failed(error);
  return count === null ? failed({ message: 'The answer has no count.' }) : succeeded(count);
}

/** The stored photos of the wallets that the signed-in person owns. */
export async function myWalletAvatarPaths(): Promise<Outcome<string[]>> {
  const { data, error: noSession } = await supabase.auth.getSession();
  if (noSession) return failed(noSession);
  if (!data.session) return succeeded([]);
  const { data: rows, error } = await supabase
    .from('hf_wallets')
    .select('avatar_url')
    .eq('owner_id', data.session.user.id);
  return error ? failed(error) : succeeded(avatarPathsToPurge(rows));
}

export type WalletInput = {
  /** Null for a new wallet. */
  id: string | null;
  name: string;
  kind: WalletKind;
  openingBalance: number;
  /** Whether somebody says that the wallet holds this today: what is recorded later for days before is in it. */
  said?: boolean;
  /** False when absent, also for a wallet that was shared. */
  shared?: boolean;
  /** From here on, null or absent keeps what is stored; an empty text clears it. */
  icon?: string | null;
  avatarUrl?: string | null;
  color?: string | null;
  excludeFromTotal?: boolean;
  /** See `send`. */
  formName?: string;
};

/** Gives the wallet's id. */
export async function saveWallet(input: WalletInput): Promise<Outcome<string>> {
  const args = {
    p_id: input.id,
    p_name: input.name,
    p_kind: input.kind,
    p_opening_balance: input.openingBalance,
    p_shared: input.shared ?? false,
    p_icon: input.icon,
    p_avatar_url: input.avatarUrl,
  };
  const saved = await send(
    'hf_save_wallet',
    { ...args, p_color: input.color, p_exclude_from_total: input.excludeFromTotal, p_said: input.said },
    input.formName,
  );
  const answer = isMissingFn(saved.error) ? await send('hf_save_wallet', args) : saved;
  return expected(answer, (wallet) => textIn(wallet, 'id'));
}

export type Rebalance = {
  /** What the server changed: the opening balance, an entry that makes up the difference, or nothing. */
  mode: 'opening' | 'txn' | 'none';
  diff: number;
  txnId: string | null;
};

/** Brings a wallet to the balance it really had on a day. */
export async function rebalanceWallet(input: {
  walletId: string;
  actual: number;
  on: string;
  note?: string;
  /** Only the balance that it began with is wrong. */
  byOpening?: boolean;
  /** The adjustment that this one takes back. */
  slip?: string;
}): Promise<Outcome<Rebalance>> {
  const answer = await send('hf_rebalance_wallet', {
    p_wallet: input.walletId,
    p_actual: input.actual,
    p_on: input.on,
    p_note: input.note?.trim() || undefined,
    p_opening: input.byOpening || undefined,
    p_slip: input.slip,
  });
  if (answer.error) return answer;
  const mode = textIn(answer.data, 'mode');
  // Nobody knows then whether the balance is right, so it is read anew.
  if (mode === null) return written(failed({ message: 'hf_rebalance_wallet: no mode' }));
  return succeeded<Rebalance>({
    mode: mode === 'opening' || mode === 'txn' ? mode : 'none',
    diff: Number(fieldOf(answer.data, 'diff') ?? 0),
    txnId: textIn(answer.data, 'txn_id'),
  });
}

export async function archiveWallet(id: string, archived = true): Promise<Outcome> {
  return order('hf_archive_wallet', { p_id: id, p_archived: archived });
}

export async function deleteWallet(id: string): Promise<Outcome> {
  const { data, error } = await send('hf_delete_wallet', { p_id: id });
  if (error) return failed(error);
  await removeAvatarOf(textIn(data, 'avatar_url'));
  return succeeded();
}

export async function setWalletMemberRole(
  walletId: string,
  userId: string,
  role: MemberRole,
): Promise<Outcome> {
  return order('hf_set_wallet_member_role', { p_wallet: walletId, p_user: userId, p_role: role });
}
