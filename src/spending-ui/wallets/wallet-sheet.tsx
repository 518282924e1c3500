import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { dotted } from '@/core/dotted';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useWalletGroupLabel } from '@/spending/labels';
import { walletLook } from '@/spending/looks';
import type { Wallet } from '@/spending/records';
import { walletsTotal } from '@/spending/totals';
import { ALL_PRIVATE, ALL_SHARED, ALL_WALLETS, isPrivateWallet, sharedGroups } from '@/spending/wallets';
import { useAfterSheet } from '@/ui/after-sheet';
import { Icon, type IconName } from '@/ui/icon';
import { SelectedMark } from '@/ui/selected-mark';
import { RowIcon, SettingsRow, SettingsSection } from '@/ui/settings';
import { Sheet } from '@/ui/sheet';
import { colors, spacing, text } from '@/ui/theme';

import { LedgerGate } from '../ledger-gate';
import { HfLookThumb } from '../looks/look-glyph';
import { WalletEditSheet } from './wallet-edit-sheet';

type WalletSheetProps = { visible: boolean; onClose: () => void };

/** Chooses whose figures the spending screens show: all wallets, a group of them or one. */
export function WalletSheet({ visible, onClose }: WalletSheetProps) {
  const t = useText();
  const afterSheet = useAfterSheet();
  const [edited, setEdited] = useState<Wallet | 'new' | null>(null);

  function edit(wallet: Wallet | 'new') {
    onClose();
    afterSheet(() => setEdited(wallet));
  }

  return (
    <>
      <Sheet visible={visible} onClose={onClose} title={t('flow.wallet.pickTitle')} maxHeightRatio={0.92}>
        <LedgerGate skeleton={['list']}>
          <Choices onClose={onClose} onEdit={edit} />
        </LedgerGate>
        <SettingsSection>
          <SettingsRow
            left={<RowIcon name="Plus" />}
            title={t('flow.wallet.add')}
            onPress={() => edit('new')}
          />
        </SettingsSection>
      </Sheet>
      <WalletEditSheet wallet={edited} onClose={() => setEdited(null)} />
    </>
  );
}

type ChoicesProps = { onClose: () => void; onEdit: (wallet: Wallet) => void };

function Choices({ onClose, onEdit }: ChoicesProps) {
  const t = useText();
  const { money, session } = useApp();
  const groupLabel = useWalletGroupLabel();
  const { wallets, viewWallet, setView } = useHf();
  const me = session?.user.id ?? '';
  const mine = wallets.filter((wallet) => isPrivateWallet(wallet, me));
  const others = wallets.filter((wallet) => !isPrivateWallet(wallet, me));

  function choose(view: string) {
    setView(view);
    onClose();
  }

  if (wallets.length === 0)
    return (
      <View style={styles.empty}>
        <Text style={text.title}>{t('flow.wallet.empty')}</Text>
        <Text style={text.muted}>{t('flow.wallet.emptySub')}</Text>
      </View>
    );

  const split = mine.length > 0 && others.length > 0;
  const groups: readonly (readonly [view: string, icon: IconName, title: string, of: readonly Wallet[]])[] = [
    [ALL_WALLETS, 'Wallet', t('flow.wallet.all'), wallets],
    ...(split
      ? ([
          [ALL_PRIVATE, 'Lock', t('flow.wallet.allPrivate'), mine],
          [ALL_SHARED, 'UsersThree', t('flow.wallet.allShared'), others],
        ] as const)
      : []),
  ];
  const rows = (of: readonly Wallet[]) =>
    of.map((wallet) => (
      <WalletRow
        key={wallet.id}
        wallet={wallet}
        selected={wallet.id === viewWallet}
        onPress={() => choose(wallet.id)}
        onEdit={wallet.owner_id === me ? () => onEdit(wallet) : undefined}
      />
    ));
  return (
    <>
      <SettingsSection>
        {groups.map(([view, icon, title, of]) => (
          <SettingsRow
            key={view}
            left={<RowIcon name={icon} />}
            title={title}
            sub={money(walletsTotal(of))}
            right={view === viewWallet ? <SelectedMark /> : <View />}
            selected={view === viewWallet}
            onPress={() => choose(view)}
          />
        ))}
      </SettingsSection>
      {mine.length > 0 && <SettingsSection title={groupLabel('private')}>{rows(mine)}</SettingsSection>}
      {sharedGroups(wallets, me).map(({ owner, items }) => (
        <SettingsSection key={owner} title={groupLabel(owner)}>
          {rows(items)}
        </SettingsSection>
      ))}
    </>
  );
}

type WalletRowProps = {
  wallet: Wallet;
  selected: boolean;
  onPress: () => void;
  /** Of the person's own wallets. */
  onEdit?: () => void;
};

/** A wallet with its balance and what the person may do with it. */
function WalletRow({ wallet, selected, onPress, onEdit }: WalletRowProps) {
  const t = useText();
  const { money } = useApp();
  const sub = [
    money(wallet.balance),
    wallet.exclude_from_total && t('flow.wallet.notInTotal'),
    !onEdit && t(`flow.walletRoles.${wallet.my_role}`),
  ];
  return (
    <View style={styles.row}>
      <View style={styles.choice}>
        <SettingsRow
          left={<HfLookThumb look={walletLook(wallet)} avatarUrl={wallet.avatar_url} size={36} />}
          title={wallet.name}
          sub={dotted(...sub)}
          right={selected ? <SelectedMark /> : <View />}
          selected={selected}
          ruled={false}
          onPress={onPress}
        />
      </View>
      {onEdit && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${t('flow.wallet.edit')}: ${wallet.name}`}
          onPress={onEdit}
          style={({ pressed }) => [styles.pencil, pressed && styles.pressed]}
        >
          <Icon name="PencilSimple" size={20} color={colors.slate} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { gap: spacing.xs },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
  },
  choice: { flex: 1 },
  pencil: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', marginRight: -spacing.sm },
  pressed: { opacity: 0.6 },
});
