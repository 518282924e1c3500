import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { AppIcon } from '@/ui/brand';
import { Icon } from '@/ui/icon';
import { RadioGroup } from '@/ui/radio-group';
import { Sheet } from '@/ui/sheet';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import type { Space } from './last-space';
import { useSpaceChange } from './space-change';

const SPACES = [
  { space: 'assets', app: 'wealth', title: 'space.wealth', line: 'space.wealthSub' },
  { space: 'flow', app: 'flow', title: 'space.expense', line: 'space.expenseSub' },
] as const;

/** The choice between the two spaces, which their home screens open from the title. */
export function useSpaceSheet(current: Space) {
  const t = useText();
  const changeTo = useSpaceChange();
  const [visible, setVisible] = useState(false);

  function choose(space: Space) {
    setVisible(false);
    if (space !== current) changeTo(space);
  }

  const sheet = (
    <Sheet visible={visible} onClose={() => setVisible(false)} title={t('space.pickTitle')}>
      <RadioGroup ends label={t('space.pickTitle')} style={styles.list}>
        {SPACES.map(({ space, app, title, line }) => {
          const chosen = space === current;
          return (
            <Pressable
              key={space}
              role="radio"
              aria-checked={chosen}
              accessibilityLabel={`${t(title)}, ${t(line)}`}
              onPress={() => choose(space)}
              style={({ pressed }) => [styles.card, chosen && styles.chosen, pressed && styles.pressed]}
            >
              <AppIcon app={app} size={44} />
              <View style={styles.texts}>
                <Text style={styles.title}>{t(title)}</Text>
                <Text style={text.paragraph}>{t(line)}</Text>
              </View>
              {chosen && <Icon name="Check" size={20} color={colors.forest} weight="bold" />}
            </Pressable>
          );
        })}
      </RadioGroup>
    </Sheet>
  );
  return { open: () => setVisible(true), sheet };
}

const styles = StyleSheet.create({
  list: { gap: spacing.md },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.lg,
  },
  chosen: { borderColor: colors.forest, backgroundColor: colors.mint },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: font.bodyL, fontFamily: fontFamily.bold, color: colors.ink },
});
