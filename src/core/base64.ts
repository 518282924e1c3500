/**
 * Turns base64 text into its bytes; atob throws on malformed text.
 */
export const bytesOf = (base64: string) => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));
