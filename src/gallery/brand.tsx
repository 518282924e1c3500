/*
 * Lays the brand artwork out on one scrolling page: the emblem, wordmark and tagline on dark
 * green, then the logo and both app icons in falling or rising sizes on white. It holds no state
 * and takes no props.
 */
import { ScrollView, View } from 'react-native';
import { SvgXml } from 'react-native-svg';

import { AppIcon, LogoHalcyra } from '@/ui/brand';
import { HALCYRA_EMBLEM, HALCYRA_WORDMARK } from '@/ui/brand-art';
import { HALCYRA_TAGLINE } from '@/ui/brand-tagline';
import { colors, spacing } from '@/ui/theme';

/**
 * Each height is also the React key of its logo, so a value listed twice would clash. The icons
 * further down join app and size in theirs, since each size occurs once per app.
 */
const heights = [15, 18, 20, 22, 40];

export default function BrandPage() {
  return (
    <ScrollView style={{ backgroundColor: colors.white }}>
      <View style={{ alignItems: 'center', padding: spacing.xl, backgroundColor: colors.forest }}>
        <SvgXml xml={HALCYRA_EMBLEM} width={120} height={120} />
        <SvgXml xml={HALCYRA_WORDMARK} width={185} height={34} style={{ marginTop: 8 }} />
        <SvgXml xml={HALCYRA_TAGLINE} width={212} height={11} style={{ marginTop: 20 }} />
      </View>
      <View style={{ gap: spacing.lg, padding: spacing.lg, alignItems: 'flex-start' }}>
        {heights.map((height) => (
          <LogoHalcyra key={height} height={height} />
        ))}
      </View>
      <View
        style={{ flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', gap: spacing.md, padding: 24 }}
      >
        {[96, 64, 40, 24].flatMap((size) => [
          <AppIcon key={`wealth ${size}`} app="wealth" size={size} />,
          <AppIcon key={`flow ${size}`} app="flow" size={size} />,
        ])}
      </View>
    </ScrollView>
  );
}
