import { useFocusEffect } from 'expo-router';
import { type ReactNode, use, useCallback, useEffect, useState } from 'react';

import { useApp } from '@/core/app-state';
import { KeptSheetContext, takeLeftSheet, usePlace } from '@/core/kept-form';
import { CoveredContext } from '@/ui/covered';
import { noteReturnedSheet } from '@/ui/open-forms';

type KeptSheetProps = {
  /** That of its form, as `useSheetForm` gives it; without one the sheet keeps nothing. */
  name: string | undefined;
  visible: boolean;
  onClose: () => void;
  children: (onClose: () => void) => ReactNode;
};

/** Stands around a sheet with a form, and opens it again when the phone ended the app meanwhile. */
export function KeptSheet({ name, visible, onClose, children }: KeptSheetProps) {
  const path = usePlace();
  const { householdKnown } = useApp();
  // What was typed is in the household's currency, and no sheet opens above the lock.
  const ready = !use(CoveredContext) && householdKnown;
  const [returned, setReturned] = useState(false);
  useFocusEffect(
    useCallback(() => {
      if (name && ready && takeLeftSheet(name, path)) setReturned(true);
    }, [name, path, ready]),
  );
  useEffect(() => {
    if (returned) noteReturnedSheet();
  }, [returned]);
  if (!visible && !returned) return null;
  const close = () => {
    setReturned(false);
    onClose();
  };
  return <KeptSheetContext value={{ name, returned }}>{children(close)}</KeptSheetContext>;
}
