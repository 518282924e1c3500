import { useFonts } from 'expo-font';
import { Slot } from 'expo-router';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { useLanguageReady } from '@/core/language';
import { FONT_FACES } from '@/ui/fonts';

export default function GalleryLayout() {
  const [loaded, failed] = useFonts(FONT_FACES);
  const textsReady = useLanguageReady();
  if (!textsReady || (!loaded && !failed)) return null;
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
