import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { FullWindowOverlay } from 'react-native-screens';

type TopWindowProps = { onShow: () => void; children: ReactNode };

/** A modal would not come up while a screen is presented as one; this lies above those too. */
export function TopWindow({ onShow, children }: TopWindowProps) {
  const shown = useEffectEvent(onShow);
  useEffect(() => shown(), []);
  return <FullWindowOverlay unstable_accessibilityContainerViewIsModal>{children}</FullWindowOverlay>;
}
