/*
 * Wraps whichever gallery route is open in the gesture, safe-area and keyboard roots, and renders
 * nothing until texts and fonts are ready.
 */
import { Slot } from 'expo-router';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { useLanguageReady } from '@/core/language';
import { useFontsSettled } from '@/ui/fonts';
import { KeyboardRoot } from '@/ui/keyboard';

export default function GalleryLayout() {
  const fontsSettled = useFontsSettled();
  const textsReady = useLanguageReady();
  // Both hooks stand above this return, as React needs the same hooks at each render.
  if (!textsReady || !fontsSettled) return null;
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <SafeAreaProvider>
        <KeyboardRoot>
          <Slot />
        </KeyboardRoot>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  );
}
