import { useState } from 'react';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useKeptState } from '@/core/kept-form';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import { isActive } from '@/core/records';

import { fetchPastRecords } from './closing-requests';
import { closeMode, isLockedReclose } from './closing-rules';
import { movedOf, valuesToSend, withLiveValues } from './closing-values';
import { saidOn } from './past-figures';

/** The value fields, which follow the records until somebody edits them. */
function useClosingValues() {
  const { assets, liveAssets, pending } = useApp();
  const decimals = useMoneyDecimals();
  const active = assets.filter(isActive);
  const [{ values, touched }, setTyped] = useKeptState('closing values', () => ({
    values: withLiveValues(null, active, pending, decimals),
    touched: [] as readonly string[],
  }));
  const [of, setOf] = useState<typeof liveAssets>();
  // These also change when an entry that was still to come is due on a new day.
  if (of !== liveAssets) {
    setOf(liveAssets);
    setTyped({ values: withLiveValues(values, active, pending, decimals), touched });
  }
  const setText = (id: string, typed: string) =>
    setTyped((state) => ({
      values: {
        prefilled: state.values?.prefilled ?? {},
        current: { ...state.values?.current, [id]: typed },
      },
      touched: [...new Set(state.touched).add(id)],
    }));
  return { active, values, touched: new Set(touched), setText };
}

/** What was typed, by asset, to put right what the date's former closing said; another date begins anew. */
function useCorrections(date: string, correctable: ReadonlySet<string>) {
  const [{ of, texts }, setCorrections] = useKeptState('closing corrections', () => ({
    of: date,
    texts: {} as Record<string, string>,
  }));
  const correct = (id: string, text: string) =>
    setCorrections((held) => ({ of: date, texts: { ...(held.of === date && held.texts), [id]: text } }));
  return [correctable.size > 0 && of === date ? texts : {}, correct] as const;
}

/** What closing the books of a date would save, and what there is to say about the assets for it. */
export function useClosingDraft(closeDate: string) {
  const { liveAssets, baseCurrency, snapshots, pending } = useApp();
  const now = useToday();
  const { active, values, touched, setText } = useClosingValues();
  const [chosen, setChosen] = useKeptState('closing differences', () => ({}) as Record<string, boolean>);
  const mode = closeMode(closeDate, now);
  const locked = isLockedReclose(
    closeDate,
    now,
    snapshots.map(({ as_of }) => as_of),
  );
  // A day that was closed before starts with what was said of it then, unless somebody types today's value.
  const confirmed = mode === 'recent' ? touched : undefined;
  const typing = mode !== 'past';
  const moved = movedOf(values, liveAssets, chosen, baseCurrency, now);
  const sent = typing
    ? valuesToSend(values, active, pending, confirmed).map((row) =>
        moved.get(row.asset_id) ? { ...row, moved: true } : row,
      )
    : [];
  const past = useRead(
    mode === 'today' ? null : closeDate,
    () => fetchPastRecords(closeDate, now, snapshots),
    undefined,
    now,
  );
  // Where no value of today is typed, what the date's former closing said can be put right.
  const correctable = mode !== 'today' && !locked ? saidOn(closeDate, past.data) : new Set<string>();
  const [corrections, correct] = useCorrections(closeDate, correctable);
  // Who goes on to type today's value means that one.
  const corrected = Object.fromEntries(Object.entries(corrections).filter(([id]) => !confirmed?.has(id)));
  return {
    closeDate,
    mode,
    /** Today's values are typed. */
    typing,
    /** Its year is over, and it was closed before: it stays as it is. */
    locked,
    /** The open ones, as they are stored. */
    assets: active,
    values,
    setText,
    /** Of each asset of which that is a question, whether its value differs by money that was put in or taken out. */
    moved,
    setMoved: (id: string, isMoved: boolean) => setChosen((held) => ({ ...held, [id]: isMoved })),
    /** Today's values that somebody has said, as they are stored. */
    sent,
    past,
    /** The assets whose value on the close date can be put right, and what was typed for it. */
    correctable,
    corrected,
    correct,
  };
}

export type ClosingDraft = ReturnType<typeof useClosingDraft>;
