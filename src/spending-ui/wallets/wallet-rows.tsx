import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { isPayLater } from '@/spending/cards';
import type { Wallet } from '@/spending/records';
import { useConfirm } from '@/ui/confirm';
import { RowIcon, SettingsRow, SettingsSection } from '@/ui/settings';
import { Switch } from '@/ui/switch';

import { Hint } from '../hint';
import type { WalletForm } from './wallet-form';

type WalletSwitchesProps = {
  form: WalletForm;
  wasShared?: boolean;
  onChange: (changed: Partial<WalletForm>) => void;
};

/** Where a wallet counts and who sees it. */
export function WalletSwitches({ form, wasShared = false, onChange }: WalletSwitchesProps) {
  const t = useText();
  const confirm = useConfirm();

  async function share(on: boolean) {
    const agreed =
      !on ||
      (await confirm({
        title: t('flow.wallet.shareConfirmTitle'),
        message: t('flow.wallet.shareConfirm', { name: form.name.trim() || t('flow.wallet.add') }),
        confirmLabel: t('flow.wallet.shareOn'),
      }));
    if (agreed) onChange({ shared: on });
  }

  return (
    <SettingsSection>
      <SettingsRow
        title={t('flow.wallet.excludeTotal')}
        sub={t('flow.wallet.excludeTotalSub')}
        right={
          <Switch
            label={t('flow.wallet.excludeTotal')}
            value={form.excludeFromTotal}
            onChange={(excludeFromTotal) => onChange({ excludeFromTotal })}
          />
        }
      />
      <SettingsRow
        title={t('flow.wallet.share')}
        sub={t(wasShared && !form.shared ? 'flow.wallet.unshareSub' : 'flow.wallet.shareSub')}
        right={
          <Switch
            label={t('flow.wallet.share')}
            value={form.shared}
            onChange={(shared) => void share(shared)}
          />
        }
      />
    </SettingsSection>
  );
}

type WalletToolsProps = {
  form: WalletForm;
  /** A stored one that follows no debt. */
  wallet: Wallet;
  onOpen: (page: 'link' | 'rebalance') => void;
};

/** How the balance of a wallet is put right, and a card tied to its debt. */
export function WalletTools({ form, wallet, onOpen }: WalletToolsProps) {
  const t = useText();
  const { canWrite } = useApp();
  const isCard = wallet.kind === 'credit_card' && form.kind === 'credit_card';
  return (
    <SettingsSection>
      {isCard && canWrite && (
        <SettingsRow
          left={<RowIcon name="Link" />}
          title={t('flow.card.linkCta')}
          sub={t('flow.card.linkRowSub')}
          onPress={() => onOpen('link')}
        />
      )}
      <SettingsRow
        left={<RowIcon name="Scales" />}
        title={t('flow.rebalance.title')}
        sub={t('flow.rebalance.rowSub')}
        onPress={() => onOpen('rebalance')}
      />
    </SettingsSection>
  );
}

/** Nobody has less than no cash: something that came in was not recorded. */
export function BelowZero({ wallet, onReconcile }: { wallet: Wallet; onReconcile: () => void }) {
  const t = useText();
  const { hideBalances } = useApp();
  const canOwe = wallet.kind === 'bank' || wallet.kind === 'credit_card' || isPayLater(wallet.name);
  if (canOwe || wallet.balance >= 0 || hideBalances) return null;
  return (
    <Hint
      warning
      text={t('flow.wallet.belowZero')}
      action={{ title: t('flow.rebalance.title'), onPress: onReconcile }}
    />
  );
}
