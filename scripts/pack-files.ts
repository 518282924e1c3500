import { globSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants } from 'node:zlib';

const pack = promisify(brotliCompress);

/** Lays the tightest form of every script beside it, which takes too long to do while somebody waits. */
export async function packFiles(folder: string) {
  const files = globSync('**/*.js', { cwd: folder }).map((file) => path.join(folder, file));
  await Promise.all(
    files.map(async (file) => {
      const plain = await readFile(file);
      const size = { [constants.BROTLI_PARAM_SIZE_HINT]: plain.length };
      await writeFile(`${file}.br`, await pack(plain, { params: size }));
    }),
  );
}
