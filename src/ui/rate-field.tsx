import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useFxQuote } from '@/core/exchange-rate';
import { formatRate, useNumberFormat } from '@/core/number-format';
import type { RateDir } from '@/core/rate-direction';
import {
  type CurrencyPair,
  NO_RATE,
  readRate,
  type TypedRate,
  withDirection,
  withQuote,
} from '@/core/typed-rate';
import { useText } from '@/i18n/text';
import { Chip } from '@/ui/badge';
import { Field, Input } from '@/ui/field';
import { InfoBox } from '@/ui/info-box';
import { replacedByTyping } from '@/ui/replaced-text';
import { spacing, text } from '@/ui/theme';

/** The rate at which a whole ledger is converted, filled in with the fetched one until the person types. */
export function useRateField(pair: CurrencyPair) {
  const { locale } = useNumberFormat();
  const fx = useFxQuote(pair.to, pair.from, true);
  const [rate, setRate] = useState(NO_RATE);
  const [filledFrom, setFilledFrom] = useState<string | null>(null);
  const source = fx.quote && `${fx.quote.rate} ${locale}`;
  // An emptied box is filled by the next quote, not by the one that was just deleted.
  if (fx.quote && source !== filledFrom) {
    setFilledFrom(source);
    setRate(withQuote(rate, fx.quote.rate, pair, locale));
  }
  return { pair, fx, rate, setRate, ...readRate(rate, pair) };
}

type RateFieldState = ReturnType<typeof useRateField>;

type RateFieldProps = {
  label: string;
  /** Asked about a number that can be read two ways. */
  question: string;
  questionTitle?: string;
  /** The reading that counts until the person picks one. */
  assumed?: TypedRate['reading'];
  state: RateFieldState;
};

export function RateField({ label, question, questionTitle, assumed = null, state }: RateFieldProps) {
  const t = useText();
  const { locale } = useNumberFormat();
  const { pair, rate, setRate, direction, directions, readings } = state;
  const codes = (asked: RateDir) =>
    asked === 'newUnit' ? { a: pair.to, b: pair.from } : { a: pair.from, b: pair.to };
  const meant = rate.reading ?? assumed;
  return (
    <>
      <Field label={label}>
        <View role="group" aria-label={label} style={styles.chips}>
          {directions.map((asked) => (
            <Chip
              key={asked}
              label={t('currency.rateDir', codes(asked))}
              active={asked === direction}
              onPress={() => setRate(withDirection({ ...rate, reading: meant }, asked, pair, locale))}
            />
          ))}
        </View>
        <Input
          value={rate.text}
          onChangeText={(typed) => setRate({ ...rate, text: typed })}
          placeholder={t('currency.ratePlaceholder', codes(direction))}
          keyboardType="decimal-pad"
          {...replacedByTyping}
          inputMode="decimal"
          style={text.num}
        />
      </Field>
      {readings && (
        <InfoBox tone="warning">
          {questionTitle && <Text style={text.title}>{questionTitle}</Text>}
          <Text style={text.muted}>{question}</Text>
          <View role="group" aria-label={question} style={styles.chips}>
            {(['dec', 'thousand'] as const).map((reading) => (
              <Chip
                key={reading}
                label={`${formatRate(readings[reading], locale)} ${codes(direction).b}`}
                active={meant === reading}
                onPress={() => setRate({ ...rate, reading })}
              />
            ))}
          </View>
        </InfoBox>
      )}
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm } });
