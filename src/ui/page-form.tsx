import { type PropsWithChildren, useState } from 'react';

import { useWayBack } from '@/ui/leave-screen';
import { useOpenForm, useReturnedForm } from '@/ui/open-forms';
import { SheetHold } from '@/ui/sheet-hold';
import { useFormBack } from '@/ui/system-back';
import { UnsavedContext } from '@/ui/unsaved';

/** Stands around a form on a page that is left by its header's arrow. */
export function PageForm({ children }: PropsWithChildren) {
  const unsaved = useOpenForm(() => {}); // It stays: whatever opens above it has a way back.
  useReturnedForm(unsaved);
  const [saving, setSaving] = useState(false);
  useFormBack(unsaved, saving, useWayBack());
  return (
    <UnsavedContext value={unsaved}>
      <SheetHold value={setSaving}>{children}</SheetHold>
    </UnsavedContext>
  );
}
