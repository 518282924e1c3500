// Plain JavaScript: the first start runs it before the project's own Node.js is there.
import { readFileSync, statSync } from 'node:fs';
import { uptime } from 'node:os';

/** What Linux knows of a process: whether it has ended and nobody noticed yet, and when it began. */
function entryOf(pid, boot) {
  try {
    const [state, ...fields] = readFileSync(`/proc/${pid}/stat`, 'latin1')
      .replace(/^.*\) /s, '')
      .split(' ');
    return { ended: state === 'Z', began: boot + Number(fields[18]) * 10 };
  } catch {
    return { ended: false, began: boot };
  }
}

/**
 * Whether the process that wrote its number into a file is still running. Numbers are given out again, above all after a
 * restart of the machine or container.
 * @param {number} pid
 * @param {string} file
 */
export function isRunning(pid, file) {
  if (!(pid > 0)) return false;
  try {
    process.kill(pid, 0);
  } catch (error) {
    if (error.code !== 'EPERM') return false;
  }
  const { ended, began } = entryOf(pid, Date.now() - uptime() * 1000);
  return !ended && (statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0) > began - 5000;
}
