import { useLayoutEffect, useRef, useState } from 'react';
import { Platform, type LayoutChangeEvent } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { deviceGroupSeparator, useNumberLocale } from '@/core/language';
import { editMoney, moneyField, type MoneyField } from '@/core/money-edit';
import { HIDDEN_AMOUNT } from '@/core/number-format';
import { formatMoneyTyping } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { useCaret } from '@/ui/caret';
import { axisLabelWidth } from '@/ui/charts/axis';
import { goesOnWithEnter } from '@/ui/enter-saves';
import { Input, useField } from '@/ui/field';
import { useFontScale } from '@/ui/large-text';
import { replacedByTyping } from '@/ui/replaced-text';
import { font, spacing, text } from '@/ui/theme';
import { UnsavedContext, useNoteChange } from '@/ui/unsaved';

/** An iPhone has a minus only among the punctuation; Android does not know that keyboard and would show letters. */
export const KEYS_WITH_MINUS = Platform.select({
  android: 'numeric',
  default: 'numbers-and-punctuation',
} as const);

/** An input cuts off what does not fit, and a cut amount reads as a smaller one: its font gives way instead. */
function useFittedFont(shown: string) {
  const [width, setWidth] = useState(Infinity);
  const room = width - 2 * (spacing.md + 1);
  const share = room / axisLabelWidth(shown, font.body * useFontScale());
  return {
    onLayout: (event: LayoutChangeEvent) => setWidth(event.nativeEvent.layout.width),
    fitted: share < 1 && { fontSize: Math.max(1, font.body * share) },
  };
}

type MoneyInputProps = {
  /** Canonical text: digits with "." as the decimal point. */
  value: string;
  onChangeText: (canonical: string) => void;
  placeholder?: string;
  /** Takes a minus, as an account can be overdrawn. "seldom" keeps the number pad, which has none on some phones. */
  signed?: boolean | 'seldom';
  editable?: boolean;
  /** Only shown, and so hidden with all balances. */
  readOnly?: boolean;
  /** One of many amounts, which says whose it is: Enter leads to the next. */
  among?: string;
  autoFocus?: boolean;
};

/** An amount in the household's currency. */
export function MoneyInput({
  value,
  onChangeText,
  signed = false,
  editable = true,
  readOnly = false,
  placeholder,
  among,
  autoFocus,
}: MoneyInputProps) {
  const t = useText();
  const { hideBalances } = useApp();
  const { label, warn, amend } = useField();
  const locale = useNumberLocale();
  const decimals = useMoneyDecimals();
  const [edited, setEdited] = useState(() => moneyField(value));
  /** Whoever comes back to what they typed here corrects it; any other amount is replaced by the next one. */
  const [typedHere, setTypedHere] = useState('');
  const field = edited.value === value ? edited : moneyField(value);
  const shown = readOnly && hideBalances && value ? HIDDEN_AMOUNT : formatMoneyTyping(field.text, locale);
  const past = useRef<{ field: MoneyField; caret: number }[]>([]);
  /** What it held before the text that an input method composes, which is read anew with every key. */
  const uncomposed = useRef<MoneyField>(null);
  /** What the last key left. A text that was pasted or filled in since then has nothing to do with it. */
  const lastTyped = useRef<string>(undefined);
  /** What it holds after keys that are not drawn yet: a busy phone hands over several at once. */
  const undrawn = useRef<MoneyField>(null);
  useLayoutEffect(() => {
    undrawn.current = null;
  });
  const caret = useCaret(undo);
  const noteChange = useNoteChange(value);
  const { onLayout, fitted } = useFittedFont(shown);

  function hold(next: MoneyField) {
    undrawn.current = next;
    setEdited(next);
    setTypedHere(next.value);
    noteChange(next.value);
    onChangeText(next.value);
  }

  function change(typed: string) {
    const { edit, isComposing } = caret.editOf(typed);
    const before = uncomposed.current ?? undrawn.current ?? field;
    const wasFilledIn = field !== edited && !undrawn.current;
    uncomposed.current = isComposing ? before : null;
    if (wasFilledIn) lastTyped.current = undefined;
    const next = editMoney(
      before,
      { ...edit, lastTyped: lastTyped.current },
      { decimals, locale, deviceGroup: deviceGroupSeparator(), signed: signed !== false },
    );
    lastTyped.current = next.isPasted ? undefined : typed;
    warn(next.tooLong ? t('flow.add.tooBig') : undefined);
    if (wasFilledIn) past.current = [];
    if (!isComposing) {
      caret.place(next.caret);
      const behind = typed.length - (edit.caret ?? typed.length);
      const place = formatMoneyTyping(before.text, locale).length - behind;
      if (next.field.text !== before.text) past.current.push({ field: before, caret: place });
    }
    hold(next.field);
  }

  function undo() {
    const last = field === edited ? past.current.pop() : undefined;
    if (!last) return;
    amend();
    warn();
    caret.place(last.caret);
    hold(last.field);
  }

  return (
    <UnsavedContext value={null}>
      <Input
        ref={caret.ref}
        value={shown}
        onChange={caret.onChange}
        onChangeText={change}
        keyboardType={signed === true ? KEYS_WITH_MINUS : decimals > 0 ? 'decimal-pad' : 'number-pad'}
        placeholder={placeholder}
        autoFocus={autoFocus}
        editable={editable && !readOnly}
        pointerEvents={editable && !readOnly ? 'auto' : 'none'}
        onLayout={onLayout}
        onBlur={() => setEdited(moneyField(value))}
        style={[text.num, fitted]}
        {...(value !== typedHere && replacedByTyping)}
        {...(among !== undefined && {
          ...goesOnWithEnter,
          accessibilityLabel: `${label}, ${among}`,
        })}
      />
    </UnsavedContext>
  );
}
