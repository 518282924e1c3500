import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { type TextKey, useText } from '@/i18n/text';
import { ProfileAvatarButton } from '@/shell/profile-avatar-button';
import { useHf } from '@/spending/hf-provider';
import { walletLook } from '@/spending/looks';
import { ALL_PRIVATE, ALL_SHARED } from '@/spending/wallets';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useFontScale } from '@/ui/large-text';
import { useResponsive } from '@/ui/responsive';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

import { HfLookThumb } from './looks/look-glyph';
import { WalletSheet } from './wallets/wallet-sheet';

/** The right end of the header of the spending tabs: whose figures they show, and the account. */
export function FlowHeaderActions({ children }: { children?: ReactNode }) {
  const [choosing, setChoosing] = useState(false);
  return (
    <View style={styles.actions}>
      {children}
      <WalletChip narrow={Boolean(children)} onPress={() => setChoosing(true)} />
      <ProfileAvatarButton href="/flow/account" labelKey="flow.tabs.account" />
      <WalletSheet visible={choosing} onClose={() => setChoosing(false)} />
    </View>
  );
}

const GROUP_LABELS = new Map<string, TextKey>([
  [ALL_PRIVATE, 'flow.wallet.allPrivate'],
  [ALL_SHARED, 'flow.wallet.allShared'],
]);

/** Whose figures the wallet view shows; null while it is that of all wallets. */
export function useViewName(): string | null {
  const t = useText();
  const { wallets, viewWallet } = useHf();
  const group = GROUP_LABELS.get(viewWallet);
  return wallets.find(({ id }) => id === viewWallet)?.name ?? (group ? t(group) : null);
}

/** Below these widths the chip shows little more than its picture, so that the screen's title is not cut off. */
const NARROW = { alone: 380, crowded: 440 };
const MAX_SCALE = 1.3;

type WalletChipProps = {
  /** Leaves the title of a phone's screen the room that another button beside it takes. */
  narrow?: boolean;
  /** Shares the header with a title in its middle. */
  crowded?: boolean;
  onPress: () => void;
};

/** Shows the wallet view and opens its choice. */
export function WalletChip({ narrow = false, crowded = false, onPress }: WalletChipProps) {
  const t = useText();
  const { width, wide } = useResponsive();
  const { wallets, viewWallet } = useHf();
  const picked = wallets.find(({ id }) => id === viewWallet);
  const name = useViewName();
  const label = name ?? t('flow.wallet.all');
  const room = width / useFontScale(MAX_SCALE);
  const tight = room < NARROW[crowded ? 'crowded' : 'alone'];
  // Where nothing else names it, what one wallet holds would pass for the total.
  const pictureOnly = tight && (name === null || narrow || crowded);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${t('flow.wallet.chipA11y')}: ${label}`}
      onPress={onPress}
      style={({ pressed }) => [
        styles.chip,
        narrow && !wide && styles.narrow,
        tight && styles.tight,
        pictureOnly && styles.round,
        pressed && styles.pressed,
      ]}
    >
      {picked ? (
        <HfLookThumb look={walletLook(picked)} avatarUrl={picked.avatar_url} size={24} />
      ) : (
        <Icon name="Wallet" size={18} color={colors.forest} />
      )}
      {!pictureOnly && (
        <>
          <FitText minimumFontScale={0.75} maxFontSizeMultiplier={MAX_SCALE} style={styles.label}>
            {label}
          </FitText>
          <Icon name="CaretDown" weight="bold" size={12} color={colors.forest} />
        </>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  chip: {
    minHeight: 44,
    maxWidth: 160,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
    backgroundColor: colors.neutral,
  },
  narrow: { maxWidth: 146 },
  tight: { maxWidth: 128 },
  round: { width: 44, justifyContent: 'center', paddingHorizontal: 0 },
  pressed: { backgroundColor: colors.grey200 },
  label: { flexShrink: 1, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
});
