/** Phones lift an overlay above the keyboard by its keyboard container. */
export function useCoveredHeight(): number {
  return 0;
}
