import { phrases } from './sentence-hearing';

// What tells wallets, amounts and days.

/** With two wallets named, the one that follows or is led to by "vào" gets the money. */
export const QUICK_TOP_UP_WORDS = phrases('nạp, gửi tiết kiệm, gửi vào, nộp vào, bỏ vào, top up, put');

export const QUICK_TRANSFER_WORDS = [
  ...QUICK_TOP_UP_WORDS,
  ...phrases(`
    chuyển, transfer, transferred, rút, withdraw, withdrew, withdrawal, move, moved
  `),
];

/** Words that lead to the wallet that pays. */
export const QUICK_SOURCE_WORDS = ['bằng', 'qua', 'từ', 'from', 'via', 'with', 'by'] as const;

/** Words that only lead to a wallet or a date, and go with it. */
export const QUICK_CONNECTORS = [...QUICK_SOURCE_WORDS, ...phrases('ví, sang, vào, hôm, to, into, on')];

/** They may stand between such a word and the name of a wallet. */
export const QUICK_WALLET_WORDS = phrases('ví, quỹ, tài, khoản, tk, thẻ, my, our, card, account');

/**
 * What people call their bank or payment service, in the name of a wallet and in sentences. Halifax is missing: it is also a
 * town.
 */
export const QUICK_BANKS: readonly (readonly string[])[] = [
  ['vietcombank', 'vcb'],
  ['techcombank', 'techcom', 'tech', 'tcb'],
  ['vietinbank', 'vtb'],
  ['agribank', 'agri'],
  ['mb bank', 'mbbank', 'mb'],
  ['vpbank', 'vpb'],
  ['tpbank', 'tpb'],
  ['sacombank', 'sacom'],
  ...phrases(`
    bidv, acb, vib, hdbank, shb, msb, momo, mastercard, paypal, revolut
    chase, citi, wells fargo, bank of america, capital one, venmo, monzo, starling
    barclays, hsbc, lloyds, natwest, commbank, westpac, dbs, ocbc
  `).map((name) => [name]),
  ['amex', 'american express'],
  ['zalopay', 'zalo pay'],
];

/** Of a wallet's name too, but heard only where a wallet is expected: a visa is also for travellers, and "checking" a verb. */
export const QUICK_ACCOUNT_WORDS = ['visa', 'checking', 'debit', 'joint'] as const;

/** Before the name of a bank these make it a company of which people hold shares. */
export const QUICK_SHARE_WORDS = ['phiếu', 'tức', 'khoán', 'stock', 'stocks', 'shares'] as const;

/** What amounts and dates are made of, beside words without accents. */
export const QUICK_NUMBER_WORDS = [
  'không một mốt hai ba bốn tư năm sáu bảy bẩy tám chín mười mươi lẻ rưỡi',
  'chục trăm nghìn ngìn ngàn nghàn vạn xị triệu củ tỷ tỉ',
  'đồng yên tệ đài kč bảng bằng',
  'người đứa cái chiếc đôi cặp bộ món cây chỉ cuốn phần suất vé chuyến buổi lần lượt mỗi',
  'ly cốc chai hộp thùng lít tô bát đĩa ổ gói bịch trái ký lạng mét mâm bàn mũi răng tiếng bó',
  'quận phòng lớp kỳ số đợt tầng tập khách sạn sao',
  'giờ ngày đêm tuần tháng quý mùng mồng thứ chủ nhật tết',
  'hôm nay kia qua này trước rồi vừa',
  'sáng trưa chiều tối bữa ăn cơm trà',
  'tiền thuế giảm và với vợ chồng mẹ má cháu',
] as const;

/** What days are told by beside these. */
export const QUICK_DATE_WORDS = [
  'cách đây đầu giữa cuối cả vài nữa',
  'đóng nộp trả phải đổ góp',
  'nhà trọ điện nước mạng cước phí học lương công hụi chị',
] as const;

export const QUICK_MONTHS = [
  'january',
  'february',
  'march',
  'april',
  'may',
  'june',
  'july',
  'august',
  'september',
  'october',
  'november',
  'december',
] as const;

/** By weekday, 0 is Sunday. */
export const QUICK_WEEKDAYS = [
  ['chu nhat', 'cn', 'sunday'],
  ['thu 2', 'thu hai', 't2', 'monday'],
  ['thu 3', 'thu ba', 't3', 'tue', 'tues', 'tuesday'],
  ['thu 4', 'thu tu', 't4', 'wed', 'weds', 'wednesday'],
  ['thu 5', 'thu nam', 't5', 'thur', 'thurs', 'thursday'],
  ['thu 6', 'thu sau', 't6', 'fri', 'friday'],
  ['thu 7', 'thu bay', 't7', 'saturday'],
] as const;
