import { supabase } from '@/core/backend';
import type { Database } from '@/core/database.types';
import { fieldOf, textIn } from '@/core/field-of';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import type { TextKey } from '@/i18n/text';

export type ActivityLogEntry = Database['public']['Tables']['activity_log']['Row'];
export type ActivityPage = { entries: ActivityLogEntry[]; more: boolean };

const PAGE = 50;

/** The next entries after those held, the newest first; entries that come meanwhile shift none of them away. */
export async function fetchActivity(
  familyId: string,
  held: readonly ActivityLogEntry[],
): Promise<Outcome<ActivityPage>> {
  const ofFamily = supabase.from('activity_log').select('*').eq('family_id', familyId);
  const last = held.at(-1);
  const { data, error } = await (
    last ? ofFamily.or(`at.lt."${last.at}",and(at.eq."${last.at}",id.gt.${last.id})`) : ofFamily
  )
    .order('at', { ascending: false })
    .order('id')
    .limit(PAGE + 1);
  if (error) return failed(error);
  return succeeded({ entries: data.slice(0, PAGE), more: data.length > PAGE });
}

type Facts = {
  money: (amount: number) => string;
  date: (date: string) => string;
  /** Names whoever is not known. */
  unknown: string;
};

const DELETED = new Map<string, TextKey>([
  ['cashflows', 'activityLog.deletedCashflow'],
  ['debt_payments', 'activityLog.deletedDebtPayment'],
  ['assets', 'activityLog.deletedAsset'],
  ['liabilities', 'activityLog.deletedLiability'],
  ['snapshots', 'activityLog.deletedSnapshot'],
  ['goals', 'activityLog.deletedGoal'],
]);

const DONE = new Map<string, TextKey>([
  ['transfer_owner', 'activityLog.transferredOwner'],
  ['invite_create', 'activityLog.inviteCreate'],
  ['invite_accept', 'activityLog.inviteAccept'],
  ['invite_revoke', 'activityLog.inviteRevoke'],
  ['account_unlink', 'activityLog.accountUnlink'],
]);

/** What an entry says: a text and what goes into it. Details that are missing stay empty. */
export function activityText(
  { action, entity, details, actor_name }: ActivityLogEntry,
  { money, date, unknown }: Facts,
): { key: TextKey; params: Record<string, string> } {
  const word = (name: string) => textIn(details, name) ?? '';
  const amount = (name: string) => {
    const value = fieldOf(details, name);
    return money(typeof value === 'number' ? value : 0);
  };
  const who = actor_name ?? unknown;
  const isMerged = entity === 'assets' && word('into') !== '';
  return {
    key: isMerged
      ? 'activityLog.mergedAsset'
      : (DONE.get(action) ?? DELETED.get(entity) ?? 'activityLog.deletedOther'),
    params: {
      who,
      entity,
      from: word('from') || who,
      to: word('to'),
      into: word('into'),
      email: word('email'),
      name: action === 'account_unlink' ? word('member') : word('name'),
      amount: amount('amount'),
      value: amount(entity === 'liabilities' ? 'balance' : 'value'),
      date: date(entity === 'snapshots' ? word('as_of') : word('date')),
    },
  };
}
