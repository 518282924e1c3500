import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, useEffect } from 'react';

import { resetTo } from '@/core/routes';

const AGAIN_MS = 500;

/** Leads whoever is in from a screen for people outside to the first one of the app, wherever they have signed in. */
export function useLeadHome(inside: boolean) {
  const navigation = useNavigation();
  useFocusEffect(
    useCallback(() => {
      if (inside) resetTo('/(tabs)/dashboard');
    }, [inside]),
  );
  // A step that a browser takes meanwhile undoes this one, and one that it takes late leads here once more.
  useEffect(() => {
    if (!inside) return;
    const timer = setInterval(() => navigation.isFocused() && resetTo('/(tabs)/dashboard'), AGAIN_MS);
    return () => clearInterval(timer);
  }, [inside, navigation]);
}
