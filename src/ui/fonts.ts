/** The four faces by the family names that the theme uses. */
export const FONT_FACES = {
  BeVietnamPro_400Regular: require('../../assets/fonts/BeVietnamPro_400Regular.ttf'),
  BeVietnamPro_500Medium: require('../../assets/fonts/BeVietnamPro_500Medium.ttf'),
  BeVietnamPro_600SemiBold: require('../../assets/fonts/BeVietnamPro_600SemiBold.ttf'),
  NotoSerifDisplay_400Regular: require('../../assets/fonts/NotoSerifDisplay_400Regular.ttf'),
};
