import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { sumOf } from '@/core/money-sums';
import { type TextKey, useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { usePrivateWalletNote } from '@/spending/labels';
import type { Wallet } from '@/spending/records';
import { walletsTotal } from '@/spending/totals';
import { isPrivateWallet } from '@/spending/wallets';
import { LedgerGate } from '@/spending-ui/ledger-gate';
import { LedgerScreen } from '@/spending-ui/ledger-screen';
import { ArchivedWalletsSection } from '@/spending-ui/wallets/archived-wallets';
import { WalletEditSheet } from '@/spending-ui/wallets/wallet-edit-sheet';
import { WalletCard } from '@/spending-ui/wallets/wallet-card';
import { Card } from '@/ui/card';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { NewItemCard } from '@/ui/new-item-card';
import { EmptyState } from '@/ui/empty-state';
import { PageScrollView } from '@/ui/page-scroll-view';
import { colors, spacing, text } from '@/ui/theme';

export default function FlowWalletsScreen() {
  return (
    <LedgerScreen>
      <WalletsPage />
    </LedgerScreen>
  );
}

function WalletsPage() {
  const t = useText();
  const { session } = useApp();
  const { wallets } = useHf();
  const privateNote = usePrivateWalletNote();
  const [edited, setEdited] = useState<Wallet | 'new' | null>(null);

  const me = session?.user.id ?? '';
  const groups: readonly (readonly [title: TextKey, of: readonly Wallet[]])[] = [
    ['flow.wallet.groupPrivate', wallets.filter((wallet) => isPrivateWallet(wallet, me))],
    ['flow.wallet.groupShared', wallets.filter((wallet) => !isPrivateWallet(wallet, me))],
  ];
  return (
    <>
      <PageScrollView contentContainerStyle={styles.page}>
        <LedgerGate skeleton={['summary', 'list']} count={4}>
          <TotalCard wallets={wallets} />
          <NewItemCard
            icon={<Icon name="Wallet" size={22} color={colors.forest} />}
            subtitle={t('flow.wallet.addSub')}
            a11y={t('flow.wallet.add')}
            onPress={() => setEdited('new')}
          />
          {wallets.length === 0 && (
            <EmptyState
              image={SYSTEM.folderEmpty}
              title={t('flow.wallet.empty')}
              sub={[t('flow.wallet.emptySub'), privateNote].filter(Boolean).join(' ')}
            />
          )}
          {groups.map(
            ([title, of]) =>
              of.length > 0 && (
                <WalletCard
                  key={title}
                  title={t(title)}
                  footer={title === 'flow.wallet.groupPrivate' ? privateNote : undefined}
                  wallets={of}
                  onEdit={setEdited}
                />
              ),
          )}
          <ArchivedWalletsSection />
        </LedgerGate>
      </PageScrollView>
      <WalletEditSheet wallet={edited} onClose={() => setEdited(null)} />
    </>
  );
}

function TotalCard({ wallets }: { wallets: readonly Wallet[] }) {
  const t = useText();
  const { money } = useApp();
  const setAside = wallets.filter((wallet) => wallet.exclude_from_total);
  return (
    <Card style={styles.total}>
      <Text style={text.muted}>{t('flow.wallet.totalLabel')}</Text>
      <FitText style={text.figure}>{money(walletsTotal(wallets))}</FitText>
      {setAside.length > 0 && (
        <View>
          <Text style={text.fine}>
            {t('flow.wallet.totalExcluded', {
              count: setAside.length,
              amount: money(sumOf(setAside, (wallet) => wallet.balance)),
            })}
          </Text>
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  total: { gap: spacing.xs },
});
