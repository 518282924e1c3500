import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { dotted } from '@/core/dotted';
import { useText } from '@/i18n/text';
import { categoryLook, walletLook } from '@/spending/looks';
import { displayNote } from '@/spending/notes';
import type { Category, Txn, Wallet } from '@/spending/records';
import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { HfGlyph, HfLookThumb } from './looks/look-glyph';
import { useRecordedBy } from './recorded-by';
import { directionOf } from './txn-direction';

type TxnRowProps = {
  txn: Txn;
  /** The first row of its card. */
  first: boolean;
  cat?: Category;
  wallet?: Wallet;
  to?: Wallet;
  categoryName: string;
  onPress: (txn: Txn) => void;
  /** In place of the category, the wallet and who recorded it. */
  sub?: string;
  /** Without sign and colour. */
  neutral?: boolean;
  /** The wallets from whose side transfers are seen. */
  scopeIds?: ReadonlySet<string>;
};

const SIGNS = { in: '+', out: '−', internal: '' } as const;
const INKS = { in: colors.positive, out: colors.danger, internal: colors.slate } as const;

/** One spending entry in a list. */
export const TxnRow = memo(function TxnRow({
  txn,
  first,
  cat,
  wallet,
  to,
  categoryName,
  onPress,
  sub,
  neutral = false,
  scopeIds,
}: TxnRowProps) {
  const t = useText();
  const { money } = useApp();
  const recordedBy = useRecordedBy();
  const transfer = txn.kind === 'transfer';
  // Of a transfer with somebody else's private wallet only the other one is known.
  const way = transfer ? [wallet?.name, to?.name].filter(Boolean).join(' → ') : '';
  const pictured = wallet ?? to;
  const note = displayNote(txn.note);
  const kind = t(txn.kind === 'income' ? 'flow.add.income' : 'flow.add.expense');
  const title = note || (transfer ? way : categoryName || kind);
  // Sums of spending count no more of a repayment than this.
  const interest = txn.debt_interest > 0 && `${t('flow.debtLink.interest')} ${money(txn.debt_interest)}`;
  const details = transfer ? [t('flow.add.transfer'), note && way] : [categoryName, wallet?.name, interest];
  const second = sub ?? dotted(...details, recordedBy(txn));
  const direction = directionOf(txn, scopeIds);
  const amount = (neutral ? '' : SIGNS[direction]) + money(txn.amount);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={[`${title} ${amount}`, second, txn.location].filter(Boolean).join(', ')}
      onPress={() => onPress(txn)}
      style={({ pressed }) => [styles.row, !first && styles.ruled, pressed && styles.pressed]}
    >
      {cat ? (
        <HfGlyph look={categoryLook(cat)} size={PICTURE} />
      ) : pictured ? (
        <HfLookThumb look={walletLook(pictured)} avatarUrl={pictured.avatar_url} size={PICTURE} />
      ) : (
        <View style={styles.noPicture} />
      )}
      <FigureRow
        name={title}
        figure={
          <FitText style={[styles.amount, { color: neutral ? colors.ink : INKS[direction] }]}>
            {amount}
          </FitText>
        }
      >
        <Text numberOfLines={2} style={text.title}>
          {title}
        </Text>
        <Text numberOfLines={4} style={text.fine}>
          {second}
        </Text>
        {txn.location ? (
          <View style={styles.place}>
            <Icon name="MapPin" size={13} color={colors.tertiary} />
            <Text numberOfLines={2} style={[text.fine, styles.placeName]}>
              {txn.location}
            </Text>
          </View>
        ) : null}
      </FigureRow>
    </Pressable>
  );
});

const PICTURE = 32;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  pressed: { opacity: 0.6 },
  noPicture: { width: PICTURE },
  place: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  placeName: { flexShrink: 1 },
  amount: { ...text.num, fontSize: font.body, fontFamily: fontFamily.semibold, textAlign: 'right' },
});
