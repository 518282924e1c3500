import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { colors, fontFamily, radius, text } from '@/ui/theme';

type NewItemCardProps = { onPress?: () => void; icon?: ReactNode; subtitle?: string; a11y?: string };

/** The dashed card at the end of a list, which adds to it. */
export function NewItemCard({ onPress, icon, subtitle, a11y }: NewItemCardProps) {
  const t = useText();
  const pictureRow = usePictureRow();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={a11y}
      onPress={onPress}
      style={[styles.card, pictureRow]}
    >
      <RowPicture>
        <View style={styles.circle}>
          {icon}
          <View style={styles.badge}>
            <Icon name="Plus" size={11} color={colors.forest} weight="bold" />
          </View>
        </View>
      </RowPicture>
      <View style={styles.texts}>
        <Text style={styles.title}>{t('common.addNew')}</Text>
        {subtitle ? <Text style={text.muted}>{subtitle}</Text> : null}
      </View>
      <Icon name="Plus" size={22} color={colors.ink} />
    </Pressable>
  );
}

const BADGE = 18;
const RING = 2;

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    padding: 16,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderColor: colors.border,
    borderRadius: radius.lg,
    backgroundColor: colors.white,
  },
  circle: {
    width: 48,
    height: 48,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.mint,
  },
  badge: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: BADGE + 2 * RING,
    height: BADGE + 2 * RING,
    borderRadius: BADGE / 2 + RING,
    borderWidth: RING,
    borderColor: colors.white,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.brightGreen,
  },
  texts: { flex: 1 },
  title: { fontSize: 16, fontFamily: fontFamily.bold, color: colors.ink },
});
