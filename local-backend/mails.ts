/*
 * Stores each outgoing mail as a JSON file and finds the latest one for an address. The file names
 * begin with the time and a counter, so sorting them as text gives the order of sending, on which
 * `lastTo` relies.
 */
import { mkdir, readdir, readFile, rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

export type Mail = {
  to: string;
  subject: string;
  code?: string;
  link?: string;
  text?: string;
  html?: string;
  at: string;
};
export type Mailer = ReturnType<typeof mailerIn>;

/** Nothing leaves the machine: each mail is one JSON file, the newest last. */
export function mailerIn(folder: string, log: (line: string) => void) {
  let sent = 0;
  return {
    async send(mail: Omit<Mail, 'at'>): Promise<void> {
      const at = new Date().toISOString();
      // Windows allows no colons in file names. The counter, padded so that 7 becomes `0007`,
      // orders mails of the same millisecond.
      const name = `${at.replaceAll(':', '-')}-${String(sent++).padStart(4, '0')}.json`;
      await mkdir(folder, { recursive: true });
      // Written under a dotted name and then renamed, so that `lastTo`, which skips such names,
      // never reads half a file.
      await writeFile(join(folder, `.${name}`), `${JSON.stringify({ ...mail, at }, null, 2)}\n`);
      await rename(join(folder, `.${name}`), join(folder, name));
      log(`Mail to ${mail.to}: ${mail.subject}. It is kept as ${join(folder, name)}`);
    },
    /** The latest mail to an address. */
    async lastTo(address: string): Promise<Mail | undefined> {
      // The folder is made with the first mail; until then there is simply none to find.
      const names = await readdir(folder).catch(() => []);
      for (const name of names
        .filter((file) => !file.startsWith('.'))
        .toSorted()
        .reverse()) {
        const mail: Mail = JSON.parse(await readFile(join(folder, name), 'utf8'));
        if (mail.to === address) return mail;
      }
      return undefined;
    },
  };
}
