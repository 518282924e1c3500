import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { useNumberFormat } from '@/core/number-format';
import { useRead } from '@/core/read';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import type { Wallet } from '@/spending/records';
import { archiveWallet, deleteWallet, fetchWalletTxnCount } from '@/spending/wallet-requests';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { FitText } from '@/ui/fit-text';
import { FoldHead } from '@/ui/fold-head';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { SettingsSection } from '@/ui/settings';
import { Sheet } from '@/ui/sheet';
import { buttonGap, spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { WalletLine } from './wallet-card';

/** The person's archived wallets, folded away below the others. */
export function ArchivedWalletsSection() {
  const t = useText();
  const formatDate = useDateFormat();
  const { archivedWallets } = useHf();
  const [open, setOpen] = useState(false);
  const [pressed, setPressed] = useState<Wallet | null>(null);

  const subOf = ({ kind, archived_at: since }: Wallet) =>
    dotted(t(`flow.wallet.kinds.${kind}`), since && t('flow.wallet.archivedOn', { date: formatDate(since) }));

  return (
    <>
      {archivedWallets.length > 0 && (
        <View style={styles.section}>
          <FoldHead
            title={t('flow.wallet.archivedSection', { count: archivedWallets.length })}
            open={open}
            onToggle={() => setOpen(!open)}
          />
          {open && (
            <SettingsSection>
              {archivedWallets.map((wallet) => (
                <WalletLine
                  key={wallet.id}
                  wallet={wallet}
                  sub={subOf(wallet)}
                  muted
                  onPress={() => setPressed(wallet)}
                />
              ))}
            </SettingsSection>
          )}
        </View>
      )}
      <ArchivedWalletSheet wallet={pressed} onClose={() => setPressed(null)} />
    </>
  );
}

type ArchivedWalletSheetProps = { wallet: Wallet | null; onClose: () => void };

function ArchivedWalletSheet({ wallet, onClose }: ArchivedWalletSheetProps) {
  return (
    <Sheet visible={wallet !== null} onClose={onClose} title={wallet?.name}>
      {wallet && <ArchivedWallet key={wallet.id} wallet={wallet} onClose={onClose} />}
    </Sheet>
  );
}

function ArchivedWallet({ wallet, onClose }: { wallet: Wallet; onClose: () => void }) {
  const t = useText();
  const confirm = useConfirm();
  const { money } = useApp();
  const { num } = useNumberFormat();
  const { reload } = useHf();
  const { busy, write } = useWrite();
  const { id, name } = wallet;
  const { data: count } = useRead(`entries of wallet ${id}`, () => fetchWalletTxnCount(id));
  const leaving = { then: onClose, atOnce: true, refresh: reload };

  async function erase() {
    const agreed = await confirm({
      image: SYSTEM.warning,
      title: t('flow.wallet.deleteTitle'),
      message: t('flow.wallet.deleteConfirm', { name }),
      confirmLabel: t('flow.wallet.delete'),
      danger: true,
    });
    if (agreed) await write(() => deleteWallet(id), { done: t('flow.wallet.deleted', { name }), ...leaving });
  }

  return (
    <>
      <InfoBox>
        <Text style={text.muted}>{t('flow.wallet.archivedBalance')}</Text>
        <FitText style={text.h2}>{money(wallet.balance)}</FitText>
        <Text style={text.fine}>{t('flow.wallet.archivedNote')}</Text>
      </InfoBox>
      <View style={styles.buttons}>
        <Button
          title={t('flow.wallet.reopen')}
          disabled={busy}
          onPress={() =>
            write(() => archiveWallet(id, false), { done: t('flow.wallet.reopened', { name }), ...leaving })
          }
        />
        {count === 0 && (
          <Button variant="ghost" title={t('flow.wallet.delete')} disabled={busy} onPress={erase} />
        )}
      </View>
      {count !== undefined && count > 0 && (
        <Text style={text.fine}>{t('flow.wallet.deleteBlocked', { count: num(count, 0) })}</Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  buttons: { gap: buttonGap },
});
