import { Stack, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { useToday } from '@/core/present-day';
import { RecordGate } from '@/household/record-gate';
import { listed } from '@/i18n/listed';
import { useText } from '@/i18n/text';
import { BudgetHistoryCard } from '@/planning/budgets/budget-history-card';
import { budgetHistory } from '@/planning/budgets/budget-progress';
import { BudgetSheet } from '@/planning/budgets/budget-sheet';
import { useBudgetBooks } from '@/planning/budgets/use-budget-books';
import { cycleBuckets } from '@/spending/buckets';
import { budgetIncludes } from '@/spending/budgets';
import { useHf } from '@/spending/hf-provider';
import { useKnownSince } from '@/spending/known-since';
import { usePeriodTxns } from '@/spending/period-txns';
import { useBudgetLabel, useCategoryLabel } from '@/spending/labels';
import { budgetLook } from '@/spending/looks';
import { presentRange } from '@/spending/periods';
import { deleteBudget } from '@/spending/planning-requests';
import type { Budget } from '@/spending/records';
import { DayGroups } from '@/spending-ui/day-groups';
import { LedgerScreen } from '@/spending-ui/ledger-screen';
import { HfGlyph } from '@/spending-ui/looks/look-glyph';
import { PeriodFilter } from '@/spending-ui/period-filter';
import { periodOf, type PeriodParams } from '@/spending-ui/reports/period-params';
import { useLedgerUnread } from '@/spending-ui/use-ledger-unread';
import { useConfirm } from '@/ui/confirm';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { useLeaveScreen } from '@/ui/leave-screen';
import { LedgerRefresh } from '@/ui/ledger-refresh';
import { PageScrollView } from '@/ui/page-scroll-view';
import { HEAD_PICTURE, RecordHead } from '@/ui/record-head';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { SkeletonScreen } from '@/ui/skeleton';
import { colors, spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

export default function FlowBudgetDetail() {
  return (
    <LedgerScreen>
      <Found />
    </LedgerScreen>
  );
}

function Found() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { budgets, error, reload } = useHf();
  const unread = useLedgerUnread([budgets]);
  const [deleting, setDeleting] = useState<Budget | null>(null);
  const found = deleting ?? budgets.find((each) => each.id === id) ?? null;
  const record = { data: unread ? undefined : found, error, waiting: unread && !error, reload };
  return (
    <RecordGate need="read" title="flow.budget.detailTitle" record={record} missing="errors.notFound">
      {(budget) => <BudgetPage budget={budget} onDeleting={setDeleting} />}
    </RecordGate>
  );
}

type BudgetPageProps = {
  budget: Budget;
  /** Around the deletion: the page keeps its picture until it has closed. */
  onDeleting: (budget: Budget | null) => void;
};

/** How one budget has held over the last pay cycles, and what counted. */
function BudgetPage({ budget, onDeleting }: BudgetPageProps) {
  const t = useText();
  const errorText = useErrorText();
  const { payday, budgets, walletById, myWallets, archivedWallets, error, reload } = useHf();
  const [editing, setEditing] = useState(false);

  const today = useToday();
  const params = useLocalSearchParams<PeriodParams>();
  const [chosen, setChosen] = useState(() => periodOf(params, today, payday));
  const range = presentRange(chosen, 'c6', today, payday);
  const window = usePeriodTxns(range.start, range.end);
  // Without the payday or some of the entries, the figures say nothing.
  const problem = error ?? window.error;
  const books = useBudgetBooks(window.rows, range);
  const wallet = walletById.get(budget.wallet_id ?? '');
  // Over all wallets only the person's own expenses count, and what others share may be much older.
  const since = useKnownSince(wallet ? [wallet] : [...myWallets, ...archivedWallets]);
  const history = budgetHistory(budget, cycleBuckets(range, books.payday), books, since);
  const counted = books.rows.filter((row) => budgetIncludes(budget, row, books));
  const actions = <BudgetActions budget={budget} onEdit={() => setEditing(true)} onDeleting={onDeleting} />;
  return (
    <>
      <PageScrollView refreshControl={<LedgerRefresh />} contentContainerStyle={styles.page}>
        {problem && <ErrorBanner message={errorText(problem)} onRetry={() => void reload()} />}
        <Head budget={budget} />
        <PeriodFilter value={range} onChange={setChosen} payday={payday} defaultPreset="c6" />
        {window.truncated && <Text style={text.muted}>{t('flow.txn.truncated')}</Text>}
        {/* It is as high before the entries are there, so that nothing below it moves. */}
        <BudgetHistoryCard
          budget={budget}
          history={history}
          incomplete={problem !== null || window.loading}
        />
        {actions}
        {window.loading ? (
          <SkeletonScreen parts={['list']} />
        ) : (
          <>
            {(counted.length > 0 || !problem) && (
              <Text role="heading" aria-level={2} style={text.h3}>
                {t('flow.budget.countedTxns')}
              </Text>
            )}
            {counted.length > 0 ? (
              <DayGroups rows={counted} />
            ) : (
              !problem && <EmptyState image={SYSTEM.listEmpty} title={t('flow.overview.noData')} />
            )}
          </>
        )}
      </PageScrollView>
      <BudgetSheet visible={editing} budget={budget} budgets={budgets} onClose={() => setEditing(false)} />
    </>
  );
}

function Head({ budget }: { budget: Budget }) {
  const t = useText();
  const { money } = useApp();
  const labels = useBudgetLabel();
  const categoryLabel = useCategoryLabel();
  const categories = labels.catsOf(budget);
  return (
    <>
      <Stack.Screen options={{ title: labels.name(budget) }} />
      <RecordHead
        picture={<HfGlyph look={budgetLook(budget, labels.firstCat(budget))} size={HEAD_PICTURE} />}
        label={t('flow.budget.limit')}
        figure={money(budget.amount)}
      >
        <Text style={[text.muted, styles.centred]}>{labels.scope(budget)}</Text>
        {categories.length > 1 && (
          <Text style={[text.muted, styles.centred]}>{listed(t, categories.map(categoryLabel))}</Text>
        )}
        {budget.note ? <Text style={[text.body, styles.centred]}>{budget.note}</Text> : null}
      </RecordHead>
    </>
  );
}

type BudgetActionsProps = BudgetPageProps & { onEdit: () => void };

function BudgetActions({ budget, onEdit, onDeleting }: BudgetActionsProps) {
  const t = useText();
  const { reload } = useHf();
  const confirm = useConfirm();
  const leave = useLeaveScreen();
  const { busy, write } = useWrite();

  async function remove() {
    const sure = await confirm({
      title: t('flow.budget.delete'),
      message: t('flow.budget.deleteMsg'),
      confirmLabel: t('flow.budget.delete'),
      image: SYSTEM.warning,
      danger: true,
    });
    if (!sure) return;
    onDeleting(budget);
    const deleted = await write(() => deleteBudget(budget.id), {
      done: t('flow.budget.deleted'),
      then: leave,
      refresh: reload,
    });
    if (!deleted) onDeleting(null);
  }

  return (
    <RoundActions>
      <RoundAction
        icon={<Icon name="PencilSimple" color={colors.forest} />}
        label={t('flow.budget.edit')}
        onPress={onEdit}
        disabled={busy}
      />
      <RoundAction
        icon={<Icon name="Trash" color={colors.white} />}
        label={t('flow.budget.delete')}
        onPress={() => void remove()}
        danger
        disabled={busy}
      />
    </RoundActions>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  centred: { textAlign: 'center' },
});
