import { useEffect } from 'react';
import { AccessibilityInfo } from 'react-native';

/** VoiceOver would break off any other announcement to read the page that opens next. */
export function announce(message: string) {
  AccessibilityInfo.announceForAccessibilityWithOptions(message, { priority: 'high' });
}

/** iPhones know no live regions: says the text each time it changes, after the key that was typed. */
export function useHeard(answer: string | undefined) {
  useEffect(() => {
    if (answer) AccessibilityInfo.announceForAccessibilityWithOptions(answer, { queue: true });
  }, [answer]);
}
