import { StyleSheet } from 'react-native';

import { fontFamily } from '@/ui/theme';

const faces = StyleSheet.create({
  display: { fontFamily: fontFamily.displaySemibold },
  texts: { fontFamily: fontFamily.extrabold },
});

/**
 * The display face lacks Chinese, Japanese and Korean letters. Between those of the system its thin digits and signs look
 * like a slip, as in "34か月", so such a title is drawn in the face of the texts.
 */
export const titleFace = (title: string) =>
  /[\u1100-\u11ff\u2e80-\uffef]/.test(title) ? faces.texts : faces.display;
