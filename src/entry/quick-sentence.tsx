import { Fragment, type ReactNode, useRef } from 'react';
import { Pressable, StyleSheet, Text, type TextInputInstance, View } from 'react-native';

import { useExampleAmount } from '@/core/example-amounts';
import { useText } from '@/i18n/text';
import { Input } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { useMeasures } from '@/ui/low-window';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, radius, spacing, text as texts } from '@/ui/theme';

import type { SentenceChip } from './entry-sentence';
import { useSentenceFocus } from './sentence-focus';

export const SENTENCE_MAX = 300;

type QuickSentenceProps = {
  text: string;
  onChangeText: (text: string) => void;
  chips: readonly SentenceChip[];
  /** The list from which a missing part is chosen, opened by what `opener` draws; null where there is none. */
  choiceOf: (key: string, opener: (open: () => void) => ReactNode) => ReactNode;
  onAi?: () => void;
  /** What there is to know of it before it is saved. */
  children?: ReactNode;
};

/** One sentence, typed or spoken, and what was understood of it. */
export function QuickSentence({ text, onChangeText, chips, choiceOf, onAi, children }: QuickSentenceProps) {
  const t = useText();
  const input = useRef<TextInputInstance>(null);
  useSentenceFocus(input);
  const example = useExampleAmount();
  const fit = useMeasures();
  return (
    <View style={styles.box}>
      <Input
        ref={input}
        value={text}
        onChangeText={onChangeText}
        maxLength={SENTENCE_MAX}
        placeholder={t('flow.quick.placeholder', { amount: example(1) })}
        accessibilityLabel={t('flow.quick.title')}
        multiline
        blurOnSubmit
        returnKeyType="done"
        style={{ minHeight: fit(88, 56) }} // On a small phone the keyboard leaves room for little more.
      />
      {text.trim() === '' ? (
        <View style={styles.hint}>
          <Icon name="Microphone" size={20} color={colors.forest} />
          <Text style={[texts.muted, styles.hintText]}>{t('flow.quick.hint')}</Text>
        </View>
      ) : (
        <View accessibilityLiveRegion="polite" style={styles.chips}>
          {chips.map(({ key, label, missing }) => (
            <Fragment key={key}>
              {(missing &&
                choiceOf(key, (open) => (
                  <MissingChip label={label} icon={key === 'amount' ? 'Check' : 'CaretDown'} onPress={open} />
                ))) || (
                <View style={[styles.chip, missing && styles.missing]}>
                  <Text style={[styles.chipLabel, missing && styles.missingLabel]}>{label}</Text>
                </View>
              )}
            </Fragment>
          ))}
        </View>
      )}
      {children}
      {onAi && <TextLink title={t('ai.fromQuick')} onPress={onAi} />}
    </View>
  );
}

type MissingChipProps = { label: string; icon: 'CaretDown' | 'Check'; onPress: () => void };

function MissingChip({ label, icon, onPress }: MissingChipProps) {
  return (
    <Pressable
      accessibilityRole="button"
      hitSlop={8}
      onPress={onPress}
      style={({ pressed }) => [styles.chip, styles.missing, pressed && styles.pressed]}
    >
      <Text style={[styles.chipLabel, styles.missingLabel]}>{label}</Text>
      <Icon name={icon} size={12} color={colors.warning} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: { gap: spacing.md },
  hint: { flexDirection: 'row', gap: spacing.sm },
  hintText: { flex: 1, lineHeight: 20 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    maxWidth: '100%',
    paddingVertical: 6,
    paddingHorizontal: 12,
    borderRadius: radius.pill,
    backgroundColor: colors.mint,
  },
  pressed: { opacity: 0.6 },
  missing: { backgroundColor: colors.warningSoft },
  chipLabel: { flexShrink: 1, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
  missingLabel: { color: colors.warning },
});
