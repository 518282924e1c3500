import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { useOpening } from '@/ui/covered';
import { Icon } from '@/ui/icon';
import { Picture, type PictureSource } from '@/ui/picture';
import { useReduceMotion } from '@/ui/reduce-motion';
import { formColumn } from '@/ui/responsive';
import { buttonGap, colors, font, fontFamily, spacing } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';

type PrimerProps = {
  visible: boolean;
  art: PictureSource;
  title: string;
  body: readonly string[];
  confirmLabel: string;
  onConfirm: () => unknown;
  secondaryLabel?: string;
  onSecondary?: () => unknown;
  onCancel: () => void;
} & ({ cancelAsIcon: true; cancelLabel?: string } | { cancelAsIcon?: false; cancelLabel: string });

/** How long the page takes to leave. Before that, a phone shows no other overlay. */
export const PRIMER_LEAVES_MS = 450;

/** A full page that explains something before the app asks for a decision; its caller shows and hides it. */
export function Primer(props: PrimerProps) {
  const { visible, art, title, body, secondaryLabel, onSecondary, onCancel } = props;
  const t = useText();
  const reduced = useReduceMotion();
  const opening = useOpening(visible);
  return (
    <Modal
      visible={opening}
      animationType={reduced ? 'none' : 'slide'}
      presentationStyle="pageSheet"
      onRequestClose={onCancel}
      aria-label={title}
    >
      <SafeAreaView edges={['top', 'bottom']} style={styles.page}>
        {props.cancelAsIcon && (
          <View style={styles.bar}>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={t('common.close')}
              hitSlop={16}
              onPress={onCancel}
              style={({ pressed }) => [styles.close, pressed && styles.pressed]}
            >
              <Icon name="X" size={22} color={colors.ink} />
            </Pressable>
          </View>
        )}
        <ScrollView
          showsVerticalScrollIndicator={false}
          style={styles.scroll}
          contentContainerStyle={styles.content}
        >
          <Picture source={art} style={styles.art} />
          <Text role="heading" style={[styles.title, titleFace(title)]}>
            {title}
          </Text>
          {body.map((paragraph) => (
            <Text key={paragraph} style={styles.paragraph}>
              {paragraph}
            </Text>
          ))}
        </ScrollView>
        <View style={styles.footer}>
          <Button title={props.confirmLabel} onPress={props.onConfirm} />
          {secondaryLabel && onSecondary ? (
            <Button title={secondaryLabel} variant="secondary" onPress={onSecondary} />
          ) : null}
          {!props.cancelAsIcon && <Button title={props.cancelLabel} variant="ghost" onPress={onCancel} />}
        </View>
      </SafeAreaView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  bar: { alignItems: 'flex-end', paddingHorizontal: spacing.md, paddingTop: spacing.sm },
  close: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
  scroll: { flex: 1 },
  content: {
    ...formColumn,
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.xl,
  },
  art: { width: 200, height: 200, marginBottom: 8 },
  title: {
    fontSize: font.h1,
    lineHeight: 38,
    fontFamily: fontFamily.displayExtrabold,
    color: colors.ink,
    textAlign: 'center',
  },
  paragraph: {
    fontSize: font.bodyL,
    lineHeight: 25,
    fontFamily: fontFamily.regular,
    color: colors.slate,
    textAlign: 'center',
  },
  footer: {
    ...formColumn,
    gap: buttonGap,
    backgroundColor: colors.white,
    boxShadow: `0px -16px 16px ${colors.white}`, // A longer text fades out behind it and is not cut.
    paddingHorizontal: spacing.md,
    paddingBottom: spacing.sm,
  },
});
