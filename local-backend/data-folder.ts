/*
 * Prepares the folder that holds the backend's data: it checks that there is room, takes the lock,
 * and reads the secret or makes it on the first start. Problems come out as a StartError that
 * tells the user what to do. The caller gets unlock along with the secret and has to call it when
 * done.
 */
import { randomBytes, randomUUID } from 'node:crypto';
import { linkSync, mkdirSync, readFileSync, renameSync, rmSync, statfsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { isRunning } from './running.mjs';
import { StartError } from './settings.ts';

/**
 * Marks of the locks this process holds. A process id can be used again, so a mark with our own id
 * may be left over from an earlier process; only those in this set count as held.
 */
const heldHere = new Set<string>();
const leastSpace = 200 * 1024 ** 2;

function isHeld(path: string, mark: string): boolean {
  const pid = Number(mark.split(' ')[0]);
  return pid === process.pid ? heldHere.has(mark) : isRunning(pid, path);
}

/**
 * Undefined means that the file could not be read, for whatever reason, not just that it is
 * missing.
 */
function readMark(path: string): string | undefined {
  try {
    return readFileSync(path, 'utf8');
  } catch {
    return undefined;
  }
}

/** Two processes on one embedded database would lose rows without a word, so the folder has one owner. */
function lock(folder: string): () => void {
  const path = join(folder, 'lock');
  const mark = `${process.pid} ${randomUUID()}`;
  const own = join(folder, `.lock-${process.pid}-${randomUUID()}`);
  const taken = () =>
    new StartError(
      `${folder} is in use by another local backend (process ${readMark(path)?.split(' ')[0] ?? '?'}). Stop that one, or choose another data folder with --data.`,
    );
  // Written in full under a name of its own first, so the lock never appears half written.
  writeFileSync(own, mark);
  try {
    const before = readMark(path);
    if (before !== undefined) {
      if (isHeld(path, before)) throw taken();
      const aside = `${own}-old`;
      renameSync(path, aside);
      const moved = readMark(aside);
      // Somebody else may have taken the folder between the two looks: theirs goes back.
      if (moved !== before) linkSync(aside, path);
      rmSync(aside);
    }
    linkSync(own, path); // Fails when the file exists, all at once.
  } catch (error) {
    throw error instanceof StartError ? error : taken();
  } finally {
    rmSync(own, { force: true });
  }
  heldHere.add(mark);
  return () => {
    heldHere.delete(mark);
    // Removes the lock only while it still carries our mark.
    if (readMark(path) === mark) rmSync(path, { force: true });
  };
}

/** Everything the backend keeps: the database, the files, the mails and its secret. */
export function openDataFolder(folder: string) {
  const explain = (error: unknown): never => {
    const reason = error instanceof Error ? error.message : String(error);
    throw new StartError(
      `The data folder ${folder} cannot be written (${reason}). Free some space, or choose another folder with --data.`,
    );
  };
  try {
    mkdirSync(folder, { recursive: true });
    const { bavail, bsize } = statfsSync(folder);
    if (bavail * bsize < leastSpace) {
      throw new StartError(
        `The disk of ${folder} is almost full: less than 200 MB are left. Free some space, then start again.`,
      );
    }
  } catch (error) {
    if (error instanceof StartError) throw error;
    explain(error);
  }
  const unlock = lock(folder);
  try {
    const path = join(folder, 'secret');
    // Made once and then kept, readable by its owner only: 32 random bytes as 64 hex digits.
    if (readMark(path) === undefined) writeFileSync(path, randomBytes(32).toString('hex'), { mode: 0o600 });
    return { secret: Buffer.from(readFileSync(path, 'utf8'), 'hex'), unlock };
  } catch (error) {
    // Without this, a failed start would leave the folder locked for as long as the process lives.
    unlock();
    return explain(error);
  }
}
