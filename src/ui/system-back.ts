import type { Unsaved } from '@/ui/unsaved';

/** What the system's way back does to a form on a screen. Android, where a stray swipe is enough, and browsers ask first. */
export function useFormBack(_unsaved: Unsaved, _saving: boolean, _close: () => void) {}
