import type { ReactNode } from 'react';
import { Modal } from 'react-native';

type TopWindowProps = { onShow: () => void; children: ReactNode };

/** Lies above every screen and sheet, without motion; the system's way back does nothing in it. */
export function TopWindow({ onShow, children }: TopWindowProps) {
  return (
    <Modal visible statusBarTranslucent navigationBarTranslucent onShow={onShow} onRequestClose={() => {}}>
      {children}
    </Modal>
  );
}
