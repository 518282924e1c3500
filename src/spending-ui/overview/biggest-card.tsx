/*
 * Lists the largest expenses of one span under two tabs and opens an entry when its row is
 * pressed. The chosen tab selects a span of the overview, `largestExpenses` picks the rows for it,
 * and each row is dressed with its category, wallet and recorder. The card keeps no state of its
 * own.
 */
import { useRouter } from 'expo-router';
import { Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { useText } from '@/i18n/text';
import { largestExpenses } from '@/spending/breakdowns';
import { useHf } from '@/spending/hf-provider';
import { displayNote } from '@/spending/notes';
import { isScheduled } from '@/spending/totals';
import { TabCard } from '@/ui/section';
import { colors, text } from '@/ui/theme';

import { useCategoryView } from '../category-view';
import { HfGlyph } from '../looks/look-glyph';
import { useRecordedBy } from '../recorded-by';
import { OverviewRow } from './overview-row';
import type { Overview } from './use-overview';

/**
 * Serves both as tab key and as the property read from the overview, so a new value needs a span
 * of the same name there.
 */
export type BiggestOf = 'week' | 'cycle';

/**
 * The parent holds `of`: pressing a tab only calls `onChange`, and the list changes once the new
 * value is passed back.
 */
type BiggestCardProps = { overview: Overview; of: BiggestOf; onChange: (of: BiggestOf) => void };

/** The largest expenses of the present week or pay cycle, whatever period is chosen above. */
export function BiggestCard({ overview, of, onChange }: BiggestCardProps) {
  const t = useText();
  const router = useRouter();
  const formatDate = useDateFormat();
  const { money } = useApp();
  const categoryView = useCategoryView();
  const recordedBy = useRecordedBy();
  const { walletById } = useHf();
  const expenses = largestExpenses(overview.report, overview.inView, overview[of]);
  return (
    <TabCard
      title={t('flow.overview.top')}
      tabs={[
        { key: 'week', label: t('flow.overview.topWeek') },
        { key: 'cycle', label: t('flow.overview.topCycle') },
      ]}
      active={of}
      onChange={onChange}
    >
      {expenses.length === 0 && <Text style={text.muted}>{t('flow.overview.topEmpty')}</Text>}
      {expenses.map((txn) => {
        // The category name is the fallback title for an entry whose note comes out empty.
        const { name, look } = categoryView(txn.category_id);
        // The minus sign is written in front of `money`, so `txn.amount` has to be positive: 40
        // reads as minus 40. A wallet missing from the map leaves its name out of the line below
        // the title instead of failing.
        return (
          <OverviewRow
            key={txn.id}
            thumb={<HfGlyph look={look} size={36} />}
            title={displayNote(txn.note) || name}
            sub={dotted(
              formatDate(txn.occurred_on),
              isScheduled(txn, overview.today) && t('flow.scheduled.badge'),
              walletById.get(txn.wallet_id)?.name,
              recordedBy(txn),
            )}
            amount={`−${money(txn.amount)}`}
            amountColor={colors.danger}
            onPress={() => router.push({ pathname: '/flow/txn/[id]', params: { id: txn.id } })}
          />
        );
      })}
    </TabCard>
  );
}
