import { useRef } from 'react';
import type { ViewInstance } from 'react-native';

// Phones find the next control by themselves, and a keyboard that opens unasked would cover half of the form.

export function usePanelFocus(_page: string | undefined, _onTop: boolean) {
  return { panel: useRef<ViewInstance>(null), focusFirst: undefined };
}

export function useReadyForm<Form>() {
  return useRef<Form>(null);
}
