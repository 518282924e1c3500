import { currentLanguage, type Language } from '@/i18n/text';

import { decodeOlder } from './older-codes';

const REPLACEMENT = 0xfffd;
/** Few enough to be arguments of one call on every engine. */
const CHUNK = 8192;

function textOf(units: Uint16Array): string {
  let text = '';
  for (let at = 0; at < units.length; at += CHUNK)
    text += Reflect.apply(String.fromCharCode, null, units.subarray(at, at + CHUNK));
  return text;
}

function decodeUtf16(bytes: Uint8Array, start: number, littleEndian: boolean): string {
  const view = new DataView(bytes.buffer, bytes.byteOffset + start, bytes.length - start);
  return textOf(
    Uint16Array.from({ length: view.byteLength >> 1 }, (_, at) => view.getUint16(at * 2, littleEndian)),
  );
}

/** How many bytes go with the first one of a character, or −1 for a byte that begins none. */
function followersOf(lead: number): number {
  if (lead < 0x80) return 0;
  if (lead < 0xc2 || lead > 0xf4) return -1;
  return lead < 0xe0 ? 1 : lead < 0xf0 ? 2 : 3;
}

/** The character that begins at a byte, or −1 when one of its bytes is damaged or missing. */
function codePointAt(bytes: Uint8Array, at: number, followers: number): number {
  const lead = bytes[at] ?? 0;
  let code = followers > 0 ? lead & (0x3f >> followers) : lead;
  for (let next = at + 1; next <= at + followers; next += 1) {
    const byte = bytes[next] ?? 0;
    if ((byte & 0xc0) !== 0x80) return -1;
    code = (code << 6) | (byte & 0x3f);
  }
  return code > 0x10ffff ? -1 : code;
}

/** A damaged byte becomes one sign of its own and swallows no other. */
function decodeUtf8(bytes: Uint8Array, start = 0): string {
  const units = new Uint16Array(bytes.length - start);
  let length = 0;
  for (let at = start; at < bytes.length; at += 1) {
    const followers = followersOf(bytes[at] ?? 0);
    const code = followers < 0 ? -1 : codePointAt(bytes, at, followers);
    if (code > 0xffff) {
      units[length++] = 0xd7c0 + (code >> 10);
      units[length++] = 0xdc00 | (code & 0x3ff);
    } else units[length++] = code < 0 ? REPLACEMENT : code;
    if (code >= 0) at += followers;
  }
  return textOf(units.subarray(0, length));
}

/** What Windows has from 0x80 to 0x9F, where Latin-1 has no signs. */
const windowsSigns = '€\x81‚ƒ„…†‡ˆ‰Š‹Œ\x8dŽ\x8f\x90‘’“”•–—˜™š›œ\x9džŸ';

function decodeLatin1(bytes: Uint8Array): string {
  return textOf(Uint16Array.from(bytes)).replace(
    /[\x80-\x9f]/g,
    (sign) => windowsSigns[sign.charCodeAt(0) - 0x80] ?? sign,
  );
}

/** In one byte for each letter. Hardly a Vietnamese text does without "đ", which the Western code has for a letter of Iceland. */
function decodeWindows(bytes: Uint8Array): string {
  const isVietnamese = bytes.includes(0xf0) || bytes.includes(0xd0);
  return isVietnamese ? decodeOlder(bytes, 'windows-1258').normalize('NFC') : decodeLatin1(bytes);
}

/** Whether more letters are damaged than not: then the file has one byte for each. */
function isGarbled(text: string): boolean {
  if (!text.includes('\ufffd')) return false;
  const foreign = text.replace(/[^\x80-\uffff]+/g, '');
  return foreign.replace(/\ufffd/g, '').length < foreign.length / 2;
}

/** Plain letters leave every other byte of a UTF-16 file empty. */
function byteOrderOf(bytes: Uint8Array): 'little' | 'big' | null {
  const first = bytes.subarray(0, 400);
  const zeros = [0, 0] as [number, number];
  for (const [at, byte] of first.entries()) if (byte === 0) zeros[at % 2 ? 1 : 0] += 1;
  const [even, odd] = zeros;
  const many = first.length / 8;
  if (odd > many && odd > even) return 'little';
  return even > many ? 'big' : null;
}

/** The code in which spreadsheets of a language save a file, unless they are told to take UTF-8. */
const spreadsheetCodes: Partial<Record<Language, string>> = {
  ja: 'shift_jis',
  ko: 'euc-kr',
  'zh-CN': 'gb18030',
  'zh-HK': 'big5',
};

/** Null when the file is in another code. */
function decodeSpreadsheet(bytes: Uint8Array, language: Language): string | null {
  const code = spreadsheetCodes[language];
  try {
    return code ? decodeOlder(bytes, code) : null;
  } catch {
    return null;
  }
}

export function decodeMoneyLoverBytes(bytes: Uint8Array, language = currentLanguage()): string {
  const [first, second, third] = bytes;
  if (first === 0xff && second === 0xfe) return decodeUtf16(bytes, 2, true);
  if (first === 0xfe && second === 0xff) return decodeUtf16(bytes, 2, false);
  if (first === 0xef && second === 0xbb && third === 0xbf) return decodeUtf8(bytes, 3);
  const order = byteOrderOf(bytes);
  if (order) return decodeUtf16(bytes, 0, order === 'little');
  const text = decodeUtf8(bytes);
  return isGarbled(text) ? (decodeSpreadsheet(bytes, language) ?? decodeWindows(bytes)) : text;
}
