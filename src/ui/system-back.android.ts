import { useNavigation } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { BackHandler } from 'react-native';

import type { Unsaved } from '@/ui/unsaved';
import { useUnsavedQuestion } from '@/ui/unsaved-question';

/** Any swipe in from the edge goes back, also one that was meant for a chart: what was typed is not lost unasked. */
export function useFormBack(unsaved: Unsaved, saving: boolean, close: () => void) {
  const ask = useUnsavedQuestion(close);
  const navigation = useNavigation();
  const asks = useEffectEvent(() => {
    if (saving || !unsaved.any() || !navigation.isFocused()) return false;
    ask();
    return true;
  });
  useEffect(() => {
    const listener = BackHandler.addEventListener('hardwareBackPress', () => asks());
    return () => listener.remove();
  }, []);
}
