import { StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import type { Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import { setLiabilityClosed } from '@/spending/card-requests';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { canCloseLiability } from './payments';

/** Offers to close a debt that is paid off, and to open a closed one again. Takes it with the balance owed today. */
export function LiabilityStatusBox({ liability }: { liability: Liability }) {
  const t = useText();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const { liabilities, canWrite } = useApp();
  const { id, name, category, status, current_balance: live } = liability;
  const card = category === 'CreditCard';
  const stored = liabilities.find((debt) => debt.id === id)?.current_balance ?? 0;

  async function close() {
    const agreed = await confirm({
      title: t('liabilityDetail.closeConfirmTitle', { name }),
      message: t(card ? 'liabilityDetail.closeConfirmCard' : 'liabilityDetail.closeConfirmMsg'),
      image: SYSTEM.warning,
      confirmLabel: t('liabilityDetail.closeBtn'),
    });
    if (agreed) await write(() => setLiabilityClosed(id, true), { done: t('liabilityDetail.closedOk') });
  }

  const reopen = () => write(() => setLiabilityClosed(id, false), { done: t('liabilityDetail.reopenedOk') });

  if (status === 'Closed')
    return (
      <InfoBox>
        <Text style={text.title}>{t('liabilityDetail.closedTitle')}</Text>
        <Text style={text.fine}>{t('liabilityDetail.closedBody')}</Text>
        {canWrite && (
          <Button
            size="sm"
            variant="ghost"
            title={t('liabilityDetail.reopenBtn')}
            disabled={busy}
            onPress={reopen}
            style={styles.button}
          />
        )}
      </InfoBox>
    );
  if (!canWrite || !canCloseLiability(stored, live)) return null;
  return (
    <InfoBox tone="mint">
      <Text style={text.title}>{t('liabilityDetail.closeTitle')}</Text>
      <Text style={text.fine}>{t(card ? 'liabilityDetail.closeBodyCard' : 'liabilityDetail.closeBody')}</Text>
      <Button
        size="sm"
        title={t('liabilityDetail.closeBtn')}
        disabled={busy}
        onPress={close}
        style={styles.button}
      />
    </InfoBox>
  );
}

const styles = StyleSheet.create({ button: { alignSelf: 'flex-start' } });
