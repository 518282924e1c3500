import type { RefObject } from 'react';
import type { ScrollViewInstance } from 'react-native';

/** Fingers scroll by themselves; the browser's twin lets a mouse drag. */
export function useDragScroll(_scroll: RefObject<ScrollViewInstance | null>) {}
