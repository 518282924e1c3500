import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { calendarDayOf } from '@/core/dates';
import { useErrorText } from '@/core/errors';
import { exact } from '@/core/exact';
import { useNumberLocale } from '@/core/language';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import { formatMoneyTyping, moneyInputFromNumber, signedInputToNumber } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { useHf, useHfTxns } from '@/spending/hf-provider';
import { fetchFormerImports } from '@/spending/import-requests';
import { isMistyped, type RebalancePreview, rebalancePreview, slipIn, undoes } from '@/spending/rebalance';
import type { Wallet } from '@/spending/records';
import { systemCatIds } from '@/spending/system-categories';
import { ADJUSTMENT_KEYS, balanceAt } from '@/spending/totals';
import { WINDOW_END } from '@/spending/txn-window';
import { type Rebalance, rebalanceWallet } from '@/spending/wallet-requests';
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

/**
 * What a wallet was given when it was made, and what entries from before that day did to its balance unless that contained
 * them. Null once the wallet is no longer new, or somebody has said since what it held.
 */
function useStart(wallet: Wallet, madeOn: string, today: string): { given: number; older: number } | null {
  const isNew = madeOn > addDays(today, -NEW_FOR_DAYS);
  const since = useHfTxns(isNew ? madeOn : today, WINDOW_END);
  const former = useRead(isNew ? 'former imports' : null, fetchFormerImports);
  if (!isNew || since.loading || since.incomplete || since.truncated || former.waiting) return null;
  const said = former.data?.said.get(wallet.id);
  if (said !== undefined && said >= madeOn) return null;
  const before = balanceAt(wallet.balance, since.rows, new Set([wallet.id]), addDays(madeOn, -1), today);
  if (said !== undefined) return { given: before, older: 0 };
  return { given: wallet.opening_balance, older: exact(before - wallet.opening_balance) };
}

/** Brings a wallet to what is really in it; for a card, to what is really owed. */
export function WalletRebalance({ wallet, txnCount, onDone, onBack }: WalletRebalanceProps) {
  const t = useText();
  const { money, signedMoney, hideBalances } = useApp();
  const { categories, reload } = useHf();
  const errorText = useErrorText();
  const confirm = useConfirm();
  const formatDate = useDateFormat();
  const locale = useNumberLocale();
  const decimals = useMoneyDecimals();
  const { busy, write } = useWrite();
  const today = useToday();
  const [on, setOn] = useState(today);
  const [typed, setTyped] = useState('');
  const [note, setNote] = useState('');
  const [correctsStart, setCorrectsStart] = useState<boolean | null>(null);

  const txns = useHfTxns(on, WINDOW_END);
  const unread = txns.loading || txns.incomplete;
  const isCard = wallet.kind === 'credit_card';
  const sign = isCard ? -1 : 1;
  const itself = new Set([wallet.id]);
  const balanceOn = (day: string) => balanceAt(wallet.balance, txns.rows, itself, day, today);
  const balanceOnDay = balanceOn(on);
  const appFigure = sign * balanceOnDay + 0;
  const isFuture = on > today;
  const since = txns.rows.filter((row) => touches(row, itself)).length;
  const hasEarlier =
    typeof txnCount === 'number' ? txnCount > since : balanceOn(addDays(on, -1)) !== wallet.opening_balance;
  const amount = signedInputToNumber(typed);
  const actual = sign * (amount ?? 0) + 0;
  const ready = amount !== null && !isFuture && !unread;
  const madeOn = calendarDayOf(wallet.created_at) ?? '';
  const start = useStart(wallet, madeOn, today);
  const week = useHfTxns(addDays(on, -7), on);
  const lately = week.rows.filter((row) => touches(row, itself));
  const mayBeUnbooked = lately.length > 0 && (isCard || wallet.kind === 'bank');
  const mayBeUnrecorded =
    on === today && !week.loading && lately.every(({ occurred_on: date }) => date < today);
  const previewFrom = (balance: number, earlier = hasEarlier) =>
    rebalancePreview({ balanceOnDay: balance, actual, decimals, hasEarlier: earlier });
  const adjustments = systemCatIds(categories, ADJUSTMENT_KEYS);
  const found = ready ? previewFrom(balanceOnDay) : null;
  const slip =
    found?.mode === 'txn' && slipIn(lately, adjustments, { diff: found.diff, on, owner: wallet.owner_id });
  const slipGoes =
    slip && t('flow.rebalance.slip', { amount: signedMoney(slip.change), date: formatDate(slip.date) });
  const balanceBefore = exact(balanceOnDay - (slip ? slip.change : 0));
  const gap = found && previewFrom(balanceBefore);
  const asks = gap?.mode === 'txn' && start !== null;
  const byOpening =
    asks &&
    (correctsStart ?? (undoes(gap.diff, start.older) || isMistyped(sign * start.given, sign * gap.diff)));
  const preview = byOpening ? previewFrom(balanceBefore, false) : gap;

  const question = t('flow.rebalance.start', { date: formatDate(madeOn) });
  const labels = isCard
    ? (['flow.rebalance.appDebtToday', 'flow.rebalance.appDebtOn'] as const)
    : (['flow.rebalance.appToday', 'flow.rebalance.appOn'] as const);

  function explained({ mode, diff }: RebalancePreview): string {
    if (mode === 'none') return t('flow.rebalance.previewNone');
    if (byOpening) return t('flow.rebalance.previewOpeningOnly');
    if (mode === 'opening')
      return t(since > 0 ? 'flow.rebalance.previewOpeningBefore' : 'flow.rebalance.previewOpening', {
        amount: money(wallet.opening_balance + diff),
      });
    return t(diff > 0 ? 'flow.rebalance.previewIn' : 'flow.rebalance.previewOut', {
      amount: money(Math.abs(diff)),
    });
  }

  function asked({ mode, diff }: RebalancePreview): string {
    if (mode === 'opening') {
      const opening = exact(wallet.opening_balance + diff);
      const change = byOpening
        ? t('flow.rebalance.previewOpeningOnly')
        : t('flow.rebalance.confirmOpening', { amount: money(opening) });
      if (opening === actual) return change;
      // With entries in between it is another figure than the one just typed.
      return `${change} ${t('flow.rebalance.confirmMatches', { amount: money(sign * actual) })}`;
    }
    const record = t(diff > 0 ? 'flow.rebalance.confirmIn' : 'flow.rebalance.confirmOut', {
      amount: money(Math.abs(diff)),
    });
    // With a former one that goes, "the adjustment" could be either.
    return slip ? record : `${record} ${t('flow.rebalance.confirmNote')}`;
  }

  function outcome({ mode, diff }: Rebalance): string {
    if (mode === 'txn') return t('flow.rebalance.doneTxn', { amount: money(Math.abs(diff)) });
    if (mode === 'opening') return t('flow.rebalance.doneOpening');
    return t(slip ? 'common.saved' : 'flow.rebalance.previewNone');
  }

  async function submit() {
    if (!preview) return;
    // Nothing to agree to, but the wallet remembers what it was said to hold.
    const matches = preview.mode === 'none' && !slip;
    const agreed =
      matches ||
      (await confirm({
        title: t('flow.rebalance.confirmTitle', { name: wallet.name }),
        message: [slipGoes, preview.mode !== 'none' && asked(preview)].filter(Boolean).join(' '),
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
          byOpening,
          slip: slip ? slip.id : undefined,
        }),
      { done: outcome, then: matches ? onBack : onDone, atOnce: true, refresh: reload },
    );
  }

  return (
    <>
      <InfoBox>
        <Text style={text.muted}>{on === today ? t(labels[0]) : t(labels[1], { date: formatDate(on) })}</Text>
        <FitText style={text.h2}>{unread ? '…' : money(appFigure)}</FitText>
      </InfoBox>
      {txns.error && <ErrorBanner message={errorText(txns.error)} onRetry={() => void reload()} />}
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
      {asks && (
        <InfoBox>
          <Text style={text.muted}>{question}</Text>
          <View role="group" aria-label={question} style={styles.chips}>
            <Chip
              label={t('flow.rebalance.startOpening')}
              active={byOpening}
              onPress={() => setCorrectsStart(true)}
            />
            <Chip
              label={t('flow.rebalance.startTxn')}
              active={!byOpening}
              onPress={() => setCorrectsStart(false)}
            />
          </View>
        </InfoBox>
      )}
      {preview ? (
        <InfoBox tone="mint">
          {slipGoes && <Text style={text.muted}>{slipGoes}</Text>}
          {(preview.mode !== 'none' || !slip) && <Text style={text.muted}>{explained(preview)}</Text>}
          {preview.mode === 'txn' && preview.diff > 0 && mayBeUnbooked && (
            <Text style={text.muted}>{t('flow.rebalance.unbooked')}</Text>
          )}
          {preview.mode === 'txn' && mayBeUnrecorded && (
            <Text style={text.muted}>{t('flow.rebalance.unrecorded')}</Text>
          )}
        </InfoBox>
      ) : (
        <Text style={text.fine}>{t('flow.rebalance.hint')}</Text>
      )}
      <SheetBelow>
        <Button title={t('flow.rebalance.submit')} disabled={!preview || busy} onPress={submit} />
      </SheetBelow>
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm } });
