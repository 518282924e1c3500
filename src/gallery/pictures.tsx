/*
 * Shows the app's pictures in titled groups, each with its key as a caption. One component draws
 * any record of key to image source, so the ranks, the logos and the picture sets are first
 * brought into that shape. Above them a look picker and a look row share one state.
 */
import { type ReactNode, useState } from 'react';
import { type ImageRequireSource, ScrollView, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import type { Look } from '@/spending/looks';
import { HF_ICONS } from '@/spending-ui/looks/illustration-art';
import { HfLookRow } from '@/spending-ui/looks/look-choices';
import { HfLookPicker } from '@/spending-ui/looks/look-picker';
import { HF_LOGOS } from '@/spending-ui/looks/service-logos';
import {
  DEBT_IMAGES,
  INTRO_IMAGES,
  METRIC_IMAGES,
  rankImage,
  SECURITY_IMAGES,
  SYSTEM,
  TOOL_IMAGES,
} from '@/ui/illustrations';
import { Picture } from '@/ui/picture';
import { ASSET_SETS, MEMBER_AVATAR_SETS } from '@/ui/picture-sets';
import { colors, spacing, text } from '@/ui/theme';

/**
 * Asks for the ranks 0 to 4 and names the results 'rank 0' to 'rank 4', which become the captions.
 */
const ranks = Object.fromEntries([0, 1, 2, 3, 4].map((rank) => [`rank ${rank}`, rankImage(rank)]));
/**
 * Keeps just `src` of each logo, because the drawing component takes plain sources and no further
 * fields.
 */
const logos = Object.fromEntries(Object.entries(HF_LOGOS).map(([key, { src }]) => [key, src]));

export default function PicturesPage() {
  const t = useText();
  // The picker changes this and the row draws it; pressing the row puts back the same starting
  // look.
  const [look, setLook] = useState<Look>({ glyph: 'coffee', color: 'mint' });
  return (
    <ScrollView
      style={{ backgroundColor: colors.white }}
      contentContainerStyle={{ padding: spacing.md, gap: spacing.xl }}
    >
      <Group title="Look">
        <View style={{ width: '100%', maxWidth: 480, gap: spacing.lg }}>
          <HfLookRow look={look} onPress={() => setLook({ glyph: 'coffee', color: 'mint' })} />
          <HfLookPicker value={look} onChange={setLook} arts={['illus', 'logo']} />
        </View>
      </Group>
      <Pictures title="Introduction" size={220} of={INTRO_IMAGES} />
      <Pictures title="System" size={132} of={SYSTEM} />
      <Pictures title="House ranks" size={132} of={ranks} />
      <Pictures
        title="Other roles"
        size={100}
        of={{ ...METRIC_IMAGES, ...DEBT_IMAGES, ...SECURITY_IMAGES, ...TOOL_IMAGES }}
      />
      {[...ASSET_SETS, ...MEMBER_AVATAR_SETS].map(({ key, labelKey, items }) => (
        <Pictures
          key={key}
          title={t(labelKey)}
          size={64}
          of={Object.fromEntries(items.map(({ id, source }) => [id, source]))}
        />
      ))}
      <Pictures title="Illustrations" size={56} of={HF_ICONS} />
      <Pictures title="Services" size={56} of={logos} />
    </ScrollView>
  );
}

function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={{ gap: spacing.md }}>
      <Text style={text.h3}>{title}</Text>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md }}>{children}</View>
    </View>
  );
}

/**
 * Keys serve as captions and as React keys, so each must stand for one picture: where records are
 * merged, as under 'Other roles', a later entry replaces an earlier one with the same key.
 */
type PicturesProps = { title: string; size: number; of: Readonly<Record<string, ImageRequireSource>> };

/**
 * Each cell is 12 wider than its picture, so a size of 56 gives 68, and a longer caption is cut to
 * one line within that width.
 */
function Pictures({ title, size, of }: PicturesProps) {
  return (
    <Group title={title}>
      {Object.entries(of).map(([name, source]) => (
        <View key={name} style={{ width: size + 12, alignItems: 'center', gap: spacing.xs }}>
          <Picture source={source} style={{ width: size, height: size }} />
          <Text numberOfLines={1} style={[text.muted, { fontSize: 10 }]}>
            {name}
          </Text>
        </View>
      ))}
    </Group>
  );
}
