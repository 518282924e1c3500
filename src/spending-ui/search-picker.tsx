import type { Look } from '@/spending/looks';
import { Picker, type PickerItem } from '@/ui/picker';

import { HfLookThumb } from './looks/look-glyph';

export type SearchPickerItem = PickerItem & { look?: Look; avatarUrl?: string | null };

type SearchPickerProps = Omit<Parameters<typeof Picker<SearchPickerItem>>[0], 'thumbOf' | 'add' | 'none'> & {
  addLabel?: string;
  /** Is told which tab was open. */
  onAdd?: (group?: string) => void;
};

/** Chooses a wallet, a category or something else with a look. */
export function SearchPicker({ addLabel, onAdd, ...picker }: SearchPickerProps) {
  return (
    <Picker
      {...picker}
      thumbOf={({ look, avatarUrl }) => look && <HfLookThumb look={look} avatarUrl={avatarUrl} />}
      add={addLabel && onAdd ? { label: addLabel, onPress: onAdd } : undefined}
    />
  );
}
