import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { useText } from '@/i18n/text';
import { CloseButton } from '@/ui/close-button';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useWayBack } from '@/ui/leave-screen';
import { colors, spacing } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';

export function ModalHeader({ title, onClose }: { title: string; onClose: () => void }) {
  return (
    <View style={styles.modal}>
      <View accessible role="heading" style={styles.grow}>
        <FitText minimumFontScale={0.7} style={[styles.modalTitle, titleFace(title)]}>
          {title}
        </FitText>
      </View>
      <CloseButton onPress={onClose} hitSlop={8} />
    </View>
  );
}

type BackButtonProps = {
  color?: string;
  style?: StyleProp<ViewStyle>;
  /** In place of leaving the screen. */
  onPress?: () => void;
};

/** Leaves the screen. */
export function BackButton({ color = colors.ink, style, onPress }: BackButtonProps) {
  const t = useText();
  const goBack = useWayBack();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('common.back')}
      hitSlop={8}
      onPress={onPress ?? goBack}
      style={({ pressed }) => [styles.back, style, pressed && styles.pressed]}
    >
      <Icon name="CaretLeft" size={20} color={color} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  modal: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingTop: 8, paddingBottom: 24 },
  modalTitle: { fontSize: 26, lineHeight: 32, color: colors.ink },
  back: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
});
