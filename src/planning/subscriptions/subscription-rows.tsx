import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import type { Subscription } from '@/spending/records';
import { HfGlyph } from '@/spending-ui/looks/look-glyph';
import { FitText } from '@/ui/fit-text';
import { useRoomForName } from '@/ui/large-text';
import { colors, spacing, text } from '@/ui/theme';

import { type NextDue, useDueText } from './due-text';
import { useSubscriptionLook } from './use-subscription-look';

export type SubscriptionRowsProps = { subscriptions: readonly Subscription[]; nextDue: NextDue };

/** Each with its price and its next payment; a tap opens it. */
export function SubscriptionRows({ subscriptions, nextDue }: SubscriptionRowsProps) {
  const t = useText();
  const router = useRouter();
  const { money } = useApp();
  const lookOf = useSubscriptionLook();
  const dueText = useDueText(nextDue);
  return (
    <View>
      {subscriptions.map((subscription, place) => {
        const { id, name, cycle } = subscription;
        const amount = money(subscription.amount);
        const due = dueText(subscription);
        return (
          <Pressable
            key={id}
            accessibilityRole="button"
            accessibilityLabel={[name, amount, due.text].join(', ')}
            onPress={() => router.push({ pathname: '/flow/subscription/[id]', params: { id } })}
            style={({ pressed }) => [styles.row, place > 0 && styles.ruled, pressed && styles.pressed]}
          >
            <HfGlyph look={lookOf(subscription)} size={40} />
            <View style={styles.texts}>
              <View style={styles.head}>
                <Name>{name}</Name>
                <View style={styles.price}>
                  <FitText style={[text.title, text.num]}>{amount}</FitText>
                  <Text style={text.fine}>{t(`flow.subs.per.${cycle}`)}</Text>
                </View>
              </View>
              <Text numberOfLines={2} style={[text.fine, due.soon && styles.soon]}>
                {due.text}
              </Text>
            </View>
          </Pressable>
        );
      })}
    </View>
  );
}

function Name({ children }: { children: string }) {
  return (
    <Text numberOfLines={2} style={[text.title, styles.name, useRoomForName(children)]}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: spacing.sm },
  name: { minWidth: 0 },
  price: {
    maxWidth: '100%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'flex-end',
    columnGap: spacing.xs,
    marginLeft: 'auto',
  },
  soon: { color: colors.danger },
});
