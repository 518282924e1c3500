import {
  deletePictured,
  type PhotoReport,
  storePhoto,
  updatePictured,
  uploadMemberAvatar,
} from '@/core/avatar-files';
import { supabase } from '@/core/backend';
import { type CurrencyCode, isCurrencyCode } from '@/core/currencies';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import type { FamilyMember } from '@/core/records';
import { replyOf } from '@/core/server-call';
import { expected, order, send } from '@/core/server-functions';
import { insertRow, updateRow } from '@/core/table-writes';
import { currentLanguage } from '@/i18n/text';

import { type FamilyInvite, type InviteMailStatus, inviteMailStatusOf } from './invitations';
import type { AssignableRole } from './roles';

// Everything that the household's screens read and write beside the app state.

// The household

export type AccountUnlink = { family_name: string; unlinked_at: string; household_deleted: boolean };

/** The last time that the person lost a household: its owner removed their account, or deleted it as a whole. */
export async function fetchLastUnlink(): Promise<Outcome<AccountUnlink | null>> {
  const { data, error } = await supabase
    .from('account_unlinks')
    .select('family_name, unlinked_at, household_deleted')
    .order('unlinked_at', { ascending: false })
    .limit(1);
  return error ? failed(error) : succeeded<AccountUnlink | null>(data[0] ?? null);
}

/** What the spending ledger is kept in that somebody brings along from an earlier household. */
export async function fetchSpendingCurrency(): Promise<Outcome<CurrencyCode | null>> {
  const { data, error } = await supabase.from('hf_user_settings').select('data_currency').maybeSingle();
  if (error) return failed(error);
  const kept = data?.data_currency;
  return succeeded<CurrencyCode | null>(kept && isCurrencyCode(kept) ? kept : null);
}

export function renameFamily(familyId: string, name: string): Promise<Outcome> {
  return updateRow('families', familyId, { name });
}

// Members

export type MemberDetails = Pick<FamilyMember, 'name' | 'type' | 'relationship'>;

/** Adds a profile without an account; the photo is a JPEG in base64. */
export async function addMember(
  familyId: string,
  details: MemberDetails & Pick<FamilyMember, 'avatar_url'>,
  photo?: string,
): Promise<Outcome<PhotoReport>> {
  const { data: id, error } = await insertRow('family_members', { family_id: familyId, ...details });
  if (error) return failed(error);
  return succeeded(await storePhoto(uploadMemberAvatar, { id, avatar_url: null }, photo));
}

/** What is left out stays as it is. */
type MemberChanges = Partial<MemberDetails> & {
  family_role?: AssignableRole;
  avatar_url?: string | null;
};

export async function saveMember(
  member: FamilyMember,
  changes: MemberChanges,
  photo?: string,
): Promise<Outcome<PhotoReport>> {
  const { error } = await updatePictured('family_members', member, changes);
  if (error) return failed(error);
  return succeeded(await storePhoto(uploadMemberAvatar, member, photo));
}

export function deleteMember(member: FamilyMember): Promise<Outcome> {
  return deletePictured('family_members', member);
}

/** The profile stays; the person can no longer open the household. */
export function unlinkAccount(memberId: string): Promise<Outcome> {
  return order('unlink_member_account', { p_member_id: memberId });
}

/** The date of the first entry that a member made in the books closed up to `lastClosed`. */
export async function fetchFirstClosedEntry(
  memberId: string,
  lastClosed: string,
): Promise<Outcome<string | null>> {
  const firstIn = (table: 'cashflows' | 'debt_payments') =>
    supabase
      .from(table)
      .select('date')
      .eq('contributor_id', memberId)
      .lte('date', lastClosed)
      .order('date')
      .limit(1);
  const answers = await Promise.all([firstIn('cashflows'), firstIn('debt_payments')]);
  const error = answers.find((answer) => answer.error)?.error;
  if (error) return failed(error);
  const dates = answers.flatMap(({ data }) => (data ?? []).map((row): string => row.date));
  return succeeded(dates.sort()[0] ?? null);
}

export function transferOwnership(memberId: string): Promise<Outcome> {
  return order('transfer_family_ownership', { p_new_owner: memberId });
}

// Invitations

type NewInvite = { email: string; role: AssignableRole; memberId: string | null };

/** Gives the invitation's token, which nobody can read again. */
export async function createInvite({ email, role, memberId }: NewInvite): Promise<Outcome<string>> {
  const answer = await send('create_family_invite', {
    p_member_id: memberId,
    p_family_role: role,
    p_email: email,
  });
  return expected(answer, (token) => token);
}

export async function sendInviteEmail(token: string): Promise<InviteMailStatus> {
  return inviteMailStatusOf(await replyOf('send-invite', { token, lang: currentLanguage() }));
}

/** The invitations that can still be used, the newest first. */
export async function fetchPendingInvites(familyId: string): Promise<Outcome<FamilyInvite[]>> {
  const { data, error } = await supabase
    .from('family_invites')
    .select('id, email, family_role, member_id, created_at, expires_at')
    .eq('family_id', familyId)
    .is('accepted_at', null)
    .is('revoked_at', null)
    .gt('expires_at', 'now') // By the database's clock.
    .order('created_at', { ascending: false })
    .order('id');
  return error ? failed(error) : succeeded<FamilyInvite[]>(data);
}

export function revokeInvite(inviteId: string): Promise<Outcome> {
  return order('revoke_family_invite', { p_invite_id: inviteId });
}
