import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { CURRENCY_LIST, type CurrencyCode, currencyMeta, currencyName } from '@/core/currencies';
import { useText } from '@/i18n/text';
import { useFieldLabel } from '@/ui/field';
import { Flag } from '@/ui/flag';
import { Icon } from '@/ui/icon';
import { SelectBox } from '@/ui/select-box';
import { Sheet } from '@/ui/sheet';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

type CurrencySelectFieldProps = { value: string; onChange: (code: CurrencyCode) => void };

export function CurrencySelectField({ value, onChange }: CurrencySelectFieldProps) {
  const t = useText();
  const label = useFieldLabel();
  const [open, setOpen] = useState(false);
  const chosen = `${currencyName(t, value)} (${value})`;

  function choose(code: CurrencyCode) {
    onChange(code);
    setOpen(false);
  }

  return (
    <>
      <SelectBox
        label={label}
        chosen={chosen}
        left={<Flag flag={currencyMeta(value).flag} size={24} />}
        onPress={() => setOpen(true)}
      />
      <Sheet visible={open} onClose={() => setOpen(false)} title={t('pickers.pickCurrency')}>
        <ScrollView nestedScrollEnabled role="radiogroup" style={styles.list}>
          {CURRENCY_LIST.map(({ code, flag, symbol }) => (
            <Pressable
              key={code}
              role="radio"
              aria-checked={code === value}
              onPress={() => choose(code)}
              style={({ pressed }) => [
                styles.row,
                pressed && styles.pressed,
                code === value && styles.current,
              ]}
            >
              <Flag flag={flag} size={28} />
              <View style={styles.texts}>
                <Text style={styles.name}>{currencyName(t, code)}</Text>
                <Text style={styles.sub}>{`${code} · ${symbol}`}</Text>
              </View>
              {code === value && <Icon name="Check" weight="bold" size={18} color={colors.forest} />}
            </Pressable>
          ))}
        </ScrollView>
      </Sheet>
    </>
  );
}

const styles = StyleSheet.create({
  pressed: { backgroundColor: colors.cloud },
  list: { maxHeight: 420 },
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    borderRadius: radius.md,
  },
  current: { backgroundColor: colors.mint },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: font.body, fontFamily: fontFamily.medium, color: colors.ink },
  sub: { fontSize: font.small, fontFamily: fontFamily.regular, color: colors.slate },
});
