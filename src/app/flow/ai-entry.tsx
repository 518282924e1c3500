import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { AiTxnRow } from '@/core/ai-rows';
import { useErrorText } from '@/core/errors';
import { randomId } from '@/core/random-id';
import { DescribeStep, type PhotoSource } from '@/entry/ai/describe-step';
import { ReviewStep } from '@/entry/ai/review-step';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { isCardSystemKey } from '@/spending/cards';
import { useHf, useHfActive } from '@/spending/hf-provider';
import { NoWallet } from '@/spending-ui/wallets/no-wallet';
import { WalletEditSheet } from '@/spending-ui/wallets/wallet-edit-sheet';
import { ErrorBanner } from '@/ui/error-banner';
import { KeyboardScrollView } from '@/ui/keyboard';
import { PageForm } from '@/ui/page-form';
import { SkeletonScreen } from '@/ui/skeleton';
import { spacing } from '@/ui/theme';

export default function FlowAiEntry() {
  useHfActive();
  return (
    <RightGate title="ai.entryTitle">
      <TypedAmounts>
        <PageForm>
          <AiEntry />
        </PageForm>
      </TypedAmounts>
    </RightGate>
  );
}

const SOURCES: readonly PhotoSource[] = ['camera', 'library', 'left'];

/** First the text or the receipt, then what the assistant made of it. */
function AiEntry() {
  const params = useLocalSearchParams<{ photo?: string | string[]; text?: string | string[] }>();
  const errorText = useErrorText();
  const { loading, error, reload, writableWallets, myCategories } = useHf();
  const [typed, setTyped] = useState(typeof params.text === 'string' ? params.text : '');
  const [rows, setRows] = useState<readonly AiTxnRow[] | null>(null);
  const [opening, setOpening] = useState(true);
  const [addingWallet, setAddingWallet] = useState(false);
  const [form] = useState(randomId);
  const categories = myCategories.filter(({ hidden, system_key: key }) => !hidden && !isCardSystemKey(key));

  function review(read: readonly AiTxnRow[] | null) {
    setOpening(false);
    setRows(read);
  }

  if (loading || (error && writableWallets.length === 0))
    return (
      <View style={styles.page}>
        {loading ? (
          <SkeletonScreen parts={['list']} />
        ) : (
          error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />
        )}
      </View>
    );
  // One for each step, so that each begins at its top.
  return (
    <KeyboardScrollView key={rows ? 'review' : 'describe'} contentContainerStyle={styles.page}>
      {writableWallets.length === 0 && <NoWallet onAdd={() => setAddingWallet(true)} />}
      <WalletEditSheet wallet={addingWallet ? 'new' : null} onClose={() => setAddingWallet(false)} />
      {rows ? (
        <ReviewStep form={form} rows={rows} categories={categories} onChange={review} />
      ) : (
        <DescribeStep
          typed={typed}
          onType={setTyped}
          categories={categories}
          photo={(opening && SOURCES.find((source) => source === params.photo)) || null}
          onRead={review}
        />
      )}
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
});
