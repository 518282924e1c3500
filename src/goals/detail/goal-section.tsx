/*
 * Gives the parts of a goal's page a common look: a headed panel, and two kinds of text that can
 * stand in it. The components hold no state and read nothing from the app; they show the strings
 * they are given, so translating and formatting are up to the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Icon, type IconName } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

/**
 * `label` is the small line above the title. The style turns it into capitals, so pass it in
 * ordinary case.
 */
type GoalSectionProps = { icon: IconName; label: string; title: string; children: ReactNode };

/** A part of a goal's page: its heading, and what it holds on a grey ground. */
export function GoalSection({ icon, label, title, children }: GoalSectionProps) {
  // The title is a level 2 heading because GoalHero gives the goal's name level 1. The panel
  // spaces its children by its gap, so they need no margins.
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <View style={styles.circle}>
          <Icon name={icon} size={20} color={colors.forest} />
        </View>
        <View style={styles.texts}>
          <Text style={styles.label}>{label}</Text>
          <Text role="heading" aria-level={2} style={text.h4}>
            {title}
          </Text>
        </View>
      </View>
      <View style={styles.panel}>{children}</View>
    </View>
  );
}

/** How a figure comes about. */
export function Formula({ formula, note }: { formula: string; note: string }) {
  return (
    <View style={styles.formula}>
      <Text style={styles.formulaText}>{formula}</Text>
      <Text style={text.fine}>{note}</Text>
    </View>
  );
}

/**
 * Takes a plain string, not any node, since it goes straight into one Text.
 */
export function Note({ children, warning = false }: { children: string; warning?: boolean }) {
  // The warning style comes last and replaces the colour alone; a false entry is skipped.
  return <Text style={[text.fine, warning && styles.warning]}>{children}</Text>;
}

const styles = StyleSheet.create({
  section: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  circle: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: colors.mint,
  },
  texts: { flex: 1 },
  label: {
    fontSize: font.tiny,
    fontFamily: fontFamily.medium,
    letterSpacing: 0.8,
    color: colors.tertiary,
    textTransform: 'uppercase',
  },
  panel: { gap: 12, padding: spacing.md, borderRadius: radius.lg, backgroundColor: colors.cloud },
  formula: { gap: spacing.xs, padding: 12, borderRadius: radius.md, backgroundColor: colors.mint },
  formulaText: {
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.semibold,
    color: colors.forest,
  },
  warning: { color: colors.warning },
});
