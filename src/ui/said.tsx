import { Text, type StyleProp, type TextStyle } from 'react-native';

import { useHeard } from '@/ui/announce';

type SaidProps = {
  /** False while the text in this place answers nobody. */
  answers?: boolean;
  id?: string;
  style?: StyleProp<TextStyle>;
  children: string;
};

/** A text that answers what somebody types, to be heard as well as seen. */
export function Said({ answers = true, ...shown }: SaidProps) {
  useHeard(answers ? shown.children : undefined);
  return <Text {...(answers && { role: 'alert', 'aria-live': 'polite' })} {...shown} />;
}
