import { globSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import path from 'node:path';

const SHARED = /__shared-[0-9a-f]{16}-([0-9a-f]{12})[0-9a-f]{20}\.js/g;
const shortened = (text: string) => text.replace(SHARED, 's-$1.js');

/** Every start loads the names of some hundred scripts, and their hashes do not compress. */
export function shortenNames(folder: string) {
  const files = globSync('**/*.{js,html}', { cwd: folder }).map((file) => path.join(folder, file));
  const names = files.map(shortened);
  if (new Set(names).size < files.length) throw new Error(`Two scripts in ${folder} got the same name.`);
  for (const [place, file] of files.entries()) {
    const text = readFileSync(file, 'utf8');
    const next = shortened(text);
    if (next !== text) writeFileSync(file, next);
    renameSync(file, names[place] ?? file);
  }
}
