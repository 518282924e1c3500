import { foldForSearch } from '@/core/search';

import { type Hearing, listenFor, vocabularyOf } from './sentence-hearing';

// Money from somebody: who gives stands first, and no thing that it was for.

const relatives = 'mẹ má bố ba bà ông cháu vợ chồng anh chị cô chú bác cậu bạn';
const gives = 'gửi gởi cho chuyển trả đưa';
const takers = 'tôi mình em con mẹ má bố ba';
const besides = `tiền khoản lại thêm về cho mượn vay ${takers}`;
const vocabulary = vocabularyOf([relatives, gives, besides, 'nhà', 'gái', 'các', 'biếu', 'được']);
const spends = listenFor(['chi']);

const anyOf = (words: string) => `(?:${foldForSearch(words).replaceAll(' ', '|')})`;
/** "Chị Hoa", but neither "mẹ đi chợ", typed without accents, nor "ba lô cho con", which is for somebody. */
const somebody = String.raw`(?:(?:cac )?con(?: gai| trai)?|nha|${anyOf(relatives)}(?: (?!di )[^ |]+)?(?! cho ${anyOf(takers)} ))`;
/** This is how the younger give to the older: "mẹ biếu" is rather what mother got. */
const younger = '(?:cac )?(?:con|chau)(?: gai| trai| chau)? bieu(?: ong)?';
const gift = new RegExp(
  String.raw`^[| ]*(?:duoc )?(?:${somebody} ${anyOf(gives)}|${younger})(?: ${anyOf(besides)})* \|`,
);

/**
 * "Mẹ gửi 3 triệu" and "bà Tư trả lại 500k" are money received; "mẹ gửi xe 5k", "gửi mẹ 3 triệu" and "chi phí chuyển khoản
 * 5k" are none. In what is heard the amount, the date and the wallets are blotted out.
 */
export const isGift = (hear: Hearing) => gift.test(hear(vocabulary)) && spends(hear) < 0;

const shared =
  /^(?!(?:di|da|moi|vua|phai|toi|minh|em|con|sang|trua|chieu|dem|thang) )\S+(?: \S+)? (?:tra|chuyen) tien (?!mat\b)/;

/** "Nam trả tiền lẩu" may be his share of the bill or all of it. */
export const isShared = (note: string) => shared.test(note);
