import { useRef, useState } from 'react';
import {
  StyleSheet,
  useWindowDimensions,
  type LayoutChangeEvent,
  type StyleProp,
  type TextStyle,
} from 'react-native';

import { useMoneyDecimals } from '@/core/app-state';
import { useNumberLocale } from '@/core/language';
import { isTooLong, parseMoneyEdit } from '@/core/money-edit';
import { formatMoneyTyping, withTypedSign } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { isPasting, useCaret } from '@/ui/caret';
import { axisLabelWidth } from '@/ui/charts/axis';
import { goesOnWithEnter } from '@/ui/enter-saves';
import { Input, useField } from '@/ui/field';
import { font, spacing, text } from '@/ui/theme';

/** An input cuts off what does not fit, and a cut amount reads as a smaller one: its font gives way instead. */
function useFittedFont(shown: string, fontSize: number) {
  const { fontScale } = useWindowDimensions();
  const [width, setWidth] = useState(Infinity);
  const room = width - 2 * (spacing.md + 1);
  const share = room / axisLabelWidth(shown, fontSize * fontScale);
  return {
    onLayout: (event: LayoutChangeEvent) => setWidth(event.nativeEvent.layout.width),
    fitted: share < 1 && { fontSize: Math.max(1, fontSize * share) },
  };
}

const unsigned = (typed: string) => typed.replace(/^\s*[-−－]/, '');

type MoneyInputProps = {
  /** Canonical text: digits with "." as the decimal point. */
  value: string;
  onChangeText: (canonical: string) => void;
  placeholder?: string;
  style?: StyleProp<TextStyle>;
  /** The household's base currency without it. */
  currency?: string;
  /** Takes a minus, as an account can be overdrawn. "seldom" keeps the number pad, which has none on some phones. */
  signed?: boolean | 'seldom';
  editable?: boolean;
  /** One of many amounts, which says whose it is: Enter leads to the next. */
  among?: string;
};

export function MoneyInput({
  value,
  onChangeText,
  currency,
  signed = false,
  editable = true,
  placeholder,
  style,
  among,
}: MoneyInputProps) {
  const t = useText();
  const { label, warn } = useField();
  const locale = useNumberLocale();
  const decimals = useMoneyDecimals(currency);
  const latest = useRef({ text: value, doubtful: false });
  const shown = formatMoneyTyping(value, locale);
  const caret = useCaret(shown);
  const { onLayout, fitted } = useFittedFont(shown, StyleSheet.flatten(style)?.fontSize ?? font.body);

  function edit(typed: string) {
    caret.edited(typed);
    const held = latest.current.text === value ? latest.current : { text: value, doubtful: false };
    const next = parseMoneyEdit({ ...held, text: unsigned(held.text) }, unsigned(shown), unsigned(typed), {
      decimals,
      locale,
      pasted: isPasting(),
    });
    const tooLong = isTooLong(next.text) && next.text.length > value.length;
    warn(tooLong ? t('flow.add.tooBig') : undefined);
    if (tooLong) return;
    const canonical = signed ? withTypedSign(typed, next.text) : next.text;
    latest.current = { ...next, text: canonical };
    onChangeText(canonical);
  }

  return (
    <Input
      ref={caret.ref}
      value={shown}
      onChangeText={edit}
      keyboardType={signed === true ? 'numbers-and-punctuation' : decimals > 0 ? 'decimal-pad' : 'number-pad'}
      placeholder={placeholder}
      editable={editable}
      pointerEvents={editable ? 'auto' : 'none'}
      onLayout={onLayout}
      style={[text.num, style, fitted]}
      {...(among !== undefined && { ...goesOnWithEnter, accessibilityLabel: `${label}, ${among}` })}
    />
  );
}
