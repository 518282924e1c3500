import { compareCode } from '@/core/sorting';
import type { Txn } from '@/spending/records';

export const HF_LOCATION_MAX = 120;
const RECENT_LOCATIONS = 10;

function cleanLocation(place: string | null | undefined): string {
  return (place ?? '').replace(/\s+/g, ' ').trim();
}

export const locationKey = (place: string) => cleanLocation(place).toLowerCase();

/** The places that the person used last, each as it was written last. */
export function recentLocations(
  rows: readonly Pick<Txn, 'owner_id' | 'location' | 'created_at'>[],
  me: string | null | undefined,
  limit = RECENT_LOCATIONS,
): string[] {
  const places = new Map<string, string>();
  const own = rows
    .filter(({ owner_id, location }) => owner_id === me && cleanLocation(location) !== '')
    .sort((a, b) => compareCode(b.created_at, a.created_at));
  for (const { location } of own) {
    if (places.size >= limit) break;
    const place = cleanLocation(location);
    const key = locationKey(place);
    if (!places.has(key)) places.set(key, place);
  }
  return [...places.values()];
}

/** What a save says of the place: nothing unless it changed, and an empty text to remove it. */
export function locationArg(place: string, former?: string | null): string | undefined {
  const clean = cleanLocation(place);
  return clean === cleanLocation(former) ? undefined : clean;
}
