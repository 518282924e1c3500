import { loadAsync } from 'expo-font';

const faces = {
  BeVietnamPro_400Regular: require('../../assets/fonts/BeVietnamPro_400Regular.ttf'),
  BeVietnamPro_500Medium: require('../../assets/fonts/BeVietnamPro_500Medium.ttf'),
  BeVietnamPro_600SemiBold: require('../../assets/fonts/BeVietnamPro_600SemiBold.ttf'),
  NotoSerifDisplay_400Regular: require('../../assets/fonts/NotoSerifDisplay_400Regular.ttf'),
};

/** Registers the four faces under the family names that the theme uses. */
export function loadFonts(): Promise<unknown>[] {
  return Object.entries(faces).map(([name, file]) => loadAsync({ [name]: file }));
}
