import { useText } from '@/i18n/text';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';

/** Asks before the system's way back closes a form that holds something unsaved. */
export function useUnsavedQuestion(close: () => void): () => void {
  const t = useText();
  const confirm = useConfirm();
  return () =>
    void confirm({
      image: SYSTEM.warning,
      title: t('common.closeUnsaved'),
      confirmLabel: t('common.close'),
      danger: true,
    }).then((sure) => sure && close());
}
