import type { ReactNode } from 'react';
import { FullWindowOverlay } from 'react-native-screens';

/** Above the screens that are presented as modals, too; they would cover whatever the app's root draws. */
export function TopLayer({ children }: { children: ReactNode }) {
  return <FullWindowOverlay unstable_accessibilityContainerViewIsModal={false}>{children}</FullWindowOverlay>;
}
