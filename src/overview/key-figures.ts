/*
 * Prepares the dashboard's key figures as text that is ready to show, each with a tone and, where
 * there is a base, a change in percent. The numbers come from the `WealthOverview` passed in; the
 * hooks add language, formats and the setting that hides balances. While balances are hidden, the
 * figures' changes and the comparison note are null and the tones fall back to default, so that
 * colour does not give away a gain or a debt.
 */
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { roundTo, useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';

import { coverageOf, unrealizedPnlPct } from './net-worth';
import type { WealthOverview } from './wealth-overview';

export type FigureTone = 'default' | 'positive' | 'danger';

/** A change in percent; `up` is null when it rounds to nothing. */
export type Change = { label: string; up: boolean | null; tone: FigureTone };

export type KeyFigure = { label: string; value: string; tone: FigureTone; change: Change | null };

/** Assets, debts, capital and gain, with their change where there is something to compare with. */
export function useKeyFigures({ figures, comparison }: WealthOverview) {
  const t = useText();
  const { signedPct } = useNumberFormat();
  const { money, hideBalances } = useApp();

  // `goodWhenUp` turns the colours round for debts: a rise of 5 is 'danger' there and a fall of 5
  // 'positive', while `up` still tells the plain direction.
  function changeOf(pct: number | null, goodWhenUp = true): Change | null {
    if (pct === null || hideBalances) return null;
    const label = signedPct(pct);
    // Checked on the rounded number, so that 0.04 does not get an arrow or a colour beside a label
    // that reads as zero.
    if (roundTo(pct, 1) === 0) return { label, up: null, tone: 'default' };
    return { label, up: pct > 0, tone: pct > 0 === goodWhenUp ? 'positive' : 'danger' };
  }

  const { totalAssets, totalLiabilities, investedCapital, unrealizedPnl } = figures;
  const gainTone = unrealizedPnl >= 0 ? 'positive' : 'danger';
  return {
    assets: {
      label: t('dashboard.totalAssets'),
      value: money(totalAssets),
      tone: 'default',
      change: changeOf(comparison.assetsPct),
    },
    debt: {
      label: t('dashboard.totalDebt'),
      value: money(totalLiabilities),
      tone: totalLiabilities > 0 && !hideBalances ? 'danger' : 'default',
      change: changeOf(comparison.liabilitiesPct, false),
    },
    capital: {
      label: t('dashboard.investedCapital'),
      value: money(investedCapital),
      tone: 'default',
      change: null,
    },
    gain: {
      label: t('dashboard.unrealizedPnl'),
      value: money(unrealizedPnl),
      tone: hideBalances ? 'default' : gainTone,
      change: investedCapital > 0 ? changeOf(unrealizedPnlPct(figures)) : null,
    },
  } satisfies Record<string, KeyFigure>;
}

/** How far the assets cover the debts, "2.4×"; null without debts. */
export function useCoverage({ figures }: WealthOverview): string | null {
  const t = useText();
  const { num } = useNumberFormat();
  const coverage = coverageOf(figures);
  // `coverage` is null or an object, so `&&` passes the null on. Its own `decimals` must go along,
  // since the ratio was already cut to that many places.
  return coverage && t('dashboard.coverageTimes', { n: num(coverage.ratio, coverage.decimals) });
}

/** With what assets and debts are compared; null where they are not. */
export function useCompareNote({ comparison: { base, old } }: WealthOverview): string | null {
  const t = useText();
  const formatDate = useDateFormat();
  const { hideBalances } = useApp();
  if (!base || hideBalances) return null;
  return t(old ? 'dashboard.compareFootnoteOld' : 'dashboard.compareFootnote', {
    date: formatDate(base.as_of),
  });
}
