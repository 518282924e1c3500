/** The four faces by the family names that the theme uses, packed for browsers. */
export const FONT_FACES = {
  BeVietnamPro_400Regular: require('../../assets/fonts/BeVietnamPro_400Regular.woff2'),
  BeVietnamPro_500Medium: require('../../assets/fonts/BeVietnamPro_500Medium.woff2'),
  BeVietnamPro_600SemiBold: require('../../assets/fonts/BeVietnamPro_600SemiBold.woff2'),
  NotoSerifDisplay_400Regular: require('../../assets/fonts/NotoSerifDisplay_400Regular.woff2'),
};
