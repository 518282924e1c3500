import type { TextStyle } from 'react-native';

type HintStyle = TextStyle & { '--hint-size': number };

/** Only the hint gives way: iPhones enlarge the page at a tap on an input whose own letters are below 16 points. */
export function hintStyle(fontSize: number): TextStyle {
  const style: HintStyle = { '--hint-size': fontSize };
  return style;
}
