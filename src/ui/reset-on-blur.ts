import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, useEffect, useRef } from 'react';

/**
 * Runs when another tab takes the place of this one, so that it opens without the filters of the last visit.
 * A page that was opened from the tab comes back to it as it was.
 */
export function useResetOnBlur(reset: () => void) {
  const navigation = useNavigation();
  const latest = useRef(reset);
  useEffect(() => {
    latest.current = reset;
  });
  useFocusEffect(
    useCallback(() => {
      const openTab = () => {
        const state = navigation.getState();
        return state?.routes[state.index ?? 0]?.key;
      };
      const own = openTab();
      return () => {
        if (openTab() !== own) latest.current();
      };
    }, [navigation]),
  );
}
