import type { PickedFile } from '@/core/file-picking';
import type { TextKey } from '@/i18n/text';

import { parseMoneyLoverFile, type MlParseResult } from './money-lover-file';

/** In bytes, several times what a long life fills; a film picked by mistake would take all memory. */
const LARGEST = 100 * 2 ** 20;

/** What a picked file holds, or the text that tells why it cannot be imported. */
export async function readExport(picked: PickedFile): Promise<MlParseResult | TextKey> {
  try {
    if (picked.size > LARGEST) return 'flow.import.notMoneyLover';
    const file = parseMoneyLoverFile(await picked.bytes());
    return file.missing.length > 0 ? 'flow.import.notMoneyLover' : file;
  } catch {
    return 'flow.import.readFailed';
  } finally {
    picked.release();
  }
}
