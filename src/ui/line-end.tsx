import { Text, type StyleProp, type TextStyle } from 'react-native';

export type LineEndProps = { style?: StyleProp<TextStyle>; children: string };

/** One line that is cut at its beginning, so that what was typed last is seen. */
export function LineEnd({ style, children }: LineEndProps) {
  return (
    <Text numberOfLines={1} ellipsizeMode="head" style={style}>
      {children}
    </Text>
  );
}
