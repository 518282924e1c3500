import { foldForSearch } from '@/core/search';
import { monthlyInterestOf } from '@/debts/classification';
import type { TxnKind } from '@/spending/records';

import { QUICK_FOODSTUFF_WORDS, QUICK_KEY_PARENT, QUICK_THINGS } from './category-words';
import { categoryIn, isOwn, keyOf, type QuickCategory } from './sentence-category';
import { couple, isLent } from './sentence-giver';
import { heardIn, asHeard, listenFor, listenLike, placeOf, vocabularyOf } from './sentence-hearing';
import type { QuickLoan } from './sentence-loans';

// What a note tells as a whole, without naming a category.

const foodstuffIn = listenFor(QUICK_FOODSTUFF_WORDS);

/** Without accents "tien cho me" is money for mother. */
const marketMoney = /^(?:tiền )?chợ|^tien cho$/i;

const buying =
  /^(?:(?:đi mua|di mua|mua|đóng|trả|tiền|dong|tra|tien|(?:spent|buy|bought|paid|pay)(?: at| on)?|for|new) )*(?:[\d.,]+ ?|(?:mấy|vài|ít|một|nửa) )?/i;
const measures =
  'ly cốc tô bát đĩa dĩa phần suất cái chiếc đôi bộ hộp chai bịch gói ký kí ki kg g cân lạng quả trái củ bó lốc vỉ thùng chục lon bao túi cây con tí';
const measure = new RegExp(
  `^(?:(?:hai|ba|bốn|năm) )?(?:${`${measures} ${foldForSearch(measures)}`.replaceAll(' ', '|')}) `,
  'i',
);

/** What was bought, with and without its measure: "mua 2 đôi tất", "mua cái quạt", "tiền rau". */
function goodsOf(note: string): readonly [whole: string, bare: string] {
  const whole = note.normalize('NFC').replace(buying, '');
  return [whole, whole.replace(measure, '')];
}

/** A note that begins with the market or what is bought there: "thịt heo", "mua 2 hộp sữa tươi". */
const isGroceries = (note: string) =>
  goodsOf(note).some((goods) => foodstuffIn(asHeard(goods)) === 0) || marketMoney.test(note.normalize('NFC'));

/** "Ăn ốc", and "trưa" alone; without its accent it may be somebody's name. */
const isMeal = (note: string) =>
  /^(?:(?:đi )?ăn(?: |$)|(?:sáng|trưa|chiều|tối)$)/i.test(note.normalize('NFC'));

function notesLike(...patterns: readonly string[]): (note: string) => boolean {
  const heardLike = listenLike(...patterns);
  return (note) => heardLike(asHeard(note)) !== null;
}

const comeBack =
  'rút|lấy|tất toán|đáo hạn|chuyển từ|withdrew|withdraw|withdrawal|took|matured|cashed in|(?:(?:transfer(?:red)?|moved|put) )?from(?! (?:my |the )?account)';
const emergencyFund = '(?:quỹ (?:dự phòng|khẩn cấp)|(?:emergency|rainy day) fund)';
const savings = `${emergencyFund}|sổ|tiết kiệm|tiền gửi|đầu tư|vốn|chứng khoán|crypto|coin|bitcoin|usdt|savings|(?:savings|premium) bonds?|deposit|stocks|super|superannuation|pension|401k|ira|isa`;

/** Whether a note says no more than that savings come back: "rút từ sổ tiết kiệm", "term deposit matured". */
export const isSavingsBack = notesLike(
  String.raw`^(?=.*\b(?:${comeBack})\b)(?=.*\b(?:${savings})\b)(?:(?:${comeBack}|${savings}|tiền|từ|term|fixed|money|out|of|from|my|our|the|account)(?: |$))+(?:về)?$`,
);

/** "Góp quỹ khẩn cấp", "put in the emergency fund"; "sửa xe quỹ khẩn cấp" is paid from there. */
const isEmergencyFundFilled = notesLike(
  String.raw`^(?:(?:góp|gửi|bỏ|nạp|đóng|chuyển|bù|trả|lại|thêm|để dành|tiền|vào|cho) )*${emergencyFund}$`,
  String.raw`^(?:(?:put|paid|added|sent|moved|saved|transfer(?:red)?|topped up|top up|monthly|back|in|into|to|for|my|our|the) )*${emergencyFund}$`,
);

const home = 'nhà(?! hàng)|đất|căn hộ|chung cư';
const vehicle = '(?:xe (?:hơi|tải|bán tải|ô tô|oto)|ô tô|oto)(?! đồ chơi)|(?:car|truck|van)(?=$| to | for )';

const investments = [
  'cổ phiếu|chứng khoán|chứng chỉ quỹ|vàng(?! mã)|sjc|nhẫn trơn|(?<=chỉ )nhẫn|bitcoin|btc|crypto|coin|usdt',
  '(?:company )?stocks?|(?:[a-z]+ ){0,2}shares|rsus?|(?:index |mutual )funds?|etfs?|gold',
  home,
  vehicle,
].join('|');

/** "Bán 2 chỉ vàng", "bán nửa cây vàng", "bán đất", "bán xe tải", "sold some Apple shares" */
const isInvestmentSold = notesLike(
  String.raw`^(?:tiền )?(?:bán|sold)(?: (?:\d+|bớt|hết|nửa|một|hai|ba|bốn|năm|half|some|all|my|our|the|old))*(?: (?:phân|chỉ|cây|lượng|căn|lô|mảnh|miếng|chiếc|con))? (?:${investments})\b`,
);

const speaksOfParts = notesLike(String.raw`\btrả góp\b`);
const isPurchase = notesLike('^(?:đi )?mua ');

/** "Mua tủ lạnh trả góp" and what a card pays in parts are bought; "trả góp tủ lạnh" pays off a loan. */
export const isBoughtInParts = (note: string, byCard: boolean) =>
  speaksOfParts(note) && (byCard || isPurchase(note));

const speaksOfInterest = notesLike(
  String.raw`^(?!.*\b(?:gốc|nợ|và|cả|gồm|principal|and)\b)(?:(?:.*\b(?:trả|đóng|nộp|tiền) )?(?:lãi|lời)\b|(?:[a-z]+ ){0,3}interest(?: on| for|$))`,
);

/** Of a month with 31 days somewhat more is due than a twelfth of a year's interest. */
const LONG_MONTH = 1.05;

/**
 * "Trả lãi ngân hàng" pays nothing off; but what people call so of a home or a car is the whole instalment, unless there is
 * no more in it than interest.
 */
export const isInterestAlone = (note: string, loan: QuickLoan, amount: number) =>
  speaksOfInterest(note) &&
  ((loan.category !== 'Mortgage' && loan.category !== 'CarLoan') ||
    amount <= monthlyInterestOf(loan) * LONG_MONTH);

const people = `(?:bố|mẹ|má|ba|bà|ông|anh|chị|em|cô|chú|bác|cậu|dì|mợ|thím|bạn|khách|${couple})`;

/** "Mua gạo chịu", "bán thiếu cho chị Sáu", "nợ chú Ba", "cô Sáu thiếu": no wallet has paid or got anything yet. */
export const isOnCredit = notesLike(
  String.raw`^(?:(?:mua|bán) nợ|(?:mua|lấy|bán) (?:chịu|thiếu))(?: |$)`,
  String.raw`^(?:mua|lấy(?! tiền)|bán) .*(?:(?<!dễ )chịu|(?<!(?:còn|đồ|hàng|món) )thiếu|trả sau|(?<!sữa )chưa trả(?: tiền)?)$`,
  String.raw`^(?:mua|lấy(?! tiền)|bán) .+ (?<!(?:trả|lại|còn) )(?:thiếu|nợ) ${people}(?: |$)`,
  String.raw`^(?:còn )?thiếu (?:nợ|tiền) |^(?:còn )?(?:thiếu|nợ) (?:thêm )?(?:tiền (?:[^ ]+ )?)?${people}(?: |$)`,
  `^(?:cho )?${people}(?: (?!(?:trả|đòi|thu|ăn|đóng|đưa|góp|gửi|chuyển) )[^ ]+)?(?: còn)? (?:thiếu|nợ)(?: tiền(?: |$)|$)`,
);

const speaksOfGas = notesLike('^(?:(?:mua|gọi|kêu|thay|hết) )?gas$');

/** Gas fills American cars; elsewhere people also cook and heat with it. */
export const isAnyGas = (note: string, currency = 'USD') =>
  !['USD', 'CAD'].includes(currency) && speaksOfGas(note);

type Meaning = readonly [key: string, isMeant: (note: string) => boolean];

/** "Gửi mẹ", "cho bố mẹ tiền", "sent mom" */
const givenTo = (relatives: string): Meaning => [
  'gifts_family',
  notesLike(
    `^(?:gửi|cho|đưa|chuyển|ck|bank|biếu|phụ)(?: tiền| khoản)?(?: về)?(?: cho)?(?: (?:${relatives}))+(?: tiền)?$|^(?:sent|gave)(?: money)?(?: to)?(?: my)? (?:mum|mom|dad|parents|brother|sister|son|daughter|kids)$`,
  ),
];
const elders = 'bố|mẹ|ba|má|cha|ông|bà|nội|ngoại|cháu';

/** "Đặt cọc mua nhà", "đóng tiền nhà đợt 2": who rents one pays by the month. "(Tiền) đặt mua" is heard like "đất mua". */
export const isHomeBought = notesLike(
  String.raw`^(?=.*\b(?:mua|đợt)\b)(?=.* (?:${home})\b(?! mua))(?:(?:đặt|cọc|đóng|nộp|trả|chuyển|thanh toán|tiền|mua|đợt \d+|${home})(?: |$))+$`,
);

/** Who gets the money tells more than what it is for: "cho Nam mượn tiền đóng học phí", "biếu mẹ 1tr mua thuốc". */
const dealings: readonly Meaning[] = [
  // Without accents also the name of the category "Sửa chữa"; but people say what was repaired.
  ['groceries', notesLike(String.raw`^(?:(?:mua|an) )?(?:\d+ [a-z]+ )?sữa chua(?: cho\b.*)?$`)],
  ['lend', notesLike(String.raw`^cho .+ (?:mượn|vay)(?: tiền\b|$)`)],
  ['lend', isLent],
  ['invest', isHomeBought],
  givenTo(elders),
  // "Thuốc cho chó", "food for the dog"
  ['pets', notesLike(' (?:cho (?:chó|mèo|cún)|for (?:the|my|our) (?:dogs?|cats?|puppy|kitten))$')],
];

const billOf = (what: string) =>
  notesLike(String.raw`^(?:đóng |trả )?${what}(?: nhà)?(?: tháng (?:này|trước|rồi|\d+))?$`);
const isWaterBill = billOf('nước');

/** What whole notes tell that name no category. */
const meanings: readonly Meaning[] = [
  ['groceries', isGroceries],
  ['food', isGroceries],
  ['food', isMeal],
  // "Điện tháng 11": more words would make it a shop or a device.
  ['electricity', billOf('điện')],
  ['internet', billOf('mạng')],
  // Without its month it may be a drink.
  ['water', (note) => / th(?:áng|ang) /i.test(note.normalize('NFC')) && isWaterBill(note)],
  // "Đưa vợ 1tr đi chợ" is spent at the market.
  givenTo(`${elders}|con|${couple}`),
  // Daily instalments of those who sell at a market
  ['debt_repay', notesLike('^(?:đóng|trả) tiền góp(?: ngày)?$', '^(?:đóng |tiền )?góp ngày$')],
  ['invest', isEmergencyFundFilled],
  ['withdraw', isSavingsBack],
  ['withdraw', isInvestmentSold],
];

function meantBy(
  note: string,
  kind: TxnKind,
  categories: readonly QuickCategory[],
  known: readonly Meaning[],
): string | null {
  const meant = known.filter(([, isMeant]) => isMeant(note)).map(([key]) => key);
  const implied = meant.map((key) => categories.find((each) => each.kind === kind && keyOf(each) === key));
  return implied.find(Boolean)?.id ?? null;
}

/** The category of money that somebody gets, told by what is said before the amount, unless there is one "Cho mẹ". */
export function dealtBy(begun: string, kind: TxnKind, categories: readonly QuickCategory[]): string | null {
  const dealt = meantBy(begun, kind, categories, dealings);
  return dealt && categoryIn(asHeard(begun), kind, categories.filter(isOwn)) ? null : dealt;
}

export const impliedBy = (note: string, kind: TxnKind, categories: readonly QuickCategory[]) =>
  meantBy(note, kind, categories, meanings);

const things = Object.entries(QUICK_THINGS).flatMap(([key, names]) =>
  names.map((name) => ({ key, name, folded: foldForSearch(name) })),
);
things.sort((a, b) => b.name.length - a.name.length);
type Thing = (typeof things)[number];

const afterThing = / (?:cho|ở|tại|với|và|for|at|with|in|on|to|and|from) .*/i;
/** "Sua man hinh laptop", "fixed laptop" and "taught piano lesson" buy none. */
const isHandled = /^(?:sua|thue|muon|fix|fixed|rented|hired|cleaned|broke|selling|pawned|taught|gave) /;

/**
 * Vietnamese says first what a thing is: "nồi inox", "laptop cũ". A single syllable needs its accents: "quat" may be
 * anything.
 */
const isFirst = (goods: string, { name, folded }: Thing) =>
  (folded !== name || foldForSearch(goods) !== goods.toLowerCase()) &&
  (folded.includes(' ') || goods.toLowerCase().startsWith(name)) &&
  placeOf(heardIn(goods, vocabularyOf([name])), folded) === 0;

/** English says it last: "work boots for Tom", "Verizon bill". */
function isLast(goods: string, { name, folded }: Thing): boolean {
  if (folded !== name || isHandled.test(foldForSearch(goods))) return false;
  const said = ` ${heardIn(goods.replace(afterThing, ''), vocabularyOf([name]))}`;
  return [said, said.replace(/ (?:bill|order|run)$/, '')].some((each) => each.endsWith(` ${folded}`));
}

function thingIn(note: string): string | undefined {
  const [whole, bare] = goodsOf(note);
  const plain = foldForSearch(whole);
  const named = things.filter(({ folded }) => plain.includes(folded));
  return (
    named.find((each) => isFirst(whole, each) || isFirst(bare, each)) ??
    named.find((each) => isLast(bare, each))
  )?.key;
}

const family = 'mum|mom|dad|parents|nan|gran|grandma|grandad|grandpa|son|daughter';
const isSoldOrGiven = notesLike(
  // "Bán rau", but "ban hoc tra" is a friend who pays back
  String.raw`^(?:tiền )?(?:bán(?! (?:[^ ]+ )?(?:trả|gửi|chuyển|ck|đưa|cho)\b)|thanh lý|pass (?:lại|đồ|vé))(?: |$)`,
  String.raw`\bsold\b`,
  // "Mẹ gửi", "con gái cho", "chồng đưa tiền chợ"; but "vo cho con" may be socks ("vớ")
  String.raw`^(?:tiền )?(?:(?:${elders}|con(?: (?:gái|trai|dâu|rể|út))?|(?!vợ cho )(?:${couple})) )+(?:cho|gửi|đưa|chuyển|ck|bank|biếu)\b`,
  // Whoever gave it: "sếp lì xì", "được cô Hoa mừng tuổi", "nhận phong bì cưới"
  String.raw`\b(?:lì xì|mừng|phong bì|phúng)\b`,
  String.raw`\bfrom (?:my )?(?:${family})\b|\b(?:${family}) (?:gave|sent)\b`,
);

/** The category that most people would choose for what a note names. */
export function likelyIn(note: string, kind: TxnKind, categories: readonly QuickCategory[]): string | null {
  const key = kind === 'income' && isSoldOrGiven(note) ? 'other_income' : thingIn(note);
  if (!key) return null;
  const idOf = (wanted?: string) =>
    categories.find((each) => each.kind === kind && keyOf(each) === wanted)?.id;
  return idOf(key) ?? idOf(QUICK_KEY_PARENT[key]) ?? null;
}

const owed = /^tr[ảa](?: h[ếe]t)? n[ợo] (.+)/i;
/**
 * "Trả nợ tạp hoá" and "trả nợ thịt" pay for food that was had on credit, and recorded by nobody then: as the `repayment`
 * that they sound like they would never count as spending.
 */
export function eatenOnCredit(
  note: string,
  repayment: string | null,
  categories: readonly QuickCategory[],
): string | null {
  const keyIn = (id: string | null) => categories.filter((each) => each.id === id).map(keyOf)[0] ?? '';
  const had = keyIn(repayment) === 'debt_repay' && owed.exec(note.normalize('NFC'))?.[1];
  if (!had) return null;
  const eaten =
    categoryIn(asHeard(had), 'expense', categories) ??
    impliedBy(had, 'expense', categories) ??
    likelyIn(had, 'expense', categories);
  return (QUICK_KEY_PARENT[keyIn(eaten)] ?? keyIn(eaten)) === 'food' ? eaten : null;
}
