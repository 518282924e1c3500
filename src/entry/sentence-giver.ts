import { foldForSearch } from '@/core/search';
import type { TxnKind } from '@/spending/records';

import { benefits, QUICK_ENGLISH_PAYERS } from './income-words';
import { monthNames } from './sentence-date';
import { type Hearing, asHeard, listenLike } from './sentence-hearing';

// Who gives to whom, told by the order of the words. In what is heard the amount, the date and the wallets are blotted
// out, and of names like "Tuấn" and "Tomás" only "_" are left.

/** Of a list of words, as part of a pattern */
const anyOf = (words: string) => `(?:${words.replaceAll(' ', '|')})`;

const relatives = 'mẹ má bố ba cha bà ông cháu vợ chồng vk ox bx anh chị cô chú bác cậu bạn sếp';
/** What husband and wife call each other. */
export const couple = 'vợ|chồng|(?:ông|bà) xã|vk|ox|bx';
/**
 * "Gởi" is for "me goi 2tr": with its accents it is read as "gửi". "Bank" counts only after people, since a "power bank" sends
 * nothing.
 */
const sends = 'gửi gởi cho chuyển đưa ck ứng';
const gives = `${sends} trả`;
const takers = 'tôi mình em con cháu bé mẹ má bố ba';
const besides = `tiền khoản lại bớt hết thêm về vào ví tài tk cho mượn vay ${takers}`;
/** "Nhân viên", "giúp việc", "bảo vệ" */
const paid = 'con bé thợ nhân giúp osin bảo';
/** Without accents "vay" may also be a dress, which none of these describes. */
const lenders = [
  anyOf(`${relatives} em nam tuấn hùng dũng minh đức huy lan linh thảo hương thương hằng hà phương`),
  'thằng bạn|đồng nghiệp|công ty|cty|ngân hàng|app(?! tháng)|tiền|nóng|ngoài',
].join('|');
/** Who tells it, when it was or how it was paid. */
const nobodyElse =
  'đi đã mới vừa phải tôi mình em con nay sáng trưa chiều đêm tháng tuần cuối đầu chuyển ck rút lấy dùng quẹt';

const child = '(?:gái|trai|dâu|rể|út|đầu)';
/** "Bà ngoại", "chị Hoa", but neither "mẹ đi chợ", typed without accents, nor "ba lô cho con", which is for somebody. */
const somebody = `(?:${[
  `(?:các )?con(?: ${child})?|em ${child}|ck(?= đưa)`,
  String.raw`(?:nội|ngoại)(?= (?:cho|gửi|đưa|ck|bank|lì xì|mừng tuổi)\b)`,
  'nhà|công ty|cty|họ|khách hàng|(?:khách|người) thuê(?: nhà)?',
  `${anyOf(relatives)}(?:(?: (?:${anyOf(relatives)}|ngoại|nội|tôi))+| (?!đi )[^ |]+(?! cho ${anyOf(takers)} ))?`,
].join('|')})`;
/** This is how the younger give to the older: "mẹ biếu" is rather what mother got. */
const younger = '(?:các )?(?:con|cháu)(?: (?!mua )[^ |]+)? biếu(?: (?:ông|tiền|quà|tết))*';
const family =
  'mum mom mam dad daddy nan nana gran granny grandma grandad grandpa parents brother sister son daughter aunt auntie uncle husband wife partner friend work lodger tenant roommate flatmate';
/** "Ben", "my brother", but neither "I paid" nor "just borrowed" */
const another = String.raw`(?!(?:i|ive|we|weve|got|just|finally|already|also|have)\b)(?:my )?[a-z_]+`;
/** "Ben paid rent", but neither "just paid rent" nor "tenant paid rent", which tell who got it. */
const somebodyPaid = String.raw`(?!(?:${QUICK_ENGLISH_PAYERS.join('|')})\b)${another} (?:paid|gave|chipped in)`;
/** "Nam", "bạn Nam" */
const subject = String.raw`(?:(?:em|con) ${child}|(?!${anyOf(nobodyElse)} )[^ |]+(?: [^ |]+)?)`;

const upkeep = 'child support|child maintenance|alimony';
/** What comes "from Kate" */
const payments = [
  String.raw`(?:got|collected) (?:\|+(?: rent)?|(?:the )?rent)`,
  '(?:gift|loan)(?= from)|(?:(?:gas|rent|food|birthday|christmas) )?(?:money|cheque|check)',
  String.raw`payment|(?:bank )?transfer(?!.*\b(?:airport|hotel)\b)|venmo|zelle|paypal|(?:${upkeep})(?: payment)?`,
].join('|');

const received = [
  // "Mẹ gửi 3 triệu", "tiền học bà Tư trả lại 500k", "tiền chồng đưa 5tr"; but neither "mẹ gửi xe 5k" nor "gửi mẹ 3 triệu"
  String.raw`(?:(?:con |bé )?(?:được|đc) |tiền (?:[^ |]+ |(?=(?:vợ|chồng|mẹ|má|bố|ba|bà|ông) )))?(?:${somebody} (?:${anyOf(gives)}|bank|lì xì|mừng tuổi)|${younger})(?: ${anyOf(besides)})* \|`,
  // "Chồng đưa tiền chợ 3tr"
  String.raw`${somebody} (?:${anyOf(sends)}|bank)(?: (?:khoản|${anyOf(takers)}))? tiền (?!cho |${anyOf(relatives)} )`,
  // "Nam trả lại tiền cơm 50k", "Shopee hoàn 45k", "Grab trả về 1tr"; but not "liên hoan 200k"
  String.raw`${subject} (?:trả (?:lại|về|tiền hàng)|(?<!liên )hoàn(?: lại)?)(?: tiền(?: [^ |]+){0,2})? \|`,
  // "Nam chuyển lại 600k"; but "tiền cơm chuyển lại 40k" may have gone either way
  String.raw`(?!tiền )${subject} (?:chuyển(?: khoản)?|ck|bank|gửi|đưa) lại(?: tiền(?: [^ |]+){0,2})? \|`,
  // "Lan trả nợ 600k", but not "rút tiền trả nợ 600k"
  String.raw`(?!(?:[^ |]+ )?(?:tiền|khoản|lương|chuyển) )${subject} trả nợ \|`,
  String.raw`(?:tiền|quà|lì xì) từ ${anyOf(relatives)}\b`,
  // "Birthday money from nan", "£50 from dad"; but neither "flowers from mum" nor "taxi from work"
  String.raw`(?:(?!bought |paid )(?:[a-z]+[ |]+)?(?:got|birthday|christmas|money|cash|gift|present|allowance|loan|rent|expenses|ang ?bao|ang ?pow|red packet)[ |]+)?from (?:(?:my|the) )?${anyOf(family)}\b(?!')`,
  // "Venmo 30 from Kate", but "gift 30 from Amazon" was bought there
  String.raw`(?:${payments})[ |]+from (?:my )?(?!(?:the|my|atm|bank|card|cash|savings|checking|current)\b)[a-z_]`,
  // But "child support 850" may also be paid.
  String.raw`got (?:my |the )?(?:${upkeep})\b|(?:${upkeep})(?: payment)? (?:came|arrived|is in)\b`,
  String.raw`(?:my )?${anyOf(family)} sent \|`,
  String.raw`(?:got|took(?: out)?) (?:(?:a|my) )?(?:[a-z]+ )?loan\b`,
  // "Công ty tạm ứng chuyến Hà Nội 5tr", "cty quyết toán 1tr2"
  String.raw`(?:công ty|cty|sếp) (?:chuyển |đưa )?(?:tạm ứng|ứng trước|quyết toán)(?: (?!cho )[^ |]+){0,3} \|`,
  // "Nhận công tác phí tháng 3 6tr", "per diem 60", "travel allowance 200"; but "công tác phí taxi 300k" was spent
  String.raw`(?:(?:được|nhận|lãnh|lĩnh|hoàn|thanh toán|tiền|công ty|cty|kế toán|sếp|chuyển|ck) )*công tác phí(?: (?!(?:cho|ăn|taxi|grab|vé|xe|xăng|khách)\b)[^ |]+){0,4} \|`,
  String.raw`(?:got )?(?:per diem|(?:travel|mileage) allowance)(?: (?:from|for) [^|]+)? \|`,
  // "Công đoàn tặng quà Tết 500k", "quà Tết công đoàn 500k", and what the children got: "lì xì của Bống 2tr"
  String.raw`(?:công (?:ty|đoàn)|cty) (?:cho|tặng)(?: (?:tiền|quà|tết))* \|`,
  String.raw`(?:tiền )?(?:quà (?:tết )?công đoàn|(?:lì xì|mừng tuổi) của [^ |]+(?: [^ |]+)?) \|`,
  // "Bảo hiểm thất nghiệp 4tr5", "rút bhxh 1 lần"; but not "làm hồ sơ bảo hiểm thất nghiệp 20k"
  String.raw`(?:tiền )?bảo hiểm thất nghiệp\b|(?:lãnh|lĩnh|rút) (?:tiền )?(?:bảo hiểm|bhxh)\b`,
  // "VA disability 1,800", "PIP 434" and "inheritance from nan 5000", with nothing that was paid for
  String.raw`(?:(?:my|from|got|va|state|(?:short|long)[- ]term|[a-z]+'s|${monthNames}) )*(?:pip|dla|esa|${benefits.join('|')})(?: (?:benefits?|allowance|living|payment|payout|pay|back ?pay|money|income|check|cheque|deposit|came|arrived|in|for|${monthNames}|(?:from|into) [^|]+))* \|`,
  // Also "bao hiem boi thuong", where "thuong" alone is taken for a name
  String.raw`(?:được|bảo hiểm) (?:bồi thường|đền bù)\b`,
  // Not "tra lai hang thang", which is interest
  String.raw`(?:mình )?trả lại (?:hàng(?! (?:thang|quy|nam)\b)|đồ|áo|quần|giày)\b`,
  // "Tom paid back 200"
  String.raw`${somebodyPaid} back \|`,
  // "Insurance reimbursed 180", "Tom reimbursed 90", "work reimbursed the hotel 119"
  String.raw`(?!(?:i|just|have)\b)(?:my )?[a-z_]+ reimbursed \|`,
  String.raw`(?:my )?(?:work|company|employer|boss|insurance) reimbursed\b|(?:[a-z]+ )?reimbursed by\b`,
  // "Vinted sale 15", "sales 300", "stall takings 300"; but neither "Nike sale 45" nor "January sales 60"
  String.raw`(?:(?:vinted|ebay|etsy|depop|poshmark|mercari|marketplace) sales?|(?:(?:shop|stall|market|online) )*(?:sales|takings)) \|`,
  // "Amex rewards 25"; but not "Starbucks rewards reload 25"
  String.raw`(?:(?:credit|card|membership) )*rewards \|`,
  // What somebody only got was bought.
  String.raw`(?:got (?:\|+ back|back \|)|won \|)`,
];
const receivedIn = listenLike(...received.map((pattern) => `^[| ]*(?:${pattern})`));

/**
 * "Thằng Tuấn gửi 2tr", "con Lan cho tiền thuốc 1tr"; but neither "con gà cho con 200k" nor "tháng này gửi 2tr", which may
 * look the same without accents.
 */
const childIn = listenLike(
  String.raw`^[| ]*(?:vợ chồng )?(?:thằng|con|đứa) (?!(?:này|nay|trước|sau|đầu|mua|đi|ăn|học) |\d)[^ |]+(?! cho (?:con|bé) ) (?:nó )?(?:gửi|gởi|cho|đưa|chuyển)(?: ${anyOf(besides)})*(?:(?<=tiền) [^ |]+)? \|`,
);

/**
 * "Chi phí chuyển khoản 5k" and "chi cho mẹ 500k"; but "chi Hoa cho 500k" may be her, and "chị" always is. Without accents
 * "ngoai cho 50k" was rather paid at the market than given by grandmother, and "noi cho me 300k" is a pot.
 */
const costIn = listenLike(
  String.raw`(?<!\b(?:ông|bà|được) )\b(?:ngoài chợ|nồi cho)\b`,
  String.raw`^[| ]*chi (?:[^ |]*_|(?:phi|tieu|tien|li xi|mung tuoi|${anyOf(foldForSearch(gives))})\b)`,
);

/** "Vay chị Lan 2tr", "xin mẹ 200k"; but "vay ba bau" and "vay co dau" are dresses. */
const loanIn = listenLike(
  String.raw`^[| ]*(?:(?:đã|mới|vừa|tôi|mình) )*(?:vay|mượn|xin) (?:của )?(?!ba bau|co dau|em be)(?:${lenders})\b`,
);

/** "Anh Bảy trả lãi 4tr" had borrowed it; but "em đã trả lãi" and "anh Hai trả lãi ngân hàng" tell what was paid. */
const interestIn = listenLike(
  String.raw`^[| ]*${anyOf('anh chị cô chú bác cậu em bạn')} (?!${anyOf(nobodyElse)} )[^ |]+ (?:trả|đóng|chuyển|gửi)(?: tiền)? (?:lãi|lời)\b(?! (?:ngân hàng|vay|nhà|xe)\b)`,
);

/** "Mẹ gửi 3 triệu" and "gift from mum 50" are money received. */
export const isGift = (hear: Hearing) =>
  ((receivedIn(hear) !== null || interestIn(hear) !== null) && costIn(hear) === null) ||
  loanIn(hear) !== null ||
  childIn(hear) !== null;

/** "Chung cư đóng 600k quỹ chung" is paid from there, and "còn dư góp quỹ chung 200k" is one's own. */
const nobodyPaying =
  'tiền|phí|học|lớp|đóng|bảo hiểm|chung cư|hụi|rác|thuế|bán trú|đoàn phí|chùa|nhà thờ|(?:hai )?vợ chồng|cả nhà|còn|lại|định kỳ|tự động';
/** "Chị Hoa đóng", "8 người góp tiền", "thu của 8 người", "mum put", with nothing that was bought */
const payingIn = listenLike(
  String.raw`^[| ]*thu(?! (?:mua|dọn|xếp|gom))\b`,
  String.raw`^[| ]*(?!(?:${nobodyPaying}) )${subject}(?: [^ |]+){0,2} ${anyOf(`${sends} đóng nộp góp`)}(?:[| ]+(?:khoản|tiền|quỹ|đủ|bù|thêm|góp|kỳ|đợt|tháng|\d+))*[| ]*$`,
  String.raw`^[| ]*(?!bill |debt )${another} (?:paid|put|sent|gave|transferred|chipped in)[| ]*(?:(?:in|into|to)(?: (?:the|our))?)?[| ]*$`,
  // From an account that is no wallet here: "chuyển 2tr từ Timo (sang VCB)"
  String.raw`^[| ]*(?:chuyển|ck|moved|transfer(?:red)?)(?: (?:khoản|tiền))*[| ]+(?:từ|from) [^|]+[| ]*$`,
);
/** Whether somebody else pays into the wallet that is named. */
export const isPayingIn = (hear: Hearing) => payingIn(hear) !== null && costIn(hear) === null;

const lentIn = listenLike(
  String.raw`^(?:(?:my|our|${anyOf(family)}) )*(?!(?:had|then|money|cash|loan|mortgage)\b)${another} (?:has |have )?borrowed\b(?!.* (?:from|off) (?!me\b))`,
);
/** "Dave borrowed" was lent to him; but "just borrowed", "cash borrowed" and "husband borrowed from mum" are received. */
export const isLent = (note: string) => lentIn(asHeard(note)) !== null;

const givenOnIn = listenLike(
  // Who sells gives it back, but not for "khách trả hàng tháng".
  String.raw`\bkhách (?:hàng )?(?:(?:trả|hoàn)(?: lại)? hàng|trả lại (?:đồ|áo|quần|váy|giày))\b(?! (?:tháng|tuần|ngày|quý|năm)\b)`,
  String.raw`\brefund(?:ed)? (?:to )?(?:(?:a|my|the) )?(?:buyer|customer(?! service))\b|\b(?:buyer|customer) refund\b`,
  // "Thưởng con 200k", "thưởng tết cho thợ 2tr", "hoàn tiền cho khách 200k"
  String.raw`\bthưởng (?:con|cháu|bé)\b`,
  String.raw`\b(?:thưởng(?: [^ |]+){0,2} cho|hoàn tiền|hoàn [^ |]+(?: [^ |]+)? cho) (?:${anyOf(`${relatives} ${paid}`)}|em(?= [a-z_])|khách(?! sạn))\b`,
  // "Lương cho thợ 5tr", "cho Hoa ứng lương 500k"
  String.raw`\blương (?:tháng [^ |]+ )?cho (?!(?:tháng|tuần|tôi|mình) )[^ |]`,
  String.raw`\bcho (?!(?:tôi|mình|em|con) ứng\b)(?:[^ |]+ ){1,3}ứng lương\b`,
  // A name: "cà phê với Lương", "Lương mượn 200k"
  String.raw`(?<!thưởng )\b(?:với|with|cho|anh|chị) lương\b|\blương (?:hỏi )?(?:mượn|vay)\b`,
  // "Hoàn tiền tạm ứng cho công ty 1tr5", "bị trừ lương 500k"
  String.raw`\b(?:hoàn(?: [^ |]+){1,5} cho (?:công ty|cty|kế toán)|trừ (?:vào )?lương)\b`,
);

/** Whether what sounds like income went to others. */
export const isGivenOn = (hear: Hearing) => givenOnIn(hear) !== null;

const [kin, giving] = [relatives, gives].map((words) => anyOf(foldForSearch(words)));
const eitherWay = [
  String.raw`(?:khach (?!san)|(?:nguoi thue|phong)(?: [^ ]+)? (?:dong|nop) )`,
  String.raw`(?!thang (?:nay|\d)|chi tien )(?:thang|anh|chi|em|co|chu|cau|di|bac) [^ ]+ (?:gui )?bieu\b`,
  String.raw`luong (?:chi|co|chu|bac) (?!thang\b|ban\b)`,
  String.raw`(?:tra hang(?! thang)|huy (?:don|ve))\b(?!.* hoan\b)`,
  'from [a-z]+ for ',
  // A flatmate's share, or paid from a bank whose wallet has another name
  String.raw`rent from (?!(?:the|our|my)\b)[a-z]`,
  'return (?!ticket|trip|flight|train)',
  // What was got for it, or what it cost to send
  'sold .*(?:shipping|postage)$',
  String.raw`(?:wages|salary) for (?!(?:${monthNames}|overtime)$)[a-z]+$`,
  String.raw`(?:.* )?(?:reimbursed|owe[sd]?|(?<!tra )no (?:tien|minh|toi))\b`,
  // "Ngọc trả nợ" is money that comes back, "đi trả nợ" money that goes.
  '.* (?:tra no|(?:tra|chuyen|ck|gui|dua) lai)$',
  // "Mua giày 450k mẹ cho", but not "bố mẹ cho"
  `(?!(?:tien )?(?:${kin} )+${giving}$).*(?<!\\btien) ${kin} (?:${giving}|tang|bieu)$`,
  // To whom something was sold, or for a friend
  'hoan (?:lai )?(?:tien|coc) cho ',
  "[a-z]+['’]s (?:share|half)",
  // Money from elsewhere that ends in the wallet named
  'rut (?!.*(?:tiet kiem|chung khoan|quy du phong|quy khan cap)).* ve$',
];
const shared = new RegExp(`^(?:${eitherWay.join('|')})`);
/** "Received", "returned", "lent", "gave me": which way, these languages are not read well enough to tell. */
const easternMoves = /[收退还還返借转轉]|[给給俾]我|받|갚|빌|줌|줬|수입|もら|くれ|収入/;

/** Not "ban sáng" or "bạn bè": without accents "ban acc game" was sold ("bán") or bought by a friend ("bạn"). */
const isSoldOrFriends = (note: string) =>
  /^ban /i.test(note) && !/^ban (?:be|nay|sang|trua|chieu|toi|dem|ngay)\b/.test(foldForSearch(note));

/** "Half the dentist back"; but "taxi back" and "paid the loan back" were paid. */
const isBack =
  /^(?!paid ).*(?<!\b(?:taxi|cab|uber|lyft|grab|bus|train|flight|ferry|ride|drive|way|trip|home)) back$/i;

/** "Minh trả" tells of a friend, "mình trả" of oneself; folded they are the same, so he gets another name. */
const ofPayers = (note: string) => asHeard(note.replace(/^(?:Minh|Dung)(?= )/, 'Hung'));

const handingOver = listenLike(
  String.raw`^(?:${subject}(?: [^ |]+)? (?:trả|chuyển|gửi|đưa(?! [^ |]+ đi\b)|ck|mượn|(?:gởi|góp|bank)(?= tiền)|cho(?= (?:mượn|vay)\b)) (?!(?:tiền mặt|góp|trước|xe|sua|da|chanh)\b)|${somebodyPaid} (?!(?:me|us|you)\b)(?=[a-z]))`,
);

/** "Nam trả" of "Nam trả cơm"; but in "học phí chuyển khoản" and "rent paid for May" it is what was paid. */
export function payerIn(note: string): string | null {
  // "Mua trà sữa" pays nobody.
  const found = handingOver(ofPayers(note));
  return found && foldForSearch(note).slice(0, found.length);
}

const dealing = listenLike(
  String.raw`^(?!tiền |(?:trả |đóng )?(?:tiền )?(?:lãi|lời) )(?:${subject}(?: [^ |]+)? (?:${anyOf(gives)}|mượn|vay)|(?:cho|đưa) (?!(?:${couple}|con(?: (?:gái|trai|út))?)$)[^ |]+(?: [^ |]+)?)$`,
);
/** In "Khang mượn 20k đổ xăng" and "cho Tèo 200k đóng học" what stands before the amount tells only who gets it. */
export const dealIn = (begun: string) => (dealing(ofPayers(begun)) === null ? null : foldForSearch(begun));

/** "Cơm trưa Nam chuyển": at the end, too. */
const endsWithPayer = /\p{L}(?<!với) \p{Lu}\p{Ll}+ (?:chuyển|gửi|trả|đưa|cho|tặng|chuyen|gui|tra|dua|tang)$/u;

/** "Wages for Joe" were paid to him or by him, what Joe owes is not paid at all, and who sends goods back gets money. */
export const isShared = (note: string, kind: TxnKind) =>
  shared.test(foldForSearch(note)) ||
  endsWithPayer.test(note.normalize('NFC')) ||
  (kind === 'expense' && (easternMoves.test(note) || isSoldOrFriends(note) || isBack.test(note)));
