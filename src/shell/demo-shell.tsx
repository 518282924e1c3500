import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { useApp } from '@/core/app-state';
import { DemoAuthProvider, DemoBar } from '@/ui/demo';
import { colors } from '@/ui/theme';

/** In the demo the screens lie below a bar that says so. */
export function DemoShell({ children }: PropsWithChildren) {
  const { demo } = useApp();
  if (!demo) return children;
  return (
    <View style={styles.ground}>
      <DemoBar />
      {/* The screens measure their insets from the bar down. */}
      <SafeAreaProvider style={styles.screens}>
        <DemoAuthProvider>{children}</DemoAuthProvider>
      </SafeAreaProvider>
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: colors.forest },
  screens: { flex: 1 },
});
