/*
 * Shows the chosen currency in a box that opens a sheet with the list of currencies, one radio row
 * for each. The choice itself belongs to the parent; only whether the sheet is open is kept here.
 * A press on a row reports its code and closes the sheet.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { CURRENCY_LIST, type CurrencyCode, currencyMeta, currencyName } from '@/core/currencies';
import { useText } from '@/i18n/text';
import { Flag } from '@/ui/flag';
import { FlagRow } from '@/ui/flag-row';
import { RadioGroup } from '@/ui/radio-group';
import { SelectBox } from '@/ui/select-box';
import { Sheet } from '@/ui/sheet';

/**
 * `value` may be any string; one that is not in `CURRENCY_LIST` leaves every row unmarked.
 */
type CurrencySelectFieldProps = { value: string; onChange: (code: CurrencyCode) => void };

export function CurrencySelectField({ value, onChange }: CurrencySelectFieldProps) {
  const t = useText();
  const [open, setOpen] = useState(false);
  const chosen = `${currencyName(t, value)} (${value})`;

  // Pressing the row already chosen reports its code again; closing the sheet by `onClose` reports
  // nothing.
  function choose(code: CurrencyCode) {
    onChange(code);
    setOpen(false);
  }

  return (
    <>
      <SelectBox
        chosen={chosen}
        left={<Flag flag={currencyMeta(value).flag} size={24} />}
        onPress={() => setOpen(true)}
      />
      <Sheet visible={open} onClose={() => setOpen(false)} title={t('pickers.pickCurrency')}>
        <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.list}>
          <RadioGroup ends label={t('pickers.pickCurrency')}>
            {CURRENCY_LIST.map(({ code, flag, symbol }) => (
              <FlagRow
                key={code}
                flag={flag}
                title={currencyName(t, code)}
                sub={`${code} · ${symbol}`}
                chosen={code === value}
                onPress={() => choose(code)}
              />
            ))}
          </RadioGroup>
        </ScrollView>
      </Sheet>
    </>
  );
}

/**
 * Caps the list's height, so that a longer one scrolls within the sheet.
 */
const styles = StyleSheet.create({ list: { maxHeight: 420 } });
