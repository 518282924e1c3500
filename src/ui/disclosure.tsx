import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { useLargeText } from '@/ui/large-text';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

const icons = { adjust: 'Ladder', question: 'Question', book: 'BookOpen' } as const;

type DisclosureProps = {
  title: string;
  icon?: keyof typeof icons;
  sub?: string;
  open: boolean;
  onToggle: () => void;
  children: ReactNode;
};

export function Disclosure({ title, icon = 'adjust', sub, open, onToggle, children }: DisclosureProps) {
  const t = useText();
  const large = useLargeText(); // The words need the room.
  return (
    <View style={styles.panel}>
      <Pressable
        accessibilityRole="button"
        aria-expanded={open}
        onPress={onToggle}
        style={({ pressed }) => [styles.head, pressed && styles.pressed]}
      >
        {!large && (
          <View style={styles.circle}>
            <Icon name={icons[icon]} size={18} color={colors.forest} />
          </View>
        )}
        <View style={styles.texts}>
          <Text style={text.title}>{title}</Text>
          <Text style={styles.sub}>{sub ?? t('tools.assumeEditable')}</Text>
        </View>
        <View style={open && styles.turned}>
          <Icon name="CaretDown" size={18} color={colors.forest} />
        </View>
      </Pressable>
      {open && <View style={styles.body}>{children}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    gap: spacing.sm,
    padding: spacing.md,
    borderWidth: 1,
    borderColor: colors.forest,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  // What the pointer shades, and a finger meets, reaches beyond the words.
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    marginVertical: -spacing.sm,
    paddingVertical: spacing.sm,
  },
  pressed: { opacity: 0.6 },
  circle: {
    width: 34,
    height: 34,
    borderRadius: 17,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
  texts: { flex: 1, gap: 1 },
  sub: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
  turned: { transform: [{ rotate: '180deg' }] },
  body: { gap: spacing.md, marginTop: spacing.sm },
});
