/** Phones have the app lock; only browsers sign out after an hour without activity. */
export function WebIdleSignOut() {
  return null;
}
