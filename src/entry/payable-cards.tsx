import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { cardDebtFromOpening } from '@/spending/cards';
import type { Wallet } from '@/spending/records';
import { FitText } from '@/ui/fit-text';
import { InfoBox } from '@/ui/info-box';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

type PayableCardsProps = { cards: readonly Wallet[]; onPay: (walletId: string) => void };

/** Cards have wallets of their own: paying one is moving money there. */
export function PayableCards({ cards, onPay }: PayableCardsProps) {
  const t = useText();
  const { money } = useApp();
  return (
    <InfoBox>
      {cards.some(({ liability_id: debt }) => debt) && (
        <Text style={[text.muted, styles.text]}>{t('flow.debtLink.cardViaTransfer')}</Text>
      )}
      {cards.map(({ id, name, balance }) => (
        <Pressable
          key={id}
          accessibilityRole="button"
          onPress={() => onPay(id)}
          style={({ pressed }) => [styles.row, pressed && styles.pressed]}
        >
          <Text style={styles.label}>{t('flow.debtLink.cardViaTransferBtn', { name })}</Text>
          <View style={styles.owed}>
            <FitText style={text.title}>{money(cardDebtFromOpening(balance))}</FitText>
          </View>
        </Pressable>
      ))}
    </InfoBox>
  );
}

const styles = StyleSheet.create({
  text: { lineHeight: 20 },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.sm,
    paddingHorizontal: 12,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  pressed: { backgroundColor: colors.cloud },
  label: { flex: 1, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
  owed: { flexShrink: 0, maxWidth: '42%' },
});
