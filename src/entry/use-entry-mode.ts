import { useEffect, useState } from 'react';

import { useAiEnabled } from '@/core/ai';
import { useApp } from '@/core/app-state';

import { type EntryMode, loadEntryMode, peekEntryMode, saveEntryMode, startMode } from './entry-mode';

/** How the amount is entered: as the opener asks, else as last time, until the person chooses. */
export function useEntryMode(asked: EntryMode | null | undefined) {
  const userId = useApp().session?.user.id ?? '';
  const aiOn = useAiEnabled(userId !== '');
  const [remembered, setRemembered] = useState(() => peekEntryMode(userId));
  const [chosen, setChosen] = useState<EntryMode | null>(null);

  useEffect(() => {
    let gone = false;
    void loadEntryMode(userId).then((mode) => gone || setRemembered(mode));
    return () => {
      gone = true;
    };
  }, [userId]);

  return {
    aiOn,
    mode: startMode({ asked: chosen ?? asked, remembered: remembered ?? 'keypad', aiOn }),
    choose: (mode: EntryMode) => {
      setChosen(mode);
      if (mode !== 'photo') void saveEntryMode(userId, mode);
    },
    /** For this entry only. */
    turnTo: setChosen,
  };
}
