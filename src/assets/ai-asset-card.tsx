/*
 * Shows one asset row proposed by the assistant as a card that can be kept or dropped, and whose
 * category can be corrected. The card holds no state of its own: each change goes to onChange as a
 * copy of the row with one value replaced, and the parent has to pass the new row back for it to
 * show.
 */
import { Text, View } from 'react-native';

import type { AiAssetRow } from '@/core/ai-rows';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { useText } from '@/i18n/text';
import { AiRowCard } from '@/shell/ai-review';
import { Field } from '@/ui/field';
import { text } from '@/ui/theme';

import { AssetCategoryField } from './asset-fields';

type AiAssetCardProps = { row: AiAssetRow; disabled: boolean; onChange: (row: AiAssetRow) => void };

/** An asset as the assistant read it, with its type to correct. */
export function AiAssetCard({ row, disabled, onChange }: AiAssetCardProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const { money } = useApp();
  // Name, value, start date and note are only displayed; keep and category are what the user can
  // change here.
  const { keep, name, category, value, start_date: start, note } = row;
  // Without a start date the card says that the asset starts today. The category field takes no
  // disabled property, so the view around it blocks touches while the card is disabled.
  return (
    <AiRowCard
      keep={keep}
      onKeep={(next) => onChange({ ...row, keep: next })}
      disabled={disabled}
      label={name}
      texts={
        <>
          <Text numberOfLines={2} style={text.title}>
            {name}
          </Text>
          <Text style={text.fine}>{dotted(start ? formatDate(start) : t('ai.startToday'), note)}</Text>
        </>
      }
      figure={money(value)}
    >
      <View pointerEvents={disabled ? 'none' : 'auto'}>
        <Field label={t('ai.assetType')}>
          <AssetCategoryField
            value={category}
            onChange={(chosen) => onChange({ ...row, category: chosen })}
          />
        </Field>
      </View>
    </AiRowCard>
  );
}
