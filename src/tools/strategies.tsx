import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { useRoomForWords } from '@/ui/large-text';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

import type { PayoffStrategy } from './debt-payoff';

export const STRATEGIES = ['avalanche', 'snowball'] as const satisfies readonly PayoffStrategy[];
export const STRATEGY_ICONS = { avalanche: 'Mountains', snowball: 'Snowflake' } as const;

type StrategyChoiceProps = { value: PayoffStrategy; onChange: (strategy: PayoffStrategy) => void };

export function StrategyChoice({ value, onChange }: StrategyChoiceProps) {
  const t = useText();
  const room = useRoomForWords(115);
  return (
    <View style={styles.row}>
      {STRATEGIES.map((strategy) => {
        const chosen = strategy === value;
        return (
          <Pressable
            key={strategy}
            {...toggled(chosen)}
            onPress={() => onChange(strategy)}
            style={({ pressed }) => [styles.option, room, pressed && styles.pressed, chosen && styles.chosen]}
          >
            <Icon name={STRATEGY_ICONS[strategy]} size={20} color={chosen ? colors.forest : colors.slate} />
            <Text style={[styles.label, chosen && styles.chosenLabel]}>
              {t(`tools.debtPayoff.${strategy}`)}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    minHeight: 48,
    paddingHorizontal: spacing.sm,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  pressed: { backgroundColor: colors.cloud },
  chosen: { borderColor: colors.green, backgroundColor: colors.mint },
  label: { flexShrink: 1, fontSize: font.small, fontFamily: fontFamily.medium, color: colors.slate },
  chosenLabel: { fontFamily: fontFamily.semibold, color: colors.forest },
});
