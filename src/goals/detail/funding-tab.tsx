/*
 * Shows which assets stand behind a goal and how much each puts in, with a link to the page where
 * the shares are edited. The shares come with the goal's plan; the app state adds the assets
 * themselves, matched by id. Nothing is changed here: the link passes the goal's id on to the
 * other page.
 */
import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { dotted } from '@/core/dotted';
import type { Asset } from '@/core/records';
import { useText } from '@/i18n/text';
import { useAssetOwnerLabel } from '@/ledger/owner-label';
import { AssetThumb } from '@/ledger/thumbs';
import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { EmergencyOnly } from '../emergency-only';
import type { GoalFunding, GoalRow } from '../goal-progress';
import { GoalSection } from './goal-section';

/** The assets behind the goal. */
export function FundingTab({ row: { goal, plan } }: { row: GoalRow }) {
  const t = useText();
  const { liveAssets, canWrite } = useApp();
  // An id that is missing from this map is not taken for closed. Its share passes the filter
  // below, and FundingRow draws it with a dash for the name and no picture.
  const assets = new Map(liveAssets.map((asset) => [asset.id, asset]));
  // The goal's money has moved on from a closed deposit.
  const funding = plan.funding.filter(({ assetId }) => assets.get(assetId)?.status !== 'Closed');
  // The empty text and the label of the link both go by the filtered list, so a goal whose one
  // deposit is closed reads as not funded.
  return (
    <GoalSection icon="Wallet" label={t('goals.fundingLabel')} title={t('goals.funding')}>
      {goal.type === 'EmergencyFund' && <EmergencyOnly />}
      {funding.length === 0 && <Text style={text.muted}>{t('goals.fundingEmpty')}</Text>}
      {funding.map((share) => (
        <FundingRow key={share.assetId} share={share} asset={assets.get(share.assetId)} />
      ))}
      {canWrite && <FundingLink goalId={goal.id} funded={funding.length > 0} />}
    </GoalSection>
  );
}

/**
 * The figure is the part of the asset that counts for the goal: 25 percent of 2000 shows as 500.
 * It uses the value kept in the share, so it can be told without the asset.
 */
function FundingRow({ share, asset }: { share: GoalFunding; asset?: Asset }) {
  const t = useText();
  const { money } = useApp();
  const ownerLabel = useAssetOwnerLabel();
  const percent = t('goals.allocatedPct', { pct: share.percentage });
  return (
    <View style={styles.row}>
      {asset && <AssetThumb asset={asset} size={36} />}
      <FigureRow
        figure={
          <FitText minimumFontScale={0.7} style={styles.figure}>
            {money((share.assetValue * share.percentage) / 100)}
          </FitText>
        }
      >
        <Text numberOfLines={3} style={text.title}>
          {asset?.name ?? '—'}
        </Text>
        <Text numberOfLines={2} style={text.fine}>
          {dotted(asset && ownerLabel(asset.id), percent)}
        </Text>
      </FigureRow>
    </View>
  );
}

/**
 * Whether there is funding changes the label alone; both wordings lead to the same page.
 */
function FundingLink({ goalId, funded }: { goalId: string; funded: boolean }) {
  const t = useText();
  const router = useRouter();
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => router.push({ pathname: '/goal/allocate', params: { id: goalId } })}
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    >
      <Text style={styles.linkLabel}>{t(funded ? 'goals.editFunding' : 'goals.addFunding')}</Text>
      <Icon name="CaretRight" size={18} color={colors.forest} />
    </Pressable>
  );
}

/**
 * In `figure`, text.num is spread first so that the size, face and colour after it win.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  figure: {
    ...text.num,
    fontSize: font.body,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'right',
  },
  link: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.sm,
    minHeight: 44,
  },
  pressed: { opacity: 0.6 },
  linkLabel: { fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.forest },
});
