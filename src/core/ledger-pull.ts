type Reload = () => Promise<void>;

const ledgers = new Set<Reload>();

/**
 * For features that hold a ledger of their own beside the app state: `reload` joins every pull to refresh
 * until the returned function takes it back.
 */
export function onLedgerPull(reload: Reload): () => void {
  ledgers.add(reload);
  return () => void ledgers.delete(reload);
}

export async function pullLedgers(): Promise<void> {
  await Promise.all([...ledgers].map((reload) => reload()));
}
