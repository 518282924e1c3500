import { StyleSheet, Text, View } from 'react-native';

import { type InfoRow, InfoRows } from '@/ui/info-rows';
import { spacing, text } from '@/ui/theme';

type InfoGroupProps = { title: string; rows: readonly (InfoRow | null | false)[]; note?: string };

/** A heading over its rows; without a row to show there is none. */
export function InfoGroup({ title, rows, note }: InfoGroupProps) {
  if (!rows.some((row) => row && row.value)) return null;
  return (
    <View>
      <Text role="heading" aria-level={2} style={text.title}>
        {title}
      </Text>
      <InfoRows rows={rows} />
      {note !== undefined && <Text style={[text.fine, styles.note]}>{note}</Text>}
    </View>
  );
}

// The rows above keep such a distance to what follows them, too.
const styles = StyleSheet.create({ note: { paddingBottom: spacing.md } });
