import { rememberEach } from '@/core/remember';
import { spokenName } from '@/core/search';

import { noteKey } from './notes';

/** What may stand before the name of what is paid: "Trả tiền Netflix", "Nạp điện thoại", "Pay for Netflix". */
const PAYING =
  /^(?:(?:da )?(?:tra|dong|nop|nap|gop|ck|chuyen(?: khoan)?|thanh toan|gia han|pay|paid) )?(?:(?:tien|phi|cuoc|luong|bill|for|the) )?/;

/** And after it: "tiền điện t3/2025", "School fees Q2", "Rent for May"; but "Tiền nhà Q7" is the rent of a flat in a district. */
const PAID =
  /(?: (?:bill|fees?|membership|subscription|ck))?(?: (?:(?:thang|quy|ky) (?:\d+|nay|truoc)|t\d+|q[1-4]\b|\d+ thang|(?:for )?(?:jan|feb|mar|apr|may|june?|july?|aug|sept?|oct|nov|dec)(?:uary|ruary|ch|il|ust|ember|tember|ober)?)(?:[\d/+&,. t-]|va|thang)*)?$/;

/**
 * What a bill is for, whichever month it is of and whatever people call it: "tiền trọ", "thuê nhà" and "tiền nhà + điện nước"
 * are the rent, "tiền điện thoại" and "cước điện thoại" the phone, "Disney+" is "disney".
 */
export const billKey = rememberEach((text) =>
  noteKey(spokenName(text))
    .replace(PAID, '')
    .replace(
      /(?:^|\b(?:tien |thue )+)(?:nha|phong|(?:nha |phong )?tro)(?:,?(?: \+| va)? dien nuoc)?$/,
      'rent',
    )
    .replace(/\b(?:tien |cuoc )?(?:internet|wifi|mang)\b/, 'internet')
    .replace(/\b(?:tien hoc|hoc phi)(?: (?:cho|cua) con)?$/, 'hoc phi')
    .replace(/\b(?:tien |cuoc )+(?=dien thoai\b)/, '')
    .replace(/(?:\+| plus)$/, '')
    .replace(/\belectric$/, 'electricity'),
);

/** Whether a text names the bill of a key. A part of the key may be something else: "nước" is a drink, and "Tiền nước" the water bill. */
export function isPaying(text: string, key: string): boolean {
  const said = billKey(text);
  return said.endsWith(key) && said.replace(PAYING, '').length <= key.length;
}

/** Everybody has one: "điện thoại 100k" may be another than Mum's. */
const EVERYBODYS = /^(?:dien thoai|phone)$/;

/** Whether it names the bill by a word of its key: "gym" for "Tập gym" and "viettel" for "Internet Viettel"; but "rent deposit" is something else than "Rent". */
export function isPayingShortly(text: string, key: string): boolean {
  const said = billKey(text).replace(PAYING, '');
  const words = key.split(' ');
  return !EVERYBODYS.test(said) && said.split(' ').every((word) => words.includes(word));
}
