import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { useOneStop } from '@/ui/choice-keys';
import { useField } from '@/ui/field';

type RadioGroupProps = {
  /** What the choice is about; the enclosing field's label without it. */
  label?: string;
  /** A choice closes what the group stands in. */
  ends?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** Things with the role "radio", of which one is chosen. */
export function RadioGroup({ label, ends = false, style, children }: RadioGroupProps) {
  const field = useField();
  return (
    <View
      {...useOneStop()}
      role="radiogroup"
      aria-label={label ?? field.label}
      {...(ends && { dataSet: { ends: '' } })}
      style={style}
    >
      {children}
    </View>
  );
}
