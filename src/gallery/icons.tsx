/*
 * Shows the category and transaction icons, then the names in the icon set for one weight at a
 * time. The weight chosen in the tab bar decides which table of paths is listed, and each name is
 * drawn in that same weight.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { assetCategoryList, liabilityCategoryList } from '@/core/categories';
import { CategoryBadge, LiabIcon, TxnIcon } from '@/ui/category-icons';
import { Icon, type IconName, type IconWeight } from '@/ui/icon';
import { iconPaths } from '@/ui/icon-paths';
import { TabBar } from '@/ui/tabs';
import { colors, spacing, text } from '@/ui/theme';

/**
 * Object.keys returns plain strings, hence the cast. Tabs come from the table itself, so a new
 * weight appears here without further work.
 */
const weights = (Object.keys(iconPaths) as IconWeight[]).map((key) => ({ key, label: key }));

export default function IconsPage() {
  const [weight, setWeight] = useState<IconWeight>('light');
  // Read from the chosen weight and not from a fixed list, so a name is never drawn in a weight
  // that has no entry for it.
  const names = Object.keys(iconPaths[weight]) as IconName<IconWeight>[];
  return (
    <ScrollView
      style={{ backgroundColor: colors.white }}
      contentContainerStyle={{ padding: spacing.md, gap: spacing.lg }}
    >
      <Wrap>
        {assetCategoryList.map((category) => (
          <CategoryBadge key={category} category={category} />
        ))}
        <CategoryBadge category="Gold" radius={22} />
      </Wrap>
      <Wrap>
        {liabilityCategoryList.map((category) => (
          <LiabIcon key={category} category={category} />
        ))}
        <TxnIcon type="In" kind="Normal" />
        <TxnIcon type="Out" kind="Normal" />
        <TxnIcon type="In" kind="Transfer" />
        <TxnIcon type="In" kind="DebtPayment" />
      </Wrap>
      <TabBar tabs={weights} active={weight} onChange={setWeight} />
      <Wrap>
        {names.map((name) => (
          <View key={name} style={{ width: 76, alignItems: 'center', gap: spacing.xs }}>
            <Icon name={name} weight={weight} size={28} color={colors.forest} />
            <Text numberOfLines={1} style={[text.muted, { fontSize: 10 }]}>
              {name}
            </Text>
          </View>
        ))}
      </Wrap>
    </ScrollView>
  );
}

/**
 * Lines break where the width runs out, with the same gap between items and between lines.
 */
function Wrap({ children }: { children: React.ReactNode }) {
  return <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md }}>{children}</View>;
}
