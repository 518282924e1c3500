import type { Role } from './records';

const EDIT_WINDOW_HOURS = 24;

export type EntryStamp = { createdBy?: string | null; createdAt?: string | null };

export function canWrite(role: Role | null): boolean {
  return role === 'owner' || role === 'full' || role === 'basic';
}

export function canManage(role: Role | null): boolean {
  return role === 'owner' || role === 'full';
}

export function isOwnerRole(role: Role | null): boolean {
  return role === 'owner';
}

/** Basic members may change what they recorded themselves, for a day. */
export function canEditEntry(
  role: Role | null,
  { createdBy, createdAt }: EntryStamp,
  userId: string | null | undefined,
  now: number = Date.now(),
): boolean {
  if (canManage(role)) return true;
  if (role !== 'basic' || !userId || createdBy !== userId) return false;
  // An unreadable instant is NaN, and no comparison holds for it.
  return Date.parse(createdAt ?? '') > now - EDIT_WINDOW_HOURS * 3_600_000;
}
