/*
 * Converts the foreign amount of a live asset into the base currency and offers the result to the
 * form. The field's text stays with the caller, who gets the converted text through `onChange`.
 */
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { fxBaseAmount, useFxQuote } from '@/core/exchange-rate';
import { useForeignMoney } from '@/core/foreign-money';
import { moneyInputFromNumber } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { FxRateNote } from '@/ui/fx-rate-note';

type ValueAtRateProps = { assetId: string; value: string; onChange: (value: string) => void };

/** Under the field for today's value of an asset in foreign money: what it comes to at today's rate. */
export function ValueAtRate({ assetId, value, onChange }: ValueAtRateProps) {
  const t = useText();
  const foreignMoney = useForeignMoney();
  const { liveAssets, baseCurrency } = useApp();
  const decimals = useMoneyDecimals();
  const { currency = baseCurrency, foreign_amount } = liveAssets.find(({ id }) => id === assetId) ?? {};
  // An unknown id counts as the base currency and so holds 0, like an asset in that currency.
  const held = currency === baseCurrency ? 0 : (foreign_amount ?? 0);
  const fx = useFxQuote(currency, baseCurrency, held > 0);
  // Leaves only after the hooks, whose order must be the same in each render.
  if (held <= 0) return null;
  const atRate = moneyInputFromNumber(fxBaseAmount(held, fx.quote?.rate ?? 0, decimals), decimals);
  return (
    <FxRateNote
      from={currency}
      to={baseCurrency}
      fx={fx}
      note={t('fx.held', { amount: foreignMoney(held, currency) })}
      showApply={atRate !== value}
      onApply={() => onChange(atRate)}
    />
  );
}
