import { Share } from 'react-native';

export type ShareOutcome = 'shared' | 'copied' | 'cancelled' | 'failed';

/** Offers a text to the phone's other apps; a browser copies it. */
export async function shareOrCopy(message: string): Promise<ShareOutcome> {
  try {
    const { action } = await Share.share({ message });
    return action === Share.dismissedAction ? 'cancelled' : 'shared';
  } catch {
    return 'failed';
  }
}
