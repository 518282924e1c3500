import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useErrorText } from '@/core/errors';
import type { Outcome } from '@/core/outcome';
import { type TextKey, useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { Checkbox } from '@/ui/choice';
import { FitText } from '@/ui/fit-text';
import { useLeaveScreen } from '@/ui/leave-screen';
import { buttonColumn } from '@/ui/responsive';
import { buttonGap, colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

type Found = { key: string };

type AiReviewProps<Row extends Found> = {
  rows: readonly Row[];
  /** What is to be stored, in this order. */
  saves: readonly { row: Row; send: () => Promise<Outcome<unknown>> }[];
  /** Why chosen rows are not among them; these are not thrown away. */
  lacking?: string;
  /** Each takes a count. */
  texts: Readonly<Record<'lead' | 'save' | 'saved' | 'savedSome', TextKey>>;
  /** For a refusal that has no text of its own. */
  failure?: TextKey;
  /** Brings the figures up to date; `sent` tells how many of the saves were tried. */
  refresh: (sent: number) => Promise<unknown>;
  /** Null leads back to the text. */
  onChange: (rows: readonly Row[] | null) => void;
  children: (row: Row, disabled: boolean, onChange: (row: Row) => void) => ReactNode;
};

/** What the assistant found, to be looked over and saved one by one. */
export function AiReview<Row extends Found>({
  rows,
  saves,
  lacking,
  texts,
  failure,
  refresh,
  onChange,
  children,
}: AiReviewProps<Row>) {
  const t = useText();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const errorText = useErrorText();
  // Stands still while they are saved one by one.
  const [listed, setListed] = useState(rows.length);
  const [saving, setSaving] = useState(false);
  const change = (changed: Row) => onChange(rows.map((row) => (row.key === changed.key ? changed : row)));

  async function save() {
    setSaving(true);
    let left = rows;
    let refusal: string | null = null;
    for (const { row, send } of saves) {
      const { error } = await send();
      if (error) {
        refusal = errorText(error, failure);
        break;
      }
      // What is stored is not stored again by another try.
      left = left.filter(({ key }) => key !== row.key);
      onChange(left);
    }
    const count = rows.length - left.length;
    await refresh(refusal === null ? count : count + 1);
    setSaving(false);
    const stays = refusal !== null || lacking !== undefined;
    if (stays) setListed(left.length);
    if (refusal !== null) return showToast(`${refusal} ${t(texts.savedSome, { count })}`, 'error');
    showToast(t(texts.saved, { count }));
    if (!stays) leave();
  }

  return (
    <>
      <Text style={text.body}>{t(texts.lead, { count: listed })}</Text>
      {rows.map((row) => children(row, saving, change))}
      {lacking !== undefined && <Text style={styles.lacking}>{lacking}</Text>}
      <View style={styles.buttons}>
        <Button
          style={buttonColumn}
          title={saving ? t('common.saving') : t(texts.save, { count: saves.length })}
          disabled={saving || saves.length === 0}
          onPress={save}
        />
        <Button
          style={buttonColumn}
          variant="ghost"
          title={t('ai.again')}
          disabled={saving}
          onPress={() => onChange(null)}
        />
      </View>
    </>
  );
}

type AiRowCardProps = {
  keep: boolean;
  onKeep: (keep: boolean) => void;
  disabled: boolean;
  /** To screen readers. */
  label: string;
  /** Beside the figure. */
  texts: ReactNode;
  figure: string;
  /** What can be corrected, while the row is kept. */
  children: ReactNode;
};

/** One of them: kept or not. */
export function AiRowCard({ keep, onKeep, disabled, label, texts, figure, children }: AiRowCardProps) {
  return (
    <Card style={[styles.card, !keep && styles.dropped]}>
      <Pressable
        role="checkbox"
        aria-checked={keep}
        aria-label={label}
        disabled={disabled}
        onPress={() => onKeep(!keep)}
        style={({ pressed }) => [styles.head, pressed && styles.pressed]}
      >
        <Checkbox checked={keep} />
        <View style={styles.texts}>{texts}</View>
        <View style={styles.figureBox}>
          <FitText style={styles.figure}>{figure}</FitText>
        </View>
      </Pressable>
      {keep && children}
    </Card>
  );
}

const styles = StyleSheet.create({
  lacking: { ...text.body, color: colors.danger },
  buttons: { gap: buttonGap },
  card: { gap: spacing.md },
  dropped: { opacity: 0.5 },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  figureBox: { flexShrink: 0, maxWidth: '45%' },
  figure: { ...text.num, fontSize: font.body, fontFamily: fontFamily.bold, color: colors.ink },
});
