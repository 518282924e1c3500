import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { LiabIcon } from '@/ui/category-icons';
import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { cardFrame, colors, font, fontFamily, spacing, text } from '@/ui/theme';

import type { DebtLine } from './debt-report';

/** A debt beside the largest one; leads to it. */
export function DebtBar({ line, largest }: { line: DebtLine; largest: number }) {
  const t = useText();
  const router = useRouter();
  const { money } = useApp();
  const { numUpTo } = useNumberFormat();
  const { id, name, category, balance, good, annualRate, rateDeclared } = line;
  const color = good ? colors.positive : colors.danger;
  return (
    <Pressable
      accessibilityRole="link"
      onPress={() => router.push({ pathname: '/liability/[id]', params: { id } })}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.line}>
        <LiabIcon category={category} size={22} />
        <FigureRow figure={<FitText style={styles.balance}>{money(balance)}</FitText>}>
          <Text numberOfLines={2} style={text.title}>
            {name}
          </Text>
        </FigureRow>
        <Collateral line={line} />
        <Icon name="CaretRight" size={14} color={colors.slate} />
      </View>
      <View style={styles.track}>
        <View
          style={[
            styles.fill,
            { width: `${Math.max(2, (balance / largest) * 100)}%`, backgroundColor: color },
          ]}
        />
      </View>
      <View style={styles.facts}>
        <Text style={[text.fine, { color }]}>{t(good ? 'debtReport.good' : 'debtReport.bad')}</Text>
        <Text style={text.fine}>
          {rateDeclared
            ? t('debtReport.ratePerYear', { rate: numUpTo(annualRate, 3) })
            : t('debtReport.noRate')}
        </Text>
      </View>
    </Pressable>
  );
}

/** A padlock, faint where it is only guessed. */
function Collateral({ line: { secured, securedDeclared } }: { line: DebtLine }) {
  const t = useText();
  const answer = t(secured ? 'debtReport.secured' : 'debtReport.unsecured');
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={securedDeclared ? answer : `${answer} — ${t('debtReport.securedGuess')}`}
      style={!securedDeclared && styles.guessed}
    >
      <Icon name={secured ? 'Lock' : 'LockOpen'} size={16} color={colors.slate} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    gap: spacing.sm,
    padding: spacing.md,
    ...cardFrame,
  },
  pressed: { backgroundColor: colors.cloud },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  facts: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: spacing.sm },
  guessed: { opacity: 0.4 },
  balance: { fontSize: font.body, fontFamily: fontFamily.bold, color: colors.ink },
  track: { height: 8, borderRadius: 4, backgroundColor: colors.neutral, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: 4 },
});
