import { createMultibyteDecoder } from '@exodus/bytes/multi-byte.js';
import { createSinglebyteDecoder } from '@exodus/bytes/single-byte.js';

/** Reads a text in one of the codes that people wrote in before Unicode; throws when it is in another. */
export function decodeOlder(bytes: Uint8Array, code: string): string {
  const createDecoder = code.startsWith('windows-') ? createSinglebyteDecoder : createMultibyteDecoder;
  return createDecoder(code)(bytes);
}
