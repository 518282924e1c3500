import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { DateSpan } from '@/core/calendar';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useBudgetLabel } from '@/spending/labels';
import type { PeriodRange } from '@/spending/periods';
import type { Txn } from '@/spending/records';
import { useLedgerUnread } from '@/spending-ui/use-ledger-unread';
import { Icon } from '@/ui/icon';
import { NewItemCard } from '@/ui/new-item-card';
import { Split } from '@/ui/split';
import { colors, spacing } from '@/ui/theme';

import { BudgetHero } from './budget-hero';
import { BudgetInsights } from './budget-insights';
import { BudgetList } from './budget-list';
import { budgetGroups, progressIn } from './budget-progress';
import { BudgetSheet } from './budget-sheet';
import { useBudgetBooks } from './use-budget-books';

type BudgetFigures = {
  rows: readonly Txn[];
  /** Some of the entries, or the payday, could not be read. */
  incomplete: boolean;
  /** What is looked at: a pay cycle, several, or days picked by hand. */
  cycle: PeriodRange;
  /** The columns of the chart, oldest first. */
  cycles: readonly DateSpan[];
  onCycle: (start: string) => void;
  today: string;
};

/** The person's budgets, how far they have gone, and a way to set another. */
export function BudgetPanel(figures: BudgetFigures) {
  const { budgets, pickedWallet } = useHf();
  const [adding, setAdding] = useState(false);
  // Budgets that could not be read must not look as if there were none.
  if (useLedgerUnread([budgets])) return null;
  return (
    <>
      <Budgets {...figures} onAdd={() => setAdding(true)} />
      <BudgetSheet
        visible={adding}
        budget={null}
        budgets={budgets}
        defaultWallet={pickedWallet}
        onClose={() => setAdding(false)}
      />
    </>
  );
}

type BudgetsProps = BudgetFigures & { onAdd: () => void };

function Budgets({ rows, incomplete, cycle, cycles, onCycle, today, onAdd }: BudgetsProps) {
  const t = useText();
  const labels = useBudgetLabel();
  const { pickedWallet, walletById } = useHf();
  const books = useBudgetBooks(rows, cycle);
  const nameOf = (wallet: string) => walletById.get(wallet)?.name ?? '';
  const groups = budgetGroups(books.budgets, pickedWallet, nameOf, books.parentOf).map((group) => ({
    ...group,
    scope: group.budgets[0] && labels.scope(group.budgets[0]),
    progress: progressIn(cycle, group.budgets, books),
  }));
  const [first] = groups;
  const scoped = groups.length > 1 || Boolean(first?.wallet);

  const addCard = (
    <NewItemCard
      icon={<Icon name="Target" color={colors.forest} />}
      subtitle={t(first ? 'flow.budget.addSub' : 'flow.budget.addFirstSub')}
      a11y={t('flow.budget.add')}
      onPress={onAdd}
    />
  );
  if (!first) return addCard;
  return (
    <Split
      left={
        <View style={styles.column}>
          <BudgetHero
            group={first}
            scope={scoped ? first.scope : undefined}
            progress={first.progress}
            books={books}
            period={cycle}
            cycles={cycles}
            onCycle={onCycle}
          />
          <BudgetInsights
            progress={groups.flatMap(({ progress }) => progress)}
            period={cycle}
            today={today}
            incomplete={incomplete}
          />
        </View>
      }
      right={
        <View style={styles.column}>
          {groups.map(({ wallet, scope, progress }) => (
            <BudgetList key={wallet} title={scoped ? scope : undefined} progress={progress} period={cycle} />
          ))}
          {addCard}
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({ column: { gap: spacing.lg } });
