import { DEFAULT_PREFS, type NotifPrefs } from '@/core/notice-records';
import { deviceKeys } from '@/core/storage';

export async function loadNotifPrefs(userId: string): Promise<NotifPrefs> {
  const own = await deviceKeys.notifPrefs(userId).read();
  if (own) return own;
  const older = await deviceKeys.olderNotifPrefs.read();
  if (!older) return DEFAULT_PREFS;
  try {
    // They become those of the first person who asks.
    await saveNotifPrefs(userId, older);
    await deviceKeys.olderNotifPrefs.remove();
    return older;
  } catch {
    return DEFAULT_PREFS;
  }
}

/** Rejects when the storage fails. */
export function saveNotifPrefs(userId: string, prefs: NotifPrefs): Promise<void> {
  return deviceKeys.notifPrefs(userId).write(prefs);
}
