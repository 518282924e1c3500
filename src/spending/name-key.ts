/** Names that are the same for the ledger have the same key. */
export function nameKey(name: string): string {
  return name.normalize('NFC').trim().toLowerCase();
}
