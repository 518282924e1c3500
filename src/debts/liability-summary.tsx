import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { liabCatLabel } from '@/core/categories';
import type { Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import { cardSummary } from '@/spending/cards';
import { AvatarImage } from '@/ui/avatar-image';
import { Card } from '@/ui/card';
import { LiabIcon } from '@/ui/category-icons';
import { FitText } from '@/ui/fit-text';
import { useLargeText } from '@/ui/large-text';
import { HEAD_PICTURE, RecordHead } from '@/ui/record-head';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { useDebtTexts } from './debt-texts';

/** What is owed today. */
export function LiabilityHead({ liability }: { liability: Liability }) {
  const t = useText();
  const { money } = useApp();
  return (
    <RecordHead
      picture={
        <AvatarImage
          avatarUrl={liability.avatar_url}
          style={styles.picture}
          fallback={
            <View style={[styles.picture, styles.tile]}>
              <LiabIcon category={liability.category} size={32} color={colors.danger} />
            </View>
          }
        />
      }
      label={liabCatLabel(t, liability.category)}
      figure={money(liability.current_balance)}
      color={colors.danger}
    >
      <Text style={text.muted}>{t('liabilityDetail.currentBalance')}</Text>
    </RecordHead>
  );
}

/** What it costs, and how long or how far it goes. */
export function LiabilityTerms({ liability }: { liability: Liability }) {
  const t = useText();
  const { money } = useApp();
  const { rate, method, term, remaining, due } = useDebtTexts(liability);
  const card = liability.category === 'CreditCard';
  const { limit, available } = cardSummary(-liability.current_balance, liability.original_amount);
  return (
    <Card style={[styles.card, useLargeText() && styles.stacked]}>
      <Column label={t('liabilityDetail.interestRate')} value={rate} note={card ? null : method} />
      {card ? (
        <Column
          second
          label={t('flow.card.limit')}
          value={limit ? money(limit) : '—'}
          note={available === null ? null : t('liabilityDetail.cardAvailable', { amount: money(available) })}
        />
      ) : (
        <Column
          second
          label={t('liabilityDetail.term')}
          value={term}
          note={due ? remaining : remaining && t('liabilityDetail.remaining', { value: remaining })}
        />
      )}
    </Card>
  );
}

type ColumnProps = { label: string; value: string; note: string | null; second?: boolean };

function Column({ label, value, note, second = false }: ColumnProps) {
  const large = useLargeText();
  return (
    <View style={[styles.column, !large && styles.half, second && (large ? styles.below : styles.second)]}>
      <Text style={text.fine}>{label}</Text>
      <FitText style={styles.figure}>{value}</FitText>
      {note && <Text style={text.fine}>{note}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  picture: { width: HEAD_PICTURE, height: HEAD_PICTURE, borderRadius: 17 },
  tile: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.dangerSoft },
  card: { flexDirection: 'row', padding: 0, overflow: 'hidden' },
  stacked: { flexDirection: 'column' },
  column: { gap: 4, padding: spacing.md },
  half: { flex: 1, minWidth: 0 },
  second: { borderLeftWidth: 1, borderLeftColor: colors.border },
  below: { borderTopWidth: 1, borderTopColor: colors.border },
  figure: { fontSize: font.body, fontFamily: fontFamily.bold, color: colors.ink },
});
