import { Slot } from 'expo-router';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { useLanguageReady } from '@/core/language';
import { useFontsSettled } from '@/ui/fonts';

export default function GalleryLayout() {
  const fontsSettled = useFontsSettled();
  const textsReady = useLanguageReady();
  if (!textsReady || !fontsSettled) return null;
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <SafeAreaProvider>
        <KeyboardProvider>
          <Slot />
        </KeyboardProvider>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  );
}
