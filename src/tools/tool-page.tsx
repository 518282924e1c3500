import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { DemoWall } from '@/ui/demo';
import { Disclaimer } from '@/ui/disclaimer';
import { Icon } from '@/ui/icon';
import { useDetailColumns } from '@/ui/responsive';
import { DetailSplit } from '@/ui/split';
import { colors, fontFamily, radius, spacing, text } from '@/ui/theme';

type ToolPageProps = { inputs: ReactNode; results: ReactNode };

/** A calculator: its inputs and, beside or below them, what they come to. It wants figures of one's own, not the demo's. */
export function ToolPage({ inputs, results }: ToolPageProps) {
  const t = useText();
  const { demo } = useApp();
  if (demo) return <DemoWall body={t('demo.toolsBody')} />;
  return <DetailSplit layout="even" contentContainerStyle={styles.column} left={inputs} right={results} />;
}

type ToolSectionProps = { label: string; title: string; right?: ReactNode; children: ReactNode };

/** A step of the inputs or a part of the result. */
export function ToolSection({ label, title, right, children }: ToolSectionProps) {
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <View style={styles.titles}>
          <Text style={styles.label}>{label}</Text>
          <Text role="heading" aria-level={2} style={styles.title}>
            {title}
          </Text>
        </View>
        {right}
      </View>
      <View style={styles.card}>{children}</View>
    </View>
  );
}

type PlaceholderProps = {
  text: string;
  /** What stands under the inputs on a phone; the text without it. */
  fallback?: ReactNode;
};

/** Holds the place of the result until there is enough to work it out from. */
export function ToolResultPlaceholder({ text, fallback }: PlaceholderProps) {
  const t = useText();
  const { twoCol } = useDetailColumns('even');
  if (!twoCol) return fallback === undefined ? <Text style={styles.hint}>{text}</Text> : fallback;
  return (
    <View style={styles.placeholder}>
      <View style={styles.disc}>
        <Icon name="ArrowLeft" size={22} color={colors.forest} />
      </View>
      <Text style={styles.title}>{t('tools.resultHereTitle')}</Text>
      <Text style={styles.hint}>{text}</Text>
    </View>
  );
}

/** The small print at the end of every result. */
export function ToolDisclaimer({ assumptions }: { assumptions?: string }) {
  const t = useText();
  return (
    <View style={styles.finePrint}>
      <Disclaimer text={t('tools.disclaimer')} />
      {assumptions !== undefined && <Disclaimer text={assumptions} />}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.lg, paddingBottom: 64 },
  section: { gap: spacing.sm },
  head: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.sm },
  titles: { flex: 1, gap: 2 },
  label: { fontSize: 10, letterSpacing: 0.6, fontFamily: fontFamily.semibold, color: colors.tertiary },
  title: text.h4,
  card: { gap: spacing.md, padding: spacing.md, borderRadius: radius.lg, backgroundColor: colors.cloud },
  placeholder: {
    minHeight: 260,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: colors.grey400,
    borderRadius: radius.lg,
    backgroundColor: colors.cloud,
  },
  disc: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: colors.mint,
  },
  hint: { ...text.paragraph, maxWidth: 320, alignSelf: 'center', textAlign: 'center' },
  finePrint: { gap: spacing.sm },
});
