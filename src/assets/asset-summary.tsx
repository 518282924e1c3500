/*
 * Draws the head of an asset and the card with its cost. In the head, the gain and its percentage
 * are worked out once; the percentage goes into the badge and on to the yearly line, which reads
 * the cash flows to learn how long the money has been there on average. The card shows the cost,
 * the start and, from a read of its own, what sales have realized. Hidden balances take away the
 * gain badge, the hint on mistyped figures and the realized line.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { assetCatLabel } from '@/core/categories';
import { useDateFormat } from '@/core/date-pattern';
import { demoCashflows } from '@/core/demo-source';
import { dotted } from '@/core/dotted';
import { useNumberFormat } from '@/core/number-format';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import { type Asset, isActive } from '@/core/records';
import { useText } from '@/i18n/text';
import { useAssetOwnerLabel } from '@/ledger/owner-label';
import { AssetThumb } from '@/ledger/thumbs';
import { assetPnl } from '@/overview/holdings-lists';
import { assetPnlPct } from '@/overview/net-worth';
import { Badge } from '@/ui/badge';
import { Card } from '@/ui/card';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useLargeText } from '@/ui/large-text';
import { HEAD_PICTURE, RecordHead } from '@/ui/record-head';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { seemsMistyped } from './asset-figures';
import { fetchRealizedPnl } from './asset-requests';
import { averageAnnualReturn, investedSince, isStartKnown } from './average-return';
import { fetchCashflows } from './cashflow-requests';
import { useHoldingDuration } from './holding-text';

type AssetHeadProps = {
  asset: Asset;
  /** For those who may correct what was put in. */
  onCorrect?: () => void;
};

/** What an asset is worth today, and what that means beside the money put in. */
export function AssetHead({ asset, onCorrect }: AssetHeadProps) {
  const t = useText();
  const { money, hideBalances } = useApp();
  const { signedPct } = useNumberFormat();
  const today = useToday();
  const ownerLabel = useAssetOwnerLabel();
  // Null or 0 shows no badge. The amount is printed without its sign, as the arrow and the word
  // before it tell gain from loss.
  const gain = assetPnl(asset);
  // What is left of a closed asset's cost became worthless: −100 %, however well the rest was sold.
  const pct = isActive(asset) ? assetPnlPct(asset) : null;
  return (
    <RecordHead
      picture={<AssetThumb asset={asset} size={HEAD_PICTURE} />}
      label={dotted(assetCatLabel(t, asset.category), ownerLabel(asset.id))}
      figure={money(asset.current_value)}
    >
      {gain !== null && gain !== 0 && !hideBalances && (
        <CentredBadge
          tone={gain > 0 ? 'gain' : 'loss'}
          label={
            (gain > 0 ? `▲ ${t('assetDetail.profitPrefix')}` : `▼ ${t('assetDetail.lossPrefix')}`) +
            money(Math.abs(gain)) +
            (pct === null ? '' : ` · ${signedPct(pct)}`)
          }
        />
      )}
      {onCorrect && !hideBalances && seemsMistyped(asset, today) && (
        <TextLink title={t('assetDetail.mistyped')} onPress={onCorrect} />
      )}
      <AverageLine asset={asset} pct={pct} />
      {asset.do_not_sell && <CentredBadge label={t('assetDetail.doNotSellLong')} />}
    </RecordHead>
  );
}

/** What the asset gained or lost a year, by the time that its money has been in it. */
function AverageLine({ asset, pct }: { asset: Asset; pct: number | null }) {
  const { id, principal, start_date: start } = asset;
  const t = useText();
  const { signedPct, num } = useNumberFormat();
  const today = useToday();
  // A first try with the plain start decides whether the cash flows are needed. A gain of 0 is
  // treated like an unknown one, and a holding of less than a year gives null.
  const held = pct ? averageAnnualReturn(pct, start, today) : null;
  // Rows are read up to today, so money dated ahead does not count. The last function supplies the
  // rows of the demo.
  const { data: paidIn, waiting } = useRead(
    held && id,
    () => fetchCashflows([id], { from: null, to: today }),
    () => ({ rows: demoCashflows([id], { to: today }), truncated: false }),
  );
  // Relies on the rows coming newest first, as investedSince turns them round. Until they are
  // there, the plain start stands in.
  const since = start && paidIn ? investedSince(start, principal, paidIn.rows) : start;
  // Worked out again because a later start means fewer years: 30 % over four years is 7.5 % a
  // year, over three it is 10 %. The money may also turn out to be there for less than a year, and
  // then the line goes.
  const average = held && averageAnnualReturn(pct, since, today);
  // Counts as known while waiting, so that a blank line keeps the place and the layout does not
  // jump. A read that failed leaves neither rows nor waiting, and nothing is shown.
  const known = paidIn ? isStartKnown(asset, paidIn.rows) : waiting;
  if (!average || !known) return null;
  return (
    <Text style={[text.fine, styles.centred]}>
      {waiting
        ? ' '
        : t(since === start ? 'assetDetail.annualReturn' : 'assetDetail.annualReturnOfMoney', {
            pct: signedPct(average.pct).replace(/%$/, ''),
            years: num(average.years),
          })}
    </Text>
  );
}

const CentredBadge = (props: Parameters<typeof Badge>[0]) => (
  <View style={styles.badge}>
    <Badge {...props} />
  </View>
);

type AssetBasisProps = {
  asset: Asset;
  /** For those who may correct the cost basis. */
  onReset?: () => void;
};

/** What was put in and since when. */
export function AssetBasis({ asset, onReset }: AssetBasisProps) {
  const t = useText();
  const { money } = useApp();
  const formatDate = useDateFormat();
  const held = useHoldingDuration();
  const large = useLargeText();
  // Two halves side by side, or with large text one below the other at full width. The dividing
  // line moves from the left edge to the top accordingly.
  const column = [styles.column, !large && styles.half];
  const { start_date: start } = asset;
  // Kept apart because the same content goes into a button or a plain view, depending on onReset.
  // The pencil is announced as an image, since the whole column is what can be pressed.
  const principal = (
    <>
      <View style={styles.label}>
        <Text style={text.fine}>{t('assetDetail.principal')}</Text>
        {onReset && (
          <View role="img" aria-label={t('assetDetail.resetBasisTitle')}>
            <Icon name="PencilSimple" size={14} color={colors.forest} />
          </View>
        )}
      </View>
      <FitText style={styles.figure}>{money(asset.principal)}</FitText>
      <RealizedLine assetId={asset.id} />
    </>
  );
  return (
    <Card style={[styles.card, large && styles.stacked]}>
      {onReset ? (
        <Pressable
          accessibilityRole="button"
          onPress={onReset}
          style={({ pressed }) => [column, pressed && styles.pressed]}
        >
          {principal}
        </Pressable>
      ) : (
        <View style={column}>{principal}</View>
      )}
      <View style={[column, large ? styles.below : styles.second]}>
        <Text style={text.fine}>{t('assetDetail.startHolding')}</Text>
        <FitText style={styles.figure}>{formatDate(start)}</FitText>
        {start && asset.status === 'Active' && (
          <Text style={text.fine}>{t('assetDetail.heldFor', { duration: held(start) })}</Text>
        )}
      </View>
    </Card>
  );
}

function RealizedLine({ assetId }: { assetId: string }) {
  const t = useText();
  const { money, hideBalances } = useApp();
  const { data, error } = useRead(
    assetId,
    () => fetchRealizedPnl(assetId),
    () => 0,
  );
  // Also covers a result of 0, as in the demo, so below this line the figure is either above or
  // below zero.
  if (!data || error || hideBalances) return null;
  const value = money(Math.abs(data));
  return (
    <Text style={[text.fine, { color: data > 0 ? colors.positive : colors.danger }]}>
      {data > 0 ? t('assetDetail.realizedPnl', { value }) : t('assetDetail.realizedLoss', { value })}
    </Text>
  );
}

/**
 * The card has no padding of its own: the columns bring theirs, so that the pressed colour and the
 * dividing line reach the edge.
 */
const styles = StyleSheet.create({
  centred: { textAlign: 'center' },
  badge: { alignItems: 'center' },
  card: { flexDirection: 'row', padding: 0, overflow: 'hidden' },
  column: { gap: 4, padding: spacing.md, outlineOffset: -2 }, // The card cuts off what stands out of it.
  half: { flex: 1, minWidth: 0 },
  pressed: { backgroundColor: colors.cloud },
  second: { borderLeftWidth: 1, borderLeftColor: colors.border },
  stacked: { flexDirection: 'column' },
  below: { borderTopWidth: 1, borderTopColor: colors.border },
  label: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  figure: { fontSize: font.body, fontFamily: fontFamily.bold, color: colors.ink },
});
