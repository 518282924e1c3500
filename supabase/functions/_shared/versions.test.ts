import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';

const root = join(import.meta.dirname, '..', '..', '..');
const read = (path: string): Record<string, Record<string, string>> =>
  JSON.parse(readFileSync(join(root, path), 'utf8'));

test('the functions are deployed with the libraries that they are tested with', () => {
  const { dependencies, devDependencies } = read('package.json');
  const versions = { ...dependencies, ...devDependencies };
  for (const name of ['ai', 'fx-rate', 'market-quotes', 'send-invite']) {
    for (const [library, source] of Object.entries(read(`supabase/functions/${name}/deno.json`).imports!)) {
      const [, used = ''] = /^(@[^/]+\/[^/]+|[^/]+)/.exec(library) ?? [];
      assert.equal(source, library.replace(used, `npm:${used}@${versions[used]}`), name);
    }
  }
});
