/** An installed app has all its code. */
export function isMissingCode(_error: unknown): boolean {
  return false;
}

export const isOffline = () => false;

export async function reloadPage(): Promise<void> {}
