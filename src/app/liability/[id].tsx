import { Stack, useIsFocused, useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { useApp } from '@/core/app-state';
import type { Liability } from '@/core/records';
import { Celebration } from '@/debts/celebration';
import { ChargeSheet } from '@/debts/charge-sheet';
import { DebtHistory, useDebtHistory } from '@/debts/debt-history';
import { LiabilityInfoSheet } from '@/debts/liability-info-sheet';
import { LiabilityStatusBox } from '@/debts/liability-status-box';
import { LiabilityHead, LiabilityTerms } from '@/debts/liability-summary';
import { RepaySheet } from '@/debts/repay-sheet';
import { RecordGate } from '@/household/record-gate';
import { RoleNotice } from '@/household/role-notice';
import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { RoundAction, RoundActions } from '@/ui/round-actions';
import { DetailSplit } from '@/ui/split';
import { colors, spacing } from '@/ui/theme';

export default function LiabilityDetail() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { liveLiabilities } = useApp();
  return (
    <RecordGate
      title="liabilityDetail.title"
      need="read"
      record={liveLiabilities.find((debt) => debt.id === id)}
      missing="liabilityDetail.notFound"
    >
      {(debt) => <LiabilityPage liability={debt} />}
    </RecordGate>
  );
}

type SheetName = 'repay' | 'charge' | 'info';

/** The balance and the list below it change together, also on a slow line. */
function useShown(liability: Liability, listBehind: boolean): Liability {
  const [shown, setShown] = useState(liability);
  if (!listBehind && shown !== liability) setShown(liability);
  return listBehind ? shown : liability;
}

function LiabilityPage({ liability: latest }: { liability: Liability }) {
  const t = useText();
  const history = useDebtHistory(latest.id);
  const liability = useShown(latest, history.behind);
  const { liabilities } = useApp();
  const [sheet, setSheet] = useState<SheetName | null>(null);
  const inFront = useIsFocused() && sheet === null;
  const payoff = usePayoff(liability.current_balance, inFront);
  const stored = liabilities.find(({ id }) => id === liability.id) ?? liability;
  const close = () => setSheet(null);
  return (
    <>
      <Stack.Screen options={{ title: liability.name }} />
      <DetailSplit
        leftFramed
        contentContainerStyle={styles.column}
        left={
          <>
            <LiabilityHead liability={liability} />
            <LiabilityTerms liability={liability} />
            <Actions liability={liability} onOpen={setSheet} />
            <LiabilityStatusBox liability={liability} />
            <RoleNotice />
          </>
        }
        right={<DebtHistory debt={liability} history={history} />}
      />
      <RepaySheet liability={stored} visible={sheet === 'repay'} onClose={close} />
      <ChargeSheet liability={stored} visible={sheet === 'charge'} onClose={close} />
      <LiabilityInfoSheet liability={liability} visible={sheet === 'info'} onClose={close} />
      <Celebration
        visible={payoff.celebrated}
        onClose={payoff.end}
        message={t('liabilityDetail.celebrateMsg', { name: liability.name })}
      />
    </>
  );
}

/** Celebrates when a debt that was owed is not any more, whoever paid; once nothing lies above its screen. */
function usePayoff(balance: number, inFront: boolean) {
  const [{ seen, celebrated }, setState] = useState({ seen: balance, celebrated: false });
  if (inFront && balance !== seen)
    setState({ seen: balance, celebrated: celebrated || (seen > 0 && balance === 0) });
  return { celebrated, end: () => setState({ seen, celebrated: false }) };
}

type ActionsProps = { liability: Liability; onOpen: (sheet: SheetName) => void };

function Actions({ liability: { id, status }, onOpen }: ActionsProps) {
  const t = useText();
  const router = useRouter();
  const { canWrite } = useApp();
  const open = canWrite && status !== 'Closed';
  return (
    <RoundActions>
      {open && (
        <RoundAction
          icon={<Icon name="CreditCard" color={colors.forest} />}
          label={t('liabilityDetail.pay')}
          onPress={() => onOpen('repay')}
        />
      )}
      {open && (
        <RoundAction
          icon={<Icon name="Plus" color={colors.forest} />}
          label={t('liabilityDetail.charge')}
          onPress={() => onOpen('charge')}
        />
      )}
      {canWrite && (
        <RoundAction
          icon={<Icon name="PencilSimple" color={colors.forest} />}
          label={t('common.edit')}
          onPress={() => router.push({ pathname: '/liability/edit', params: { id } })}
        />
      )}
      <RoundAction
        icon={<Icon name="Info" color={colors.forest} />}
        label={t('assetDetail.details')}
        onPress={() => onOpen('info')}
      />
    </RoundActions>
  );
}

const styles = StyleSheet.create({ column: { gap: spacing.lg } });
