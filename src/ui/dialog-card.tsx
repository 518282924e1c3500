import type { ReactNode } from 'react';
import { Modal, ScrollView, StyleSheet, View } from 'react-native';

import { Backdrop } from '@/ui/backdrop';
import { useReduceMotion } from '@/ui/reduce-motion';
import { SHEET_BLUR } from '@/ui/responsive';
import { colors, radius, spacing } from '@/ui/theme';

type DialogCardProps = {
  visible: boolean;
  /** A tap beside the card, Escape or the back gesture. */
  onCancel: () => void;
  /** Called on iOS and in a browser when the card has faded out. */
  onGone?: () => void;
  label?: string;
  children: ReactNode;
};

/** A small card over the dimmed screen, for one question or choice. */
export function DialogCard({ visible, onCancel, onGone, label, children }: DialogCardProps) {
  const reduced = useReduceMotion();
  return (
    <Modal
      visible={visible}
      transparent
      animationType={reduced ? 'none' : 'fade'}
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onCancel}
      onDismiss={onGone}
      aria-label={label}
    >
      <Backdrop dim="rgba(14,15,12,0.45)" blur={SHEET_BLUR} onPress={onCancel} />
      <View pointerEvents="box-none" style={styles.centre}>
        <ScrollView
          accessibilityViewIsModal
          onAccessibilityEscape={onCancel}
          alwaysBounceVertical={false}
          style={styles.card}
          contentContainerStyle={styles.content}
        >
          {children}
        </ScrollView>
      </View>
    </Modal>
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
});
