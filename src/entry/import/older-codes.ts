import { createMultibyteDecoder } from '@exodus/bytes/multi-byte.js';

/** Reads a text in one of the codes that East Asia wrote in before Unicode; throws when it is in another. */
export function decodeOlder(bytes: Uint8Array, code: string): string {
  return createMultibyteDecoder(code)(bytes);
}
