/*
 * Lists the next few debt payments with their day and what is still owed, and opens a debt when
 * its row is pressed. Debts are first narrowed to those that concern the person, then turned into
 * due dates counted from today. Without any due date the card takes no space at all.
 */
import { useRouter } from 'expo-router';
import { Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { upcomingDebtDues } from '@/debts/due-dates';
import { useText } from '@/i18n/text';
import { DebtThumb } from '@/ledger/thumbs';
import { Section } from '@/ui/section';
import { text } from '@/ui/theme';

import { OverviewRow } from './overview-row';

const MOST = 4;
/**
 * Counted inclusively: a payment in 3 days is urgent, one in 4 is not, and one whose day has
 * passed is, as its days are negative.
 */
const URGENT_DAYS = 3;

/** The next payments of the household's debts and the person's own. */
export function DuesCard({ today }: { today: string }) {
  const t = useText();
  const router = useRouter();
  const formatDate = useDateFormat();
  const { money, me, liveLiabilities } = useApp();
  // A debt without an owner belongs to the household and is kept. While me is not known, only such
  // debts remain.
  const debts = liveLiabilities.filter(({ owner_id: owner }) => !owner || owner === me?.id);
  const dues = upcomingDebtDues(debts, today).slice(0, MOST);
  if (dues.length === 0) return null;
  return (
    <Section title={t('flow.overview.upcoming')}>
      {dues.map(({ id, due, days }) => {
        // A due date carries just the id of its debt, so name and balance are looked up in the
        // same narrowed list.
        const debt = debts.find((candidate) => candidate.id === id);
        if (!debt) return null;
        const when =
          days < 0
            ? t('liabilityDetail.due')
            : days === 0
              ? t('flow.overview.dueToday')
              : t('flow.overview.dueIn', { days });
        return (
          <OverviewRow
            key={id}
            thumb={<DebtThumb debt={debt} size={36} />}
            title={debt.name}
            sub={dotted(when, formatDate(due))}
            urgent={days <= URGENT_DAYS}
            amount={money(debt.current_balance)}
            amountNote={t('flow.overview.debtLeft')}
            onPress={() => router.push({ pathname: '/liability/[id]', params: { id } })}
          />
        );
      })}
      <Text style={text.fine}>{t('flow.overview.dueNote')}</Text>
    </Section>
  );
}
