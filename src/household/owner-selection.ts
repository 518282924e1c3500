// What an owner filter holds: one of these two, or a member's id.
export const FILTER_ALL = '__all__';
/** What belongs to the whole household; records store it as no owner. */
export const OWNER_SHARED = '__shared__';

/** A filter by a member who is gone means everybody. */
export function presentHolder(value: string, members: readonly { id: string }[]): string {
  return value === OWNER_SHARED || members.some(({ id }) => id === value) ? value : FILTER_ALL;
}

/** Whether a filter leaves something with these owners. */
export function isHeldBy(holder: string, ownerIds: readonly string[]): boolean {
  if (holder === FILTER_ALL) return true;
  return holder === OWNER_SHARED ? ownerIds.length === 0 : ownerIds.includes(holder);
}

/** By whom a list can be narrowed: who holds something of it, and who is chosen though nothing is left. */
export function holdersOf(
  owners: readonly (readonly string[])[],
  members: readonly { id: string }[],
  chosen: string,
): string[] {
  const named = new Set([...owners.flat(), chosen]);
  const shared = chosen === OWNER_SHARED || owners.some((ids) => ids.length === 0);
  return [...(shared ? [OWNER_SHARED] : []), ...members.flatMap(({ id }) => (named.has(id) ? id : []))];
}
