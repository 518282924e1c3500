/** The addresses of the files, packed for browsers. */
const faces: Record<string, string> = {
  BeVietnamPro_400Regular: require('../../assets/fonts/BeVietnamPro_400Regular.woff2'),
  BeVietnamPro_500Medium: require('../../assets/fonts/BeVietnamPro_500Medium.woff2'),
  BeVietnamPro_600SemiBold: require('../../assets/fonts/BeVietnamPro_600SemiBold.woff2'),
  NotoSerifDisplay_400Regular: require('../../assets/fonts/NotoSerifDisplay_400Regular.woff2'),
};

/** Registers the four faces under the family names that the theme uses. */
export function loadFonts(): Promise<unknown>[] {
  return Object.entries(faces).map(([name, file]) => {
    const face = new FontFace(name, `url("${file}")`);
    document.fonts.add(face);
    return face.load();
  });
}
