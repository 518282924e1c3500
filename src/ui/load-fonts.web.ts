import { text } from '@/ui/theme';

/** The addresses of the files, packed for browsers. */
const faces: Record<string, string> = {
  BeVietnamPro_400Regular: require('../../assets/fonts/BeVietnamPro_400Regular.woff2'),
  BeVietnamPro_500Medium: require('../../assets/fonts/BeVietnamPro_500Medium.woff2'),
  BeVietnamPro_600SemiBold: require('../../assets/fonts/BeVietnamPro_600SemiBold.woff2'),
  NotoSerifDisplay_400Regular: require('../../assets/fonts/NotoSerifDisplay_400Regular.woff2'),
};

/**
 * Chinese, Japanese and Korean letters, which our faces lack, come from the system: in this weight, so that titles and
 * buttons stand out there, too. Our own faces claim the same weight, or they would be drawn bolder than they are.
 */
const weightOf = (face: string) => (face === text.body.fontFamily ? '400' : '600');

/** The theme's own styles use all four families, so that each has its rule in the page by now. */
function styleFamilies() {
  const rules = Array.from(document.styleSheets).flatMap((sheet) => Array.from(sheet.cssRules));
  for (const rule of rules) {
    if (!(rule instanceof CSSStyleRule) || !(rule.style.fontFamily in faces)) continue;
    rule.selectorText += `, [style*=${rule.style.fontFamily}]`; // Animated texts carry their face themselves.
    rule.style.fontWeight = weightOf(rule.style.fontFamily);
    // Else the serif's hairlines vanish on monitors with few dots.
    if (rule.style.fontFamily.startsWith('NotoSerif')) rule.style.textRendering = 'geometricPrecision';
  }
}

/** Registers the four faces under the family names that the theme uses. */
export function loadFonts(): Promise<unknown>[] {
  styleFamilies();
  return Object.entries(faces).map(([name, file]) => {
    const face = new FontFace(name, `url("${file}")`, { weight: weightOf(name) });
    document.fonts.add(face);
    return face.load();
  });
}
