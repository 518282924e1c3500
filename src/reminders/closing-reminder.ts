import { deviceKeys } from '@/core/storage';

/** A year of months; what is older never comes up again. */
const KEPT = 12;

/** Notes on the device that a prompt was shown. Never rejects: at worst it is shown again. */
export async function markReminded(key: string): Promise<void> {
  const reminded = await deviceKeys.remindedClosings.read();
  if (reminded.includes(key)) return;
  await deviceKeys.remindedClosings.write([...reminded, key].slice(-KEPT)).catch(() => {});
}
