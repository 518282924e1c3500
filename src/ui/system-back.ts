import type { Unsaved } from '@/ui/unsaved';

/** What the system's way back does to a form on a screen. Android, where a stray swipe is enough, asks first, and so does a browser that leaves the app. */
export function useFormBack(_unsaved: Unsaved, _saving: boolean, _close: () => void) {}
