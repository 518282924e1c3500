import { StyleSheet, View } from 'react-native';

import type { Asset, Liability } from '@/core/records';
import { AvatarImage } from '@/ui/avatar-image';
import { CategoryBadge, LiabIcon } from '@/ui/category-icons';
import { colors } from '@/ui/theme';

// The picture of an asset or a debt, or what stands for its type.

const THUMB = 48;

export function AssetThumb({ asset, size = THUMB }: { asset: Asset; size?: number }) {
  return (
    <AvatarImage
      avatarUrl={asset.avatar_url}
      style={{ width: size, height: size, borderRadius: Math.round(size * 0.28) }}
      fallback={<CategoryBadge category={asset.category} size={size} />}
    />
  );
}

export function DebtThumb({ debt, size = THUMB }: { debt: Liability; size?: number }) {
  const shape = { width: size, height: size, borderRadius: Math.round(size * 0.28) };
  return (
    <AvatarImage
      avatarUrl={debt.avatar_url}
      style={shape}
      fallback={
        <View style={[styles.tile, shape]}>
          <LiabIcon category={debt.category} size={Math.round((size * 28) / THUMB)} />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.neutral },
});
