import type { ComponentProps, ReactNode } from 'react';
import {
  KeyboardAvoidingView as ControllerAvoidingView,
  KeyboardAwareScrollView,
  KeyboardProvider,
} from 'react-native-keyboard-controller';

import { usePageEnd } from '@/ui/page-end';

/** Stands once around the whole app, inside the safe-area provider. */
export function KeyboardRoot({ children }: { children: ReactNode }) {
  return <KeyboardProvider>{children}</KeyboardProvider>;
}

export function KeyboardAvoidingView(props: ComponentProps<typeof ControllerAvoidingView>) {
  return <ControllerAvoidingView behavior="padding" {...props} />;
}

/** For the list under a search box: whoever moves it is done with typing and wants to see more of it. */
export const dragHidesKeyboard = { keyboardDismissMode: 'on-drag' } as const;

/** Keeps the focused input clear of the keyboard; a tap on a control counts while the keyboard is up. */
export function KeyboardScrollView({
  contentContainerStyle,
  ...props
}: ComponentProps<typeof KeyboardAwareScrollView>) {
  const content = usePageEnd(contentContainerStyle);
  return (
    <KeyboardAwareScrollView
      keyboardShouldPersistTaps="handled"
      bottomOffset={32}
      {...props}
      contentContainerStyle={content}
    />
  );
}
