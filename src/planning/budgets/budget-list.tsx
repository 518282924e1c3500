import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { wholeWords } from '@/core/whole-words';
import { useText } from '@/i18n/text';
import { type BudgetProgressRow, type BudgetStatus, usedPercentOf } from '@/spending/budgets';
import { useBudgetLabel } from '@/spending/labels';
import { budgetLook } from '@/spending/looks';
import type { PeriodRange } from '@/spending/periods';
import { HfGlyph } from '@/spending-ui/looks/look-glyph';
import { useRoomForTexts } from '@/ui/large-text';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { cardFrame, colors, spacing, text } from '@/ui/theme';

import { RingPct } from './ring-pct';

const RING_COLORS: Readonly<Record<BudgetStatus, string>> = {
  over: colors.danger,
  near: colors.warning,
  pace: colors.warning,
  ok: colors.forest,
};

/** Of the room for texts: in less, a word and its figure do not fit on one line. */
const LEAST_WIDTH = 320;

type BudgetListProps = { title?: string; progress: readonly BudgetProgressRow[]; period: PeriodRange };

/** The budgets of one scope, each with how far it has gone. */
export function BudgetList({ title, progress, period }: BudgetListProps) {
  return (
    <View style={styles.section}>
      {title !== undefined && (
        <Text role="heading" aria-level={2} style={text.h3}>
          {title}
        </Text>
      )}
      <View style={styles.card}>
        {progress.map((budget, place) => (
          <BudgetRow key={budget.id} budget={budget} first={place === 0} period={period} />
        ))}
      </View>
    </View>
  );
}

type BudgetRowProps = { budget: BudgetProgressRow; first: boolean; period: PeriodRange };

function BudgetRow({ budget, first, period }: BudgetRowProps) {
  const t = useText();
  const router = useRouter();
  const { money, moneyShort, baseCurrency, hideBalances } = useApp();
  const { pct } = useNumberFormat();
  const { name, firstCat } = useBudgetLabel();
  const { id, amount, spent, left, ratio, status, category_ids: categories } = budget;
  const pictureRow = usePictureRow();
  const share = pct(usedPercentOf(ratio), 0);
  // Another digit would not be readable in the ring.
  const ringText = ratio < 10 ? share : `>${pct(999, 0)}`;
  // Short forms fit only where amounts end in many zeros; elsewhere spent and left would not make the limit. Nor do they
  // near the limit, where both read the same though something is left.
  const blurred = !hideBalances && left !== 0 && moneyShort(spent) === moneyShort(amount);
  const figure = baseCurrency === 'VND' && !blurred ? moneyShort : money;
  const rest =
    left >= 0
      ? t('flow.budget.rowLeft', { left: figure(left) })
      : t('flow.budget.rowOver', { over: figure(-left) });
  // The page tells of the present cycle by itself, beside those before it.
  const { start: from, end: to, preset } = period;
  const shown = preset === 'cur' ? {} : { from, to, preset };
  const figures = `${t('flow.budget.rowSub', { cap: figure(amount), spent: figure(spent) })} · ${rest}`;
  // A line ends after a dot, not between a word and its figure, unless that would tear the figure itself.
  const whole = useRoomForTexts().width >= LEAST_WIDTH;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${name(budget)}, ${money(spent)} / ${money(amount)}, ${share}`}
      onPress={() => router.push({ pathname: '/flow/budget/[id]', params: { id, ...shown } })}
      style={({ pressed }) => [styles.row, pictureRow, !first && styles.ruled, pressed && styles.pressed]}
    >
      <RowPicture>
        <HfGlyph look={budgetLook(budget, firstCat(budget))} size={44} />
      </RowPicture>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={text.title}>
          {name(budget)}
        </Text>
        {categories.length > 1 && (
          <Text style={text.fine}>{t('flow.budget.nCategories', { n: categories.length })}</Text>
        )}
        <Text style={text.fine}>
          {whole ? wholeWords(figures).replaceAll(' ', '\u00a0').replaceAll('·\u00a0', '· ') : figures}
        </Text>
      </View>
      <RingPct ratio={ratio} color={RING_COLORS[status]} text={ringText} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.md },
  card: {
    paddingHorizontal: spacing.md,
    ...cardFrame,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12 },
  ruled: { borderTopWidth: 1, borderTopColor: colors.border },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
