// What an owner filter or field holds: one of these two, or a member's id.
export const FILTER_ALL = '__all__';
/** Belongs to the whole household; records store it as no owner. */
export const OWNER_SHARED = '__shared__';

/** A filter by a member who is gone means everybody. */
export function presentHolder(value: string, members: readonly { id: string }[]): string {
  return value === OWNER_SHARED || members.some(({ id }) => id === value) ? value : FILTER_ALL;
}

export type OwnerSelection = { kind: 'all' } | { kind: 'shared' } | { kind: 'member'; memberId: string };

export function toOwnerSelection(value: string): OwnerSelection {
  if (value === FILTER_ALL) return { kind: 'all' };
  return value === OWNER_SHARED ? { kind: 'shared' } : { kind: 'member', memberId: value };
}
