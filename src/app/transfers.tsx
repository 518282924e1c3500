/*
 * Lists the transfers between assets as rows, each naming the side the money left and the side it
 * reached. The screen sits behind a gate that asks for the right to read. The list reads the
 * entries for the assets in app state, joins them with pairsOf, and gives each pair an id and a
 * date taken from one of its sides before Months lays them out. Pressing a row opens the detail
 * page of that one side. A sheet preset to a transfer opens from the empty state, which offers its
 * button only to those who can write.
 */
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { fetchTransfers } from '@/assets/cashflow-requests';
import { CashflowSheet } from '@/assets/cashflow-sheet';
import { pairsOf, type TransferPair } from '@/assets/transfer-pairs';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoCashflows } from '@/core/demo-source';
import { dotted } from '@/core/dotted';
import { useErrorText } from '@/core/errors';
import { MAX_ROWS } from '@/core/paging';
import { useRead } from '@/core/read';
import type { Cashflow } from '@/core/records';
import { RightGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { Months } from '@/ledger/months';
import { Button } from '@/ui/button';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { useMostLines, useRoomForWords } from '@/ui/large-text';
import { PageScrollView } from '@/ui/page-scroll-view';
import { SkeletonScreen } from '@/ui/skeleton';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

/**
 * TransferList is a component of its own so that its hooks, the read among them, run only once the
 * gate renders its child.
 */
export default function Transfers() {
  return (
    <RightGate title="settings.transfers" need="read">
      <TransferList />
    </RightGate>
  );
}

function TransferList() {
  const t = useText();
  const errorText = useErrorText();
  const { assets, canWrite } = useApp();
  const [adding, setAdding] = useState(false);
  // Both sources below are asked with these ids, so what the list can show depends on the assets
  // that app state holds.
  const ids = assets.map(({ id }) => id);
  // The demo source has to return the same shape as fetchTransfers. demoCashflows is asked by
  // asset ids alone, so the kind is filtered here, and truncated is false because nothing is cut
  // off.
  const { data, error, waiting, reload } = useRead(
    'transfers',
    () => fetchTransfers(ids),
    () => ({ rows: demoCashflows(ids).filter(({ kind }) => kind === 'Transfer'), truncated: false }),
  );
  // A pair may have lost one side. The leg is the sending side if there is one, otherwise the
  // receiving side: with from null and to dated 2024-03-02, the row takes its id and date from to.
  // A pair with neither side gives an empty array, which flatMap drops. The id and date come after
  // the spread, so the leg's values win.
  const pairs = pairsOf(data?.rows ?? []).flatMap((pair) => {
    const leg = pair.from ?? pair.to;
    return leg ? [{ ...pair, id: leg.id, date: leg.date, leg }] : [];
  });
  // The empty state needs data, no error and no pairs, so that a list still loading or a failed
  // read is not presented as having no transfers.
  return (
    <>
      <PageScrollView contentContainerStyle={styles.page}>
        {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
        {data?.truncated && <ErrorBanner message={t('cashflowSheet.truncated', { n: MAX_ROWS })} />}
        <Text style={text.paragraph}>{t(canWrite ? 'transfers.hint' : 'transfers.hintReadOnly')}</Text>
        {waiting && <SkeletonScreen parts={['list']} />}
        {pairs.length === 0 && data && !error && (
          <EmptyState
            image={SYSTEM.listEmpty}
            title={t('transfers.empty')}
            sub={t('transfers.emptySub')}
            action={canWrite && <Button title={t('tabs.addTransaction')} onPress={() => setAdding(true)} />}
          />
        )}
        <Months entries={pairs}>
          {(pair, below) => <TransferRow key={pair.group} pair={pair} ruled={below} />}
        </Months>
      </PageScrollView>
      <CashflowSheet visible={adding} presetType="Transfer" onClose={() => setAdding(false)} />
    </>
  );
}

/**
 * From and to may each be null, but leg is not, so the row can rely on it for the amount, date,
 * note and target of the press.
 */
type TransferRowProps = { pair: TransferPair<Cashflow> & { leg: Cashflow }; ruled: boolean };

function TransferRow({ pair: { from, to, leg }, ruled }: TransferRowProps) {
  const t = useText();
  const router = useRouter();
  const dateText = useDateFormat();
  const { assets, members, money } = useApp();
  // A missing side shows a dash, while a side whose asset is not in the list shows the fallback
  // text, so the two cases stay distinguishable.
  const nameOf = (side: Cashflow | null) =>
    side ? (assets.find(({ id }) => id === side.asset_id)?.name ?? t('cashflow.assetFallback')) : '—';
  // Stays undefined if the leg names no member or one who is not in the list; the fine line is
  // then built without a name.
  const member = members.find(({ id }) => id === leg.contributor_id)?.name;
  const lines = useMostLines(2);
  const room = useRoomForWords();
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => router.push({ pathname: '/txn/[id]', params: { id: leg.id } })}
      style={({ pressed }) => [styles.row, ruled && styles.ruled, pressed && styles.pressed]}
    >
      <View style={styles.tile}>
        <Icon name="ArrowsLeftRight" size={20} color={colors.forest} />
      </View>
      <View style={styles.texts}>
        <View style={styles.top}>
          <Text numberOfLines={lines} style={[text.title, room]}>
            {nameOf(from)}
          </Text>
          <View style={styles.figure}>
            <FitText style={styles.amount}>{money(leg.amount)}</FitText>
          </View>
        </View>
        <Text numberOfLines={lines} style={text.title}>
          {`→ ${nameOf(to)}`}
        </Text>
        <Text numberOfLines={lines} style={text.fine}>
          {dotted(dateText(leg.date), member, leg.note)}
        </Text>
      </View>
    </Pressable>
  );
}

/**
 * In texts, minWidth 0 lets the column become narrower than its content, so a long name does not
 * push the row wider. In figure, the automatic left margin moves the amount to the right edge of
 * its line.
 */
const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: spacing.md,
    outlineOffset: -2, // The card cuts off what stands out of it.
  },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  pressed: { backgroundColor: colors.cloud },
  tile: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: colors.mint,
  },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  // The amount stands beside the first line alone, so that the others have the whole width; where both have no room,
  // above it, so that nothing parts the two names.
  top: { flexDirection: 'row', flexWrap: 'wrap-reverse', alignItems: 'center', columnGap: spacing.sm },
  figure: { maxWidth: '100%', marginLeft: 'auto' },
  amount: {
    ...text.num,
    fontSize: font.body,
    fontFamily: fontFamily.bold,
    color: colors.ink,
    textAlign: 'right',
  },
});
