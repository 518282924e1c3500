import { claimsOf } from '@/core/access-token';
import { supabase } from '@/core/backend';
import { type BackendError, failed, type Outcome, succeeded } from '@/core/outcome';
import { order } from '@/core/server-functions';
import type { TextKey } from '@/i18n/text';

// The side of the person who was invited.

export type InvitePreview = {
  /** "ok" while it can be used, else one of `refusals`; a newer server may know more. */
  status: string;
  inviter_name: string | null;
  family_name: string;
  family_role: string;
  expires_at: string | null;
  /** The profile that the account will take over. */
  member_name: string | null;
  /** Who belongs to another household with a ledger cannot join. */
  current_has_data: boolean;
  family_currency: string;
  /** What the person's own spending is recorded in, where they would have to convert it; null otherwise. */
  pending_currency: string | null;
};

const refusals: Readonly<Record<string, readonly [title: TextKey, text: TextKey]>> = {
  wrong_email: ['join.badWrongEmailTitle', 'join.badWrongEmailSub'],
  expired: ['join.badExpiredTitle', 'join.badExpiredSub'],
  used: ['join.badUsedTitle', 'join.badUsedSub'],
  revoked: ['join.badRevokedTitle', 'join.badRevokedSub'],
  already_member: ['join.badAlreadyTitle', 'join.badAlreadySub'],
};

/** Why an invitation cannot be used. */
export function refusalTexts(status: string | undefined): readonly [title: TextKey, text: TextKey] {
  return refusals[status ?? ''] ?? ['join.badNotFoundTitle', 'join.badNotFoundSub'];
}

export async function previewInvite(token: string): Promise<Outcome<InvitePreview | null>> {
  const { data, error } = await supabase.rpc('preview_family_invite', { p_token: token });
  return error ? failed(error) : succeeded<InvitePreview | null>(data?.[0] ?? null);
}

export function acceptInvite(token: string): Promise<Outcome> {
  return order('accept_family_invite', { p_token: token });
}

export const isNeedsOtpError = ({ hint }: BackendError) => hint === 'invite_needs_otp';

const OTP_WINDOW_SECONDS = 30 * 60;
const OTP_METHODS = ['otp', 'magiclink'];

/** Whether the session was signed in to by a mailed code that the server still takes as proof of the address. */
export function hasRecentEmailOtp(accessToken: string, now = Date.now()): boolean {
  const { amr } = claimsOf(accessToken);
  const oldest = Math.floor(now / 1000) - OTP_WINDOW_SECONDS;
  return (
    Array.isArray(amr) &&
    amr.some((entry: unknown) => {
      const { method, timestamp }: { method?: unknown; timestamp?: unknown } = Object(entry);
      return (
        OTP_METHODS.some((known) => known === method) &&
        Number.isInteger(timestamp) &&
        Number(timestamp) >= oldest
      );
    })
  );
}
