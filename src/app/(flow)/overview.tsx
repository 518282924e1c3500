import { useRouter } from 'expo-router';
import { useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { useSpaceSheet } from '@/shell/space-sheet';
import { CardColumns } from '@/spending-ui/card-columns';
import { EntriesGate } from '@/spending-ui/entries-gate';
import { FlowHeaderActions } from '@/spending-ui/flow-header';
import { FlowPage } from '@/spending-ui/flow-page';
import { BalanceCard } from '@/spending-ui/overview/balance-card';
import { BiggestCard, type BiggestOf } from '@/spending-ui/overview/biggest-card';
import { BudgetBreakdown } from '@/spending-ui/overview/budget-breakdown';
import { CategoriesCard } from '@/spending-ui/overview/categories-card';
import { ChangesCard } from '@/spending-ui/overview/changes-card';
import { DuesCard } from '@/spending-ui/overview/dues-card';
import { FrequentStrip } from '@/spending-ui/overview/frequent-strip';
import { IncomeExpenseCard } from '@/spending-ui/overview/income-expense-card';
import { PeriodHero } from '@/spending-ui/overview/period-hero';
import { type Overview, useBalance, useOverview } from '@/spending-ui/overview/use-overview';
import { WalletsCard } from '@/spending-ui/overview/wallets-card';
import { PeriodFilter } from '@/spending-ui/period-filter';
import { WalletEditSheet } from '@/spending-ui/wallets/wallet-edit-sheet';
import { WalletSheet } from '@/spending-ui/wallets/wallet-sheet';
import { useHf } from '@/spending/hf-provider';
import { usePrivateWalletNote } from '@/spending/labels';
import { type PeriodRange, presentRange } from '@/spending/periods';
import type { CategoryKind, Wallet } from '@/spending/records';
import { Button } from '@/ui/button';
import { EmptyState } from '@/ui/empty-state';
import { SYSTEM } from '@/ui/illustrations';
import { useResetOnBlur } from '@/ui/reset-on-blur';
import { buttonGap } from '@/ui/theme';

const SKELETON = ['chart', 'summary', 'list'] as const;

/** What the person chose on the cards; the tab opens without it again. */
type Choices = { range: PeriodRange | null; kind: CategoryKind; biggestOf: BiggestOf };

const FIRST: Choices = { range: null, kind: 'expense', biggestOf: 'week' };

export default function FlowOverviewScreen() {
  const t = useText();
  const spaces = useSpaceSheet('flow');
  const [choices, setChoices] = useState(FIRST);
  useResetOnBlur(() => setChoices(FIRST));
  return (
    <>
      <FlowPage
        title={t('space.expense')}
        onTitlePress={spaces.open}
        titlePressLabel={t('space.switchA11y')}
        right={<FlowHeaderActions />}
        skeleton={SKELETON}
      >
        <OverviewPage
          choices={choices}
          onChange={(change) => setChoices((held) => ({ ...held, ...change }))}
        />
      </FlowPage>
      {spaces.sheet}
    </>
  );
}

type OverviewPageProps = { choices: Choices; onChange: (change: Partial<Choices>) => void };

function OverviewPage(props: OverviewPageProps) {
  const t = useText();
  const router = useRouter();
  const today = useToday();
  const { walletById } = useHf();
  const privateNote = usePrivateWalletNote();
  const [adding, setAdding] = useState(false);
  return (
    <>
      {walletById.size > 0 ? (
        <Periods {...props} />
      ) : (
        <>
          <EmptyState
            image={SYSTEM.folderEmpty}
            title={t('flow.add.noWallet')}
            sub={[t('flow.wallet.emptySub'), privateNote].filter(Boolean).join(' ')}
            action={
              <View style={styles.ways}>
                <Button title={t('flow.wallet.add')} onPress={() => setAdding(true)} />
                {/* An import brings its wallets along. */}
                <Button
                  variant="ghost"
                  title={t('flow.import.title')}
                  onPress={() => router.push('/flow/import')}
                />
              </View>
            }
          />
          <DuesCard today={today} />
        </>
      )}
      <WalletEditSheet wallet={adding ? 'new' : null} onClose={() => setAdding(false)} />
    </>
  );
}

function Periods({ choices, onChange }: OverviewPageProps) {
  const today = useToday();
  const { payday } = useHf();
  // The tapped period answers at once; the cards, which add up to a year of entries, follow.
  const shown = useDeferredValue(choices);
  return (
    <>
      <PeriodFilter
        value={presentRange(choices.range, 'cur', today, payday)}
        onChange={(chosen) => onChange({ range: chosen })}
        payday={payday}
        defaultPreset="cur"
      />
      <Cards choices={shown} onChange={onChange} />
    </>
  );
}

function Cards({ choices, onChange }: OverviewPageProps) {
  const overview = useOverview(choices.range);
  const { range, rows, window, cycle } = overview;
  const [choosing, setChoosing] = useState(false);
  return (
    <>
      {window.loading && <Balance overview={overview} />}
      <EntriesGate entries={window} skeleton={SKELETON} count={4}>
        <CardColumns>
          <Balance overview={overview} />
          <PeriodHero overview={overview} />
          <BudgetBreakdown rows={rows} cycle={cycle} today={overview.today} />
          <WalletsCard rows={rows} onChoose={() => setChoosing(true)} />
          <IncomeExpenseCard overview={overview} />
          <CategoriesCard
            rows={rows}
            range={range}
            kind={choices.kind}
            onKindChange={(kind) => onChange({ kind })}
          />
          <ChangesCard overview={overview} />
          <BiggestCard
            overview={overview}
            of={choices.biggestOf}
            onChange={(biggestOf) => onChange({ biggestOf })}
          />
          <FrequentStrip overview={overview} />
          <DuesCard today={overview.today} />
        </CardColumns>
      </EntriesGate>
      {/* The card moves to another column when a tablet is turned; a wallet that is being made there would be lost. */}
      <WalletSheet visible={choosing} onClose={() => setChoosing(false)} />
    </>
  );
}

function Balance({ overview }: { overview: Overview }) {
  const formatDate = useDateFormat();
  const { money, liabilities, canWrite, session } = useApp();
  const [edited, setEdited] = useState<Wallet | null>(null);
  const { loading, balance, change, spent, picked } = useBalance(overview);
  const card = picked?.kind === 'credit_card' ? picked : null;
  const debt = card?.liability_id && liabilities.find(({ id }) => id === card.liability_id);
  const mayEdit = canWrite && card?.owner_id === session?.user.id;
  return (
    <>
      <BalanceCard
        loading={loading}
        balance={money(balance)}
        balanceValue={balance}
        change={change}
        vsDate={formatDate(overview.balanceDay)}
        spent={spent}
        past={overview.range.end < overview.today}
        card={
          card && {
            limit: (debt && debt.original_amount) || null,
            linked: card.liability_id !== null,
            onSetup: mayEdit ? () => setEdited(card) : null,
          }
        }
      />
      <WalletEditSheet wallet={edited} onClose={() => setEdited(null)} />
    </>
  );
}

const styles = StyleSheet.create({ ways: { gap: buttonGap } });
