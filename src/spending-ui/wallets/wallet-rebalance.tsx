import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { calendarDayOf } from '@/core/dates';
import { useErrorText } from '@/core/errors';
import { useNumberLocale } from '@/core/language';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import { formatMoneyTyping, moneyInputFromNumber, signedInputToNumber } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { useHf, useHfTxns } from '@/spending/hf-provider';
import { fetchFormerImports } from '@/spending/import-requests';
import {
  awaySince,
  isBackTo,
  type RebalancePreview,
  reconciliation,
  startOf,
  type WalletStart,
  weekBefore,
} from '@/spending/rebalance';
import type { Wallet } from '@/spending/records';
import { systemCatIds } from '@/spending/system-categories';
import { ADJUSTMENT_KEYS, balanceAt } from '@/spending/totals';
import { WINDOW_END } from '@/spending/txn-window';
import { rebalanceWallet } from '@/spending/wallet-requests';
import { Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { DateField } from '@/ui/date-field';
import { ErrorBanner } from '@/ui/error-banner';
import { Field, Input } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { InfoBox } from '@/ui/info-box';
import { MoneyInput } from '@/ui/money-input';
import { SheetBelow } from '@/ui/sheet-below';
import { spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { FieldWarning } from '../field-warning';
import { touches } from '../transactions/txn-filter';
import { useRebalanceTexts } from './rebalance-texts';

type WalletRebalanceProps = {
  wallet: Wallet;
  /** Not a number while it is not known. */
  txnCount: number | null | undefined;
  onDone: () => void;
  onBack: () => void;
};

const NOTE_MAX = 200;

/** Later on, the balance that a wallet was given has long been reckoned with. */
const NEW_FOR_DAYS = 90;

/** Null also once a wallet is no longer new. */
function useStart(wallet: Wallet, adjustments: ReadonlySet<string>): WalletStart | null {
  const today = useToday();
  const madeOn = calendarDayOf(wallet.created_at) ?? '';
  const isNew = madeOn > addDays(today, -NEW_FOR_DAYS);
  const since = useHfTxns(isNew ? madeOn : today, WINDOW_END);
  const former = useRead(isNew ? 'former imports' : null, fetchFormerImports);
  if (!isNew || since.loading || since.incomplete || since.truncated || !former.data) return null;
  const said = former.data.said.get(wallet.id);
  const imported = former.data.since.has(wallet.id);
  return startOf(wallet, madeOn, { said, rows: since.rows, adjustments, today, imported });
}

/** What the ledger has of a wallet at the end of a day. */
function useStanding(
  wallet: Wallet,
  on: string,
  txnCount: WalletRebalanceProps['txnCount'],
  adjustments: ReadonlySet<string>,
) {
  const today = useToday();
  const txns = useHfTxns(on, WINDOW_END);
  const recent = useHfTxns(awaySince(on), on);
  const itself = new Set([wallet.id]);
  const balanceOn = (day: string) => balanceAt(wallet.balance, txns.rows, itself, day, today);
  const since = txns.rows.filter((row) => touches(row, itself)).length;
  const ofIt = recent.rows.filter((row) => touches(row, itself));
  return {
    unread: txns.loading || txns.incomplete,
    error: txns.error,
    balanceOnDay: balanceOn(on),
    hasEarlier:
      typeof txnCount === 'number' ? txnCount > since : balanceOn(addDays(on, -1)) !== wallet.opening_balance,
    /** How many entries are of that day or a later one. */
    since,
    lately: ofIt.filter((row) => row.occurred_on >= weekBefore(on)),
    latelyUnread: recent.loading,
    isBack: !recent.loading && !recent.incomplete && isBackTo(wallet, on, ofIt, adjustments),
  };
}

/** Brings a wallet to what is really in it; for a card, to what is really owed. */
export function WalletRebalance({ wallet, txnCount, onDone, onBack }: WalletRebalanceProps) {
  const t = useText();
  const { money, hideBalances } = useApp();
  const { categories, myWallets, reload } = useHf();
  const errorText = useErrorText();
  const confirm = useConfirm();
  const formatDate = useDateFormat();
  const locale = useNumberLocale();
  const decimals = useMoneyDecimals();
  const { busy, write } = useWrite();
  const texts = useRebalanceTexts(wallet);
  const today = useToday();
  const [on, setOn] = useState(today);
  const [typed, setTyped] = useState('');
  const [note, setNote] = useState('');
  const [byOpening, setByOpening] = useState<boolean | null>(null);
  const adjustments = systemCatIds(categories, ADJUSTMENT_KEYS);
  const { unread, error, since, latelyUnread, ...standing } = useStanding(wallet, on, txnCount, adjustments);

  const isCard = wallet.kind === 'credit_card';
  const sign = isCard ? -1 : 1;
  const appFigure = sign * standing.balanceOnDay + 0;
  const isFuture = on > today;
  const amount = signedInputToNumber(typed);
  const actual = sign * (amount ?? 0) + 0;
  const start = useStart(wallet, adjustments);
  const plan =
    amount === null || isFuture || unread
      ? null
      : reconciliation(wallet, { actual, on, byOpening }, { ...standing, decimals, adjustments, start });

  const question = standing.isBack
    ? t('flow.rebalance.away')
    : t('flow.rebalance.start', { date: formatDate(wallet.created_at) });
  const labels = isCard
    ? (['flow.rebalance.appDebtToday', 'flow.rebalance.appDebtOn'] as const)
    : (['flow.rebalance.appToday', 'flow.rebalance.appOn'] as const);

  /** What may explain the gap better than an adjustment. */
  function warnings({ mode, diff }: RebalancePreview): string[] {
    if (mode !== 'txn') return [];
    const { lately } = standing;
    // Cash withdrawn and a card's bill leave the bank, and are missing there and where they went.
    const mayBeMoved = myWallets.length > 1 && diff > 0 === (wallet.kind !== 'bank');
    const mayBeUnbooked = diff > 0 && lately.length > 0 && (isCard || wallet.kind === 'bank');
    const mayBeUnrecorded =
      on === today && !latelyUnread && lately.every(({ occurred_on: date }) => date < today);
    return [
      ...(mayBeMoved ? [t('flow.rebalance.moved')] : []),
      ...(mayBeUnbooked ? [t('flow.rebalance.unbooked')] : []),
      ...(mayBeUnrecorded ? [t('flow.rebalance.unrecorded')] : []),
    ];
  }

  async function submit() {
    if (!plan) return;
    // Nothing to agree to, but the wallet remembers what it was said to hold.
    const matches = plan.preview.mode === 'none' && !plan.slip;
    const agreed =
      matches ||
      (await confirm({
        title: t('flow.rebalance.confirmTitle', { name: wallet.name }),
        message: texts.asked(plan, actual),
        confirmLabel: t('flow.rebalance.confirmBtn'),
      }));
    if (!agreed) return;
    await write(
      () =>
        rebalanceWallet({
          walletId: wallet.id,
          actual,
          on,
          note: note.trim() || t('flow.rebalance.defaultNote'),
          byOpening: plan.byOpening,
          slip: plan.slip?.id,
        }),
      {
        done: (outcome) => texts.done(outcome, plan),
        then: matches ? onBack : onDone,
        atOnce: true,
        refresh: reload,
      },
    );
  }

  return (
    <>
      <InfoBox>
        <Text style={text.muted}>{on === today ? t(labels[0]) : t(labels[1], { date: formatDate(on) })}</Text>
        <FitText style={text.h2}>{unread ? '…' : money(appFigure)}</FitText>
      </InfoBox>
      {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
      <Field label={t(isCard ? 'flow.rebalance.actualDebt' : 'flow.rebalance.actual')}>
        <MoneyInput
          signed
          value={typed}
          onChangeText={setTyped}
          placeholder={
            unread || hideBalances ? '' : formatMoneyTyping(moneyInputFromNumber(appFigure, decimals), locale)
          }
        />
      </Field>
      {plan?.asks && (
        <InfoBox>
          <Text style={text.muted}>{question}</Text>
          <View role="group" aria-label={question} style={styles.chips}>
            <Chip
              label={t('flow.rebalance.startOpening')}
              active={plan.byOpening}
              onPress={() => setByOpening(true)}
            />
            <Chip
              label={t('flow.rebalance.startTxn')}
              active={!plan.byOpening}
              onPress={() => setByOpening(false)}
            />
          </View>
        </InfoBox>
      )}
      <Field label={t('flow.rebalance.date')}>
        <DateField value={on} onChange={setOn} weekday />
        {isFuture && <FieldWarning>{t('flow.rebalance.future')}</FieldWarning>}
      </Field>
      <Field label={t('flow.rebalance.note')}>
        <Input
          value={note}
          onChangeText={setNote}
          placeholder={t('flow.rebalance.defaultNote')}
          maxLength={NOTE_MAX}
        />
      </Field>
      {plan ? (
        <InfoBox tone="mint">
          {[...texts.previewed(plan, since), ...warnings(plan.preview)].map((line) => (
            <Text key={line} style={text.muted}>
              {line}
            </Text>
          ))}
        </InfoBox>
      ) : (
        <Text style={text.fine}>{t('flow.rebalance.hint')}</Text>
      )}
      <SheetBelow>
        <Button title={t('flow.rebalance.submit')} disabled={!plan || busy} onPress={submit} />
      </SheetBelow>
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm } });
