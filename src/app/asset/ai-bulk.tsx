import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { AiAssetCard } from '@/assets/ai-asset-card';
import { createAsset } from '@/assets/asset-requests';
import { aiFailKey, callAi } from '@/core/ai';
import { type AiAssetRow, assetRowsOf } from '@/core/ai-rows';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { assetCategoryList } from '@/core/categories';
import { useExampleAmount } from '@/core/example-amounts';
import { randomId } from '@/core/random-id';
import type { Family } from '@/core/records';
import { today } from '@/core/today';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useLanguage, useText } from '@/i18n/text';
import { useAiGate } from '@/shell/ai-gate';
import { AiReview } from '@/shell/ai-review';
import { Button } from '@/ui/button';
import { Calculating } from '@/ui/calculating';
import { Input } from '@/ui/field';
import { KeyboardScrollView } from '@/ui/keyboard';
import { PageForm } from '@/ui/page-form';
import { buttonColumn } from '@/ui/responsive';
import { spacing, text } from '@/ui/theme';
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
    if (rows.length === 0) return showToast(t('ai.assetsNothing', { currency: baseCurrency }));
    onRead(rows);
    if (answer.leftOut)
      showToast(t('ai.leftOut', { count: answer.leftOut, currency: baseCurrency }), 'error');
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
  const { baseCurrency, refresh } = useApp();
  const create = (row: AiAssetRow) =>
    createAsset({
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
  return (
    <AiReview
      rows={rows}
      saves={rows.flatMap((row) => (row.keep ? { row, send: () => create(row) } : []))}
      texts={{
        lead: 'ai.assetsReviewLead',
        save: 'ai.saveAssetsN',
        saved: 'ai.savedAssets',
        savedSome: 'ai.savedSomeAssets',
      }}
      failure="assetForm.createErr"
      refresh={() => refresh()}
      onChange={onChange}
    >
      {(row, disabled, change) => (
        <AiAssetCard key={row.key} row={row} disabled={disabled} onChange={change} />
      )}
    </AiReview>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  text: { minHeight: 160 },
});
