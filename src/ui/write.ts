import { use, useRef, useState } from 'react';

import { useApp } from '@/core/app-state';
import { formsSent, formsShown, formsStored } from '@/core/kept-form';
import { leavesOpen, type Outcome } from '@/core/outcome';
import { unansweredKeys } from '@/core/write-keys';
import type { TextKey } from '@/i18n/text';
import { useFailedWrite } from '@/ui/failed-write';
import { SheetHold } from '@/ui/sheet-hold';
import { useStillOpen } from '@/ui/still-open';
import { useToast } from '@/ui/toast';

/** What went well, or what did not although the rest is stored. */
type Message = string | { problem: string };

type Ending<T> = {
  /** The toast after a success. */
  done?: Message | ((data: T) => Message);
  /** Closes or leaves the form; not called once it is gone. */
  then?: (data: T) => void;
  /** Leaves and tells before the figures are read anew, for sheets above a screen that shows them. */
  atOnce?: boolean;
  /** In place of the household's refresh. */
  refresh?: () => Promise<unknown>;
  /** For a refusal that has no text of its own. */
  failure?: TextKey;
};

export type Write = {
  /** From the tap until everything is up to date; the button is disabled and says so. */
  busy: boolean;
  /**
   * The last write got no clear answer. The figures may contain it already, and a form that held its repeat against them
   * would refuse what is stored: only the database can tell.
   */
  unanswered: boolean;
  /** Gives whether the write was stored. A second tap while one runs does nothing. */
  write: <T>(send: () => Promise<Outcome<T>>, ending?: Ending<T>) => Promise<boolean>;
};

/** The one order of every save: busy, send, refresh, toast, leave. A refusal shows its text and keeps the form. */
export function useWrite(): Write {
  const { refresh: refreshHousehold } = useApp();
  const showToast = useToast();
  const failedWrite = useFailedWrite();
  const stillOpen = useStillOpen();
  const holdSheet = use(SheetHold);
  const [busy, setBusy] = useState(false);
  const [unanswered, setUnanswered] = useState(false);
  const running = useRef(false);

  async function write<T>(send: () => Promise<Outcome<T>>, ending: Ending<T> = {}) {
    if (running.current) return false;
    running.current = true;
    const notSaved = formsSent();
    showToast(null); // Why the last try failed must not stand over what is saved now.
    setBusy(true);
    holdSheet?.(true);
    try {
      const outcome = await send();
      const open = outcome.error !== null && leavesOpen(outcome.error);
      setUnanswered(open);
      if (outcome.error) {
        const tries = open ? unansweredKeys() : [];
        if (!open || tries.length > 0) notSaved(tries);
        failedWrite(outcome.error, ending.failure);
        // What was refused often rests on something that others have changed since.
        void refreshHousehold({ quiet: true });
        return false;
      }
      formsStored();
      await finish(outcome.data, ending);
      formsShown();
      return true;
    } finally {
      running.current = false;
      setBusy(false);
      holdSheet?.(false);
    }
  }

  async function finish<T>(data: T, { done, then, atOnce, refresh = refreshHousehold }: Ending<T>) {
    if (!atOnce) await refresh();
    const message = typeof done === 'function' ? done(data) : done;
    if (typeof message === 'string') showToast(message);
    else if (message) showToast(message.problem, 'error');
    if (stillOpen()) then?.(data);
    if (atOnce) await refresh();
  }

  return { busy, unanswered, write };
}
