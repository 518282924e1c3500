import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useRead } from '@/core/read';
import { useText } from '@/i18n/text';
import { type FamilyFlow, fetchFamilyFlow, fetchFlowSharers } from '@/spending/wealth-requests';
import { Avatar } from '@/ui/avatar';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { InfoRows } from '@/ui/info-rows';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

const MONTHS = 3;

/** What the members who share their monthly totals earn and spend, and who they are. */
export function useSharedFlow() {
  const { pulse } = useApp();
  const flow = useRead('flow', () => fetchFamilyFlow(MONTHS), undefined, pulse?.entries);
  const sharers = useRead('sharers', fetchFlowSharers);
  return { flow: flow.data, sharers: sharers.data, waiting: flow.waiting || sharers.waiting };
}

type ExpenseFlowCardProps = Pick<ReturnType<typeof useSharedFlow>, 'flow' | 'sharers'> & {
  onUse?: (flow: FamilyFlow) => void;
};

/** Nothing while nobody shares their totals. */
export function ExpenseFlowCard({ flow, sharers, onUse }: ExpenseFlowCardProps) {
  const t = useText();
  const { members, money } = useApp();
  if (!flow || flow.optedIn === 0) return null;
  const known = flow.months > 0;
  const counts = { months: flow.months, n: flow.optedIn, total: flow.members };
  const sharing = members.filter(({ id }) => sharers?.includes(id));
  return (
    <Card style={styles.card}>
      <View style={styles.texts}>
        <Text style={text.title}>{t('flow.wealthLink.title')}</Text>
        <Text style={text.fine}>{t(known ? 'flow.wealthLink.sub' : 'flow.wealthLink.noMonths', counts)}</Text>
      </View>
      {sharing.length > 0 && (
        <View style={styles.people}>
          {sharing.map(({ id, name, avatar_url }) => (
            <View key={id} style={styles.person}>
              <Avatar size={28} name={name} uri={avatar_url} />
              <Text numberOfLines={1} style={styles.name}>
                {name}
              </Text>
            </View>
          ))}
        </View>
      )}
      {known && (
        <>
          <InfoRows
            rows={[
              { label: t('flow.wealthLink.income'), value: money(flow.avgIncome), figure: true },
              { label: t('flow.wealthLink.expense'), value: money(flow.avgExpense), figure: true },
            ]}
          />
          {flow.optedIn > 1 && <Text style={text.fine}>{t('flow.wealthLink.between')}</Text>}
          {onUse && (
            <Button variant="secondary" title={t('flow.wealthLink.use')} onPress={() => onUse(flow)} />
          )}
        </>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  texts: { gap: 2 },
  people: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  person: {
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingRight: 12,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.pill,
  },
  name: { flexShrink: 1, fontSize: font.small, fontFamily: fontFamily.medium, color: colors.ink },
});
