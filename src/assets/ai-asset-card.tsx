import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { AiAssetRow } from '@/core/ai-rows';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { useText } from '@/i18n/text';
import { Card } from '@/ui/card';
import { Checkbox } from '@/ui/choice';
import { Field } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { AssetCategoryField } from './asset-fields';

type AiAssetCardProps = { row: AiAssetRow; disabled: boolean; onChange: (row: AiAssetRow) => void };

/** An asset as the assistant read it: kept or not, with its type to correct. */
export function AiAssetCard({ row, disabled, onChange }: AiAssetCardProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const { money } = useApp();
  const { keep, name, category, value, start_date: start, note } = row;
  return (
    <Card style={[styles.card, !keep && styles.dropped]}>
      <Pressable
        role="checkbox"
        aria-checked={keep}
        aria-label={name}
        disabled={disabled}
        onPress={() => onChange({ ...row, keep: !keep })}
        style={({ pressed }) => [styles.head, pressed && styles.pressed]}
      >
        <Checkbox checked={keep} />
        <View style={styles.texts}>
          <Text numberOfLines={2} style={text.title}>
            {name}
          </Text>
          <Text style={text.fine}>{dotted(start ? formatDate(start) : t('ai.startToday'), note)}</Text>
        </View>
        <View style={styles.figureBox}>
          <FitText style={styles.figure}>{money(value)}</FitText>
        </View>
      </Pressable>
      {keep && (
        <View pointerEvents={disabled ? 'none' : 'auto'}>
          <Field label={t('ai.assetType')}>
            <AssetCategoryField
              value={category}
              onChange={(chosen) => onChange({ ...row, category: chosen })}
            />
          </Field>
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  dropped: { opacity: 0.5 },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  figureBox: { flexShrink: 0, maxWidth: '45%' },
  figure: { fontSize: font.body, fontFamily: fontFamily.bold, color: colors.ink },
});
