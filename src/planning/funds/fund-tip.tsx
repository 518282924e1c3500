import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { HfGlyph } from '@/spending-ui/looks/look-glyph';
import { Icon } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { fundArtLook, type FundDraft } from './fund-form';
import { FUND_IDEAS } from './fund-ideas';

/** What funds are good for, with ideas to begin from. */
export function FundTip({ onPick }: { onPick: (draft: FundDraft) => void }) {
  const t = useText();
  return (
    <InfoBox tone="mint" style={styles.box}>
      <View style={styles.head}>
        <Icon name="Lightbulb" size={22} color={colors.forest} />
        <Text role="heading" aria-level={2} style={styles.title}>
          {t('flow.fund.tipTitle')}
        </Text>
      </View>
      <Text style={text.paragraph}>{t('flow.fund.tipBody')}</Text>
      <View style={styles.ideas}>
        {FUND_IDEAS.map(({ key, art }) => {
          const name = t(`flow.fund.idea.${key}`);
          return (
            <Pressable
              key={key}
              accessibilityRole="button"
              onPress={() => onPick({ name, art })}
              style={({ pressed }) => [styles.idea, pressed && styles.pressed]}
            >
              <HfGlyph look={fundArtLook(art)} size={28} />
              <Text numberOfLines={2} style={styles.name}>
                {name}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </InfoBox>
  );
}

const styles = StyleSheet.create({
  box: { gap: spacing.md },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { ...text.title, flex: 1 },
  ideas: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  idea: {
    maxWidth: '100%',
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: spacing.sm,
    paddingRight: 14,
    borderRadius: radius.pill,
    backgroundColor: colors.white,
  },
  pressed: { backgroundColor: colors.cloud },
  name: { flexShrink: 1, fontSize: font.small, fontFamily: fontFamily.medium, color: colors.ink },
});
