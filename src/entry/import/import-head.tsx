/*
 * Draws the centred head of an import step: an icon on a disc, a heading and a text below it.
 */
import { StyleSheet, Text, View } from 'react-native';

import { Icon, type IconName } from '@/ui/icon';
import { colors, font, spacing, text } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';

type ImportHeadProps = { icon?: IconName; title: string; body: string };

/** What a step is about. */
export function ImportHead({ icon = 'FileArrowUp', title, body }: ImportHeadProps) {
  // `titleFace` is given the title itself, so the face can depend on what it says. The role and
  // level make it a second-level heading for screen readers.
  return (
    <View style={styles.head}>
      <View style={styles.disc}>
        <Icon name={icon} size={36} color={colors.forest} />
      </View>
      <Text role="heading" aria-level={2} style={[styles.title, titleFace(title)]}>
        {title}
      </Text>
      <Text style={styles.body}>{body}</Text>
    </View>
  );
}

/**
 * A radius of 36 is half of the 72 wide disc, which makes it a circle.
 */
const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: spacing.sm, paddingVertical: spacing.sm },
  disc: {
    width: 72,
    height: 72,
    marginBottom: spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 36,
    backgroundColor: colors.mint,
  },
  title: {
    fontSize: font.h3,
    color: colors.ink,
    textAlign: 'center',
  },
  body: { ...text.muted, maxWidth: 480, lineHeight: 21, textAlign: 'center' },
});
