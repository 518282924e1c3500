/*
 * Draws the holdings in three ways: single assets, totals by type, and debts. Each view takes the
 * live records from the app state, runs them with the filter through its function in
 * holdings-lists, and renders the result as cards. When nothing active is left, a shared notice
 * works out the reason from the unfiltered records. The filter and the open state of the closed
 * section belong to the caller; the views just read them and report the toggle.
 */
import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text } from 'react-native';

import { useAiEnabled } from '@/core/ai';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { type Asset, isActive, type Liability } from '@/core/records';
import { RoleNotice } from '@/household/role-notice';
import { useText } from '@/i18n/text';
import { useAssetOwnerLabel, useHolderName } from '@/ledger/owner-label';
import { EmptyState } from '@/ui/empty-state';
import { useGradualRows } from '@/ui/gradual-rows';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { NewItemCard } from '@/ui/new-item-card';
import { CardGrid } from '@/ui/split';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

import {
  AssetCard,
  ClosedAsset,
  ClosedDebt,
  ClosedSection,
  DebtCard,
  NewAssetCard,
  TypeCard,
} from './holding-cards';
import { type HoldingsFilter, listAssets, listDebts, listTypes } from './holdings-lists';

type ViewProps = {
  filter: HoldingsFilter;
  /** Whether the closed ones show. */
  closedOpen: boolean;
  onClosedToggle: () => void;
};

/**
 * The same `ownerLabel` goes into the search and onto the cards, so a query for an owner matches
 * the very text that the card is given.
 */
export function AssetsView({ filter, closedOpen, onClosedToggle }: ViewProps) {
  const t = useText();
  const ownerLabel = useAssetOwnerLabel();
  const { liveAssets, ownersOf, canWrite } = useApp();
  const { active, closed } = listAssets(t, liveAssets, filter, { ownersOf, ownerLabel });
  // Just the drawn cards come from `shown`. Whether the list is empty is decided on `active`, so
  // the notice depends on the filter's result and not on how many rows the hook hands out.
  const shown = useGradualRows(active);
  return (
    <>
      <RoleNotice />
      {canWrite && <NewAssetCard />}
      <AssistantRow />
      {active.length > 0 && (
        <CardGrid gap={spacing.md}>
          {shown.map((asset) => (
            <AssetCard key={asset.id} asset={asset} owner={ownerLabel(asset.id)} />
          ))}
        </CardGrid>
      )}
      {active.length === 0 && (
        <NothingListed
          records={liveAssets}
          noneTitle={t(canWrite ? 'holdings.emptyAssets' : 'holdings.emptyAssetsShort')}
          closedTitle={t('holdings.allAssetsClosed')}
          noMatchTitle={t('holdings.noAssetMatch')}
        />
      )}
      <ClosedSection count={closed.length} open={closedOpen} onToggle={onClosedToggle}>
        {closed.map((asset) => (
          <ClosedAsset key={asset.id} asset={asset} owner={ownerLabel(asset.id)} />
        ))}
      </ClosedSection>
    </>
  );
}

export function TypesView({ filter }: Pick<ViewProps, 'filter'>) {
  const t = useText();
  const { liveAssets, ownersOf } = useApp();
  // `useMoneyDecimals` has to run before the early return below, because React needs the same
  // hooks in the same order on every render. Its result sets how finely a shared asset is split.
  const types = listTypes(t, liveAssets, filter, ownersOf, useMoneyDecimals());
  if (types.length === 0)
    return (
      <NothingListed
        records={liveAssets}
        noneTitle={t('holdings.emptyAssetsShort')}
        closedTitle={t('holdings.allAssetsClosed')}
        noMatchTitle={t('holdings.noTypeMatch')}
      />
    );
  return (
    <CardGrid gap={spacing.md}>
      {types.map((type) => (
        <TypeCard key={type.category} {...type} />
      ))}
    </CardGrid>
  );
}

/**
 * A debt has a single `owner_id`, so its holder's name is looked up directly, without the
 * `ownersOf` lookup that assets need.
 */
export function DebtsView({ filter, closedOpen, onClosedToggle }: ViewProps) {
  const t = useText();
  const router = useRouter();
  const holderName = useHolderName();
  const { liveLiabilities, canWrite } = useApp();
  const { active, closed } = listDebts(t, liveLiabilities, filter);
  const shown = useGradualRows(active);
  return (
    <>
      <RoleNotice />
      {canWrite && (
        <NewItemCard
          icon={<Icon name="CreditCard" size={24} color={colors.forest} />}
          subtitle={t('holdings.addDebtSub')}
          a11y={t('holdings.addDebtA11y')}
          onPress={() => router.push('/liability/new')}
        />
      )}
      {active.length > 0 && (
        <CardGrid gap={spacing.md}>
          {shown.map((debt) => (
            <DebtCard key={debt.id} debt={debt} holder={holderName(debt.owner_id)} />
          ))}
        </CardGrid>
      )}
      {active.length === 0 && (
        <NothingListed
          records={liveLiabilities}
          noneTitle={t('holdings.emptyDebts')}
          closedTitle={t('holdings.allDebtsClosed')}
          noMatchTitle={t('holdings.noDebtMatch')}
        />
      )}
      <ClosedSection count={closed.length} open={closedOpen} onToggle={onClosedToggle}>
        {closed.map((debt) => (
          <ClosedDebt key={debt.id} debt={debt} />
        ))}
      </ClosedSection>
    </>
  );
}

/**
 * The titles arrive translated, which lets one component speak of assets, types and debts alike.
 */
type NothingListedProps = {
  /** All that the household has, closed ones too. */
  records: readonly (Asset | Liability)[];
  /**
   * Shown when `records` is empty.
   */
  noneTitle: string;
  /**
   * Shown when there are records but not one is active.
   */
  closedTitle: string;
  /**
   * Shown when an active record exists, so it must be the filter that left it out.
   */
  noMatchTitle: string;
};

/** Nothing is there, or all of it is closed, or the search and the filters leave nothing. */
function NothingListed({ records, noneTitle, closedTitle, noMatchTitle }: NothingListedProps) {
  // The test runs on the unfiltered records, and its order matters: a household with one closed
  // asset and a query that fits nothing is told that all is closed, since changing the filter
  // would bring back no active one. The hint about the filter goes with the no-match title alone.
  const t = useText();
  return records.some(isActive) ? (
    <EmptyState searched image={SYSTEM.listEmpty} title={noMatchTitle} sub={t('holdings.filterHint')} />
  ) : (
    <EmptyState image={SYSTEM.folderEmpty} title={records.length > 0 ? closedTitle : noneTitle} />
  );
}

/** The way to the assistant, which turns a described list into assets. */
function AssistantRow() {
  const t = useText();
  const router = useRouter();
  const { session, demo, canWrite } = useApp();
  // AI is asked for with a real session outside the demo. The hook runs before the return below,
  // as hooks may not be skipped between renders.
  const enabled = useAiEnabled(session !== null && !demo);
  // The route leads to adding assets, so the row is also left out for those who may not write.
  if (!enabled || !canWrite) return null;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => router.push('/asset/ai-bulk')}
      style={({ pressed }) => [styles.assistant, pressed && styles.pressed]}
    >
      <Icon name="Sparkle" size={20} color={colors.forest} />
      <Text style={styles.assistantText}>{t('ai.assetsEntry')}</Text>
      <Icon name="CaretRight" size={18} color={colors.forest} />
    </Pressable>
  );
}

/**
 * One line of text needs 20 plus twice 12 of padding, 44 in all, so `minHeight` sets the row to
 * 56; two lines need 64 and make it grow. `flex: 1` on the text pushes the caret to the far edge.
 */
const styles = StyleSheet.create({
  assistant: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingVertical: 12,
    paddingHorizontal: spacing.md,
    borderRadius: radius.md,
    backgroundColor: colors.mint,
  },
  pressed: { opacity: 0.6 },
  assistantText: {
    flex: 1,
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.regular,
    color: colors.forest,
  },
});
