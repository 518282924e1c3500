import { useFocusEffect } from 'expo-router';
import { type ReactNode, useCallback, useEffect, useState } from 'react';

import { ReturnedSheet, takeLeftSheet, usePlace } from '@/core/kept-form';
import { noteReturnedSheet } from '@/ui/open-forms';

type KeptSheetProps = {
  /** That of a `useKeptState` in it; without one the sheet keeps nothing. */
  name: string | undefined;
  visible: boolean;
  onClose: () => void;
  children: (onClose: () => void) => ReactNode;
};

/** Stands around a sheet with a form for something new, and opens it again when the phone ended the app meanwhile. */
export function KeptSheet({ name, visible, onClose, children }: KeptSheetProps) {
  const path = usePlace();
  const [returned, setReturned] = useState(false);
  useFocusEffect(
    useCallback(() => {
      if (name && takeLeftSheet(name, path)) setReturned(true);
    }, [name, path]),
  );
  useEffect(() => {
    if (returned) noteReturnedSheet();
  }, [returned]);
  if (!visible && !returned) return null;
  const close = () => {
    setReturned(false);
    onClose();
  };
  return <ReturnedSheet value={returned}>{children(close)}</ReturnedSheet>;
}
