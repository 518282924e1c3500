import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { AiAssetCard } from '@/assets/ai-asset-card';
import { createAsset } from '@/assets/asset-requests';
import { aiFailKey, callAi } from '@/core/ai';
import { type AiAssetRow, assetRowsOf } from '@/core/ai-rows';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { assetCategoryList } from '@/core/categories';
import { useErrorText } from '@/core/errors';
import { useExampleAmount } from '@/core/example-amounts';
import { randomId } from '@/core/random-id';
import type { Family } from '@/core/records';
import { today } from '@/core/today';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useLanguage, useText } from '@/i18n/text';
import { useAiGate } from '@/shell/ai-gate';
import { Button } from '@/ui/button';
import { Calculating } from '@/ui/calculating';
import { Input } from '@/ui/field';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useLeaveScreen } from '@/ui/leave-screen';
import { PageForm } from '@/ui/page-form';
import { buttonColumn } from '@/ui/responsive';
import { buttonGap, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

/** The assistant reads at most so much at once. */
const LONGEST_TEXT = 4000;

export default function AssetAiBulk() {
  const { family } = useApp();
  return (
    <RightGate title="ai.assetsTitle" need="write">
      {family && (
        <TypedAmounts>
          <PageForm>
            <BulkEntry family={family} />
          </PageForm>
        </TypedAmounts>
      )}
    </RightGate>
  );
}

/** First the text, then what the assistant made of it. */
function BulkEntry({ family }: { family: Family }) {
  const [typed, setTyped] = useState('');
  const [rows, setRows] = useState<readonly AiAssetRow[] | null>(null);
  const [form] = useState(randomId);
  return (
    <KeyboardScrollView contentContainerStyle={styles.page}>
      {rows === null ? (
        <Describe typed={typed} onType={setTyped} onRead={setRows} />
      ) : (
        <Review form={form} rows={rows} onChange={setRows} familyId={family.id} />
      )}
    </KeyboardScrollView>
  );
}

type DescribeProps = {
  typed: string;
  onType: (typed: string) => void;
  onRead: (rows: readonly AiAssetRow[]) => void;
};

function Describe({ typed, onType, onRead }: DescribeProps) {
  const t = useText();
  const lang = useLanguage();
  const showToast = useToast();
  const decimals = useMoneyDecimals();
  const { baseCurrency } = useApp();
  const example = useExampleAmount();
  const { ensure, sheet } = useAiGate();
  const [reading, setReading] = useState(false);

  async function read() {
    if (!(await ensure(() => void read()))) return;
    const now = today();
    setReading(true);
    const answer = await callAi({
      action: 'assets',
      text: typed.trim(),
      today: now,
      lang,
      currency: baseCurrency,
    });
    setReading(false);
    if (!answer.ok) return showToast(t(aiFailKey(answer.fail)), 'error');
    const rows = assetRowsOf(answer.items, assetCategoryList, now, decimals);
    if (rows.length > 0) onRead(rows);
    else showToast(t('ai.assetsNothing', { currency: baseCurrency }));
  }

  return (
    <>
      {sheet}
      <Text style={text.body}>{t('ai.assetsLead')}</Text>
      <Input
        multiline
        editable={!reading}
        value={typed}
        onChangeText={onType}
        maxLength={LONGEST_TEXT}
        placeholder={t('ai.assetsPlaceholder', {
          savings: example(10_000),
          gold: example(2000),
          home: example(60_000),
          fund: example(2000),
        })}
        accessibilityLabel={t('ai.assetsTitle')}
        style={styles.text}
      />
      {reading ? (
        <Calculating label={t('ai.reading')} />
      ) : (
        <Button style={buttonColumn} title={t('ai.readText')} disabled={typed.trim() === ''} onPress={read} />
      )}
      <Text style={text.fine}>{t('ai.assetsNote')}</Text>
    </>
  );
}

type ReviewProps = {
  /** The name of the page's form; each row is one of its own. */
  form: string;
  rows: readonly AiAssetRow[];
  /** Null leads back to the text. */
  onChange: (rows: readonly AiAssetRow[] | null) => void;
  familyId: string;
};

function Review({ form, rows, onChange, familyId }: ReviewProps) {
  const t = useText();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const errorText = useErrorText();
  const { baseCurrency, refresh } = useApp();
  // Stands still while they are saved one by one.
  const [listed, setListed] = useState(rows.length);
  const [saving, setSaving] = useState(false);
  const kept = rows.filter(({ keep }) => keep);

  async function save() {
    setSaving(true);
    let left = rows;
    let failure: string | null = null;
    for (const row of kept) {
      const { error } = await createAsset({
        familyId,
        name: row.name,
        category: row.category,
        currency: baseCurrency,
        startDate: row.start_date ?? today(),
        ownerIds: [],
        notes: row.note,
        value: row.value,
        formName: `${form} ${row.key}`,
      });
      if (error) {
        failure = errorText(error, 'assetForm.createErr');
        break;
      }
      // What exists is not created again by another try.
      left = left.filter(({ key }) => key !== row.key);
      onChange(left);
    }
    await refresh();
    setSaving(false);
    const count = rows.length - left.length;
    if (failure) {
      setListed(left.length);
      return showToast(`${failure} ${t('ai.savedSomeAssets', { count })}`, 'error');
    }
    showToast(t('ai.savedAssets', { count }));
    leave();
  }

  return (
    <>
      <Text style={text.body}>{t('ai.assetsReviewLead', { count: listed })}</Text>
      {rows.map((row) => (
        <AiAssetCard
          key={row.key}
          row={row}
          disabled={saving}
          onChange={(changed) => onChange(rows.map((other) => (other.key === row.key ? changed : other)))}
        />
      ))}
      <View style={styles.buttons}>
        <Button
          style={buttonColumn}
          title={saving ? t('common.saving') : t('ai.saveAssetsN', { count: kept.length })}
          disabled={saving || kept.length === 0}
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
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  text: { minHeight: 160 },
  buttons: { gap: buttonGap },
});
