import { useNavigation } from 'expo-router';
import { createContext, use, useEffect, useEffectEvent } from 'react';

import { useIsReturned } from '@/core/kept-form';
import { createListeners } from '@/core/listeners';
import { type Unsaved, useUnsaved } from '@/ui/unsaved';

type OpenForm = { unsaved: Unsaved; close: () => void };

/** The forms and sheets that are open, the topmost last. */
const forms: OpenForm[] = [];

const listeners = createListeners();
/** Calls back whenever a form or sheet has closed. */
export const onFormClosed = listeners.subscribe;
export const isFormOpen = () => forms.length > 0;

/** Hears of each form or sheet that opens above a page, and when it is gone. */
export const FormsAbove = createContext<((change: 1 | -1) => void) | null>(null);

/** For a form that lies above other screens; gives what its `UnsavedContext` holds. */
export function useOpenForm(onClose: () => void): Unsaved {
  const unsaved = useUnsaved();
  const close = useEffectEvent(onClose);
  const count = use(FormsAbove);
  useEffect(() => {
    const form = { unsaved, close: () => close() };
    forms.push(form);
    count?.(1);
    return () => {
      forms.splice(forms.indexOf(form), 1);
      count?.(-1);
      listeners.notify();
    };
  }, [unsaved, count]);
  return unsaved;
}

/** What somebody typed on this page before the app ended counts as well. */
export function useReturnedForm(unsaved: Unsaved) {
  const returned = useIsReturned();
  useEffect(() => {
    if (returned) unsaved.note('returned', true);
  }, [unsaved, returned]);
}

/** The same for the sheet that was opened last. */
export const noteReturnedSheet = () => forms.at(-1)?.unsaved.note('returned', true);

/**
 * The same for a form on a screen of its own. An iPhone takes such a screen away when its content is pulled down, as by
 * whoever scrolls back to the top: no more once something was typed.
 */
export function useFormScreen(onClose: () => void): Unsaved {
  const navigation = useNavigation();
  const unsaved = useOpenForm(onClose);
  useEffect(
    () => unsaved.onTurn((any) => navigation.setOptions({ gestureEnabled: !any })),
    [unsaved, navigation],
  );
  useReturnedForm(unsaved);
  return unsaved;
}

/**
 * Before a notice or a link opens a screen, which would lie inside the form's card or under the sheet. What was typed
 * stays, and with it all that lies below. Gives whether no form is left.
 */
export function closeUntouchedForms(): boolean {
  for (const { unsaved, close } of [...forms].reverse()) {
    if (unsaved.any()) return false;
    close();
  }
  return true;
}
