import { Pressable, StyleSheet, View } from 'react-native';

import { FitText } from '@/ui/fit-text';
import { useFontScale } from '@/ui/large-text';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

export type TabItem<Key extends string = string> = { key: Key; label: string };

type TabsProps<Key extends string> = {
  tabs: readonly TabItem<Key>[];
  active: Key;
  onChange: (key: Key) => void;
};

/** Tabs are equal; in enlarged text a longer label has more room, so that none alone shrinks beyond reading. */
function useShare() {
  const fontScale = useFontScale();
  return (label: string) => ({ flexGrow: fontScale > 1 ? label.length + 2 : 1 });
}

/** A segmented control of equal tabs. */
export function TabBar<Key extends string>({ tabs, active, onChange }: TabsProps<Key>) {
  const share = useShare();
  return (
    <View style={styles.track}>
      {tabs.map(({ key, label }) => (
        <Pressable
          key={key}
          {...toggled(key === active)}
          hitSlop={{ top: 4, bottom: 4 }}
          onPress={() => onChange(key)}
          style={[styles.segment, share(label), key === active && styles.raised]}
        >
          <FitText
            minimumFontScale={0.75}
            style={[styles.segmentLabel, key === active && styles.segmentActive]}
          >
            {label}
          </FitText>
        </Pressable>
      ))}
    </View>
  );
}

/** File-folder tabs along the top of a card; `bleed` is the card's inner spacing, which they cover. */
export function UnderlineTabs<Key extends string>({
  tabs,
  active,
  onChange,
  bleed = 0,
}: TabsProps<Key> & { bleed?: number }) {
  const share = useShare();
  return (
    <View style={[styles.strip, bleed > 0 && { marginHorizontal: -bleed, marginTop: -bleed }]}>
      {tabs.map(({ key, label }) => (
        <Pressable
          key={key}
          {...toggled(key === active)}
          onPress={() => onChange(key)}
          style={[styles.folder, share(label), key === active && styles.lifted]}
        >
          <FitText
            minimumFontScale={0.75}
            style={[styles.folderLabel, key === active && styles.folderActive]}
          >
            {label}
          </FitText>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flexDirection: 'row', padding: 2, borderRadius: radius.lg, backgroundColor: 'rgba(22,51,0,0.08)' },
  segment: {
    flex: 1,
    minWidth: 0,
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: 6,
    borderRadius: radius.lg,
  },
  raised: { backgroundColor: colors.white, boxShadow: '0px 1px 3px rgba(22,51,0,0.2)' },
  segmentLabel: {
    fontSize: 14,
    lineHeight: 18,
    fontFamily: fontFamily.regular,
    color: colors.tertiary,
    textAlign: 'center',
  },
  segmentActive: { fontFamily: fontFamily.medium, color: colors.forest },
  strip: {
    flexDirection: 'row',
    overflow: 'hidden',
    borderTopLeftRadius: radius.lg,
    borderTopRightRadius: radius.lg,
    backgroundColor: colors.cloud,
  },
  folder: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: spacing.sm,
    outlineOffset: -2, // The strip cuts off what stands out of it.
    borderTopLeftRadius: radius.lg,
    borderTopRightRadius: radius.lg,
  },
  lifted: { backgroundColor: colors.white },
  folderLabel: {
    fontSize: font.body,
    fontFamily: fontFamily.regular,
    color: colors.tertiary,
    textAlign: 'center',
  },
  folderActive: { fontFamily: fontFamily.semibold, color: colors.forest },
});
