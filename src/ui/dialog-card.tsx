import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { Backdrop } from '@/ui/backdrop';
import { DialogWindow, type DialogWindowProps } from '@/ui/dialog-window';
import { useLargeText } from '@/ui/large-text';
import { SHEET_BLUR } from '@/ui/responsive';
import { scrollsWhole, staysBelow } from '@/ui/scrolls-whole';
import { colors, radius, spacing } from '@/ui/theme';

type DialogCardProps = DialogWindowProps & {
  /** Buttons that stay in sight while a long text above them scrolls. */
  below: ReactNode;
};

/** A small card over the dimmed screen, for one question or choice. */
export function DialogCard({ onCancel, below, children, ...window }: DialogCardProps) {
  const large = useLargeText();
  const narrow = large && styles.narrow;
  return (
    <DialogWindow onCancel={onCancel} {...window}>
      <Backdrop dim="rgba(14,15,12,0.45)" blur={SHEET_BLUR} onPress={onCancel} />
      <View pointerEvents="box-none" style={styles.centre}>
        <View accessibilityViewIsModal onAccessibilityEscape={onCancel} style={[styles.card, scrollsWhole]}>
          <ScrollView
            alwaysBounceVertical={false}
            keyboardShouldPersistTaps="handled"
            style={[styles.scroll, scrollsWhole && styles.whole]}
            contentContainerStyle={[styles.content, narrow]}
          >
            {children}
          </ScrollView>
          <View style={[styles.below, narrow, staysBelow]}>{below}</View>
        </View>
      </View>
    </DialogWindow>
  );
}

const styles = StyleSheet.create({
  centre: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  card: {
    width: '100%',
    maxWidth: 360,
    flexShrink: 1,
    overflow: 'hidden',
    borderRadius: radius.lg,
    backgroundColor: colors.white,
  },
  scroll: { flexGrow: 0, flexShrink: 1 },
  whole: { flexShrink: 0 },
  content: { alignItems: 'center', gap: spacing.sm, padding: spacing.lg, paddingBottom: 0 },
  below: { gap: spacing.sm, padding: spacing.lg, paddingTop: spacing.md, backgroundColor: colors.white },
  narrow: { paddingHorizontal: spacing.md },
});
