import { StyleSheet, Text } from 'react-native';

import { colors, font, fontFamily } from '@/ui/theme';

export function Disclaimer({ text }: { text: string }) {
  return <Text style={styles.fine}>{text}</Text>;
}

const styles = StyleSheet.create({
  fine: { fontSize: font.tiny, lineHeight: 17, fontFamily: fontFamily.regular, color: colors.tertiary },
});
