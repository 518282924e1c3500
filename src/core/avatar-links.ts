import { useCallback, useEffect, useSyncExternalStore } from 'react';

import { supabase } from './backend';
import { onDeparture } from './departure';
import { createListeners } from './listeners';

const lifetimeS = 3600;
/** A link is used until five minutes before it ends. */
const keptMs = lifetimeS * 1000 - 300_000;
const failureKeptMs = 30_000;

/** The signed link of each stored photo; an empty one means that there is no photo. */
const links = new Map<string, { url: string; expiresAt: number }>();
const waiting = new Set<string>();
/** An entry for every place on screen that shows a photo. */
const onScreen = new Set<{ path: string }>();
const { subscribe, notify } = createListeners();
let scheduled = false;

function liveLink(path: string): string | undefined {
  const entry = links.get(path);
  return entry && entry.expiresAt > Date.now() ? entry.url : undefined;
}

async function signWaiting() {
  scheduled = false;
  const paths = [...waiting];
  waiting.clear();
  if (paths.length === 0) return;
  const failure = { url: '', expiresAt: Date.now() + failureKeptMs };
  const { data } = await supabase.storage
    .from('avatars')
    .createSignedUrls(paths, lifetimeS)
    .catch(() => ({ data: null }));
  const expiresAt = Date.now() + keptMs;
  paths.forEach((path, index) => {
    const url = data?.[index]?.signedUrl;
    // A link that could only not be renewed is good for a while yet.
    if (url) links.set(path, { url, expiresAt });
    else if (data || !liveLink(path)) links.set(path, failure);
  });
  notify();
}

/** All photos that one turn of drawing asks for share a request. */
function askFor(path: string) {
  waiting.add(path);
  if (scheduled) return;
  scheduled = true;
  setTimeout(() => void signWaiting(), 0);
}

/** The address of a stored photo: undefined while it is asked for, empty when there is none. */
export function useStoredPhoto(path: string | null): string | undefined {
  const read = useCallback(() => (path === null ? '' : liveLink(path)), [path]);
  const url = useSyncExternalStore(subscribe, read, read);
  useEffect(() => {
    if (path !== null && url === undefined) askFor(path);
  }, [path, url]);
  useEffect(() => {
    if (path === null) return;
    const place = { path };
    onScreen.add(place);
    return () => void onScreen.delete(place);
  }, [path]);
  return url;
}

/** After an upload: the new photo has the old one's path, so only a fresh link shows it. */
export function invalidateAvatar(path: string): void {
  links.delete(path);
  notify();
}

/**
 * Somebody else may have replaced photos, whose paths stay. Those on screen show the former picture until the fresh link is
 * there.
 */
export function renewPhotos(): void {
  const shown = new Set(Array.from(onScreen, ({ path }) => path));
  for (const path of links.keys()) if (!shown.has(path)) links.delete(path);
  for (const path of shown) askFor(path);
}

export function clearAvatarCache(): void {
  links.clear();
  waiting.clear();
}

onDeparture(clearAvatarCache);
