import { isWriting } from '@/core/write-keys';

// The code of a screen comes when it is first opened. The connection may be lost by then, or a newer version of the app
// may have taken the place of this one, with other files.

/** How long to wait before another try where the browser does not tell of the connection, in milliseconds. */
const RETRY_MS = 5000;
/** Of this window alone: the versions of the app that have begun anew by themselves. */
const RELOADED = 'lorimel.reloadedVersions';

/** Whether code did not come. */
export function isMissingCode(error: unknown): boolean {
  return error instanceof Error && (error.name === 'AsyncRequireError' || error.message.startsWith('Chunk '));
}

/** Safari before 16.4 can't read most of the code: it knows no patterns that look behind. */
export function isBrowserTooOld(): boolean {
  try {
    return !new RegExp('(?<=a)b').test('ab');
  } catch {
    return true;
  }
}

/** What came and then failed is for whoever draws it. */
const arrives = (load: () => unknown) =>
  Promise.resolve()
    .then(load)
    .then(
      () => true,
      (error: unknown) => !isMissingCode(error),
    );

const isServed = () =>
  fetch(location.href, { method: 'HEAD', cache: 'no-store' }).then(
    () => true,
    () => false,
  );

const connection = () =>
  new Promise<void>((resolve) => {
    addEventListener('online', () => resolve(), { once: true });
    setTimeout(resolve, RETRY_MS);
  });

/** Gets code however often the connection is lost on the way; tells whether it is still served. */
export async function fetchCode(load: () => unknown, onOffline?: () => void): Promise<boolean> {
  while (!(await arrives(load))) {
    // The line may have broken for a moment only.
    if (await isServed()) return arrives(load);
    onOffline?.();
    await connection();
  }
  return true;
}

/** For pieces of a screen that load later: a lost connection only keeps them waiting. */
export const patiently =
  <T>(load: () => Promise<T>, onOffline?: () => void) =>
  async (): Promise<T> => {
    await fetchCode(load, onOffline);
    return load();
  };

const typedInto = new WeakSet<EventTarget>();
addEventListener('input', ({ target }) => target && typedInto.add(target), true);

/** Screens below the open one keep their fields. */
function isSomethingTyped(): boolean {
  const fields = document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('input, textarea');
  return (
    document.querySelector('[role=dialog]') !== null ||
    Array.from(fields).some((field) => typedInto.has(field) && field.value !== '')
  );
}

const thisVersion = () => document.querySelector<HTMLScriptElement>('script[src*="/entry-"]')?.src ?? '';

const reloadedVersions = () => sessionStorage.getItem(RELOADED)?.split(' ') ?? [];

/** Each version begins anew once by itself, and only where nothing typed would be lost and no save cut off. */
export function mayReload(): boolean {
  try {
    return !isWriting() && !isSomethingTyped() && !reloadedVersions().includes(thisVersion());
  } catch {
    return false; // Without a mark it could go round in a circle.
  }
}

/** Without the browser's question: nothing was typed, or the person has been told to save it first. */
function reload() {
  window.onbeforeunload = null;
  location.reload();
}

/** The same address, in the newer version. */
export function reloadForUpdate() {
  sessionStorage.setItem(RELOADED, [...reloadedVersions(), thisVersion()].join(' '));
  reload();
}

/** Without a connection the browser would show a page of its own. */
export async function reloadPage(): Promise<void> {
  if (await isServed()) reload();
}
