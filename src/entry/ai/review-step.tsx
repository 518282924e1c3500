import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { AiTxnRow } from '@/core/ai-rows';
import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import type { Category } from '@/spending/records';
import { saveTransaction } from '@/spending/txn-requests';
import { Button } from '@/ui/button';
import { useLeaveScreen } from '@/ui/leave-screen';
import { buttonColumn } from '@/ui/responsive';
import { buttonGap, colors, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

import { tickedRows, touchCards } from './review';
import { RowCard } from './row-card';

type ReviewStepProps = {
  /** The name of the page's form; each row is one of its own. */
  form: string;
  rows: readonly AiTxnRow[];
  categories: readonly Category[];
  /** Null leads back to the text. */
  onChange: (rows: readonly AiTxnRow[] | null) => void;
};

/** What the assistant found, to be looked over and saved one by one. */
export function ReviewStep({ form, rows, categories, onChange }: ReviewStepProps) {
  const t = useText();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const errorText = useErrorText();
  const { refresh } = useApp();
  const { walletById } = useHf();
  // Stands still while they are saved one by one.
  const [listed, setListed] = useState(rows.length);
  const [saving, setSaving] = useState(false);
  const { ready, lacking } = tickedRows(rows);

  async function save() {
    setSaving(true);
    let left = rows;
    let failure: string | null = null;
    for (const { row, input } of ready) {
      const { error } = await saveTransaction({ ...input, formName: `${form} ${row.key}` });
      if (error) {
        failure = errorText(error);
        break;
      }
      // What is stored is not stored again by another try.
      left = left.filter(({ key }) => key !== row.key);
      onChange(left);
    }
    const count = rows.length - left.length;
    const sent = ready.slice(0, failure ? count + 1 : count).map(({ input }) => input);
    // The spending ledger follows its own writes.
    if (touchCards(sent, walletById)) await refresh();
    setSaving(false);
    // A ticked entry that still lacks something is not thrown away.
    const stays = failure !== null || lacking > 0;
    if (stays) setListed(left.length);
    if (failure) return showToast(`${failure} ${t('ai.savedSome', { count })}`, 'error');
    showToast(t('ai.saved', { count }));
    if (!stays) leave();
  }

  return (
    <>
      <Text style={text.body}>{t('ai.reviewLead', { count: listed })}</Text>
      {rows.map((row) => (
        <RowCard
          key={row.key}
          row={row}
          categories={categories}
          disabled={saving}
          onChange={(changed) => onChange(rows.map((other) => (other.key === row.key ? changed : other)))}
        />
      ))}
      {lacking > 0 && <Text style={styles.lacking}>{t('ai.notReady', { count: lacking })}</Text>}
      <View style={styles.buttons}>
        <Button
          style={buttonColumn}
          title={saving ? t('common.saving') : t('ai.saveN', { count: ready.length })}
          disabled={saving || ready.length === 0}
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

const styles = StyleSheet.create({
  lacking: { ...text.body, color: colors.danger },
  buttons: { gap: buttonGap },
});
