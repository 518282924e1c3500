import useWindowDimensions from 'react-native-web/dist/exports/useWindowDimensions';

import { FONT_SCALE } from './scale';

export default function useLargeDimensions() {
  return { ...useWindowDimensions(), fontScale: FONT_SCALE };
}
