import { type ReactNode, useState } from 'react';
import { Modal } from 'react-native';

import { useOpening } from '@/ui/covered';
import { useReduceMotion } from '@/ui/reduce-motion';

export type DialogWindowProps = {
  visible: boolean;
  /** The back gesture or Escape. */
  onCancel: () => void;
  /** Called on iOS and in a browser when it has faded out. */
  onGone?: () => void;
  label?: string;
  /** The id of a text that a browser's screen reader says after the label. */
  describedBy?: string;
  children: ReactNode;
};

/** A transparent layer over everything else that fades in and out. */
export function DialogWindow({ visible, onCancel, onGone, label, describedBy, children }: DialogWindowProps) {
  const reduced = useReduceMotion();
  const opening = useOpening(visible);
  // A browser's modal puts an element into the page even while it is hidden, and a form that is drawn ahead and never
  // opened would leave it there.
  const [used, setUsed] = useState(opening);
  if (opening && !used) setUsed(true);
  if (!used) return null;
  return (
    <Modal
      visible={opening}
      transparent
      animationType={reduced ? 'none' : 'fade'}
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onCancel}
      onDismiss={onGone}
      aria-label={label}
      aria-describedby={describedBy}
    >
      {children}
    </Modal>
  );
}
