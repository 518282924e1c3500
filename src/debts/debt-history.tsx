import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoDebtPayments } from '@/core/demo-source';
import { type Outcome, succeeded } from '@/core/outcome';
import type { Cashflow, DebtPayment, Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import type { DateRange } from '@/ledger/date-range';
import { HistoryPane, useHistory } from '@/ledger/history-pane';
import type { RowList } from '@/ledger/ledger-rows';
import { fetchDebtPaymentFlowIds } from '@/spending/wealth-requests';
import { spacing, text } from '@/ui/theme';

import { fetchDebtPayments } from './debt-requests';
import { debtPaymentsToCashflows } from './payments';

/** `fromSpending`: made from a spending entry. */
type Movement = Cashflow & { fromSpending: boolean };

function movementsOf(
  liabilityId: string,
  payments: readonly DebtPayment[],
  fromSpending?: ReadonlySet<string>,
): readonly Movement[] {
  return debtPaymentsToCashflows(payments, liabilityId).map((row) => ({
    ...row,
    fromSpending: fromSpending?.has(row.id) ?? false,
  }));
}

async function readMovements(liabilityId: string, range: DateRange): Promise<Outcome<RowList<Movement>>> {
  const [payments, links] = await Promise.all([
    fetchDebtPayments(liabilityId, range),
    fetchDebtPaymentFlowIds(liabilityId),
  ]);
  if (payments.error) return payments;
  const { rows, truncated } = payments.data;
  return succeeded({ rows: movementsOf(liabilityId, rows, links.data ?? undefined), truncated });
}

/** A debt's repayments and charges, month by month. */
export function DebtHistory({ debt: { id: liabilityId, start_date: since } }: { debt: Liability }) {
  const t = useText();
  const router = useRouter();
  const formatDate = useDateFormat();
  const { liveAssets } = useApp();
  const history = useHistory(
    liabilityId,
    (range) => readMovements(liabilityId, range),
    (range) => movementsOf(liabilityId, demoDebtPayments(liabilityId, range)),
    12,
  );

  const assetName = (assetId: string) =>
    liveAssets.find(({ id }) => id === assetId)?.name ?? t('liabilityDetail.assetLower');

  function titleFor({ type, asset_id: assetId, note, fromSpending }: Movement) {
    const charge = type === 'In';
    if (assetId)
      return t(charge ? 'liabilityDetail.borrowTo' : 'liabilityDetail.payFrom', {
        asset: assetName(assetId),
      });
    if (fromSpending) return t(charge ? 'liabilityDetail.chargeFromFlow' : 'liabilityDetail.payFromFlow');
    return charge ? note || t('liabilityDetail.chargeGeneric') : t('liabilityDetail.payCash');
  }

  return (
    <View style={styles.history}>
      <Text role="heading" style={text.h3}>
        {t('liabilityDetail.payHistory')}
      </Text>
      <HistoryPane
        debtMode
        history={history}
        empty={{ label: t('liabilityDetail.emptyPayTitle'), sub: t('liabilityDetail.emptyPaySub'), since }}
        titleFor={titleFor}
        subtitleFor={({ type, note, date }) =>
          [formatDate(date), type === 'Out' && note].filter(Boolean).join(' · ')
        }
        onPress={({ id }) => router.push({ pathname: '/debt-payment/[id]', params: { id } })}
      />
    </View>
  );
}

const styles = StyleSheet.create({ history: { gap: spacing.md } });
