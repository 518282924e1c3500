import { useState } from 'react';
import { Text } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { useErrorText } from '@/core/errors';
import { useNumberLocale } from '@/core/language';
import { useToday } from '@/core/present-day';
import { formatMoneyTyping, moneyInputFromNumber, signedInputToNumber } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { useHf, useHfTxns } from '@/spending/hf-provider';
import { type RebalancePreview, rebalancePreview } from '@/spending/rebalance';
import type { Wallet } from '@/spending/records';
import { balanceAt } from '@/spending/totals';
import { WINDOW_END } from '@/spending/txn-window';
import { type Rebalance, rebalanceWallet } from '@/spending/wallet-requests';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { DateField } from '@/ui/date-field';
import { ErrorBanner } from '@/ui/error-banner';
import { Field, Input } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { InfoBox } from '@/ui/info-box';
import { MoneyInput } from '@/ui/money-input';
import { text } from '@/ui/theme';
import { useToast } from '@/ui/toast';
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

/** Brings a wallet to what is really in it; for a card, to what is really owed. */
export function WalletRebalance({ wallet, txnCount, onDone, onBack }: WalletRebalanceProps) {
  const t = useText();
  const { money, hideBalances } = useApp();
  const { reload } = useHf();
  const errorText = useErrorText();
  const confirm = useConfirm();
  const showToast = useToast();
  const formatDate = useDateFormat();
  const locale = useNumberLocale();
  const decimals = useMoneyDecimals();
  const { busy, write } = useWrite();
  const today = useToday();
  const [on, setOn] = useState(today);
  const [typed, setTyped] = useState('');
  const [note, setNote] = useState('');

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
  const preview = ready ? rebalancePreview({ balanceOnDay, actual, decimals, hasEarlier }) : null;

  const labels = isCard
    ? (['flow.rebalance.appDebtToday', 'flow.rebalance.appDebtOn'] as const)
    : (['flow.rebalance.appToday', 'flow.rebalance.appOn'] as const);

  function explained({ mode, diff }: RebalancePreview): string {
    if (mode === 'none') return t('flow.rebalance.previewNone');
    if (mode === 'opening')
      return t(since > 0 ? 'flow.rebalance.previewOpeningBefore' : 'flow.rebalance.previewOpening', {
        amount: money(wallet.opening_balance + diff),
      });
    return t(diff > 0 ? 'flow.rebalance.previewIn' : 'flow.rebalance.previewOut', {
      amount: money(Math.abs(diff)),
    });
  }

  function question({ mode, diff }: RebalancePreview): string {
    if (mode === 'opening')
      return t('flow.rebalance.confirmOpening', { amount: money(wallet.opening_balance + diff) });
    const record = t(diff > 0 ? 'flow.rebalance.confirmIn' : 'flow.rebalance.confirmOut', {
      amount: money(Math.abs(diff)),
    });
    return `${record} ${t('flow.rebalance.confirmNote')}`;
  }

  function outcome({ mode, diff }: Rebalance): string {
    if (mode === 'txn') return t('flow.rebalance.doneTxn', { amount: money(Math.abs(diff)) });
    return t(mode === 'opening' ? 'flow.rebalance.doneOpening' : 'flow.rebalance.previewNone');
  }

  async function submit() {
    if (!preview) return;
    if (preview.mode === 'none') {
      showToast(t('flow.rebalance.previewNone'));
      return onBack();
    }
    const agreed = await confirm({
      title: t('flow.rebalance.confirmTitle', { name: wallet.name }),
      message: question(preview),
      confirmLabel: t('flow.rebalance.confirmBtn'),
    });
    if (!agreed) return;
    await write(
      () =>
        rebalanceWallet({
          walletId: wallet.id,
          actual,
          on,
          note: note.trim() || t('flow.rebalance.defaultNote'),
        }),
      { done: outcome, then: onDone, atOnce: true, refresh: reload },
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
      {preview ? (
        <InfoBox tone="mint">
          <Text style={text.muted}>{explained(preview)}</Text>
        </InfoBox>
      ) : (
        <Text style={text.fine}>{t('flow.rebalance.hint')}</Text>
      )}
      <Button title={t('flow.rebalance.submit')} disabled={!preview || busy} onPress={submit} />
    </>
  );
}
