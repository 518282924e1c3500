import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { QuickAddSheet } from '@/entry/quick-add-sheet';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import type { Fund } from '@/spending/records';
import { useLedgerUnread } from '@/spending-ui/use-ledger-unread';
import { ToolResultHero } from '@/ui/hero';
import { Icon } from '@/ui/icon';
import { NewItemCard } from '@/ui/new-item-card';
import { SkeletonScreen } from '@/ui/skeleton';
import { Split } from '@/ui/split';
import { colors, spacing } from '@/ui/theme';

import { FundCard } from './fund-card';
import type { FundDraft } from './fund-form';
import { fundTotals } from './fund-progress';
import { EMPTY_FUND, FundSheet } from './fund-sheet';
import { FundTip } from './fund-tip';
import { useFundProgress } from './use-fund-progress';

/** The person's funds, how far they have filled up, and ways to add to one or begin another. */
export function FundsPanel() {
  const t = useText();
  const { loading, funds } = useHf();
  const [opened, setOpened] = useState<Fund | FundDraft | null>(null);
  const [contributing, setContributing] = useState<Fund | null>(null);
  // Funds that could not be read must not look as if there were none.
  const unread = useLedgerUnread([funds]);
  return (
    <>
      {loading && <SkeletonScreen parts={['summary', 'cards']} />}
      {!unread && <Funds onOpen={setOpened} onContribute={setContributing} />}
      <FundSheet of={opened} onClose={() => setOpened(null)} />
      <QuickAddSheet
        visible={contributing !== null}
        prefill={
          contributing && {
            kind: 'transfer',
            amount: 0,
            categoryId: null,
            note: t('flow.fund.contributeNote', { name: contributing.name }),
            toWalletId: contributing.wallet_id,
          }
        }
        onClose={() => setContributing(null)}
      />
    </>
  );
}

type FundsProps = {
  onOpen: (opened: Fund | FundDraft) => void;
  onContribute: (fund: Fund) => void;
};

function Funds({ onOpen, onContribute }: FundsProps) {
  const t = useText();
  const { money } = useApp();
  const formatDate = useDateFormat();
  const { funds, walletById, writableWallets } = useHf();
  const progressOf = useFundProgress();
  const rows = funds.map((fund) => ({
    fund,
    wallet: walletById.get(fund.wallet_id),
    progress: progressOf(fund),
  }));
  const totals = fundTotals(rows.map(({ progress }) => progress));
  const more = (
    <View style={styles.column}>
      <NewItemCard
        icon={<Icon name="PiggyBank" color={colors.forest} />}
        subtitle={t('flow.fund.add')}
        a11y={t('flow.fund.add')}
        onPress={() => onOpen(EMPTY_FUND)}
      />
      <FundTip onPick={onOpen} />
    </View>
  );
  if (rows.length === 0) return more;
  return (
    <Split
      left={
        <View style={styles.column}>
          <ToolResultHero
            eyebrow={t('flow.fund.heroSaved')}
            value={money(totals.saved)}
            sub={t('flow.fund.heroOf', { target: money(totals.target), n: rows.length })}
            note={
              totals.perMonth > 0 ? t('flow.fund.heroMonthly', { amount: money(totals.perMonth) }) : undefined
            }
          />
          {rows.map(({ fund, wallet, progress }) => (
            <FundCard
              key={fund.id}
              fund={fund}
              walletName={
                wallet
                  ? dotted(wallet.name, wallet.archived_at && t('flow.wallet.archivedTag'))
                  : t('flow.fund.walletGone')
              }
              progress={progress}
              due={fund.due_on && formatDate(fund.due_on)}
              onPress={() => onOpen(fund)}
              onContribute={wallet && writableWallets.includes(wallet) ? () => onContribute(fund) : undefined}
            />
          ))}
        </View>
      }
      right={more}
    />
  );
}

const styles = StyleSheet.create({ column: { gap: spacing.lg } });
