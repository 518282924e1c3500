import { useNavigation } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { BackHandler } from 'react-native';

import { useText } from '@/i18n/text';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import type { Unsaved } from '@/ui/unsaved';

/** Any swipe in from the edge goes back, also one that was meant for a chart: what was typed is not lost unasked. */
export function useFormBack(unsaved: Unsaved, saving: boolean, close: () => void) {
  const t = useText();
  const confirm = useConfirm();
  const navigation = useNavigation();
  const asks = useEffectEvent(() => {
    if (saving || !unsaved.any() || !navigation.isFocused()) return false;
    void confirm({
      image: SYSTEM.warning,
      title: t('common.closeUnsaved'),
      confirmLabel: t('common.close'),
      danger: true,
    }).then((sure) => sure && close());
    return true;
  });
  useEffect(() => {
    const listener = BackHandler.addEventListener('hardwareBackPress', () => asks());
    return () => listener.remove();
  }, []);
}
