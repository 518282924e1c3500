import { deviceKeys } from '@/core/storage';

/** The two ledgers as people see them: Wealth and Expense. */
export type Space = 'assets' | 'flow';

export const SPACE_HOME = { assets: '/(tabs)/dashboard', flow: '/(flow)/overview' } as const;

const spaceOf = (stored: string): Space => (stored === 'flow' ? 'flow' : 'assets');

/** The space this person used last on this device; Wealth when nothing is known. Never fails. */
export async function getLastSpace(userId: string): Promise<Space> {
  const own = deviceKeys.space(userId);
  const kept = await own.read();
  if (kept !== null) return spaceOf(kept);
  const older = await deviceKeys.olderSpace.read();
  if (older === null) return 'assets';
  // Whoever comes first takes over what an older version kept for the whole device.
  return own
    .write(older)
    .then(deviceKeys.olderSpace.remove)
    .then(
      () => spaceOf(older),
      () => 'assets' as const,
    );
}

export async function setLastSpace(userId: string | null | undefined, space: Space): Promise<void> {
  if (!userId) return;
  await deviceKeys
    .space(userId)
    .write(space)
    .then(deviceKeys.olderSpace.remove)
    .catch(() => {});
}
