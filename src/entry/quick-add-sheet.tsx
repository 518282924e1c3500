import { lazy, Suspense, useEffect, useState } from 'react';

import { patiently } from '@/shell/missing-code';
import type { Txn } from '@/spending/records';

import type { QuickAddPrefill } from './entry-form';
import type { EntryMode } from './entry-mode';

export type QuickAddSheetProps = {
  visible: boolean;
  /** The caller then clears `visible`, or leaves. */
  onClose: () => void;
  /** The entry to edit; without it the sheet makes a new one. */
  editing?: Txn;
  /** What a new entry begins with. */
  prefill?: QuickAddPrefill | null;
  /** A sentence that a new entry is read from. */
  sentence?: string;
  /** How the amount is entered, when it matters to the caller. */
  mode?: EntryMode | null;
};

const EntrySheet = lazy(patiently(() => import('./entry-sheet')));

/** After the screen that opens the sheet, which then finds its code there. */
const LOADED_AFTER_MS = 500;

/** Where a person records one entry of the spending ledger, or edits it; the same sheet for every way in. */
export function QuickAddSheet(props: QuickAddSheetProps) {
  const [loaded, setLoaded] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLoaded(true), LOADED_AFTER_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    (loaded || props.visible) && (
      <Suspense fallback={null}>
        <EntrySheet {...props} />
      </Suspense>
    )
  );
}
