import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { activeFilterCount, type AssetFilter, matchesAssetFilter } from '@/assets/asset-filter';
import { type AssetChoice, AssetFilterGroups } from '@/assets/asset-filter-groups';
import { useApp } from '@/core/app-state';
import type { Goal } from '@/core/records';
import { AllocationCard } from '@/goals/allocation-card';
import { type Candidate, candidatesOf } from '@/goals/allocation-rows';
import { EmergencyOnly } from '@/goals/emergency-only';
import { GoalGate } from '@/goals/goal-gate';
import { useGoalWrite } from '@/goals/goal-write';
import { FILTER_ALL, toOwnerSelection } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { useAssetOwnerLabel } from '@/ledger/owner-label';
import { Button, Card, Chip, ErrorBanner } from '@/ui';
import { FilterGroup, FilterSheet } from '@/ui/filters';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useLeaveScreen } from '@/ui/leave-screen';
import { ListTools } from '@/ui/list-tools';
import { spacing, text } from '@/ui/theme';

export default function AllocateGoal() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <GoalGate id={id} title="goals.funding">
      {(goal) => <Allocation goal={goal} />}
    </GoalGate>
  );
}

type Filter = AssetChoice & { query: string; choice: 'all' | 'chosen' | 'unchosen' };

const NO_FILTER: Filter = { query: '', owner: FILTER_ALL, category: FILTER_ALL, choice: 'all' };

const CHOICES = [
  { key: 'all', label: 'common.all' },
  { key: 'chosen', label: 'goals.chosen' },
  { key: 'unchosen', label: 'goals.unchosen' },
] as const;

function Allocation({ goal }: { goal: Goal }) {
  const t = useText();
  const leave = useLeaveScreen();
  const { liveAssets, goalAllocations, goalsError, refresh, members, ownersOf, ...app } = useApp();
  const { busy, write } = useGoalWrite();
  const [changes, setChanges] = useState<Readonly<Record<string, string>>>({});
  const [filter, setFilter] = useState(NO_FILTER);
  const [filtering, setFiltering] = useState(false);

  const candidates = candidatesOf(goal, {
    assets: liveAssets,
    allocations: goalAllocations,
    ownersOf,
    changes,
  });
  const { shown, count } = useShown(candidates, filter);
  const emergency = goal.type === 'EmergencyFund';
  const owner = emergency ? undefined : members.find(({ id }) => id === goal.owner_id);

  /** All of them, whatever the filters hide. */
  const save = () =>
    write(
      () =>
        app.setGoalAllocations(
          goal.id,
          candidates
            .filter(({ percentage }) => percentage > 0)
            .map(({ asset, percentage }) => ({ assetId: asset.id, percentage })),
        ),
      { then: leave },
    );

  return (
    <>
      <KeyboardScrollView contentContainerStyle={styles.page}>
        {emergency && <EmergencyOnly />}
        {goalsError && <ErrorBanner message={goalsError} onRetry={() => void refresh()} />}
        {owner && <Text style={text.muted}>{t('goals.scopeOwner', { name: owner.name })}</Text>}
        {candidates.length > 1 && (
          <ListTools
            query={filter.query}
            onQuery={(query) => setFilter({ ...filter, query })}
            placeholder={t('goals.searchFunding')}
            filterCount={count}
            onOpenFilter={() => setFiltering(true)}
            shown={shown.length}
            total={candidates.length}
            onReset={() => setFilter(NO_FILTER)}
            note={t('goals.savesAllFunding')}
          />
        )}
        {shown.length === 0 && (
          <Card>
            <Text style={text.muted}>
              {candidates.length > 0
                ? t('goals.searchEmpty')
                : t(emergency ? 'goals.ef.noAssets' : 'goals.noAssets')}
            </Text>
          </Card>
        )}
        {shown.map((candidate) => (
          <AllocationCard
            key={candidate.asset.id}
            candidate={candidate}
            busy={busy}
            onType={(typed) => setChanges({ ...changes, [candidate.asset.id]: typed })}
          />
        ))}
        <Text style={text.fine}>{t('goals.fundingNote')}</Text>
        {candidates.length > 0 && !goalsError && (
          <Button title={t(busy ? 'common.saving' : 'goals.saveFunding')} disabled={busy} onPress={save} />
        )}
      </KeyboardScrollView>
      <FilterSheet
        visible={filtering}
        onClose={() => setFiltering(false)}
        activeCount={count}
        onClear={() => setFilter(NO_FILTER)}
      >
        <AssetFilterGroups
          assets={candidates.map(({ asset }) => asset)}
          chosen={filter}
          onChange={(choice) => setFilter({ ...filter, ...choice })}
        />
        <FilterGroup label={t('goals.filterChosen')}>
          {CHOICES.map(({ key, label }) => (
            <Chip
              key={key}
              label={t(label)}
              active={filter.choice === key}
              onPress={() => setFilter({ ...filter, choice: key })}
            />
          ))}
        </FilterGroup>
      </FilterSheet>
    </>
  );
}

/** What search and filters leave, and how many filters there are. */
function useShown(candidates: readonly Candidate[], { query, owner, category, choice }: Filter) {
  const { ownersOf } = useApp();
  const ownerLabel = useAssetOwnerLabel();
  const wanted: AssetFilter = {
    query,
    owner: toOwnerSelection(owner),
    category: category === FILTER_ALL ? null : category,
  };
  const shown = candidates.filter(({ asset, percentage }) => {
    if (choice !== 'all' && percentage > 0 !== (choice === 'chosen')) return false;
    const { id, name } = asset;
    const item = { name, category: asset.category, ownerLabel: ownerLabel(id), ownerIds: ownersOf(id) };
    return matchesAssetFilter(item, wanted);
  });
  return { shown, count: activeFilterCount(wanted, choice === 'all' ? 0 : 1) };
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
});
