import { Pressable, StyleSheet, useWindowDimensions } from 'react-native';

import { useText } from '@/i18n/text';
import type { TxnKind } from '@/spending/records';
import { FitText } from '@/ui/fit-text';
import { Icon, type IconName } from '@/ui/icon';
import { useMeasures } from '@/ui/low-window';
import { RadioGroup } from '@/ui/radio-group';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

import { withKind } from './entry-form';
import type { Entry } from './use-entry';

const KINDS: readonly { kind: TxnKind; icon: IconName }[] = [
  { kind: 'expense', icon: 'ArrowUp' },
  { kind: 'income', icon: 'ArrowDown' },
  { kind: 'transfer', icon: 'ArrowsLeftRight' },
];

/** Of a window in which the labels just fit at the usual font size: each shrunk by itself, they would differ in size. */
const LEAST_WIDTH = 320;

export function KindChips({ entry: { form, books, change } }: { entry: Entry }) {
  const t = useText();
  const minHeight = useMeasures()(56, 44);
  const { width } = useWindowDimensions();
  const largest = Math.max(1, width / LEAST_WIDTH);
  return (
    <RadioGroup label={t('flow.txn.kind')} style={styles.row}>
      {KINDS.map(({ kind, icon }) => {
        const chosen = kind === form.kind;
        const disabled = kind === 'transfer' && books.writableWallets.length < 2;
        return (
          <Pressable
            key={kind}
            role="radio"
            aria-checked={chosen}
            aria-label={t(`flow.add.${kind}`)}
            accessibilityHint={t(`flow.add.${kind}Sub`)}
            disabled={disabled}
            onPress={() => change((latest) => withKind(latest, kind, books))}
            style={({ pressed }) => [
              styles.chip,
              { minHeight },
              pressed && styles.pressed,
              chosen && styles.chosen,
              disabled && styles.disabled,
            ]}
          >
            <Icon name={icon} size={18} color={chosen ? colors.forest : colors.slate} />
            <FitText
              minimumFontScale={0.75}
              maxFontSizeMultiplier={largest}
              style={[styles.label, chosen && styles.chosenLabel]}
            >
              {t(`flow.add.${kind}`)}
            </FitText>
          </Pressable>
        );
      })}
    </RadioGroup>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm },
  chip: {
    flex: 1,
    minWidth: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 6,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  pressed: { backgroundColor: colors.cloud },
  chosen: { borderColor: colors.green, backgroundColor: colors.mint },
  disabled: { opacity: 0.4 },
  label: {
    alignSelf: 'stretch', // By its own width it could not grow again.
    fontSize: font.small,
    fontFamily: fontFamily.medium,
    color: colors.slate,
    textAlign: 'center',
  },
  chosenLabel: { fontFamily: fontFamily.semibold, color: colors.forest },
});
