import type { AiTxnRow } from '@/core/ai-rows';
import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { AiReview } from '@/shell/ai-review';
import { useHf } from '@/spending/hf-provider';
import type { Category } from '@/spending/records';
import { saveTransaction } from '@/spending/txn-requests';

import { tickedRows, touchCards } from './review';
import { RowCard } from './row-card';

type ReviewStepProps = {
  /** The name of the page's form; each row is one of its own. */
  form: string;
  rows: readonly AiTxnRow[];
  categories: readonly Category[];
  /** Null leads back to the text. */
  onChange: (rows: readonly AiTxnRow[] | null) => void;
};

/** The entries that the assistant found. */
export function ReviewStep({ form, rows, categories, onChange }: ReviewStepProps) {
  const t = useText();
  const { refresh } = useApp();
  const { walletById } = useHf();
  const { ready, lacking } = tickedRows(rows);
  return (
    <AiReview
      rows={rows}
      saves={ready.map(({ row, input }) => ({
        row,
        send: () => saveTransaction({ ...input, formName: `${form} ${row.key}` }),
      }))}
      lacking={lacking > 0 ? t('ai.notReady', { count: lacking }) : undefined}
      texts={{ lead: 'ai.reviewLead', save: 'ai.saveN', saved: 'ai.saved', savedSome: 'ai.savedSome' }}
      // The spending ledger follows its own writes.
      refresh={async (sent) => {
        const inputs = ready.slice(0, sent).map(({ input }) => input);
        if (touchCards(inputs, walletById)) await refresh();
      }}
      onChange={onChange}
    >
      {(row, disabled, change) => (
        <RowCard key={row.key} row={row} categories={categories} disabled={disabled} onChange={change} />
      )}
    </AiReview>
  );
}
