/*
 * Draws an InfoBox with an icon, an optional heading and a text, where the tone decides both the
 * icon and its colour.
 */
import { StyleSheet, Text, View } from 'react-native';

import { Icon, type IconName } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { colors, spacing, text } from '@/ui/theme';

/**
 * The keys are the tones a caller may pass, and each goes on to InfoBox as well, so a new one must
 * be known there too.
 */
const looks = {
  neutral: { icon: 'Info', color: colors.slate },
  mint: { icon: 'Info', color: colors.forest },
  warning: { icon: 'Warning', color: colors.warning },
  danger: { icon: 'Warning', color: colors.danger },
} as const satisfies Record<string, { icon: IconName; color: string }>;

/**
 * Without a title no heading is drawn; an empty string would still take up its line.
 */
type NoticeBoxProps = { tone: keyof typeof looks; title?: string; text: string };

/** What a person should know about the figures beside it. */
export function NoticeBox({ tone, title, text }: NoticeBoxProps) {
  const { icon, color } = looks[tone];
  return (
    <InfoBox tone={tone} style={styles.box}>
      <Icon name={icon} size={20} color={color} />
      <View style={styles.texts}>
        {title !== undefined && <Text style={styles.title}>{title}</Text>}
        <Text style={styles.text}>{text}</Text>
      </View>
    </InfoBox>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.sm },
  texts: { flex: 1, gap: 4 },
  title: { ...text.title, lineHeight: 22 },
  text: text.note,
});
