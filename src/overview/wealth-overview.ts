import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { assetCatLabel } from '@/core/categories';
import { useDateFormat } from '@/core/date-pattern';
import { clockOf } from '@/core/dates';
import { roundedShares } from '@/core/shares';
import { today } from '@/core/today';
import { keep } from '@/core/unchanged';
import { FILTER_ALL, OWNER_SHARED } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import type { DateRange } from '@/ledger/date-range';
import { chartOther } from '@/ui/theme';

import { buildAllocationSlices, computeContribution } from './allocation';
import {
  buildNetWorthTrend,
  computeNetWorth,
  filterAssetsByOwner,
  filterLiabilitiesByOwner,
  fromClosingBefore,
  oneMonthComparison,
} from './net-worth';

const momentNow = () => ({ date: today(), time: clockOf(new Date().toISOString()) });

/** When the figures were last looked at or read anew. */
function useMoment() {
  const { wealthVersion } = useApp();
  const [moment, setMoment] = useState({ ...momentNow(), wealthVersion });
  useFocusEffect(
    useCallback(() => setMoment((held) => keep(held, { ...momentNow(), wealthVersion })), [wealthVersion]),
  );
  return moment;
}

/** Everything that the dashboard shows, for all the household's wealth or one person's part of it. */
export function useWealthOverview(person: string, range: DateRange) {
  const t = useText();
  const formatDate = useDateFormat();
  const { liveAssets, liveLiabilities, members, ownersOf, snapshots } = useApp();
  const decimals = useMoneyDecimals();
  const { date, time } = useMoment();

  const everybody = person === FILTER_ALL;
  const held = filterAssetsByOwner(liveAssets, person, ownersOf, decimals);
  const figures = computeNetWorth(held, filterLiabilitiesByOwner(liveLiabilities, person));

  // A member's part has their share of a common house, but nothing of the loan for it.
  const sharedDebts =
    everybody || person === OWNER_SHARED ? [] : filterLiabilitiesByOwner(liveLiabilities, OWNER_SHARED);

  const slices = buildAllocationSlices(
    held,
    {
      categoryLabel: (category) => assetCatLabel(t, category),
      otherLabel: (n) => t('dashboard.allocationOther', { n }),
    },
    chartOther,
  );
  const shares = roundedShares(slices.map(({ pct }) => pct));

  const memberById = new Map(members.map((member) => [member.id, member]));
  const contributions = computeContribution(liveAssets, ownersOf, decimals).map((part) => {
    if (part.ownerId === null) return { ...part, name: t('dashboard.shared'), avatarUrl: null };
    const member = memberById.get(part.ownerId);
    return { ...part, name: member?.name ?? '—', avatarUrl: member?.avatar_url ?? null };
  });

  // Closings are not split by person.
  const closings = { snapshots, enabled: everybody, today: date };
  return {
    figures,
    /** What the chosen member's figures leave out. */
    sharedDebt: computeNetWorth([], sharedDebts).totalLiabilities,
    allocation: slices.map((slice, place) => ({ ...slice, share: shares[place] ?? 0 })),
    /** Of the whole household, whoever is chosen. */
    contributions,
    trend: buildNetWorthTrend({
      ...closings,
      range: fromClosingBefore(range, snapshots),
      liveNetWorth: figures.netWorth,
    }),
    comparison: oneMonthComparison({ ...closings, netWorth: figures }),
    latestClosing: snapshots.at(-1)?.as_of ?? null,
    everybody,
    /** A range can be chosen when there is something to choose from. */
    ranged: everybody && snapshots.length > 0,
    hasAssets: liveAssets.length > 0,
    /** Closing empty books would only lock the day. */
    closable: liveAssets.length + liveLiabilities.length > 0,
    today: date,
    stamp: `${time} · ${formatDate(date)}`,
  };
}

export type WealthOverview = ReturnType<typeof useWealthOverview>;
