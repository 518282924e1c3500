import { Stack, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { addDays, onWeekdays, rangeDays } from '@/core/calendar';
import { useSpanFormat } from '@/core/date-pattern';
import { isCalendarDate } from '@/core/dates';
import { dotted } from '@/core/dotted';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { useAssetLinks } from '@/spending/asset-links';
import { useHf } from '@/spending/hf-provider';
import { RENEWAL_DAYS } from '@/spending/lasting-investments';
import { usePeriodTxns } from '@/spending/period-txns';
import { alignedCompare, customRange, previousRange } from '@/spending/periods';
import { EntriesGate } from '@/spending-ui/entries-gate';
import { useViewName } from '@/spending-ui/flow-header';
import { LedgerGate } from '@/spending-ui/ledger-gate';
import { LedgerScreen } from '@/spending-ui/ledger-screen';
import { periodOf, type PeriodParams } from '@/spending-ui/reports/period-params';
import { ReportSections } from '@/spending-ui/reports/report-sections';
import { allDays, useWeekdayHeaderFilter } from '@/spending-ui/weekday-filter';
import { Bullet } from '@/ui/bullet';
import { InfoBox } from '@/ui/info-box';
import { PageScrollView } from '@/ui/page-scroll-view';
import { spacing, text } from '@/ui/theme';

const SKELETON = ['cards', 'summary', 'list'] as const;

export default function FlowInsightsReport() {
  return (
    <LedgerScreen>
      <Report />
    </LedgerScreen>
  );
}

function Report() {
  const t = useText();
  const formatSpan = useSpanFormat();
  const today = useToday();
  const params = useLocalSearchParams<PeriodParams>();
  const { payday } = useHf();
  const [days, setDays] = useState(allDays);
  const weekdays = useWeekdayHeaderFilter(days, setDays);

  // A missing end of the period is today.
  const dateOr = (date: string | undefined) => (isCalendarDate(date) ? date : today);
  const range = periodOf(params, today, payday) ?? customRange(dateOr(params.from), dateOr(params.to));
  const previous = previousRange(range, payday);
  const compared = alignedCompare(range, previous, today, payday);
  const window = usePeriodTxns(addDays(previous.start, -RENEWAL_DAYS), range.end);
  const { entries, links } = useAssetLinks(window);
  const rows = entries.rows.filter((row) => onWeekdays(row.occurred_on, days));
  const { now, before } = compared;
  const sameLength = compared.days > 1 && rangeDays(now) === rangeDays(before);
  const dates = formatSpan(now);
  const viewName = useViewName();

  return (
    <>
      <Stack.Screen
        options={{
          headerRight: () => <View style={styles.action}>{weekdays.button}</View>,
        }}
      />
      <PageScrollView contentContainerStyle={styles.page}>
        <View style={styles.period}>
          <Text maxFontSizeMultiplier={1.4} style={text.h3}>
            {dotted(dates, weekdays.on && weekdays.summary)}
          </Text>
          {viewName && <Text style={text.title}>{viewName}</Text>}
          <Text style={text.muted}>
            {t(sameLength ? 'flow.report.vs' : 'flow.overview.vsBefore', {
              span: formatSpan(before),
              days: compared.days,
            })}
          </Text>
        </View>
        <LedgerGate skeleton={SKELETON} count={2}>
          <EntriesGate entries={entries} skeleton={SKELETON} count={2}>
            <ReportSections {...compared} rows={rows} assets={links.data} />
          </EntriesGate>
        </LedgerGate>
        <InfoBox>
          <Text style={text.title}>{t('flow.report.howTitle')}</Text>
          {(['how1', 'how2', 'how3', 'how4'] as const).map((key) => (
            <Bullet key={key}>{t(`flow.report.${key}`)}</Bullet>
          ))}
        </InfoBox>
      </PageScrollView>
      {weekdays.sheet}
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  action: { marginRight: spacing.sm },
  period: { gap: 4 },
});
