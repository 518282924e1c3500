import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoDebtPayments } from '@/core/demo-source';
import { dotted } from '@/core/dotted';
import { type Outcome, succeeded } from '@/core/outcome';
import type { Cashflow, DebtPayment, Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import type { DateRange } from '@/ledger/date-range';
import { HistoryPane, type RangeRead, useHistory } from '@/ledger/history-pane';
import { firstMovementDay, type RowList } from '@/ledger/ledger-rows';
import { categoryLabelOf } from '@/spending/labels';
import { displayNote } from '@/spending/notes';
import {
  fetchDebtPaymentEntries,
  fetchDebtPaymentFlowIds,
  type NamedEntry,
} from '@/spending/wealth-requests';
import { spacing, text } from '@/ui/theme';

import { fetchDebtPayments } from './debt-requests';
import { MissingInterest } from './missing-interest';
import { debtPaymentsToCashflows } from './payments';

/** `fromSpending`: made from a spending entry; `entry`: that entry, where the person may see it. */
type Movement = Cashflow & { payment?: DebtPayment; fromSpending: boolean; entry?: NamedEntry };

function movementsOf(
  liabilityId: string,
  payments: readonly DebtPayment[],
  fromSpending?: ReadonlySet<string>,
  entries?: ReadonlyMap<string, NamedEntry>,
): readonly Movement[] {
  return debtPaymentsToCashflows(payments, liabilityId).map((row, place) => ({
    ...row,
    payment: payments[place],
    fromSpending: fromSpending?.has(row.id) ?? false,
    entry: entries?.get(row.id),
  }));
}

async function hasNone(liabilityId: string): Promise<boolean> {
  const { data, error } = await firstMovementDay('debt_payments', 'liability_id', liabilityId, '9999-12-31');
  return !data && !error;
}

async function readMovements(liabilityId: string, range: DateRange): Promise<Outcome<RowList<Movement>>> {
  const [payments, links, entries] = await Promise.all([
    fetchDebtPayments(liabilityId, range),
    fetchDebtPaymentFlowIds(liabilityId),
    fetchDebtPaymentEntries(liabilityId, range.from),
  ]);
  if (payments.error) return payments;
  const { rows, truncated } = payments.data;
  return succeeded({
    rows: movementsOf(liabilityId, rows, links.data ?? undefined, entries.data ?? undefined),
    truncated,
    none: rows.length === 0 && (await hasNone(liabilityId)),
  });
}

export function useDebtHistory(liabilityId: string): RangeRead<Movement> {
  return useHistory(
    liabilityId,
    (range) => readMovements(liabilityId, range),
    (range) => movementsOf(liabilityId, demoDebtPayments(liabilityId, range)),
    12,
  );
}

/** A debt's repayments and charges, month by month. */
export function DebtHistory({ debt, history }: { debt: Liability; history: RangeRead<Movement> }) {
  const t = useText();
  const router = useRouter();
  const formatDate = useDateFormat();
  const { canWrite, liveAssets, members, money } = useApp();
  const { of: range, rows = [] } = history.data ?? {};
  const latest = range?.to === null ? rows.flatMap(({ payment }) => payment ?? []) : [];

  const assetName = (assetId: string) =>
    liveAssets.find(({ id }) => id === assetId)?.name ?? t('liabilityDetail.assetLower');

  /** What was bought, as the spending space calls it. */
  function nameOf({ note, category }: NamedEntry) {
    return displayNote(note) || (category && categoryLabelOf(t, category));
  }

  function titleFor({ type, asset_id: assetId, note, fromSpending, entry }: Movement) {
    const charge = type === 'In';
    if (assetId)
      return t(charge ? 'liabilityDetail.borrowTo' : 'liabilityDetail.payFrom', {
        asset: assetName(assetId),
      });
    if (fromSpending && !charge) return t('liabilityDetail.payFromFlow');
    if (fromSpending) return (entry && nameOf(entry)) || t('liabilityDetail.chargeFromFlow');
    return charge ? note || t('liabilityDetail.chargeGeneric') : t('liabilityDetail.payCash');
  }

  return (
    <View style={styles.history}>
      <Text role="heading" aria-level={2} style={text.h3}>
        {t('liabilityDetail.payHistory')}
      </Text>
      <MissingInterest debt={debt} movements={latest} />
      <HistoryPane
        debtMode
        history={history}
        empty={{
          label: t('liabilityDetail.emptyPayTitle'),
          sub: canWrite && debt.status === 'Active' ? t('liabilityDetail.emptyPaySub') : undefined,
        }}
        titleFor={titleFor}
        subtitleFor={({ type, note, date, fromSpending, entry, contributor_id: payer }) =>
          dotted(
            formatDate(date),
            members.find(({ id }) => id === payer)?.name,
            type === 'Out' && (note || (fromSpending && entry && nameOf(entry))),
          )
        }
        // Only the rest has left the debt.
        line3For={({ payment }) =>
          payment?.interest ? `${t('liabilityDetail.interestPortionRead')} ${money(payment.interest)}` : null
        }
        onPress={({ id }) => router.push({ pathname: '/debt-payment/[id]', params: { id } })}
      />
    </View>
  );
}

const styles = StyleSheet.create({ history: { gap: spacing.md } });
