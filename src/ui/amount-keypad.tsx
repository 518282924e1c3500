import { memo, type ReactNode, useEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { decimalSeparatorOf, deviceGroupSeparator, groupSeparatorOf, useNumberLocale } from '@/core/language';
import { editMoney, moneyField } from '@/core/money-edit';
import { formatCurrency } from '@/core/number-format';
import { useText, type TextKey } from '@/i18n/text';
import { useHeardChange } from '@/ui/announce';
import { formatExpr, hasOp, isOp } from '@/ui/amount-expression';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { LineEnd } from '@/ui/line-end';
import { useKeysBeside, useMeasures } from '@/ui/low-window';
import { usePhysicalKeys } from '@/ui/physical-keys';
import { SignKey } from '@/ui/sign-key';
import { keyLook } from '@/ui/sign-key-look';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useTwoThumbs } from '@/ui/two-thumbs';
import { useNoteChange } from '@/ui/unsaved';

/** A point or a zero after it, which the amount does not show: nobody should type it twice. */
const UNSEEN_END = /[.,](\d*0)?$/;

type AmountKeypadProps = {
  expr: string;
  /** What the expression comes to; 0 when it has no value. */
  amount: number;
  currency: string;
  decimals: number;
  onKey: (key: string) => void;
  /** A warning under the amount. */
  tooBig?: string | null;
  /** Stands over the amount, also where the keys are beside it. */
  above?: ReactNode;
};

/** The calculator on which amounts are typed; its screen holds the expression. */
export function AmountKeypad({ expr, amount, currency, decimals, onKey, tooBig, above }: AmountKeypadProps) {
  const locale = useNumberLocale();

  // The keys keep one handler, so a tap draws the amount again and none of the keys.
  const latestOnKey = useRef(onKey);
  useEffect(() => {
    latestOnKey.current = onKey;
  });
  // Whoever opens it on an amount begins a new one with a first digit, and goes on with a zero or a sign.
  const untouched = useRef(true);
  const [press] = useState(() => (key: string) => {
    if (untouched.current && /^(?:[1-9]$|=)/.test(key)) latestOnKey.current('clear');
    untouched.current = false;
    latestOnKey.current(key);
  });

  const point = decimalSeparatorOf(locale);
  const keypad = usePhysicalKeys(press, locale, (pasted) => {
    const rules = { decimals, locale, deviceGroup: deviceGroupSeparator() };
    const { value } = editMoney(moneyField(''), { typed: pasted, pasted }, rules).field;
    if (value) press(`=${value}`);
  });
  const noteChange = useNoteChange(expr);
  useEffect(() => noteChange(expr));
  const fit = useMeasures();
  const beside = useKeysBeside() !== null;
  const shown = formatCurrency(amount, currency, locale);
  useHeardChange(tooBig ? `${shown}, ${tooBig}` : shown);

  return (
    <View ref={keypad} style={beside ? styles.beside : styles.keypad}>
      <View style={[beside && styles.half, { gap: fit(spacing.md, spacing.sm) }]}>
        {above}
        <View accessibilityLiveRegion="polite" style={[styles.box, { minHeight: fit(112, 74, 64) }]}>
          {(hasOp(expr) || UNSEEN_END.test(expr)) && (
            <LineEnd style={[styles.expr, text.num]}>
              {formatExpr(expr, groupSeparatorOf(locale), point)}
            </LineEnd>
          )}
          <FitText
            maxFontSizeMultiplier={1.2}
            style={[
              styles.amount,
              { fontSize: fit(56, 30), lineHeight: fit(68, 36) },
              text.num,
              amount === 0 && styles.nothing,
            ]}
          >
            {shown}
          </FitText>
          <View style={{ minHeight: fit(20, 18) }}>
            {tooBig ? <FitText style={styles.warning}>{tooBig}</FitText> : null}
          </View>
        </View>
      </View>
      <Keys point={decimals > 0 ? point : null} onKey={press} />
    </View>
  );
}

type KeysProps = {
  /** How the reader writes the decimal point; null for currencies without one. */
  point: string | null;
  onKey: (key: string) => void;
};

const Keys = memo(function Keys({ point, onKey }: KeysProps) {
  const fit = useMeasures();
  const beside = useKeysBeside();
  const gap = fit(spacing.sm, spacing.xs);
  const height = beside === null ? fit(56, 44, 35) : (beside - 3 * gap) / 4;
  const rows = [
    ['7', '8', '9', '÷'],
    ['4', '5', '6', '×'],
    ['1', '2', '3', '−'],
    [point === null ? '000' : '.', '0', 'del', '+'],
  ];
  const twoThumbs = useTwoThumbs(rows, onKey);
  return (
    <View {...twoThumbs} style={[styles.pad, beside !== null && styles.half, { gap }]}>
      {rows.map((keys) => (
        <View key={keys[0]} style={styles.row}>
          {keys.map((key) => (
            <Key key={key} value={key} sign={key === '.' ? point : key} height={height} onKey={onKey} />
          ))}
        </View>
      ))}
    </View>
  );
});

const spokenNames: Partial<Record<string, TextKey>> = {
  del: 'flow.add.keypadDelete',
  '÷': 'flow.add.keyDiv',
  '×': 'flow.add.keyMul',
  '−': 'flow.add.keySub',
  '+': 'flow.add.keyAdd',
};

type KeyProps = { value: string; sign: string | null; height: number; onKey: (key: string) => void };

function Key({ value, sign, height, onKey }: KeyProps) {
  const t = useText();
  const name = spokenNames[value];
  const label = name ? t(name) : (sign ?? value);
  if (value !== 'del')
    return (
      <SignKey
        sign={sign ?? ''}
        label={label}
        height={height}
        operator={isOp(value)}
        onPress={() => onKey(value)}
      />
    );
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={t('flow.add.keypadDeleteHint')}
      onPress={() => onKey(value)}
      onLongPress={() => onKey('clear')}
      style={({ pressed }) => [keyLook, { height }, pressed && styles.pressed]}
    >
      <Icon name="Backspace" size={24} color={colors.ink} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  keypad: { gap: spacing.xs },
  beside: { flexDirection: 'row', gap: spacing.md },
  half: { flex: 1, minWidth: 0, justifyContent: 'space-between' },
  // Room for the expression and the warning is always there: no key moves under a typing finger.
  box: { justifyContent: 'flex-end' },
  expr: { fontSize: font.body, fontFamily: fontFamily.regular, color: colors.slate, textAlign: 'right' },
  amount: {
    fontFamily: fontFamily.extrabold,
    color: colors.ink,
    textAlign: 'right',
  },
  nothing: { color: colors.tertiary },
  warning: {
    fontSize: font.small,
    fontFamily: fontFamily.regular,
    color: colors.warning,
    textAlign: 'right',
  },
  pad: { alignSelf: 'stretch', userSelect: 'none' },
  row: { flexDirection: 'row', gap: spacing.sm },
  pressed: { backgroundColor: colors.neutral },
});
