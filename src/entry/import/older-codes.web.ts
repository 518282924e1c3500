/** Browsers know these codes themselves; the engine of phones does not. */
export function decodeOlder(bytes: Uint8Array, code: string): string {
  return new TextDecoder(code, { fatal: true }).decode(bytes);
}
