import { useLocalSearchParams } from 'expo-router';

import { type TextKey, useText } from '@/i18n/text';
import { RECURRING_MIN_MONTHS } from '@/spending/recurring';
import { FLOW_GUIDE_TOPICS, flowGuideOrder, type GuideTopic } from '@/spending-ui/guide-topics';
import { GuideSection } from '@/ui/guide-section';
import type { IconName } from '@/ui/icon';
import { KBody, KLede, KNote, KnowledgePage } from '@/ui/knowledge';

type Section = { icon: IconName; title: TextKey; body: TextKey; note?: TextKey };

const SECTIONS: Record<GuideTopic, Section> = {
  totals: {
    icon: 'Scales',
    title: 'flow.guide.totalsTitle',
    body: 'flow.guide.totalsBody',
    note: 'flow.guide.periodBody',
  },
  invest: {
    icon: 'ChartLineUp',
    title: 'flow.guide.investTitle',
    body: 'flow.invest.note',
    note: 'flow.guide.investLink',
  },
  debt: {
    icon: 'CreditCard',
    title: 'flow.guide.debtTitle',
    body: 'flow.debt.how',
    note: 'flow.guide.paidForOthers',
  },
  recurring: { icon: 'Repeat', title: 'flow.guide.recurringTitle', body: 'flow.recurring.how' },
  budget: {
    icon: 'Target',
    title: 'flow.guide.budgetTitle',
    body: 'flow.budget.how',
    note: 'flow.guide.budgetBar',
  },
  subs: {
    icon: 'Receipt',
    title: 'flow.guide.subsTitle',
    body: 'flow.subs.how',
    note: 'flow.guide.subsMonthly',
  },
};

export default function FlowGuide() {
  const t = useText();
  const { topic } = useLocalSearchParams<{ topic?: string }>();
  const first = FLOW_GUIDE_TOPICS.find((known) => known === topic);
  return (
    <KnowledgePage>
      <KLede>{t('flow.guide.lede')}</KLede>
      {flowGuideOrder(first).map((key) => {
        const { icon, title, body, note } = SECTIONS[key];
        return (
          <GuideSection key={key} icon={icon} title={t(title)}>
            <KBody>{t(body, { months: RECURRING_MIN_MONTHS })}</KBody>
            {note && <KNote inside>{t(note)}</KNote>}
          </GuideSection>
        );
      })}
    </KnowledgePage>
  );
}
