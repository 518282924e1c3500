import type { Href } from 'expo-router';

import { deviceKeys } from '@/core/storage';

// One invitation is kept on the device while its reader signs in and agrees to the terms, whoever that is.
// A storage that fails loses it; the link can be opened again.

const { pendingInvite, inviteNotFor } = deviceKeys;

/** The place of an earlier one is taken. `notFor` is the id of a person whom it will not lead back. */
export async function stashInvite(token: string, notFor?: string): Promise<void> {
  await (notFor ? inviteNotFor.write(notFor) : inviteNotFor.remove()).catch(() => {});
  await pendingInvite.write(token).catch(() => {});
}

export async function clearInvite(): Promise<void> {
  await pendingInvite.remove().catch(() => {});
  await inviteNotFor.remove().catch(() => {});
}

export const isInviteWaiting = async () => (await pendingInvite.read()) !== null;

/** Gives the token and keeps it no longer, unless it waits for somebody else than this person. */
export async function takeInvite(userId: string): Promise<string | null> {
  const token = await pendingInvite.read();
  if (!token || (await inviteNotFor.read()) === userId) return null;
  await clearInvite();
  return token;
}

/** Keeps a taken token that was not used after all, unless a newer one has come. */
export async function putInviteBack(token: string): Promise<void> {
  if (!(await pendingInvite.read())) await stashInvite(token);
}

/** A token comes from a link and may hold anything; as a parameter it is encoded. */
export const joinRoute = (token: string) => ({ pathname: '/join/[token]', params: { token } }) satisfies Href;
