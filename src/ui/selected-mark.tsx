import { View } from 'react-native';

import { Icon } from '@/ui/icon';
import { colors } from '@/ui/theme';

/** Marks the chosen row of a list. */
export function SelectedMark({ size = 24 }: { size?: number }) {
  return (
    <View
      style={{
        width: size,
        height: size,
        borderRadius: size / 2,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: colors.brightGreen,
      }}
    >
      <Icon name="Check" weight="bold" size={Math.round(size * 0.58)} color={colors.forest} />
    </View>
  );
}
