import { StyleSheet, Text } from 'react-native';

import { useApp } from '@/core/app-state';
import type { Outcome } from '@/core/outcome';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

type StatusBoxProps = {
  /** Whose texts it speaks in. */
  of: 'assetDetail' | 'liabilityDetail';
  name: string;
  closed: boolean;
  /** What closing means, in the box and in the question before it. */
  closeBody: string;
  closeQuestion: string;
  setClosed: (closed: boolean) => Promise<Outcome>;
};

/** Offers to close a record that is empty or paid off, and to open a closed one again. */
export function StatusBox({ of, name, closed, closeBody, closeQuestion, setClosed }: StatusBoxProps) {
  const t = useText();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const { canWrite } = useApp();

  async function close() {
    const agreed = await confirm({
      title: t(`${of}.closeConfirmTitle`, { name }),
      message: closeQuestion,
      image: SYSTEM.warning,
      confirmLabel: t(`${of}.closeBtn`),
    });
    if (agreed) await write(() => setClosed(true), { done: t(`${of}.closedOk`) });
  }

  const reopen = () => write(() => setClosed(false), { done: t(`${of}.reopenedOk`) });

  return (
    <InfoBox tone={closed ? 'neutral' : 'mint'}>
      <Text style={text.title}>{t(closed ? `${of}.closedTitle` : `${of}.closeTitle`)}</Text>
      <Text style={text.fine}>{closed ? t(`${of}.closedBody`) : closeBody}</Text>
      {canWrite && (
        <Button
          size="sm"
          variant={closed ? 'ghost' : 'primary'}
          title={t(closed ? `${of}.reopenBtn` : `${of}.closeBtn`)}
          disabled={busy}
          onPress={closed ? reopen : close}
          style={styles.button}
        />
      )}
    </InfoBox>
  );
}

const styles = StyleSheet.create({ button: { alignSelf: 'flex-start' } });
