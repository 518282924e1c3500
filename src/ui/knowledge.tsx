import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Disclaimer } from '@/ui/disclaimer';
import { useRoomForWords } from '@/ui/large-text';
import { PageScrollView } from '@/ui/page-scroll-view';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

/** A page that explains how the app works something out; it always ends with the disclaimer. */
export function KnowledgePage({ children }: { children?: ReactNode }) {
  const t = useText();
  return (
    <PageScrollView style={styles.page} contentContainerStyle={styles.content}>
      {children}
      <Disclaimer text={t('tools.disclaimer')} />
    </PageScrollView>
  );
}

export function KLede({ children }: { children: ReactNode }) {
  return <Text style={styles.lede}>{children}</Text>;
}

/** So that a small phone has room for the longest words. */
const TITLE_MAX_SCALE = 1.6;

type KSectionProps = {
  icon?: ReactNode;
  title: string;
  tone?: 'default' | 'warn' | 'good';
  children?: ReactNode;
};

export function KSection({ icon, title, tone = 'default', children }: KSectionProps) {
  return (
    <View style={[styles.section, tones[tone]]}>
      <View style={styles.head}>
        {icon}
        <Text role="heading" aria-level={2} maxFontSizeMultiplier={TITLE_MAX_SCALE} style={styles.title}>
          {title}
        </Text>
      </View>
      {children}
    </View>
  );
}

export function KBody({ children }: { children: ReactNode }) {
  return <Text style={text.paragraph}>{children}</Text>;
}

type KNoteProps = {
  children: ReactNode;
  /** The last text of a section, which keeps its own distances. */
  inside?: boolean;
};

export function KNote({ children, inside = false }: KNoteProps) {
  return <Text style={[styles.note, !inside && styles.between]}>{children}</Text>;
}

export function KStep({ n, text: step }: { n: number; text: string }) {
  return (
    <View style={styles.item}>
      <View style={styles.number}>
        <Text style={styles.digit} allowFontScaling={false}>
          {n}
        </Text>
      </View>
      <Text style={[text.paragraph, styles.grow]}>{step}</Text>
    </View>
  );
}

export function KBullet({ icon, text: point }: { icon: ReactNode; text: string }) {
  return (
    <View style={styles.item}>
      <View style={styles.bullet}>{icon}</View>
      <Text style={[text.paragraph, styles.grow]}>{point}</Text>
    </View>
  );
}

export function KFormula({ text: formula, note }: { text: string; note?: string }) {
  return (
    <View style={styles.formula}>
      <Text style={styles.formulaText}>{formula}</Text>
      {note ? <Text style={text.smallPrint}>{note}</Text> : null}
    </View>
  );
}

export function KRow({ label, value, last = false }: { label: string; value: string; last?: boolean }) {
  return (
    <View style={[styles.row, !last && styles.divided]}>
      <Text style={[text.paragraph, useRoomForWords()]}>{label}</Text>
      <Text style={[styles.rowValue, text.num]}>{value}</Text>
    </View>
  );
}

const tones = StyleSheet.create({
  default: { borderColor: colors.border },
  warn: { borderColor: colors.danger, backgroundColor: colors.dangerSoft },
  good: { borderColor: colors.green, backgroundColor: colors.positiveSoft },
});

const NUMBER = 22;

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  content: { gap: spacing.lg, padding: spacing.md, paddingBottom: 48 },
  grow: { flex: 1, minWidth: 0 },
  lede: { fontSize: font.body, lineHeight: 22, fontFamily: fontFamily.regular, color: colors.slate },
  section: { gap: spacing.sm, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { ...text.h4, flex: 1, minWidth: 0 },
  note: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.regular, color: colors.tertiary },
  between: { marginTop: -spacing.sm, marginBottom: spacing.md },
  item: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.sm },
  number: {
    width: NUMBER,
    height: NUMBER,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: NUMBER / 2,
    backgroundColor: colors.mint,
  },
  digit: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.bold, color: colors.forest },
  bullet: { width: NUMBER, marginTop: 1 },
  formula: { gap: 4, padding: spacing.md, borderRadius: radius.md, backgroundColor: colors.neutral },
  formulaText: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.semibold, color: colors.ink },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-start',
    columnGap: spacing.md,
    paddingVertical: spacing.sm,
  },
  divided: { borderBottomWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
  rowValue: {
    maxWidth: '100%',
    marginLeft: 'auto',
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'right',
  },
});
