import type { StyleProp, TextStyle } from 'react-native';

import { useMoneyDecimals } from '@/core/app-state';
import { useNumberLocale, type NumberLocale } from '@/core/language';
import { groupThousands } from '@/core/number-format';
import { formatMoneyTyping, parseMoneyEdit } from '@/core/typed-numbers';
import { useCaret } from '@/ui/caret';
import { Input } from '@/ui/field';
import { text } from '@/ui/theme';

/** The text with every run of digits grouped in threes. */
export function groupDigits(digits: string | null | undefined, locale: NumberLocale): string {
  return (digits ?? '').replace(/\d+/g, (run) => groupThousands(run, locale));
}

type MoneyInputProps = {
  /** Canonical text: digits with "." as the decimal point. */
  value: string;
  onChangeText: (canonical: string) => void;
  placeholder?: string;
  style?: StyleProp<TextStyle>;
  /** The household's base currency without it. */
  currency?: string;
  editable?: boolean;
};

export function MoneyInput({
  value,
  onChangeText,
  currency,
  editable = true,
  placeholder,
  style,
}: MoneyInputProps) {
  const locale = useNumberLocale();
  const decimals = useMoneyDecimals(currency);
  const shown = formatMoneyTyping(value, locale);
  const caret = useCaret(shown);
  return (
    <Input
      ref={caret.ref}
      value={shown}
      onChangeText={(typed) => {
        caret.edited(typed);
        onChangeText(parseMoneyEdit(shown, typed, decimals, locale));
      }}
      keyboardType={decimals > 0 ? 'decimal-pad' : 'number-pad'}
      placeholder={placeholder}
      editable={editable}
      pointerEvents={editable ? 'auto' : 'none'}
      style={[text.num, style]}
    />
  );
}
