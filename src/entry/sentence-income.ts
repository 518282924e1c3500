import { foldForSearch } from '@/core/search';

import {
  QUICK_COST_WORDS,
  QUICK_INCOME_WORDS,
  QUICK_INTEREST_WORDS,
  QUICK_PAYING_WORDS,
  QUICK_RETURN_WORDS,
} from './income-words';
import { categoryIn, type QuickCategory } from './sentence-category';
import { isGift, isGivenOn } from './sentence-giver';
import { asHeard, everyWord, type Hearing, listenFor, listenLike } from './sentence-hearing';
import type { FoundAmount } from './sentence-numbers';
import { noteOf, type Word, withoutOpening } from './sentence-typed';

// What tells that money was received, and not spent.

const incomeWordIn = listenFor(QUICK_INCOME_WORDS);
const payingWordIn = listenFor(QUICK_PAYING_WORDS);
const costWordIn = listenFor(QUICK_COST_WORDS);
const returnWordIn = listenFor(QUICK_RETURN_WORDS);
const interestIn = listenFor(QUICK_INTEREST_WORDS);
const putAsideIn = listenFor(['gửi', 'deposit']);

/** A word of income that is neither given on nor paid for; a "pay check" only begins like what is paid. */
export function saysIncome(hear: Hearing): boolean {
  if (isGivenOn(hear)) return false;
  if (returnWordIn(hear) >= 0) return true;
  const [income, paying] = [incomeWordIn(hear), payingWordIn(hear)];
  return income >= 0 && (paying < 0 || income <= paying) && costWordIn(hear) < 0;
}

/** "Gui lai tiet kiem" puts money aside again, "lai tiet kiem" is its interest. */
export function saysInterest(hear: Hearing): boolean {
  const [interest, aside] = [interestIn(hear), putAsideIn(hear)];
  return interest >= 0 && (aside < 0 || interest < aside);
}

/** What a market sells, and how: before anything else "ban" may also be a friend or a table. */
const soldGoods = [
  'hang|rau|ca(?! phe)|thit|trung|gao|lua|khoai|mia|vang|trai cay|xoai|buoi|sau rieng|mit|chuoi|cam|quyt|oi',
  'chom chom|thanh long|du du|dua (?:hau|leo|xiem)|heo|lon|ga|vit|bo|trau|tom|cay|ve chai|phe lieu',
  'com|xoi|bun|pho|banh|do cu|xe(?! om)|dien thoai|co phieu|chung khoan|chung chi',
].join('|');
const measures = 'ky|ki|kg|ta|tan|gia|chuc|trai|con|bo|bao|thung|chi|cay|phan';
/** Who rides says "đi Grab". */
const driven =
  'ch[ạa]y (?:grab|be|taxi|ship|xe(?: [ôo]m)?)(?=(?: (?:c[ảa] ng[àa]y|s[áa]ng|tr[ưu]a|chi[ềe]u|t[ốo]i|[đd][êe]m))? $)|chở khách';
const sales = [
  'bán(?! tr[uú])|thanh l[ýy]|pass (?:l[ạa]i|[đd][ồo]|vé)',
  String.raw`ban (?:${soldGoods}|\d+ (?:${measures}))`,
  // Paid by the day
  `l[àa]m th[êe]m|(?:làm )?ca (?:sáng|chiều|tối|đêm)(?= $)|${driven}`,
  'thu (?:lãi|ti[eề]n|h[oộ]|qu[aá]n|ti[eệ]m|c[uử]a h[aà]ng|shop|s[aạ]p|h[oọ]c ph[ií])',
  'ch[ốo]t l[ờo]i|thắng độ|ăn (?:đề|lô)',
].join('|');
const sale = new RegExp(
  `^(?:(?:nay|mình|tui|đã|da|đi|di|vừa|vua|mới|moi|tiền|tien|thu|lãi|lời) )*(?:${sales}) `,
  'i',
);

/**
 * "Bán rau 350k" is a sale, "thu tiền 3 khách 350k" its price, "thu quán 2tr" a day's and "lãi bán rau 200k" its gain, whatever
 * day is named before. "Thắng độ" and "ăn đề" are won: without accents they are "tháng đó" and a meal.
 */
export const isSale = (note: string) => sale.test(`${note.normalize()} `);

/**
 * "Chạy xe được 400k" and "hủy vé hoàn 400k" tell what came of it, "đổ được 50k xăng" what it cost, "để dành được 2tr" what
 * was kept. "Liên hoan 200k" is a party.
 */
const earnedIn = listenLike(String.raw`(?<!\b(?:đổ|giảm|bớt|kiệm|dành|liên) )\b(?:được|hoàn) \|`);

/** "Made 64 on Uber Eats", "made 240 tonight" and "made 80 babysitting"; but who "made 15 lunch" or "made 50 donation" paid. */
const madeIn = listenLike(
  String.raw`(?:^|\| |\b(?:i|we|just) )made [| ]+(?:(?:(?:on|at|from|off|for|today|tonight|this)\b|(?:babysitt|clean|deliver|driv|mow|sell|tutor|work)ing\b).*)?$`,
);

/** "TK 0123 +500,000VND", as banks write. */
const isCredited = (hear: Hearing) => /(?:^|[ :])\+\|/.test(hear(everyWord));

/** Before "thu" these make it a friend, a season, a cake or a fish. */
const notReceived = new Set(['trung', 'mua', 'ca', 'chi', 'co', 'ba', 'em', 'cho', 'voi']);

/**
 * "Thu 5 triệu" and "thu hôm qua 5 triệu" are money received, "thu 12" is a lunch on Thursday, "với Thu 50k" one with a
 * friend.
 */
function isReceipt(words: readonly Word[], { at, amount }: FoundAmount): boolean {
  const [last, former] = words.filter((word) => word.at < at && !word.used).reverse();
  const isThu = last?.typed === 'thu' || (last?.typed === 'Thu' && last.at === 0);
  return amount >= 1000 && isThu && !notReceived.has(former?.folded ?? '');
}

/** "Mượn Tú 100k" and "vay Hải 2tr"; but "vay Zara 500k", typed without accents, is a dress. */
const borrowing =
  /^(?:(?:[Nn]ay|[Mm]ới|[Vv]ừa|[Tt]ôi|[Mm]ình) )*(?:[Mm]ượn|[Vv]ay(?= \p{L}*[^\p{ASCII}]))(?: tiền)? \p{Lu}\p{Ll}/u;
const isBorrowed = (words: readonly Word[]) => borrowing.test(noteOf(words).normalize());

const marketplaces = '(?:shopee|lazada|tiki|tik ?tok(?: shop)?|sendo)';
/** A wallet right before the amount is "|". */
const payoutIn = listenLike(
  String.raw`^(?:${marketplaces}|shipper|ghtk|ghn|viettel post|cod(?=.* về)) (?:(?:đã|mới|vừa) )?(?:(?:trả|(?:trả|chuyển|đưa) (?:tiền|cod|tiền (?:hàng|cod|thu hộ)))|(?:(?:trả|chuyển)(?: tiền)? )?về \|)$`,
  String.raw`^(?:tiền (?=.* về)|rút (?:tiền )?(?:từ )?(?:ví )?)${marketplaces}(?: về(?: tài khoản| tk| ngân hàng)?(?: \|)?)?$`,
);
/** Without accents it may be the price of a ticket ("vé"). */
const arrived =
  /^tiền (?:(?:cod|thu hộ|công trình|dự án|hợp đồng) )?(?:đã )?về(?: tài khoản| tk| ngân hàng)?$/i;

/**
 * "Shopee trả 2tr", "rút tiền Shopee về Vietcombank 2tr" and "tiền về 2tr" reach who sells there; "Shopee trả tiền mặt 300k"
 * was bought there.
 */
function isPaidOut(words: readonly Word[], { at }: FoundAmount): boolean {
  const before = words.filter((word) => word.at < at);
  const note = noteOf(before);
  return (
    payoutIn(asHeard(before.at(-1)?.used ? `${note} |` : note)) !== null || arrived.test(note.normalize())
  );
}

/** "Hoa hồng tháng 3 5tr" is a commission; for less they may be roses, and "chia hoa hồng" gives it on. */
const commissionIn = listenLike(
  String.raw`^[| ]*(?:(?:lãnh|lĩnh|lấy|được|thu) )?hoa hồng\b(?!.* (?:cho|tặng|biếu|ctv|cộng tác viên)\b)`,
);

/** "Tiền mừng cưới 150tr" is what all guests brought; less, or with a name after it, was given to somebody. */
const envelopesIn = listenLike(
  String.raw`^[| ]*(?:(?:thu|tiền) )*(?:mừng|phong bì(?= (?:đám )?cưới)|phúng)(?: (?:đám|cưới|viếng|điếu))* \|`,
);

/** Here "thu" is a friend, even in small letters. */
const givenToThuIn = listenFor(['đưa thu', 'gửi thu', 'biếu thu', 'tặng thu']);

/**
 * What stands right before the amount says that somebody got it. `beside` is what is heard beside all that was found. "Mua áo
 * thu 500k" buys clothes for autumn.
 */
export function isGot(words: readonly Word[], amount: FoundAmount, beside: Hearing): boolean {
  // "Mẹ gửi: 3tr", "3tr mẹ gửi" and "mới mẹ gửi 3tr" say the same as "mẹ gửi 3tr".
  const hear: Hearing = (vocabulary) =>
    withoutOpening(
      beside(vocabulary)
        .replace(/^(\|+) ([^|]+)$/, '$2 $1')
        .replace(/(?<=[a-z_])(?:[:,]| -)(?= \|)/, ''),
    );
  return (
    isCredited(hear) ||
    isGift(hear) ||
    isBorrowed(words) ||
    isPaidOut(words, amount) ||
    (amount.amount >= 1_000_000 && commissionIn(hear) !== null) ||
    (amount.amount >= 20_000_000 && envelopesIn(hear) !== null) ||
    ((earnedIn(hear) ?? madeIn(hear)) !== null && payingWordIn(hear) < 0) ||
    (isReceipt(words, amount) && payingWordIn(hear) !== 0 && givenToThuIn(hear) < 0)
  );
}

/**
 * Somebody who made a category "Bán hàng" for what they earn has said so by naming it. One that everybody has says so
 * where nothing else is said: "給料 250000円".
 */
export function namesIncome(hear: Hearing, categories: readonly QuickCategory[], note: string): boolean {
  const said = foldForSearch(note);
  const named = categories.filter(
    ({ default_key: key, system_key: system, label }) => !(key ?? system) || foldForSearch(label) === said,
  );
  return (
    categoryIn(hear, 'income', named) !== null &&
    categoryIn(hear, 'expense', categories) === null &&
    payingWordIn(hear) < 0
  );
}
