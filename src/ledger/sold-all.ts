import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { useConfirm } from '@/ui/confirm';

/** Asks whether an asset was sold completely, though its price leaves a rest of the value on file; null without an answer. */
export function useSoldAllQuestion(): (name: string, rest: number) => Promise<boolean | null> {
  const t = useText();
  const { money } = useApp();
  const confirm = useConfirm();
  return (name, rest) =>
    confirm({
      title: t('txn.soldAllTitle', { name }),
      message: t('txn.soldAllMsg', { rest: money(rest) }),
      confirmLabel: t('txn.soldAllYes'),
      cancelLabel: t('txn.soldAllNo'),
    });
}
