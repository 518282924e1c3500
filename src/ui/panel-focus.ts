import { useRef } from 'react';
import type { ViewInstance } from 'react-native';

// Phones find the next control by themselves, and a keyboard that opens unasked would cover half of the form.

export function usePanelFocus(_page: string, _onTop: boolean) {
  const panel = useRef<ViewInstance>(null);
  return { panel, focusFirst: undefined };
}

export const choiceMark = (_chosen: boolean) => ({});

export function useReadyForm<Form>() {
  return useRef<Form>(null);
}
