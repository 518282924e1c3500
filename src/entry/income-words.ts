import { phrases } from './sentence-hearing';

// What tells money that somebody gets from money that they pay.

export const wages = phrases(`
  lương, thưởng, tiền ca trực, tiền ca đêm, tiền trực, tiền tăng ca
  salary, wage, wages, paycheck, pay check, shift pay, bonus, 13th month, direct deposit
  pension, social security, centrelink, superannuation, super payment
`);

/** Beside wages and gifts */
export const extraIncome = phrases(`
  tiền làm thêm, phụ cấp, học bổng, cổ tức, trúng số, trúng vé số
  overtime, scholarship, stipend, dividend, dividends
`);

/** Bills are named after these, too: "disability parking permit", "inheritance tax". */
export const benefits = phrases(`
  disability, ssdi, carers allowance, carer's allowance, attendance allowance, housing benefit
  jobseekers allowance, jobseeker's allowance, annuity, inheritance, severance, redundancy
`);

export const gifts = ['cho', 'biếu', 'tặng', 'lì xì', 'mừng', 'tip', 'boa'].flatMap((how) => [
  `được ${how}`,
  `đc ${how}`,
]);

/** What investments have earned. Who pays interest on them says so: "trả lãi chứng khoán". */
export const profits = ['lãi', 'lời', 'lãi từ', 'lời từ'].flatMap((gain) =>
  ['chứng khoán', 'cổ phiếu', 'đầu tư', 'crypto', 'bitcoin', 'coin'].map((what) => `${gain} ${what}`),
);

export const givenBack = [
  ...['money', 'deposit', 'fee', 'fees', 'rent', 'tax'].map((what) => `${what} back`),
  ...['returned', 'reimbursement', 'rebate'],
];

const fees = ['thuế', 'vé', 'cọc', 'cước', 'phí', 'học phí', 'viện phí', 'tạm ứng viện phí'];
export const refunds = [
  ...['tiền', ...fees].flatMap((what) => [`hoàn ${what}`, `hoàn lại ${what}`]),
  ...fees.map((what) => `lấy lại ${what}`),
  ...['được hoàn', 'refund', 'refunded', 'cashback', 'cash back', 'amazon return'],
  // For points
  ...phrases(`
    đổi điểm, card rewards, redeemed rewards, redeemed points, points redeemed, statement credit
  `),
];

/** The pot of a savings circle (hụi, họ): what its members had put in comes back to one of them. */
export const POT_WORDS = phrases(`
  hốt hụi, lãnh hụi, lĩnh hụi, lấy hụi, gom hụi, thu hụi, thu tiền hụi, bốc họ, lĩnh họ
`);

/** Income even where the savings are a wallet themselves. */
export const QUICK_INTEREST_WORDS = phrases(`
  lãi tiết kiệm, lãi sổ, lãi tiền gửi, lãi gửi tiết kiệm, lãi gửi ngân hàng
  lãnh lãi, lĩnh lãi, rút lãi
  interest from, interest from savings, interest on savings, savings interest
  isa interest, interest on isa, interest on my isa
  term deposit interest, interest on term deposit, fixed deposit interest, interest on fixed deposit
`);

export const QUICK_INCOME_WORDS = [
  ...wages,
  ...extraIncome,
  ...gifts,
  ...profits,
  ...givenBack,
  ...POT_WORDS,
  ...phrases(`
    nhận, lãnh tiền, thu nhập, doanh thu, thu nợ, đi vay, lãi cho vay, mẹ cho, bố cho
    tiền hoa hồng, tiền hưu, trợ cấp, tiền thai sản, chế độ thai sản, kiều hối, cho thuê, tiền lời
    tiền thất nghiệp, lãnh thất nghiệp, lãnh bhtn, tiền ốm đau, chế độ ốm đau
    đầu thảo, đập heo, đập ống heo, được thừa kế
    rút tiết kiệm, rút sổ tiết kiệm, tất toán tiết kiệm, tất toán sổ tiết kiệm, tiết kiệm đáo hạn
    trúng đề, trúng lô, trúng cá độ, trúng kèo, trúng giải, trúng vietlott
    thắng cá độ, thắng cá cược, thắng cược, thắng kèo, thắng bài, thắng bạc, bài thắng
    received, income, earned, earnings, side job, side hustle, paycheque, payout, deposited, sold, borrowed, loan came in
    inherited, commission, freelance, tips, from customer, from client
    drove uber, driving uber, uber driving, drove for uber
    child benefit, universal credit, winter fuel, unemployment, maternity pay, sick pay, holiday pay, back pay, backpay
    bank interest, cd interest, fd interest, savings matured
    premium bond prize, premium bonds prize, premium bond win, premium bonds win
    lottery win, won lottery, won the lottery, winnings, won bet, won a bet, stock profit, crypto profit, profit from
  `),
];

/** After one of these the words of income tell what was paid for: a helper's wage, the income tax. */
export const QUICK_PAYING_WORDS = phrases(
  'trả, chi, đóng, nộp, phát, mua, khao, ăn mừng, pay, paid, gave, bought',
);

/**
 * These are paid for wherever they stand beside a word of income: "cleaner wages", "pension contribution", a parcel that
 * was received, a book that was returned.
 */
export const QUICK_COST_WORDS = phrases(`
  giúp việc, osin, ô sin, nhân viên, nhân công, bảo mẫu, cô trông trẻ, lương thợ, lương nv, lương tài xế
  lương khô, lương thực, lương y, lương mua, lương về mua, lương đi ăn, lương đi nhậu, lương xong
  nhận hàng, nhận đồ, nhận xe, nhận ship, nhận bưu phẩm, nhận phòng, xác nhận, chứng nhận, nhân thọ
  thuế thu nhập, tiền lời vay, thường niên
  cleaner, gardener, housekeeper, nanny, maid, helper, babysitter, childminder, staff
  driver salary, driver wages, cook salary, income tax, fee, with tips, and tips, contribution, contributions
  to pension, to my pension, into pension, into my pension, in my pension, pension top up
  library, hire car, returned from, returned to, received parcel
  overtime dinner, overtime lunch, overtime meal
  phở bò cho, bún bò cho, thịt bò cho
`);

const payers = phrases(`
  khách, khách hàng, khách thuê, người thuê nhà, chủ nhà, công ty, cty, sếp
  bảo hiểm, bảo hiểm xã hội, bhxh, bảo hiểm y tế, bhyt
`);
const pays = ['trả', 'chi trả', 'thanh toán', 'hoàn', 'bồi thường', 'đặt cọc', 'hỗ trợ', 'lì xì'];
export const QUICK_ENGLISH_PAYERS = phrases(
  'client, customer, tenant, lodger, roommate, flatmate, employer, boss',
);

/** Money that comes back is income whatever was paid before. */
export const QUICK_RETURN_WORDS = [
  ...payers.flatMap((who) => pays.map((does) => `${who} ${does}`)),
  ...refunds,
  ...QUICK_ENGLISH_PAYERS.map((who) => `${who} paid`),
  ...['paid', 'gave', 'sent', 'lent', 'transferred', 'venmoed', 'zelled', 'venmo', 'zelle', 'paynow'].flatMap(
    (does) => [`${does} me`, `${does} us`],
  ),
  ...phrases(`
    khách chuyển, khách ck, khách tip, khách boa, khách bo, khách mua
    được trả, đòi được, nhận phong bì, nhận lại, lấy lại tiền, thu lại tiền, bán được, cũ bán
    give me, gives me, pay me, pays me, send me, sends me
    got paid, got reimbursed, reimbursed me, repaid me, friend paid back, paid you, sent you, disbursement
  `),
];
