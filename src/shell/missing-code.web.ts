// The code of a screen comes when it is first opened. What a browser could not fetch then stays missing until the page
// begins anew.

/** Whether code did not come: the connection was lost, or a newer version of the app has taken its place. */
export function isMissingCode(error: unknown): boolean {
  return error instanceof Error && (error.name === 'AsyncRequireError' || error.message.startsWith('Chunk '));
}

export const isOffline = () => !navigator.onLine;

/** Begins anew at the same address; without a connection the browser would show a page of its own. */
export async function reloadPage(): Promise<void> {
  const reached = await fetch(location.href, { method: 'HEAD', cache: 'no-store' }).then(
    () => true,
    () => false,
  );
  if (reached) location.reload();
}
