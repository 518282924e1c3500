import { StyleSheet, View } from 'react-native';

import { Artwork } from './artwork';
import { APP_ICON_HF, APP_ICON_HFW, HALCYRA_EMBLEM, HALCYRA_WORDMARK, LOGO_SIZE } from './brand-art';
import { colors } from './theme';

/** The emblem's side as a multiple of the wordmark's height. */
const HALCYRA_EMBLEM_RATIO = 2.2;

const inForest = (art: string) => art.replaceAll('"white"', `"${colors.forest}"`);

const emblem = inForest(HALCYRA_EMBLEM);
const wordmark = inForest(HALCYRA_WORDMARK);

/** For white grounds; as high as its wordmark is to be. */
export function LogoHalcyra({ height }: { height: number }) {
  const { w, h } = LOGO_SIZE.HALCYRA_WORDMARK;
  const side = Math.round(height * HALCYRA_EMBLEM_RATIO);
  // The emblem's empty border takes no room in the row.
  const trim = Math.round(side * 0.2);
  const verticalTrim = Math.round(side * 0.16);
  return (
    <View accessible accessibilityRole="image" accessibilityLabel="Halcyra" style={styles.logo}>
      <View
        style={{
          marginLeft: -trim,
          marginRight: Math.round(height * 0.4) - trim,
          marginVertical: -verticalTrim,
        }}
      >
        <Artwork xml={emblem} width={side} height={side} />
      </View>
      <Artwork xml={wordmark} width={Math.round((height * w) / h)} height={height} />
    </View>
  );
}

const appIcons = { wealth: APP_ICON_HFW, flow: APP_ICON_HF } as const;

export function AppIcon({ app, size }: { app: keyof typeof appIcons; size: number }) {
  return <Artwork xml={appIcons[app]} width={size} height={size} />;
}

const styles = StyleSheet.create({ logo: { flexDirection: 'row', alignItems: 'center' } });
