/*
 * Draws a disc that holds either an asset's glyph on its own colour or a currency's flag, with the
 * asset winning when both are given.
 */
import { StyleSheet, View } from 'react-native';

import { Flag } from '@/ui/flag';
import { Icon } from '@/ui/icon';
import { colors } from '@/ui/theme';

import type { MarketAssetId } from './market-data';

/**
 * Indexed by asset id, so a new id in `MARKET_ASSETS` fails the type check until it has an entry
 * here.
 */
const looks = {
  gold: { disc: colors.lemon, glyph: 'Coins', color: colors.gold },
  silver: { disc: colors.neutral, glyph: 'Coins', color: colors.slate },
  bitcoin: { disc: colors.peach, glyph: 'CurrencyBtc', color: colors.gold },
  ethereum: { disc: colors.lavender, glyph: 'CurrencyEth', color: colors.ink },
} as const;

type MarketIconProps = { asset?: MarketAssetId | null; flag?: string; size?: number };

/** The round sign of a currency or an asset. */
export function MarketIcon({ asset, flag, size = 40 }: MarketIconProps) {
  // Half the size as radius makes a circle: 40 gives 20.
  const disc = { width: size, height: size, borderRadius: size / 2 };
  // Without a flag either, the plain grey disc stays and keeps the row aligned.
  if (!asset)
    return <View style={[styles.disc, disc]}>{flag !== undefined && <Flag flag={flag} size={size} />}</View>;
  const { disc: backgroundColor, glyph, color } = looks[asset];
  return (
    <View style={[styles.disc, disc, { backgroundColor }]}>
      <Icon name={glyph} size={Math.round(size * 0.55)} color={color} />
    </View>
  );
}

const styles = StyleSheet.create({
  disc: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: colors.cloud,
  },
});
