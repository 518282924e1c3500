import type { Href } from 'expo-router';

import { deviceKeys } from '@/core/storage';

// One invitation is kept on the device while its reader signs in and agrees to the terms, whoever that is.
// A storage that fails loses it; the link can be opened again.

const { pendingInvite } = deviceKeys;

/** The place of an earlier one is taken. */
export async function stashInvite(token: string): Promise<void> {
  await pendingInvite.write(token).catch(() => {});
}

export async function clearInvite(): Promise<void> {
  await pendingInvite.remove().catch(() => {});
}

/** Gives the token and keeps it no longer. */
export async function takeInvite(): Promise<string | null> {
  const token = await pendingInvite.read();
  if (token) await clearInvite();
  return token;
}

/** Keeps a taken token that was not used after all, unless a newer one has come. */
export async function putInviteBack(token: string): Promise<void> {
  if (!(await pendingInvite.read())) await stashInvite(token);
}

/** A token comes from a link and may hold anything; as a parameter it is encoded. */
export const joinRoute = (token: string) => ({ pathname: '/join/[token]', params: { token } }) satisfies Href;
