import { router } from 'expo-router';
import { memo, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { assetCatLabel, liabCatLabel } from '@/core/categories';
import { dotted } from '@/core/dotted';
import { useForeignMoney } from '@/core/foreign-money';
import { useNumberFormat } from '@/core/number-format';
import { useToday } from '@/core/present-day';
import type { Asset, Liability } from '@/core/records';
import { termText } from '@/debts/debt-texts';
import { isOwed, paidPercentOf } from '@/debts/payments';
import { monthsRemaining } from '@/debts/terms';
import { type Translate, useText } from '@/i18n/text';
import { AssetThumb, DebtThumb } from '@/ledger/thumbs';
import { cardSummary } from '@/spending/cards';
import { Badge } from '@/ui/badge';
import { CategoryBadge } from '@/ui/category-icons';
import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { FoldHead } from '@/ui/fold-head';
import { Icon } from '@/ui/icon';
import { type CardStat, ListCard } from '@/ui/list-card';
import { NewItemCard } from '@/ui/new-item-card';
import { ProgressBar } from '@/ui/progress-bar';
import { cardFrame, colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { assetPnl, type TypeTotal } from './holdings-lists';
import { assetPnlPct } from './net-worth';

const THUMB = 48;

type AssetCardProps = { asset: Asset; owner: string };

// The cards of the long lists do without `useRouter`, which draws all of them anew when their tab first opens.
export const AssetCard = memo(function AssetCard({ asset, owner }: AssetCardProps) {
  const t = useText();
  const { signedPct } = useNumberFormat();
  const foreignMoney = useForeignMoney();
  const { money, baseCurrency } = useApp();
  const { id, name, category, brand, current_value, principal, currency, foreign_amount } = asset;
  const pnl = assetPnl(asset);
  const pct = assetPnlPct(asset);
  const sign = !pnl ? '' : pnl > 0 ? '+' : '−';
  const foreign = currency !== baseCurrency && foreign_amount;
  const stats: CardStat[] = [
    { label: t('holdings.currentValue'), value: money(current_value), strong: true },
    { label: t('dashboard.investedCapital'), value: money(principal) },
    {
      label: t('holdings.pnl'),
      value:
        pnl === null
          ? t('holdings.noPrincipal')
          : sign + money(Math.abs(pnl)) + (pct === null ? '' : ` (${signedPct(pct)})`),
      color: !pnl ? undefined : pnl > 0 ? colors.positive : colors.danger,
    },
  ];
  if (foreign)
    stats.push({
      label: t('holdings.foreignAmount'),
      value: foreignMoney(foreign, currency),
    });
  return (
    <ListCard
      thumb={<AssetThumb asset={asset} />}
      title={name}
      right={asset.do_not_sell && <Badge label={t('holdings.doNotSell')} />}
      sub={dotted(assetCatLabel(t, category), owner)}
      detail={
        Boolean(brand) && (
          <View style={styles.brand}>
            <Icon name="Buildings" size={14} color={colors.tertiary} />
            <Text numberOfLines={2} style={styles.line}>
              {brand}
            </Text>
          </View>
        )
      }
      stats={stats}
      onPress={() => router.push({ pathname: '/asset/[id]', params: { id } })}
    />
  );
});

export function NewAssetCard() {
  const t = useText();
  return (
    <NewItemCard
      icon={<Icon name="Plant" size={24} color={colors.forest} />}
      subtitle={t('dashboard.addAssetSub')}
      a11y={t('dashboard.addAssetA11y')}
      onPress={() => router.push('/asset/new')}
    />
  );
}

export function TypeCard({ category, value, count }: TypeTotal) {
  const t = useText();
  const { money } = useApp();
  const label = assetCatLabel(t, category);
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => router.push({ pathname: '/category/[cat]', params: { cat: category } })}
      style={({ pressed }) => [styles.type, pressed && styles.pressed]}
    >
      <CategoryBadge category={category} size={THUMB} />
      <FigureRow name={label} figure={<FitText style={styles.total}>{money(value)}</FitText>}>
        <Text numberOfLines={2} style={text.title}>
          {label}
        </Text>
        <Text style={text.muted}>{t('holdings.layersView', { count })}</Text>
      </FigureRow>
    </Pressable>
  );
}

/** "5 years left" of a loan with a term. */
function timeLeft(debt: Liability, t: Translate, today: string): string | null {
  const runs = debt.category !== 'CreditCard' && isOwed(debt);
  const months = runs ? monthsRemaining(debt.start_date, debt.term_months, today) : null;
  if (months === null) return null;
  if (months <= 0) return t('liabilityDetail.due');
  return t('liabilityDetail.remaining', { value: termText(t, months) });
}

/** How much of a loan is paid off, or of a card's limit used. */
function useDebtFigures(debt: Liability): { stats: CardStat[]; done: number | null; doneLabel: string } {
  const t = useText();
  const { money } = useApp();
  const amount = (value: number | null) => (value ? money(value) : '—');
  const owed = debt.current_balance;
  const borrowed = debt.original_amount ?? 0;
  const left = { label: t('holdings.debtLeft'), value: money(owed), strong: true, color: colors.danger };
  if (debt.category === 'CreditCard') {
    const { limit, available, usedPct } = cardSummary(-owed, borrowed);
    const free = available === null ? '—' : money(available);
    return {
      stats: [
        left,
        { label: t('flow.card.limit'), value: amount(limit) },
        { label: t('flow.card.available'), value: free },
      ],
      done: usedPct,
      doneLabel: t('flow.card.usedOfLimit', { pct: `${usedPct}%` }),
    };
  }
  const paidPct = paidPercentOf(debt);
  const paid = money(Math.max(0, borrowed - owed));
  return {
    stats: [
      left,
      { label: t('holdings.debtBorrowed'), value: amount(borrowed) },
      { label: t('holdings.debtPaid'), value: paidPct === null ? '—' : `${paid} (${paidPct}%)` },
    ],
    done: paidPct,
    doneLabel: t('holdings.debtPaidPct', { pct: paidPct ?? 0 }),
  };
}

export const DebtCard = memo(function DebtCard({ debt, holder }: { debt: Liability; holder: string }) {
  const t = useText();
  const { id, name, category, lender } = debt;
  const { stats, done, doneLabel } = useDebtFigures(debt);
  const detail = dotted(timeLeft(debt, t, useToday()), lender);
  return (
    <ListCard
      thumb={<DebtThumb debt={debt} />}
      title={name}
      sub={dotted(liabCatLabel(t, category), holder)}
      detail={
        detail !== '' && (
          <Text numberOfLines={2} style={styles.line}>
            {detail}
          </Text>
        )
      }
      track={done !== null && <ProgressBar percent={done} height={8} label={doneLabel} />}
      stats={stats}
      onPress={() => router.push({ pathname: '/liability/[id]', params: { id } })}
    />
  );
});

type ClosedSectionProps = { count: number; open: boolean; onToggle: () => void; children: ReactNode };

/** What is no longer held or owed; folded until somebody looks for it. */
export function ClosedSection({ count, open, onToggle, children }: ClosedSectionProps) {
  const t = useText();
  if (count === 0) return null;
  return (
    <View>
      <FoldHead title={t('holdings.closedSection', { count })} open={open} onToggle={onToggle} />
      {open && children}
    </View>
  );
}

export function ClosedAsset({ asset, owner }: AssetCardProps) {
  const t = useText();
  return (
    <ClosedRow
      thumb={<AssetThumb asset={asset} size={40} />}
      title={asset.name}
      sub={dotted(assetCatLabel(t, asset.category), owner)}
      onPress={() => router.push({ pathname: '/asset/[id]', params: { id: asset.id } })}
    />
  );
}

export function ClosedDebt({ debt }: { debt: Liability }) {
  const t = useText();
  return (
    <ClosedRow
      thumb={<DebtThumb debt={debt} size={40} />}
      title={debt.name}
      sub={dotted(liabCatLabel(t, debt.category), debt.lender)}
      onPress={() => router.push({ pathname: '/liability/[id]', params: { id: debt.id } })}
    />
  );
}

type ClosedRowProps = { thumb: ReactNode; title: string; sub: string; onPress: () => void };

function ClosedRow({ thumb, title, sub, onPress }: ClosedRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.closedRow, pressed && styles.pressed]}
    >
      <View style={styles.dimmed}>{thumb}</View>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.closedName}>
          {title}
        </Text>
        <Text numberOfLines={2} style={styles.line}>
          {sub}
        </Text>
      </View>
      <Icon name="CaretRight" size={18} color={colors.tertiary} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  brand: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  line: { flexShrink: 1, fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
  type: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    ...cardFrame,
  },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  total: {
    ...text.num,
    fontSize: font.small,
    fontFamily: fontFamily.bold,
    color: colors.ink,
    textAlign: 'right',
  },
  closedRow: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 64,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
  },
  dimmed: { opacity: 0.5 },
  closedName: { fontSize: font.body, fontFamily: fontFamily.medium, color: colors.slate },
});
