import { AccessibilityInfo } from 'react-native';

/** Tells what has come of something, while the page may already change. */
export function announce(message: string) {
  AccessibilityInfo.announceForAccessibility(message);
}

/** Where there are live regions, a text that answers speaks for itself. */
export function useHeard(_answer: string | undefined) {}

export function useHeardChange(_shown: string) {}
