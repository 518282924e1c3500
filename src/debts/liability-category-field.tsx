/*
 * Lets the user choose the type of a debt from a list with an icon for each entry. It keeps no
 * choice of its own: the parent passes the current value and has to store what `onChange` reports,
 * or the selection stays as it was.
 */
import { StyleSheet, View } from 'react-native';

import { liabCatLabel, liabilityCategoryList } from '@/core/categories';
import type { LiabilityCategory } from '@/core/records';
import { useText } from '@/i18n/text';
import { LiabIcon } from '@/ui/category-icons';
import { Picker } from '@/ui/picker';
import { colors } from '@/ui/theme';

type LiabilityCategoryFieldProps = {
  value: LiabilityCategory;
  onChange: (category: LiabilityCategory) => void;
};

export function LiabilityCategoryField({ value, onChange }: LiabilityCategoryFieldProps) {
  const t = useText();
  return (
    <Picker
      items={liabilityCategoryList.map((category) => ({
        id: category,
        title: liabCatLabel(t, category),
        category,
      }))}
      selectedId={value}
      onSelect={(id) => {
        // The lookup turns the picker's id back into a typed category without a cast. An id that
        // is not in the list finds nothing and is dropped.
        const chosen = liabilityCategoryList.find((category) => category === id);
        if (chosen) onChange(chosen);
      }}
      placeholder={t('pickers.pickDebtType')}
      title={t('pickers.pickDebtType')}
      thumbOf={({ category }) => (
        <View style={styles.tile}>
          <LiabIcon category={category} size={24} />
        </View>
      )}
    />
  );
}

const styles = StyleSheet.create({
  tile: {
    width: 40,
    height: 40,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
});
