import type { ShareOutcome } from './share-text';

/** Outside a secure page the browser has no clipboard. */
export async function shareOrCopy(message: string): Promise<ShareOutcome> {
  try {
    await navigator.clipboard.writeText(message);
    return 'copied';
  } catch {
    return 'failed';
  }
}
