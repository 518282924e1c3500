import PixelRatio from 'react-native-web/dist/exports/PixelRatio';

import { FONT_SCALE } from './scale';

export default class LargePixelRatio extends PixelRatio {
  static getFontScale = () => FONT_SCALE;
}
