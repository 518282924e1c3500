import { type Href, useNavigation, useRouter } from 'expo-router';
import { useEffect, useRef } from 'react';
import { Platform } from 'react-native';

/** After the start, and between one tab and the next, in milliseconds. */
const PAUSE = 700;

/**
 * On phones the drawing may be put off. In a browser a step back taken meanwhile would be repeated after it, and lead
 * out of the app.
 */
const inTransition = Platform.OS !== 'web';

/** Loads and draws the other tabs of a space once its first screen stands, so that a tap finds them ready. */
export function usePreparedTabs(tabs: readonly Href[], open: Href | undefined, started: boolean) {
  const router = useRouter();
  const navigation = useNavigation();
  const others = useRef(tabs);
  useEffect(() => {
    others.current = tabs.filter((tab) => tab !== open);
  });
  useEffect(() => {
    if (!started) return;
    let place = 0;
    const timer = setInterval(() => {
      if (!navigation.isFocused()) return; // From another screen the whole space would be drawn a second time.
      const next = others.current[place];
      place += 1;
      if (next) router.prefetch(next, { inTransition });
      else clearInterval(timer);
    }, PAUSE);
    return () => clearInterval(timer);
  }, [started, router, navigation]);
}
