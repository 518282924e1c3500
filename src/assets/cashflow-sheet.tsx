import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useKeptState } from '@/core/kept-form';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { patiently } from '@/shell/missing-code';
import { ErrorBanner } from '@/ui/error-banner';
import { KeptSheet } from '@/ui/kept-sheet';
import { Sheet } from '@/ui/sheet';
import { Skeleton } from '@/ui/skeleton-block';

import type { TxnBegun } from './txn-draft';
import type * as Form from './txn-entry';
import type { TxnType } from './txn-plan';

type Presets = {
  presetType?: TxnType;
  presetAssetId?: string | null;
  /** What has been typed of it elsewhere. */
  begun?: TxnBegun;
};

type CashflowSheetProps = Presets & { visible: boolean; onClose: () => void };

/** Records money that moves in the wealth ledger. The tabs hold it ready, so all but its frame loads once it opens. */
export function CashflowSheet({ visible, onClose, ...presets }: CashflowSheetProps) {
  return (
    <KeptSheet name="cash flow" visible={visible} onClose={onClose}>
      {(close) => (
        <TypedAmounts>
          <OpenCashflowSheet {...presets} onClose={close} />
        </TypedAmounts>
      )}
    </KeptSheet>
  );
}

function OpenCashflowSheet({ onClose, ...presets }: Omit<CashflowSheetProps, 'visible'>) {
  const t = useText();
  const { form, offline } = useForm();
  const [detailed, setDetailed] = useKeptState('cash flow', () => Boolean(presets.begun?.expr));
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
      ) : (
        <View style={styles.waiting}>
          {offline && <ErrorBanner message={t('crash.offline')} />}
          <View accessible role="progressbar" aria-label={t('common.loading')} style={styles.waiting}>
            <Skeleton height={72} />
            <Skeleton height={320} />
          </View>
        </View>
      )}
    </Sheet>
  );
}

/** The form's code, which a browser fetches now. */
function useForm() {
  const [form, setForm] = useState<typeof Form | null>(null);
  const [offline, setOffline] = useState(false);
  useEffect(() => {
    let closed = false;
    const load = patiently(
      () => import('./txn-entry'),
      () => !closed && setOffline(true),
    );
    load().then(
      (loaded) => !closed && setForm(loaded),
      (error: unknown) => {
        // What stands around the screen knows what to do without the code.
        const fail = () => {
          throw error;
        };
        if (!closed) setForm(fail);
      },
    );
    return () => {
      closed = true;
    };
  }, []);
  return { form, offline };
}

const styles = StyleSheet.create({ waiting: { gap: 16 } });
