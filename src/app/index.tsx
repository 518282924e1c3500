import { type Href, router, useFocusEffect } from 'expo-router';
import { useCallback } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { takeLeftForm } from '@/core/kept-form';
import { getLastSpace, SPACE_HOME } from '@/shell/last-space';
import { takeMailLink } from '@/shell/mail-link';
import { colors } from '@/ui/theme';

/** Where every launch begins, and whoever has nowhere else to go: sends the person home. */
export default function Index() {
  const { session, loading, demo } = useApp();
  const userId = session?.user.id;
  useFocusEffect(
    useCallback(() => {
      if (loading) return;
      if (demo) return router.replace(SPACE_HOME.assets);
      if (!userId) {
        const note = takeMailLink();
        return router.replace(note ? { pathname: '/(auth)/login', params: { note } } : '/(auth)/waiting');
      }
      let current = true;
      void Promise.all([getLastSpace(userId), takeLeftForm(userId)]).then(([space, path]) => {
        if (!current) return;
        const form = path && (`${path}${path.includes('?') ? '&' : '?'}returned=1` as Href);
        const inTab = path?.startsWith('/(');
        router.replace(form && inTab ? form : SPACE_HOME[space]);
        if (form && !inTab) router.push(form);
      });
      return () => {
        current = false;
      };
    }, [userId, loading, demo]),
  );
  return (
    <View style={styles.page}>
      <ActivityIndicator color={colors.green} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.cloud },
});
