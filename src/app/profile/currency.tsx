import { use, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { AppContext, useApp } from '@/core/app-state';
import { currencyMeta, currencyName, defaultTargetCurrency } from '@/core/currencies';
import { sumOf } from '@/core/money-sums';
import { formatRate, useNumberFormat } from '@/core/number-format';
import { convertedPreview, familiarPair } from '@/core/rate-direction';
import { withQuote } from '@/core/typed-rate';
import { RightGate } from '@/household/record-gate';
import { useCurrencyNotice } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { computeNetWorth } from '@/overview/net-worth';
import { changeBaseCurrency } from '@/profile/currency-change';
import { refreshFlowReminders } from '@/reminders/flow-reminders';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { useConfirm } from '@/ui/confirm';
import { CurrencySelectField } from '@/ui/currency-select-field';
import { useFailedWrite } from '@/ui/failed-write';
import { Field } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { Flag } from '@/ui/flag';
import { FxRateNote } from '@/ui/fx-rate-note';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useRoomForWords } from '@/ui/large-text';
import { useLeaveScreen } from '@/ui/leave-screen';
import { RateField, useRateField } from '@/ui/rate-field';
import { buttonColumn } from '@/ui/responsive';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

export default function CurrencyScreen() {
  return (
    <RightGate title="settings.baseCurrency" need="owner">
      <CurrencyForm />
    </RightGate>
  );
}

function CurrencyForm() {
  const t = useText();
  const { baseCurrency } = useApp();
  const conversion = useConversion();
  const [chosen, setTarget] = useState<string | null>(null);
  const target = chosen ?? defaultTargetCurrency(baseCurrency);
  return (
    <KeyboardScrollView contentContainerStyle={styles.page}>
      <Field label={t('currency.current')}>
        <View style={styles.current}>
          <Flag flag={currencyMeta(baseCurrency).flag} size={24} />
          <Text style={styles.name}>{`${currencyName(t, baseCurrency)} (${baseCurrency})`}</Text>
        </View>
      </Field>
      <Field label={t('currency.changeTo')}>
        <CurrencySelectField value={target} onChange={setTarget} />
      </Field>
      {target === baseCurrency ? (
        <InfoBox tone="warning">
          <Text style={text.muted}>{t('currency.sameMsg')}</Text>
        </InfoBox>
      ) : (
        <Conversion key={`${baseCurrency} ${target}`} from={baseCurrency} to={target} {...conversion} />
      )}
    </KeyboardScrollView>
  );
}

/** Two rates that differ only by rounding. */
const isSameRate = (rate: number, quoted: number) => rate > 0 && Math.abs(rate - quoted) <= quoted * 1e-9;

type ConversionProps = ReturnType<typeof useConversion> & { from: string; to: string };

function Conversion({ from, to, busy, convert }: ConversionProps) {
  const t = useText();
  const confirm = useConfirm();
  const showToast = useToast();
  const { locale } = useNumberFormat();
  const { liveAssets, liveLiabilities, money, hideBalances } = useApp();
  const field = useRateField({ from, to });
  const { fx, rate, setRate, serverRate } = field;

  function useQuoted() {
    if (!fx.quote) return;
    // Without groups: in "25,400" a changed digit would make it 25.401.
    setRate(withQuote({ ...rate, text: '' }, fx.quote.rate, { from, to }, locale));
  }

  async function apply() {
    if (busy) return;
    if (serverRate <= 0) return showToast(t('currency.noRateMsg', { to, base: from }), 'error');
    const { value, unit, per } = familiarPair(serverRate, to, from);
    const rule = t('currency.confirmMsg', { pair: `1 ${unit} = ${formatRate(value, locale)} ${per}` });
    // An amount that people know shows a rate that is a thousand times too small.
    const { totalAssets } = computeNetWorth(liveAssets, liveLiabilities);
    const size = `${t('currency.previewAssets')}: ${money(totalAssets)}\n→ ≈ ${money(totalAssets / serverRate, to)}`;
    // Accounts in the new currency were recorded at other rates.
    const accounts = liveAssets.filter(({ currency, foreign_amount }) => currency === to && foreign_amount);
    const quantity = sumOf(accounts, (account) => account.foreign_amount ?? 0);
    const worth = sumOf(accounts, (account) => account.current_value);
    const [held, then] = [money(quantity, to), money(worth / serverRate, to)];
    const parts = [
      rule,
      totalAssets > 0 && size,
      held !== then && t('currency.heldMsg', { code: to, held, then }),
    ];
    const agreed = await confirm({
      image: SYSTEM.warning,
      title: t('currency.confirmTitle'),
      message: hideBalances ? rule : parts.filter(Boolean).join('\n\n'),
      confirmLabel: t('currency.confirmBtn'),
      cancelLabel: t('common.cancel'),
      danger: true,
    });
    if (agreed) await convert(from, to, serverRate);
  }

  return (
    <>
      <RateField
        label={t('currency.rateLabel')}
        questionTitle={t('currency.rateAmbiguousTitle')}
        question={t('currency.rateAmbiguousMsg')}
        assumed="dec"
        state={field}
      />
      <Text style={text.fine}>{t('currency.dirHint')}</Text>
      <Text style={text.fine}>{t('currency.wrongChosen')}</Text>
      <FxRateNote
        from={to}
        to={from}
        fx={fx}
        subject="rate"
        note={t('currency.fxNote')}
        applyLabel={t('currency.useRate')}
        showApply={fx.quote !== null && !isSameRate(serverRate, fx.quote.rate)}
        onApply={useQuoted}
      />
      <Preview to={to} rate={serverRate} />
      <InfoBox tone="danger">
        <Icon name="Warning" size={20} color={colors.danger} />
        {(['currency.warn', 'currency.warnBack', 'currency.bothSpaces'] as const).map((line) => (
          <Text key={line} style={text.note}>
            {t(line)}
          </Text>
        ))}
      </InfoBox>
      <Button
        style={buttonColumn}
        variant="negative"
        title={t(busy ? 'currency.applying' : 'currency.applyBtn')}
        disabled={busy}
        onPress={() => void apply()}
      />
    </>
  );
}

/**
 * Converts once, whatever the connection does: the household is read right before, and after an answer that says it
 * failed, since the conversion may be done all the same.
 */
function useConversion() {
  const t = useText();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const failedWrite = useFailedWrite();
  const app = use(AppContext);
  const { refresh } = useApp();
  const [busy, setBusy] = useState(false);
  const tried = useRef<string | null>(null);
  useCurrencyNotice(!busy);

  async function run(from: string, to: string, rate: number) {
    await refresh({ quiet: true });
    const before = app?.value();
    if (!before || before.error !== null) return showToast(before?.error ?? t('errors.unknown'), 'error');
    if (before.baseCurrency === from) {
      tried.current = to;
      const { error } = await changeBaseCurrency(to, rate);
      await refresh();
      if (error && app?.value().baseCurrency !== to) return failedWrite(error);
    } else if (before.baseCurrency !== tried.current) {
      // Somebody else has changed it: this rate means nothing any more.
      return showToast(t('errors.db.baseCurrencyChanged'), 'error');
    }
    refreshFlowReminders();
    showToast(t('currency.done'));
    leave();
  }

  async function convert(from: string, to: string, rate: number) {
    setBusy(true);
    await run(from, to, rate);
    setBusy(false);
  }

  return { busy, convert };
}

function Preview({ to, rate }: { to: string; rate: number }) {
  const t = useText();
  const { liveAssets, liveLiabilities, money } = useApp();
  const { totalAssets, totalLiabilities, netWorth } = computeNetWorth(liveAssets, liveLiabilities);
  const room = useRoomForWords();
  const converted = convertedPreview({ assets: totalAssets, debts: totalLiabilities }, rate);
  const rows = [
    { label: t('currency.previewAssets'), now: totalAssets, then: converted?.assets },
    { label: t('currency.previewDebts'), now: totalLiabilities, then: converted?.debts },
    { label: t('currency.previewNet'), now: netWorth, then: converted?.net },
  ];
  return (
    <Card style={styles.preview}>
      <Text style={text.title}>{t('currency.previewTitle')}</Text>
      {rows.map(({ label, now, then }) => (
        <View key={label} style={styles.row}>
          <Text style={[text.muted, styles.label, room]}>{label}</Text>
          <View style={styles.amounts}>
            <FitText style={styles.now}>{money(now)}</FitText>
            <FitText style={styles.then}>{then === undefined ? '—' : `→ ≈ ${money(then, to)}`}</FitText>
          </View>
        </View>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  current: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 40 },
  name: { ...text.title, flexShrink: 1 },
  preview: { gap: 12 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', columnGap: spacing.md },
  label: { minWidth: 0, lineHeight: 22 },
  amounts: { maxWidth: '100%', marginLeft: 'auto', alignItems: 'flex-end', gap: 2 },
  now: { ...text.num, fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.ink },
  then: { ...text.num, fontSize: font.small, fontFamily: fontFamily.regular, color: colors.slate },
});
