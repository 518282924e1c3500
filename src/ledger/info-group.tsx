import { StyleSheet, Text, View } from 'react-native';

import { type InfoRow, InfoRows } from '@/ui/info-rows';
import { text } from '@/ui/theme';

type InfoGroupProps = { title: string; rows: readonly (InfoRow | null | false)[]; note?: string };

/** A heading over its rows; without a row to show there is none. */
export function InfoGroup({ title, rows, note }: InfoGroupProps) {
  if (!rows.some((row) => row && row.value)) return null;
  return (
    <View style={styles.group}>
      <Text role="heading" aria-level={2} style={text.title}>
        {title}
      </Text>
      <InfoRows rows={rows} />
      {note !== undefined && <Text style={text.fine}>{note}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({ group: { gap: 12, paddingBottom: 12 } });
