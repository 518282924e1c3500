import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { assetCatLabel } from '@/core/categories';
import { dotted } from '@/core/dotted';
import type { Asset } from '@/core/records';
import { useText } from '@/i18n/text';
import { DifferenceChoice } from '@/ledger/difference-choice';
import { AssetThumb } from '@/ledger/thumbs';
import { ValueAtRate } from '@/ledger/value-at-rate';
import { Badge } from '@/ui/badge';
import { Card } from '@/ui/card';
import { Field } from '@/ui/field';
import { FigureLine } from '@/ui/figure-row';
import { useLargeText, useMostLines, useRoomForWords } from '@/ui/large-text';
import { MoneyInput } from '@/ui/money-input';
import type { Refusal } from '@/ui/refusal';
import { colors, font, fontFamily, text } from '@/ui/theme';

export type TypedValue = {
  assetId: string;
  text: string;
  /** The same function for all assets, so that a key draws only the field that it was typed into. */
  onChange: (assetId: string, text: string) => void;
  refusal?: Refusal;
};

type ClosingAssetCardProps = {
  asset: Asset;
  owner: string;
  edited: boolean;
  /** As on the close date; null while it is not known. */
  principal: number | null;
  /** Today's value as typed; absent where the records decide. */
  typed?: TypedValue;
  /** Where a new value may come from money that was put in or taken out: whether it does. */
  moved?: boolean;
  onMoved: (assetId: string, moved: boolean) => void;
  /**
   * What it was worth on an earlier close date: null while that is not known, "absent" before it was there. `correction`
   * where it can be put right.
   */
  past?: { label: string; value: number | 'absent' | null; correction?: TypedValue };
};

/** An asset in the books that are being closed. */
export function ClosingAssetCard({
  asset,
  owner,
  edited,
  principal,
  typed,
  moved,
  onMoved,
  past,
}: ClosingAssetCardProps) {
  const t = useText();
  const { money } = useApp();
  const lines = useMostLines(2);
  const large = useLargeText();
  const room = useRoomForWords();
  const amount = (value: number | null) => (value === null ? '—' : money(value));
  // Has its room from the start, or the field would move away at the first key.
  const mark = (
    <View aria-hidden={!edited} style={!edited && styles.unseen}>
      <Badge label={t('closeMonth.statusEdited')} tone="gain" />
    </View>
  );
  return (
    <Card style={styles.card}>
      <View style={[styles.head, large && styles.wrapped]}>
        <AssetThumb asset={asset} size={40} />
        <View style={[styles.texts, large && room]}>
          <Text numberOfLines={lines} style={text.title}>
            {asset.name}
          </Text>
          <Text numberOfLines={lines} style={text.fine}>
            {dotted(owner, assetCatLabel(t, asset.category))}
          </Text>
        </View>
      </View>
      <Line label={t('closeMonth.principalLabel')} value={amount(principal)} />
      {typed && (
        <ValueField label={t('closeMonth.currentValueLabel')} mark={mark} typed={typed} among={asset.name} />
      )}
      {typed && (
        <ValueAtRate
          assetId={asset.id}
          value={typed.text}
          onChange={(value) => typed.onChange(asset.id, value)}
        />
      )}
      {moved !== undefined && (
        <DifferenceChoice
          asset={asset}
          moved={moved}
          onChoose={(next) => onMoved(asset.id, next)}
          among={asset.name}
        />
      )}
      {past?.correction && (
        <ValueField label={past.label} mark={mark} typed={past.correction} among={asset.name} />
      )}
      {past &&
        !past.correction &&
        (past.value === 'absent' ? (
          <Text style={text.fine}>{t('closeMonth.notInPeriod')}</Text>
        ) : (
          <Line label={past.label} value={amount(past.value)} />
        ))}
    </Card>
  );
}

type ValueFieldProps = { label: string; mark?: ReactNode; typed: TypedValue; among: string };

export function ValueField({ label, mark, typed, among }: ValueFieldProps) {
  const { assetId, text: value, onChange, refusal } = typed;
  return (
    <Field label={label} mark={mark} refusal={refusal}>
      <MoneyInput
        value={value}
        onChangeText={(next) => onChange(assetId, next)}
        placeholder="0"
        among={among}
      />
    </Field>
  );
}

export const Line = ({ label, value }: { label: string; value: string }) => (
  <FigureLine label={label} labelStyle={text.muted} figure={value} figureStyle={styles.figure} />
);

const styles = StyleSheet.create({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  wrapped: { flexWrap: 'wrap' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  unseen: { opacity: 0 },
  figure: { ...text.num, fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.ink },
});
