import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';

import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { colors, font, fontFamily, text } from '@/ui/theme';

type OverviewRowProps = {
  thumb: ReactNode;
  title: string;
  sub: string;
  /** The second line asks for attention. */
  urgent?: boolean;
  amount: string;
  amountColor?: string;
  /** Under the amount. */
  amountNote?: string;
  onPress: () => void;
};

/** A wallet, an entry or a debt in a card of the overview. */
export function OverviewRow(props: OverviewRowProps) {
  const { thumb, title, sub, urgent, amount, amountColor = colors.ink, amountNote, onPress } = props;
  const pictureRow = usePictureRow();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={[title, sub, amount, amountNote].filter(Boolean).join(', ')}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pictureRow, pressed && styles.pressed]}
    >
      <RowPicture>{thumb}</RowPicture>
      <FigureRow
        name={title}
        figure={
          <>
            <FitText style={[styles.amount, { color: amountColor }]}>{amount}</FitText>
            {amountNote ? <Text style={text.fine}>{amountNote}</Text> : null}
          </>
        }
      >
        <Text numberOfLines={2} style={text.title}>
          {title}
        </Text>
        <Text numberOfLines={4} style={[text.fine, urgent && { color: colors.warning }]}>
          {sub}
        </Text>
      </FigureRow>
    </Pressable>
  );
}

type SeeAllProps = { label: string; onPress: () => void };

/** Leads from the head of a card to the screen that tells more. */
export function SeeAll({ label, onPress }: SeeAllProps) {
  return (
    <Pressable
      accessibilityRole="link"
      hitSlop={10}
      onPress={onPress}
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    >
      <Text style={styles.linkLabel}>{label}</Text>
      <Icon name="CaretRight" size={14} color={colors.green600} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  pressed: { opacity: 0.6 },
  amount: { ...text.num, fontSize: font.body, fontFamily: fontFamily.semibold, textAlign: 'right' },
  link: { flexShrink: 0, minHeight: 24, flexDirection: 'row', alignItems: 'center', gap: 4 },
  linkLabel: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.green600 },
});
