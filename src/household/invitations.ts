import { INVITE_WEB_BASE } from '@/core/addresses';
import { fieldOf } from '@/core/field-of';

import type { AssignableRole } from './roles';

/** An invitation as the household's owner sees it; its token is told only once, when it is made. */
export type FamilyInvite = {
  id: string;
  /** The only address that it works for. */
  email: string;
  family_role: AssignableRole;
  /** The profile that the person's account will take over. */
  member_id: string | null;
  created_at: string;
  /**
   * By the column's default in tables.sql. The invitation's mail and the texts under `invite`, `invites` and `join` name
   * the days, too.
   */
  expires_at: string;
};

const mailStatuses = ['sent', 'not_configured', 'limit', 'too_soon'] as const;

/** How mailing an invitation went. */
export type InviteMailStatus = (typeof mailStatuses)[number] | 'error';

/** Takes whatever the mail service answered. */
export function inviteMailStatusOf(reply: unknown): InviteMailStatus {
  const status = fieldOf(reply, 'status');
  return mailStatuses.find((known) => known === status) ?? 'error';
}

export function inviteWebLink(token: string): string {
  return `${INVITE_WEB_BASE}/join/${encodeURIComponent(token)}`;
}
