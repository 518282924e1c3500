import { usePathname } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

/** Stands in for a screen that is still to come; the files that use it are the list of what is left. */
export function NotBuilt() {
  return (
    <View style={styles.page}>
      <Text accessibilityRole="header">{usePathname()}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
