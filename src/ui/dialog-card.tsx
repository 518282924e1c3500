import { ScrollView, StyleSheet, View } from 'react-native';

import { Backdrop } from '@/ui/backdrop';
import { DialogWindow, type DialogWindowProps } from '@/ui/dialog-window';
import { useLargeText } from '@/ui/large-text';
import { SHEET_BLUR } from '@/ui/responsive';
import { colors, radius, spacing } from '@/ui/theme';

/** A small card over the dimmed screen, for one question or choice. */
export function DialogCard({ visible, onCancel, onGone, label, children }: DialogWindowProps) {
  const large = useLargeText();
  return (
    <DialogWindow visible={visible} onCancel={onCancel} onGone={onGone} label={label}>
      <Backdrop dim="rgba(14,15,12,0.45)" blur={SHEET_BLUR} onPress={onCancel} />
      <View pointerEvents="box-none" style={styles.centre}>
        <ScrollView
          accessibilityViewIsModal
          onAccessibilityEscape={onCancel}
          alwaysBounceVertical={false}
          keyboardShouldPersistTaps="handled"
          style={styles.card}
          contentContainerStyle={[styles.content, large && styles.narrow]}
        >
          {children}
        </ScrollView>
      </View>
    </DialogWindow>
  );
}

const styles = StyleSheet.create({
  centre: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  card: {
    width: '100%',
    maxWidth: 360,
    flexGrow: 0,
    borderRadius: radius.lg,
    backgroundColor: colors.white,
  },
  content: { alignItems: 'center', gap: spacing.sm, padding: spacing.lg },
  narrow: { paddingHorizontal: spacing.md },
});
