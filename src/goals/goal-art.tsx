/*
 * Draws the square that stands for a goal at the size the caller gives: a picture where one was
 * chosen, otherwise a rounded badge with an icon. Tone and template matter to the badge alone.
 */
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/icon';
import { Picture } from '@/ui/picture';
import { colors, onForest } from '@/ui/theme';

import { goalIconOf, goalImageOf } from './templates';

type GoalArtProps = {
  illustrationId: string | null;
  template: string | null;
  size: number;
  /** "light" stands on dark green. */
  tone?: 'dark' | 'light';
};

/** The goal's chosen picture, else the icon of what it was made for. */
export function GoalArt({ illustrationId, template, size, tone = 'dark' }: GoalArtProps) {
  const square = { width: size, height: size };
  if (illustrationId) return <Picture source={goalImageOf(illustrationId)} style={square} />;
  // Corner and icon grow with the badge: at size 64 the radius is 20 and the icon 32.
  return (
    <View style={[styles.badge, styles[tone], square, { borderRadius: Math.round(size * 0.32) }]}>
      <Icon
        name={goalIconOf(template)}
        size={Math.round(size * 0.5)}
        color={tone === 'dark' ? colors.forest : onForest.text}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { alignItems: 'center', justifyContent: 'center' },
  dark: { backgroundColor: colors.mint },
  light: { backgroundColor: 'rgba(255,255,255,0.14)' },
});
