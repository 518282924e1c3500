import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useApp } from '@/core/app-state';
import { formatRate, useNumberFormat } from '@/core/number-format';
import { failed, type Outcome } from '@/core/outcome';
import { familiarPair } from '@/core/rate-direction';
import { useText } from '@/i18n/text';
import { setLastSpace, SPACE_HOME } from '@/shell/last-space';
import { startSpaceWelcome } from '@/shell/space-welcome';
import { convertMySpending, type CurrencyPending, fetchCurrencyPending } from '@/spending/settings-requests';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { useConfirm } from '@/ui/confirm';
import { EmptyState } from '@/ui/empty-state';
import { SYSTEM } from '@/ui/illustrations';
import { KeyboardScrollView } from '@/ui/keyboard';
import { RateField, useRateField } from '@/ui/rate-field';
import { formColumn } from '@/ui/responsive';
import { buttonGap, colors, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';
import { useWrite } from '@/ui/write';

type CurrencyGateProps = {
  pending: CurrencyPending;
  /** Reads the ledger anew, which ends the gate once nothing is pending. */
  onDone: () => Promise<void>;
};

/** A rate means nothing for another pair, and the conversion cannot be undone: the pair must still be pending. */
async function convertPair({ from, to }: CurrencyPending, rate: number): Promise<Outcome> {
  const { data: pending, error } = await fetchCurrencyPending();
  if (error) return failed(error);
  if (pending?.from === from && pending.to === to) return convertMySpending(rate);
  const hint = pending ? 'hf_currency_pending' : 'hf_currency_not_pending';
  return failed({ code: 'P0001', hint, message: `${from} to ${to} is not pending.` });
}

/** Stands before the spending space until all its amounts are in the household's currency. */
export default function CurrencyGate({ pending, onDone }: CurrencyGateProps) {
  const t = useText();
  const router = useRouter();
  const insets = useSafeAreaInsets();
  const { locale } = useNumberFormat();
  const { session } = useApp();
  const showToast = useToast();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const field = useRateField(pending);
  const { serverRate, unclear } = field;
  const { from, to } = pending;

  const { value, unit, per } = familiarPair(serverRate, to, from);
  const pair = `1 ${unit} = ${formatRate(value, locale)} ${per}`;

  async function convert() {
    if (unclear) return showToast(t('flow.convert.ambiguous'), 'error');
    if (serverRate <= 0) return showToast(t('flow.convert.noRate'), 'error');
    const sure = await confirm({
      title: t('flow.convert.confirmTitle'),
      message: t('flow.convert.confirmMsg', { from, to, pair }),
      confirmLabel: t('flow.convert.confirmBtn'),
      image: SYSTEM.warning,
      danger: true,
    });
    if (!sure) return;
    const converted = await write(() => convertPair(pending, serverRate), {
      done: t('flow.convert.done', { to }),
      atOnce: true,
      refresh: onDone,
    });
    // An answer may have been lost on its way; then the ledger is converted all the same.
    if (!converted) await onDone();
  }

  function toWealth() {
    void setLastSpace(session?.user.id, 'assets');
    startSpaceWelcome('assets', () => router.replace(SPACE_HOME.assets));
  }

  return (
    <KeyboardScrollView
      style={styles.screen}
      contentContainerStyle={[
        styles.content,
        formColumn,
        { paddingTop: insets.top + spacing.lg, paddingBottom: insets.bottom + spacing.xxl },
      ]}
    >
      <EmptyState
        image={SYSTEM.warning}
        title={t('flow.convert.title')}
        sub={t('flow.convert.body', { from, to })}
      />
      <Card style={styles.card}>
        <RateField label={t('flow.convert.rateLabel')} question={t('flow.convert.ambiguous')} state={field} />
        {field.fx.loading && <Text style={text.fine}>{t('flow.convert.loadingRate')}</Text>}
        {serverRate > 0 && !unclear && <Text style={text.title}>{t('flow.convert.willBe', { pair })}</Text>}
        <Text style={text.fine}>{t('currency.wrongChosen')}</Text>
        <Text style={text.fine}>{t('flow.convert.what')}</Text>
      </Card>
      <View style={styles.buttons}>
        <Button title={t('flow.convert.submit')} disabled={busy || serverRate <= 0} onPress={convert} />
        <Button
          variant="secondary"
          title={t('flow.convert.wipe')}
          disabled={busy}
          onPress={() => router.push('/flow/account')}
        />
        <Button variant="ghost" title={t('flow.convert.toWealth')} onPress={toWealth} />
      </View>
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.white },
  content: { gap: spacing.lg, paddingHorizontal: spacing.md },
  card: { gap: spacing.md },
  buttons: { gap: buttonGap },
});
