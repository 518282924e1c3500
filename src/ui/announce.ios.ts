import { useEffect, useRef } from 'react';
import { AccessibilityInfo } from 'react-native';

/** VoiceOver would break off any other announcement to read the page that opens next. */
export function announce(message: string) {
  AccessibilityInfo.announceForAccessibilityWithOptions(message, { priority: 'high' });
}

/** Once the name of the pressed key has been said. */
const say = (text: string) => AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });

/** iPhones know no live regions: says the text each time it changes. */
export function useHeard(answer: string | undefined) {
  useEffect(() => {
    if (answer) say(answer);
  }, [answer]);
}

/** The same for a text that stands there from the start, like the amount above its keys. */
export function useHeardChange(shown: string) {
  const said = useRef(shown);
  useEffect(() => {
    if (shown !== said.current) say(shown);
    said.current = shown;
  }, [shown]);
}
