// Who speaks to the keyboard may find numbers spelt out: "đi chợ một trăm hai mươi nghìn".

const digits: Readonly<Record<string, number>> = {
  một: 1,
  mốt: 1,
  hai: 2,
  ba: 3,
  bốn: 4,
  tư: 4,
  năm: 5,
  lăm: 5,
  nhăm: 5,
  sáu: 6,
  bảy: 7,
  bẩy: 7,
  tám: 8,
  chín: 9,
};
const digit = `(?:${Object.keys(digits).join('|')})`;
/** "Ba lăm" is 35, but "ba hai triệu" may be two for father. */
const tens = `(?:(?:(?:${digit} )?(?:mươi|chục)|mười)(?: ${digit})?|${digit} (?:mốt|tư|lăm|nhăm))`;
const hundreds = `(?:${digit} )?trăm(?: (?:(?:lẻ|linh) ${digit}|${tens}))?`;
const unit = '(?:nghìn|ngàn|triệu|tỷ|tỉ)';
/** Where a number begins: not in the middle of a longer one, nor of a month or day. */
const start = String.raw`(?<![\p{L}\d])(?<!(?:${digit}|mười|mươi|chục|trăm|lẻ|linh|tháng|thứ|mấy|vài) )`;
/** "Sáu trăm" of "hai triệu sáu trăm" has no unit of its own. */
const spelt = new RegExp(
  String.raw`${start}(?:(?:${hundreds}|${tens}|${digit})(?= ${unit}(?!\p{L}))|(?<=${unit} )${hundreds}(?!\p{L}| ${digit}))`,
  'giu',
);

function valueOf(words: string): number {
  let [sum, last] = [0, 0];
  for (const word of words.toLowerCase().split(' ')) {
    if (word === 'trăm') [sum, last] = [(last || 1) * 100, 0];
    else if (word === 'mươi' || word === 'chục' || word === 'mười') [sum, last] = [sum + (last || 1) * 10, 0];
    else last = last * 10 + (digits[word] ?? 0);
  }
  return sum + last;
}

/** "Ba triệu" as "3 triệu" */
export const spokenInDigits = (sentence: string) =>
  sentence.normalize('NFC').replace(spelt, (words) => String(valueOf(words)));
