import { revokeRefreshToken } from './backend';
import { clearLockPrefs } from './departure';
import { secureStorage } from './secure-storage';
import { deviceKeys } from './storage';

// Older builds kept a second sign-in on the device. Each start removes what is left of it.

const LEGACY_QUICK_LOGIN_KEY = 'lorimel.quickLogin.v1';

type QuickLogin = { userId: string; refreshToken: string };

export function parseLegacyQuickLogin(text: string | null): QuickLogin | null {
  try {
    const { userId, refreshToken }: Record<string, unknown> = JSON.parse(text ?? '');
    const sound = typeof userId === 'string' && typeof refreshToken === 'string';
    return sound && userId && refreshToken ? { userId, refreshToken } : null;
  } catch {
    return null;
  }
}

export async function purgeLegacyQuickLogin(): Promise<void> {
  const text = await secureStorage.read(LEGACY_QUICK_LOGIN_KEY).catch(() => null);
  await secureStorage.remove(LEGACY_QUICK_LOGIN_KEY).catch(() => {});
  await deviceKeys.olderQuickLogin.remove().catch(() => {});
  const login = parseLegacyQuickLogin(text);
  if (!login) return;
  await clearLockPrefs(login.userId);
  await revokeRefreshToken(login.refreshToken);
}
