import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { ErrorBanner } from '@/ui/error-banner';
import { Sheet } from '@/ui/sheet';
import { Skeleton } from '@/ui/skeleton';

import type * as Form from './txn-entry';
import type { TxnType } from './txn-plan';

type Presets = { presetType?: TxnType; presetAssetId?: string | null };

type CashflowSheetProps = Presets & { visible: boolean; onClose: () => void };

/** Records money that moves in the wealth ledger. The tabs hold it ready, so all but its frame loads once it opens. */
export function CashflowSheet({ visible, ...props }: CashflowSheetProps) {
  return visible ? (
    <TypedAmounts>
      <OpenCashflowSheet {...props} />
    </TypedAmounts>
  ) : null;
}

function OpenCashflowSheet({ onClose, ...presets }: Omit<CashflowSheetProps, 'visible'>) {
  const t = useText();
  const { form, failed, retry } = useForm();
  const [detailed, setDetailed] = useState(false);
  const title = t('cashflowSheet.title');
  return (
    <Sheet
      visible
      onClose={onClose}
      title={title}
      maxHeightRatio={0.95} // A small phone has room for the whole keypad so.
      page={form ? 'form' : 'loading'}
      sub={detailed ? { title, onClose: () => setDetailed(false) } : undefined}
    >
      {form ? (
        <form.TxnEntry {...presets} detailed={detailed} onDetailed={setDetailed} onClose={onClose} />
      ) : failed ? (
        <ErrorBanner message={t('errors.offline')} onRetry={retry} />
      ) : (
        <View role="progressbar" aria-label={t('common.loading')} style={styles.waiting}>
          <Skeleton height={72} />
          <Skeleton height={320} />
        </View>
      )}
    </Sheet>
  );
}

/** The form's code, which a browser fetches now. */
function useForm() {
  const [form, setForm] = useState<typeof Form | null>(null);
  const [failed, setFailed] = useState(false);
  const [tries, setTries] = useState(0);
  useEffect(() => {
    let closed = false;
    import('./txn-entry').then(
      (loaded) => !closed && setForm(loaded),
      () => !closed && setFailed(true),
    );
    return () => {
      closed = true;
    };
  }, [tries]);

  function retry() {
    setFailed(false);
    setTries(tries + 1);
  }
  return { form, failed, retry };
}

const styles = StyleSheet.create({ waiting: { gap: 16 } });
