import { useState } from 'react';
import { FlatList, Image, ScrollView, Text, View } from 'react-native';

// In place of react-native-reanimated where its native half is missing: in component tests and in the rehearsal. Whatever
// would move is at its end at once. Only the pieces that the app and its libraries use.

const same = <Value>(value: Value) => value;
const nothing = () => {};

type Held<Value> = { value: Value; get: () => Value; set: (next: Value) => void };

export function makeMutable<Value>(value: Value): Held<Value> {
  const held = { value, get: () => held.value, set: (next: Value) => void (held.value = next) };
  return held;
}

export const useSharedValue = <Value>(value: Value) => useState(() => makeMutable(value))[0];
export const useDerivedValue = <Value>(derive: () => Value) => makeMutable(derive());
export const useAnimatedStyle = <Style>(style: () => Style) => style();
export const useAnimatedProps = useAnimatedStyle;
export const useAnimatedRef = () => useState(() => ({ current: null }))[0];
export const useAnimatedReaction = nothing;
export const useAnimatedScrollHandler = () => nothing;
const unheard = { workletEventHandler: { registerForEvents: nothing, unregisterFromEvents: nothing } };
export const useEvent = () => unheard;
export const useHandler = () => ({});
export const useComposedEventHandler = () => nothing;
export const isSharedValue = () => false;

export const withSpring = same;
export function withTiming<Value>(value: Value, _options?: object, done?: (finished: boolean) => void) {
  done?.(true);
  return value;
}
export const cubicBezier = same;
export function interpolate(value: number, from: number[], to: number[]) {
  const next = Math.max(
    1,
    from.findIndex((mark) => mark >= value),
  );
  const [start = 0, end = 1, first = 0, last = 0] = [from[next - 1], from[next], to[next - 1], to[next]];
  return first + (last - first) * Math.min(1, Math.max(0, (value - start) / (end - start)));
}
export const clamp = same;
export const Extrapolation = { CLAMP: 'clamp' };
export const Easing: unknown = new Proxy(nothing, { get: () => Easing, apply: () => Easing });

export const runOnJS = same;
export const runOnUI = same;
export const scrollTo = nothing;
export const setGestureState = nothing;

export class NativeEventsManager {
  attachEvents() {}
  detachEvents() {}
  updateEvents() {}
}

export default { View, Text, Image, ScrollView, FlatList, createAnimatedComponent: same };
