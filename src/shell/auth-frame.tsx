import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { useText } from '@/i18n/text';
import { GlassIconButton } from '@/ui/glass-icon-button';
import { Icon } from '@/ui/icon';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useFormScreen } from '@/ui/open-forms';
import { useResponsive } from '@/ui/responsive';
import { colors, spacing } from '@/ui/theme';
import { ToastHost } from '@/ui/toast';
import { UnsavedContext } from '@/ui/unsaved';

export const AUTH_MAX_WIDTH = 420;

type AuthFrameProps = {
  onBack: () => void;
  /** Beside the back button. */
  right?: ReactNode;
  children: ReactNode;
};

/**
 * What all signed-out forms stand in, in a narrow column on a wide window. They lie above the app's root, so their toasts
 * are shown here.
 */
export function AuthFrame({ onBack, right, children }: AuthFrameProps) {
  const t = useText();
  const { wide } = useResponsive();
  const unsaved = useFormScreen(onBack);
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <KeyboardScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, wide && styles.centred]}
      >
        <View style={[styles.column, wide && styles.narrow]}>
          <View style={styles.bar}>
            <GlassIconButton accessibilityLabel={t('common.back')} onPress={onBack}>
              <Icon name="CaretLeft" size={20} color={colors.ink} />
            </GlassIconButton>
            {right}
          </View>
          <UnsavedContext value={unsaved}>{children}</UnsavedContext>
        </View>
      </KeyboardScrollView>
      <ToastHost />
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.white },
  content: { padding: spacing.lg },
  centred: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: spacing.xxl },
  column: { width: '100%', gap: spacing.lg },
  narrow: { maxWidth: AUTH_MAX_WIDTH },
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
});
