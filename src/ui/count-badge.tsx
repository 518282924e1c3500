import { StyleSheet, Text, View } from 'react-native';

import { colors, font, fontFamily } from '@/ui/theme';

/** How many filters are active, on the corner of the button that opens them; nothing for none. */
export function CountBadge({ count }: { count: number }) {
  if (count <= 0) return null;
  return (
    <View style={styles.badge} aria-hidden>
      <Text style={styles.count} maxFontSizeMultiplier={1.2}>
        {count}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    top: -4,
    right: -4,
    minWidth: 20,
    height: 20,
    paddingHorizontal: 5,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: colors.forest,
    pointerEvents: 'none',
  },
  count: {
    fontSize: font.tiny,
    lineHeight: 18,
    fontFamily: fontFamily.bold,
    color: colors.white,
  },
});
