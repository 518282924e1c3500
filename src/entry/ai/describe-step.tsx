import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { aiFailKey, callAi } from '@/core/ai';
import { type AiTxnRow, txnRowsOf } from '@/core/ai-rows';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { useExampleAmount } from '@/core/example-amounts';
import { type Outcome, succeeded } from '@/core/outcome';
import { pickReceiptBase64, readReceiptBase64, takeReceiptBase64 } from '@/core/photo-picking';
import { today } from '@/core/today';
import { useLanguage, useText } from '@/i18n/text';
import { useAiGate } from '@/shell/ai-gate';
import { useHf } from '@/spending/hf-provider';
import { useCategoryLabel } from '@/spending/labels';
import type { Category } from '@/spending/records';
import { useAfterSheet } from '@/ui/after-sheet';
import { Button } from '@/ui/button';
import { Calculating } from '@/ui/calculating';
import { Input } from '@/ui/field';
import { buttonColumn } from '@/ui/responsive';
import { useStillOpen } from '@/ui/still-open';
import { buttonGap, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

import { goForReceipt, leftPicture } from './receipt-trip';
import { usualWallet } from './review';

/** The assistant reads at most so much at once. */
const LONGEST_TEXT = 4000;

/** `left` is what the camera took when the app had ended meanwhile. */
export type PhotoSource = 'camera' | 'library' | 'left';

async function receiptFrom(source: PhotoSource, typed: string): Promise<Outcome<string | null>> {
  if (source !== 'left')
    return goForReceipt(typed, source === 'camera' ? takeReceiptBase64 : pickReceiptBase64);
  const picture = leftPicture();
  return picture ? readReceiptBase64(picture) : succeeded(null);
}

type DescribeStepProps = {
  typed: string;
  onType: (typed: string) => void;
  categories: readonly Category[];
  /** Where a receipt is taken from as soon as the screen opens. */
  photo: PhotoSource | null;
  onRead: (rows: readonly AiTxnRow[]) => void;
};

/** Takes a text or a receipt, and has the assistant read it. */
export function DescribeStep({ typed, onType, categories, photo, onRead }: DescribeStepProps) {
  const t = useText();
  const lang = useLanguage();
  const showToast = useToast();
  const errorText = useErrorText();
  const afterSheet = useAfterSheet();
  const stillOpen = useStillOpen();
  const decimals = useMoneyDecimals();
  const { baseCurrency } = useApp();
  const example = useExampleAmount();
  const labelOf = useCategoryLabel();
  const { writableWallets, pickedWallet } = useHf();
  const { ensure, sheet } = useAiGate();
  // From the tap on, so that a second one does nothing.
  const [busy, setBusy] = useState<'asking' | 'reading' | null>(null);

  async function read(image: string | null) {
    const now = today();
    setBusy('reading');
    const answer = await callAi({
      action: image ? 'receipt' : 'txns',
      text: typed.trim(),
      image,
      categories: categories.map((category) => ({
        id: category.id,
        label: labelOf(category),
        kind: category.kind,
      })),
      wallets: writableWallets.map(({ id, name }) => ({ id, name })),
      today: now,
      lang,
      currency: baseCurrency,
    });
    if (!stillOpen()) return;
    if (!answer.ok) return showToast(t(aiFailKey(answer.fail)), 'error');
    const context = {
      categories,
      walletIds: writableWallets.map(({ id }) => id),
      defaultWallet: usualWallet(writableWallets, pickedWallet),
      today: now,
    };
    const rows = txnRowsOf(answer.items, context, decimals);
    if (rows.length === 0) return showToast(t('ai.nothing', { currency: baseCurrency }));
    onRead(rows);
    if (answer.leftOut)
      showToast(t('ai.leftOut', { count: answer.leftOut, currency: baseCurrency }), 'error');
  }

  async function readPhoto(source: PhotoSource) {
    // The system's picker cannot open over a sheet that is still closing.
    await new Promise<void>(afterSheet);
    const { data, error } = await receiptFrom(source, typed);
    if (error) showToast(errorText(error), 'error');
    else if (data && stillOpen()) await read(data);
  }

  async function start(reading: () => Promise<void>) {
    setBusy('asking');
    if (await ensure(() => void start(reading))) await reading();
    setBusy(null);
  }

  const asked = useRef(false);
  const openWithPhoto = useEffectEvent(() => {
    if (!photo || asked.current) return;
    asked.current = true;
    void start(() => readPhoto(photo));
  });
  useEffect(() => openWithPhoto(), []);

  return (
    <>
      {sheet}
      <Text style={text.body}>{t('ai.entryLead')}</Text>
      <Input
        multiline
        editable={busy !== 'reading'}
        value={typed}
        onChangeText={onType}
        maxLength={LONGEST_TEXT}
        placeholder={t('ai.entryPlaceholder', { food: example(1), fuel: example(10), salary: example(500) })}
        accessibilityLabel={t('ai.entryTitle')}
        style={styles.text}
      />
      <Text style={text.fine}>{t('ai.entryHint')}</Text>
      {busy === 'reading' ? (
        <Calculating label={t('ai.reading')} />
      ) : (
        <View style={styles.buttons}>
          <Button
            style={buttonColumn}
            title={t('ai.readText')}
            disabled={busy !== null || typed.trim() === ''}
            onPress={() => start(() => read(null))}
          />
          <Button
            style={buttonColumn}
            variant="secondary"
            title={t('flow.quick.photoCamera')}
            disabled={busy !== null}
            onPress={() => start(() => readPhoto('camera'))}
          />
          <Button
            style={buttonColumn}
            variant="secondary"
            title={t('ai.readReceipt')}
            disabled={busy !== null}
            onPress={() => start(() => readPhoto('library'))}
          />
        </View>
      )}
      <Text style={text.fine}>{t('ai.reviewNote')}</Text>
    </>
  );
}

const styles = StyleSheet.create({
  text: { minHeight: 140 },
  buttons: { gap: buttonGap },
});
