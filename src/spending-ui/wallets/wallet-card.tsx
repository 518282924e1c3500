/*
 * Draws a titled section of wallets, one line for each, either pressable or static. `WalletCard`
 * decides by the person's role whether a line leads to editing and puts its subtitle together;
 * `WalletLine` draws what it is handed and formats the balance itself. The presence of `onPress`
 * is what turns a line into a button with a caret, so the role check in `WalletCard` settles both
 * the behaviour and the look of the line.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { dotted } from '@/core/dotted';
import { useText } from '@/i18n/text';
import { useWalletOwner } from '@/spending/labels';
import { walletLook } from '@/spending/looks';
import type { Wallet } from '@/spending/records';
import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { sectionRow, SettingsSection } from '@/ui/settings';
import { colors, font, fontFamily, text } from '@/ui/theme';

import { HfLookThumb } from '../looks/look-glyph';

type WalletCardProps = {
  title: string;
  footer?: string;
  wallets: readonly Wallet[];
  onEdit: (wallet: Wallet) => void;
};

/** Wallets in a card; one's own can be edited. */
export function WalletCard({ title, footer, wallets, onEdit }: WalletCardProps) {
  const t = useText();
  const { signedMoney } = useApp();
  const ownerOf = useWalletOwner();
  const isMine = (wallet: Wallet) => wallet.my_role === 'owner';

  // The order of the parts is the order in which they are read. A condition that fails leaves
  // `false` in the list, so `dotted` has to cope with values that are not text.
  function subOf(wallet: Wallet): string {
    const { scheduled } = wallet;
    const parts = [
      t(`flow.wallet.kinds.${wallet.kind}`),
      ownerOf(wallet),
      !isMine(wallet) && t(`flow.walletRoles.${wallet.my_role}`),
      wallet.exclude_from_total && t('flow.wallet.notInTotal'),
      scheduled !== 0 && t('flow.scheduled.walletSub', { amount: signedMoney(scheduled) }),
    ];
    return dotted(...parts);
  }

  return (
    <SettingsSection title={title} footer={footer}>
      {wallets.map((wallet) => (
        <WalletLine
          key={wallet.id}
          wallet={wallet}
          sub={subOf(wallet)}
          onPress={isMine(wallet) ? () => onEdit(wallet) : undefined}
        />
      ))}
    </SettingsSection>
  );
}

type WalletLineProps = {
  wallet: Wallet;
  sub: string;
  /** For a wallet that is put away. */
  muted?: boolean;
  /**
   * Left out, the line is no button and shows an empty space in place of the caret.
   */
  onPress?: () => void;
};

export function WalletLine({ wallet, sub, muted = false, onPress }: WalletLineProps) {
  const { money, hideBalances } = useApp();
  const { name, balance } = wallet;
  const row = [sectionRow.row, styles.row, usePictureRow()];
  // Hidden balances lose the warning colour too, which by itself would tell that the wallet is
  // overdrawn.
  const negative = balance < 0 && !hideBalances;
  // Goes through the same `money` as the figure on the screen, so that what is read aloud and what
  // is seen agree.
  const label = `${name}, ${money(balance)}, ${sub}`;
  const content: ReactNode = (
    <>
      <RowPicture>
        <View style={muted && styles.muted}>
          <HfLookThumb look={walletLook(wallet)} avatarUrl={wallet.avatar_url} size={muted ? 40 : 44} />
        </View>
      </RowPicture>
      <FigureRow
        name={name}
        figure={
          <FitText style={[styles.balance, negative && styles.negative, muted && styles.mutedText]}>
            {money(balance)}
          </FitText>
        }
      >
        <Text numberOfLines={2} style={[text.title, muted && styles.mutedText]}>
          {name}
        </Text>
        <Text style={text.fine}>{sub}</Text>
      </FigureRow>
      {onPress ? (
        <Icon name="CaretRight" size={CARET} color={colors.slate} />
      ) : (
        <View style={styles.noCaret} />
      )}
    </>
  );
  // `accessible` makes one element of the row: a screen reader speaks `label` once instead of
  // stepping through name, figure and subtitle. The hooks all run above this branch, so their
  // order holds in either case.
  if (!onPress)
    return (
      <View accessible role="img" accessibilityLabel={label} style={row}>
        {content}
      </View>
    );
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={({ pressed }) => [row, pressed && sectionRow.pressed]}
    >
      {content}
    </Pressable>
  );
}

const CARET = 18;

const styles = StyleSheet.create({
  // Keeps the balances in line.
  noCaret: { width: CARET },
  row: { minHeight: 72, gap: 10 },
  muted: { opacity: 0.5 },
  balance: {
    ...text.num,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'right',
  },
  negative: { color: colors.danger },
  mutedText: { color: colors.tertiary },
});
