import { BlurView } from 'expo-blur';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { MILK } from './milk';

type GlassProps = { children: ReactNode; sheen: 'down' | 'diagonal'; style?: StyleProp<ViewStyle> };

const SHEEN = ['rgba(255,255,255,0.65)', 'rgba(255,255,255,0.1)', 'rgba(255,255,255,0.35)'] as const;

/** A translucent white panel over what lies behind it; `style` shapes it. */
export function Glass({ children, sheen, style }: GlassProps) {
  return (
    <View style={[styles.panel, style]}>
      <BlurView tint="light" intensity={40} style={StyleSheet.absoluteFill} />
      <View style={[StyleSheet.absoluteFill, styles.milk]} />
      <LinearGradient
        colors={SHEEN}
        end={{ x: sheen === 'diagonal' ? 1 : 0, y: 1 }}
        style={StyleSheet.absoluteFill}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { overflow: 'hidden', borderWidth: 1, borderColor: 'rgba(255,255,255,0.8)' },
  milk: { backgroundColor: MILK },
});
