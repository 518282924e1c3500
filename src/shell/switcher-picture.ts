/** Elsewhere the app covers itself in time. */
export function useHiddenInSwitcher(_hidden: boolean) {}
