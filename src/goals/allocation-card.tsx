/*
 * Draws one candidate asset with a box for the percentage that goes to a goal, the money this
 * comes to, and the messages about it. The card keeps no state of its own: typing goes out through
 * `onType`, and the text and number to show come in with `candidate`. The messages only inform,
 * and nothing typed is held back because of them.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { assetCatLabel } from '@/core/categories';
import { dotted } from '@/core/dotted';
import { onlyDigits } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { useAssetOwnerLabel } from '@/ledger/owner-label';
import { AssetThumb } from '@/ledger/thumbs';
import { Card } from '@/ui/card';
import { goesOnWithEnter } from '@/ui/enter-saves';
import { Input } from '@/ui/field';
import { useFontScale, useLargeText, useRoomForWords } from '@/ui/large-text';
import { replacedByTyping } from '@/ui/replaced-text';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import type { Candidate } from './allocation-rows';

type AllocationCardProps = { candidate: Candidate; onType: (percentage: string) => void; busy: boolean };

/** An asset with the share of it that goes to the goal. */
export function AllocationCard({ candidate, onType, busy }: AllocationCardProps) {
  const t = useText();
  const { money } = useApp();
  const ownerLabel = useAssetOwnerLabel();
  // With large text the row may wrap, and the column of names then also takes the style that
  // `useRoomForWords` returns.
  const large = useLargeText();
  const room = useRoomForWords();
  // `typed` fills the box as text, while `percentage` drives the amount and the first message. At
  // 25, an asset worth 2,000,000 shows 500,000; at 0 the amount is left out.
  const { asset, typed, percentage, misfit } = candidate;
  // Rounded for the texts only, as the comparison below uses the exact share. With 33.4 free the
  // card says 33, takes 33 without a message and marks 34.
  const free = Math.round(candidate.free);
  // Taking exactly what is free is still allowed. The box cuts its text to three characters but
  // sets no upper limit, so 999 can be typed and is marked, not corrected.
  const over = percentage > candidate.free;
  return (
    <Card style={styles.card}>
      <View style={[styles.row, large && styles.wrapped]}>
        <AssetThumb asset={asset} size={40} />
        <View style={[styles.texts, large && room]}>
          <Text numberOfLines={3} style={text.title}>
            {asset.name}
          </Text>
          <Text numberOfLines={4} style={text.fine}>
            {dotted(ownerLabel(asset.id), assetCatLabel(t, asset.category))}
          </Text>
        </View>
        <View style={styles.percentage}>
          <Input
            value={typed}
            onChangeText={(next) => onType(onlyDigits(next).slice(0, 3))}
            placeholder="0"
            keyboardType="number-pad"
            {...replacedByTyping}
            accessibilityLabel={t('goals.pctA11y', { name: asset.name })}
            editable={!busy}
            {...goesOnWithEnter}
            style={[styles.input, { minWidth: 50 * useFontScale() }, over && styles.over]}
          />
          <Text style={text.title}>%</Text>
        </View>
      </View>
      <View style={styles.amounts}>
        <Text style={text.fine}>
          {`${money(asset.current_value)} · ${t('goals.available', { pct: free })}`}
        </Text>
        {percentage > 0 && (
          <Text style={styles.share}>{`→ ${money((asset.current_value * percentage) / 100)}`}</Text>
        )}
      </View>
      {over && <Text style={[text.fine, styles.danger]}>{t('goals.overAvailable', { pct: free })}</Text>}
      {misfit && <Text style={[text.fine, styles.warning]}>{t('goals.notOwnerAsset')}</Text>}
    </Card>
  );
}

/**
 * The box is 68 wide until its minimum, 50 times the font scale, passes that at a scale above
 * 1.36. `over` stands last in the box's list of styles, so its colours win over earlier ones.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  wrapped: { flexWrap: 'wrap' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  percentage: { flexDirection: 'row', alignItems: 'center', gap: 6, marginLeft: 'auto' },
  input: { ...text.num, width: 68, paddingHorizontal: 12, textAlign: 'right' },
  over: { borderColor: colors.danger, color: colors.danger },
  amounts: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: spacing.sm },
  share: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
  danger: { color: colors.danger },
  warning: { color: colors.warning },
});
