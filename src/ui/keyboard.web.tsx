import { Fragment } from 'react';
import { ScrollView, View, type ScrollViewProps } from 'react-native';

// A browser keeps the focused input clear of its keyboard by itself.

export const KeyboardRoot = Fragment;

export const KeyboardAvoidingView = View;

export function KeyboardScrollView(props: ScrollViewProps) {
  return <ScrollView keyboardShouldPersistTaps="handled" {...props} />;
}
