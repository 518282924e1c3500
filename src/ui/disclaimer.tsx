import { Text } from 'react-native';

import { text } from '@/ui/theme';

export function Disclaimer({ text: said }: { text: string }) {
  return <Text style={text.smallPrint}>{said}</Text>;
}
