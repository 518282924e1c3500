/** A browser's buttons each have their own finger. */
export function useTwoThumbs(_rows: readonly (readonly string[])[], _onKey: (key: string) => void) {
  return {};
}
