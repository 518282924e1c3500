/*
 * Feeds typed sentences in Vietnamese, English, Chinese, Japanese and Korean to `parseQuickEntry`
 * and pins what it makes of them: amount, date, kind, wallets, category, loan, tags and note. The
 * `parse` helper fixes the day and supplies a small default set of wallets and categories, and a
 * test that needs others hands over its own. Ids equal the visible names nearly throughout, so an
 * expected id reads like the word in the sentence. A null is a result in its own right: the
 * sentence leaves that point open, and guessing would be a failure. Many rows come in pairs that
 * differ by one accent or one word, so a change that mends one row should be checked against its
 * neighbours.
 */
import { CURRENCY_LIST } from '@/core/currencies';
import { exampleAmount } from '@/core/example-amounts';
import { debt } from '@/core/jest-rows';
import { LANGS, numberLocaleOf } from '@/core/language';
import { dictionaries } from '@/i18n/dictionaries';
import { fillIn } from '@/i18n/fill-in';

import { extractHashtags, newHashtags } from './hashtags';
import { parseQuickEntry, type QuickCandidates } from './sentence';
import type { QuickCategory } from './sentence-category';

/**
 * The day on which the sentences are typed, and really a Monday. Expected dates are counted from
 * it: "thứ 2" is this very day, "last monday" is 2025-03-03 and "thứ 6 tới" is 2025-03-14. Moving
 * it would invalidate the date tables, including rows that rest on the length of February 2025.
 */
const monday = '2025-03-10';

/**
 * The label doubles as the id, so an expected `categoryId` is simply the visible name.
 * `default_key` ties a category to a built-in meaning, and null makes it one that somebody named
 * freely. `kind` falls back to expense, so a category for money received has to say so.
 * `system_key` stays null here; tests that need it spread the result and overwrite it.
 */
const category = (
  label: string,
  default_key: string | null,
  kind: QuickCategory['kind'] = 'expense',
): QuickCategory => ({
  id: label,
  kind,
  label,
  default_key,
  system_key: null,
});
/**
 * These have neither `kind` nor `exclude_from_total`, so this set exercises names alone. One name
 * is the beginning of another: "MoMo" must not be taken where "MoMo Tiết kiệm" is written. The
 * last one ends in digits, which must not be read as an amount: "Visa 1234 ăn phở 50000" is
 * 50,000.
 */
const wallets = ['MoMo', 'Tiền mặt', 'MoMo Tiết kiệm', 'Visa 1234'].map((name) => ({ id: name, name }));
/**
 * Food and coffee overlap on purpose: coffee is the narrower one and has to win for "Cà phê",
 * while food can stand in for it where it is absent. The third is income, so a sentence that
 * points to it also tells the direction of the money.
 */
const categories = [
  category('Ăn uống', 'food'),
  category('Cà phê', 'coffee'),
  category('Lương', 'salary', 'income'),
];
/**
 * `known` replaces the default as a whole and is not merged with it. A test that wants to add a
 * currency or a date order must therefore pass `wallets` and `categories` again, or the parser
 * knows none. The day cannot be changed through this helper; tests for another day call
 * `parseQuickEntry` themselves.
 */
const parse = (text: string, known: QuickCandidates = { wallets, categories }) =>
  parseQuickEntry(text, monday, known);

// No currency is given here. Digits after a unit continue it as decimals: "2tr5" is 2.5 million,
// "2tr05" is 2.05 million and "1 củ 250" is 1.25 million. Smaller units add up: "3 triệu 2 trăm 50
// nghìn" is 3,000,000 + (200 + 50) × 1,000 = 3,250,000. Null stands where two readings compete: in
// "áo 1tr 2 bộ" the 2 may continue the million or count the sets. Zero is no amount either, so
// "0đ" gives null and not 0.
test.each([
  ['50k', 50_000],
  ['50 nghìn rưỡi', 50_500],
  ['3 củ', 3_000_000],
  ['1 củ 250', 1_250_000],
  ['2 triệu rưỡi', 2_500_000],
  ['2tr5', 2_500_000],
  ['2tr05', 2_050_000],
  ['2 triệu 500 nghìn', 2_500_000],
  ['2tr500k', 2_500_000],
  ['1,5 tỷ', 1_500_000_000],
  ['1 tỷ rưỡi', 1_500_000_000],
  ['5m', 5_000_000],
  ['150.000đ', 150_000],
  ['1.500k', 1_500_000],
  ['1.2345k', 1235],
  ['45,5', 45.5],
  ['0đ', null],
  ['', null],
  // The first number of a sentence without units, even of a date
  ['ăn phở 12/3', 12],
  ['gửi tiền 12k5', 12_500],
  ['đi chợ 3 xị', 300_000],
  ['đi chợ 200 ngìn', 200_000],
  // What follows a unit
  ['15tr 5/3', 15_000_000],
  ['1,5tr 2 người', 1_500_000],
  ['khách sạn 2tr 3 đêm', 2_000_000],
  ['tiền nhà 2 triệu 5 tháng trước', 2_500_000],
  ['vé 350000 ngày mai đi Huế', 350_000],
  ['dầu ăn 1tr 5lít', 1_000_000],
  ['lương 15tr 2 hôm trước', 15_000_000],
  // What has a number for its name
  ['đóng tiền nhà đợt 1 350tr', 350_000_000],
  ['tiêm mũi 2 850k', 850_000],
  ['khám thai lần 2 350k', 350_000],
  ['tiền nước quý 3 250k', 250_000],
  ['thưởng 15tr 28 tết', 15_000_000],
  ['áo 1tr 2 bộ', null],
  ['vé máy bay 3tr 2 chiều', null],
  ['ăn tối 1tr 2 vợ chồng', null],
  ['tivi 9tr 55 inch', null],
  ['1tr 5 giỏ quà', 1_500_000],
  ['1tr 25 tiền điện', 1_250_000],
  ['tour 5tr 3 ngày 2 đêm', 5_000_000],
  ['nhậu 1 triệu 2 chiều nay', 1_200_000],
  ['2tr 350 trái cây', 2_350_000],
  ['2 triệu 5 khách sạn', 2_500_000],
  ['mua xe đời 2020 5 củ', 5_000_000],
  ['học phí 2 triệu 5 con gái', 2_500_000],
  ['3tr5 khám răng', 3_500_000],
  ['áo 3tr5, giày', 3_500_000],
  ['lương 150trđ', 150_000_000],
  // Words that only look like units without their accents
  ['mua 1 tí rau 10k', 10_000],
  ['mua 1 ti rau 10k', null],
  ['h1b lawyer 900', 900],
  ['2tr 500 về quê', 2_500_000],
  ['2tr 5 ve xe', null],
  ['áo 2 cũ 30k', 30_000],
  // Larger and smaller units together
  ['mua đất 1 tỷ 200 triệu', 1_200_000_000],
  ['3 triệu 2 trăm 50 nghìn', 3_250_000],
  ['đóng tiền điện 1 triệu 2 trăm', 1_200_000],
  // Spelt out by a keyboard that listens
  ['đi chợ hết một trăm hai mươi nghìn', 120_000],
  ['gạo trăm hai chục ngàn', 120_000],
  ['rau ba lăm nghìn', 35_000],
  ['lương hưu sáu triệu tám', 6_800_000],
  ['tiền nhà hai triệu sáu trăm năm mươi', 2_650_000],
  ['thuốc bốn trăm lẻ năm nghìn', 405_000],
  ['2 triệu hai trăm nghìn', 2_200_000],
  ['biếu ba hai triệu', null],
  ['lương tháng mười hai triệu', null],
  ['đi chợ mấy trăm nghìn', null],
  ['1 triệu 2 trăm rưỡi', 1_250_000],
  ['1 triệu 2 trăm 50', null],
  ['1 triệu 2 trăm 5 chục', null],
  ['trứng 1 chục 35k', 35_000],
  ['25k bao thuốc', 25_000],
  ['2 kg thịt 250.000 rau 35.000', null],
  ['mua tủ 2 triệu tư', 2_400_000],
  ['ăn lẩu 1 triệu hai MoMo', 1_200_000],
  ['ăn lẩu 1 triệu hai hôm qua', 1_200_000],
  ['an lau 2 trieu tu MoMo', 2_000_000],
  ['1 triệu hai tiền điện', 1_200_000],
  ['tiền điện 1 triệu hai tháng 12', 1_200_000],
  ['2 triệu tư ăn lẩu', 2_400_000],
  ['2 triệu từ MoMo', 2_000_000],
  ['1 triệu mốt', 1_100_000],
  ['1 triệu sáu mua giày', 1_600_000],
  ['ăn lẩu 2 triệu hai vợ chồng', 2_000_000],
  ['ăn lẩu 2 triệu hai đứa', 2_000_000],
  ['giày 1tr một đôi', 1_000_000],
  ['1tr2 rưỡi', null],
  ['lương 20 triệu sau thuế', 20_000_000],
  ['thuê trọ 2 triệu một tháng', 2_000_000],
  ['tiền nhà 1 triệu lẻ 50', null],
  ['1 tỷ 2tr5', 1_002_500_000],
  ['1 tỷ 2', 1_200_000_000],
  ['trả 2tr5 cho khoản vay 1 tỷ', 2_500_000],
  ['quà cho bạn 2k3 200k', 200_000],
  // Words that are units only when nothing else is
  ['2 củ khoai 15k', 15_000],
  ['2m vải 50k', 50_000],
  ['2 ti vi 12tr', 12_000_000],
  // A price among other numbers
  ['2 ly trà sữa 60.000', 60_000],
  ['3 áo 25000đ', 25_000],
  ['2 coffees $9', 9],
  ['iphone 15 $999', 999],
  ['2 vé 30', 30],
  ['19:30 dinner 25', 25],
  ['1tr 19:30 nhậu', 1_000_000],
  ['20% off lunch 15', 15],
  ['12/3 ăn phở 50', 50],
  ['thuê xe 29A-12345 450000', 450_000],
  ['nạp 0912345678 50000', 50_000],
  ['học phí 2025 8500000', 8_500_000],
  // English
  ['rent 2 million', 2_000_000],
  ['1.2 mil electricity', 1_200_000],
  ['coffee $5.50', 5.5],
  ['laptop 1,234.56', 1234.56],
  ['lunch 12usd 3 people', 12],
  // Groups and decimals
  ['0,125 tỷ', 125_000_000],
  ['1.000.000k', 1_000_000_000],
  ['xăng 50 000', 50_000],
  ['tủ lạnh 12 500 000đ', 12_500_000],
  // Digits that belong to a word
  ['t2 ăn phở 50000', 50_000],
  ['VND50,000', 50_000],
  ['ランチ１，２００円', 1200],
  // Nothing is better than a part
  ['50.0000', null],
  ['5 trăm', null],
  ['.5tr', null],
  ['trả thẻ 11,189tr', null],
  ['rent 1.500m', null],
  ['trà sữa 35k, bánh mì 20k', null],
  ['áo 1tr2 giày 500k', null],
  ['học phí 3tr sách 250.000', null],
  ['tivi 4k 12tr', 12_000_000],
  ['3 áo mỗi cái 200k', null],
  ['lì xì 5 cháu mỗi cháu 100k', null],
  ['2 tickets 15 each', null],
  ['mỗi người góp 200k', 200_000],
  ['tiền nhà tháng 12 mỗi người 1tr5', 1_500_000],
  ['quỹ lớp 10A mỗi người 100k', 100_000],
  ['áo 500k giảm 50k', null],
  ['2 x 50k', null],
  ['3 suất bún chả x 35k', null],
  ['lương 25k/h 4h', null],
  ['làm thêm 4h x 25k', null],
  // Of one or of both?
  ['trà sữa 35k 2 ly', null],
  ['bún 35k hai tô', null],
  ['giày 1tr 2 đôi', null],
  ['thịt bò 300k 1 ký', 300_000],
  ['lunch 12 M&S', 12],
  ['lunch 12 m & s', 12],
  ['10k run 35', 35],
  ['401k contribution 300', 300],
  ['300 into my 401(k)', 300],
  ['put 300 in 401k', 300],
  ['ăn trưa 401k', 401_000],
  ['hotel 2 nights 214', 214],
  ['tiệc 1 triệu 25-12-2024', 1_000_000],
  ['thuê xe 15tr 3 ngày trước', 15_000_000],
  ['lẩu 600k/4', null],
  ['iPhone X 20tr', 20_000_000],
  ['lương 15tr5 + 5tr', null],
  ['ăn trưa 50k x2', null],
  ['貯金 500円 1000円', null],
  ['99999999999999999999', null],
  ['ランチ 5万円', null],
  ['점심 3만원', null],
])('%s names %p', (text, amount) => {
  // `toBe` compares exactly, which has two effects: an open amount must be null and not undefined,
  // and fractions must come out as the very number written in the table, such as 45.5 or 1234.56.
  // "1.2345k" shows that a result is rounded, 1234.5 becoming 1235.
  expect(parse(text).amount).toBe(amount);
});

// The currency of the entry decides how a bare number is read. In đồng "ăn sáng 30" stays open,
// since 30 could mean thousands, while "lunch 12" in dollars is 12. An amount in a foreign
// currency gives null and is not converted: "1000 yen" is 1000 for JPY and null for USD. Units
// follow the currency as well: "6 man 5" in yen is 6.5 × 10,000 = 65,000, and "50 cents" is 0.5 in
// dollars but nothing in đồng.
test.each([
  // Thousands go without saying in đồng, and nowhere else
  ['VND', 'ăn sáng 30', null],
  ['VND', 'ăn phở 12/3', null],
  ['VND', 'quà tết 2027 cho mẹ 500', null],
  ['USD', 'laptop 2027', 2027],
  ['VND', 'gửi xe 500đ', 500],
  ['VND', 'phở 2 tô 90000', 90_000],
  ['USD', 'lunch 12', 12],
  // Another currency
  ['VND', 'netflix 20 usd', null],
  ['VND', 'lương 1000 đô', null],
  ['VND', 'khách sạn 2k baht', null],
  ['VND', 'khách sạn 2500 bath', null],
  ['USD', 'gift 45 bath & body works', 45],
  ['VND', 'đổ xăng 100000 do xang', 100_000],
  ['USD', '1000 yen', null],
  ['USD', 'HK$50 tram', null],
  ['USD', 'groceries ₹1500', null],
  ['USD', 'rs 1500 groceries', null],
  ['USD', 'school 1.5 lakh', null],
  ['EUR', 'lunch 120 kr', null],
  ['EUR', 'coffee 95 Kč', null],
  ['EUR', 'lunch 45 zł', null],
  ['SGD', 'nasi lemak 12 RM', null],
  ['USD', 'lunch NT$200', null],
  ['VND', 'taxi 2000 đài tệ', null],
  ['USD', 'coffee 5 dollars', 5],
  ['AUD', 'gửi mẹ 5 triệu', null],
  ['EUR', 'gửi về nhà 12tr5', null],
  ['SGD', 'gửi ba 5 củ', null],
  ['USD', 'mua nhà 1,2 triệu đô', 1_200_000],
  // Yen and won by the ten thousand
  ['JPY', 'tiền nhà 6 man 5', 65_000],
  ['JPY', 'lương 25 vạn yên', 250_000],
  ['JPY', 'mua 2 màn 3000 yên', 3000],
  ['JPY', '1000 yen', 1000],
  ['CNY', '咖啡 28元', 28],
  ['JPY', 'ラーメン 900円 半ライス', 900],
  // On a journey, in East Asian letters
  ['CNY', '拉面 900日元', null],
  ['CNY', '100港币打车', null],
  ['HKD', '食飯 200人民幣', null],
  ['JPY', 'ランチ 25ドル', null],
  ['USD', 'ランチ 25ドル', 25],
  ['KRW', '라멘 900엔', null],
  ['KRW', '쌀국수 50,000동', null],
  ['VND', '쌀국수 50,000동', 50_000],
  ['KRW', '101동 관리비 180000원', 180_000],
  ['KRW', '30000엔진오일', 30_000],
  ['JPY', '1月5日元町 ランチ 900円', 900],
  // Hundredths
  ['USD', '50 cents', 0.5],
  ['GBP', 'sweets 80 pence', 0.8],
  ['VND', '50 cents', null],
  ['GBP', 'sweets 80p', 0.8],
  ['VND', 'đá bóng 90p 300000', 300_000],
  ['GBP', 'a tenner on lunch', 10],
  ['GBP', 'aldi 42.10 50p bag', null],
  // What was paid after a reduction
  ['GBP', 'tesco 30 with £5 voucher', null],
  ['KRW', 'coffee 4.5', null],
  ['KRW', 'coffee 45', null],
  ['KRW', 'coffee 4.5k', 4500],
  ['JPY', 'coffee 4.5', null],
  // Several numbers, of which any can be meant
  ['USD', 'dinner for 4 120 cash', null],
  ['USD', 'room 204 1200', null],
  ['USD', '2 coffees 9.50', 9.5],
  ['USD', '2 cups of coffee 9.50', 9.5],
  ['USD', '2 sandwiches 18.75 at Panera', 18.75],
  ['USD', '2 tacos 7.50 cash', 7.5],
  ['USD', '12 pack beer 18.99', 18.99],
  ['USD', '12 eggs 3.49', 3.49],
  ['USD', '10 fish fingers 2.50', 2.5],
  ['USD', '7-Eleven 4.50', 4.5],
  ['USD', 'Walmart 1.5 lbs beef 12', 12],
  ['USD', '15 chicken wings 18', 18],
  ['USD', '2 pizzas 30 with tip', 30],
  ['USD', '45 minute massage 65', 65],
  ['USD', 'lunch for 2 31.50', 31.5],
  ['USD', '28.50 tickets 15 taxi', null],
  ['USD', '8 tacos 12.50 movie', null],
  ['USD', '12 lunch table 5', null],
  ['USD', '10 gas 25.50 lunch', null],
  ['USD', '5 drinks 12 lunch', null],
  ['USD', '10 groceries 4.50 bus', null],
  ['USD', '9.50 for 2 coffees', 9.5],
  ['USD', '20 at Costa 30 at Target', null],
  ['USD', '20 gas 35 on groceries', null],
  ['USD', '45 dinner tip 9.00', null],
  ['USD', '80 groceries week 2', null],
  ['USD', 'withdrew 500 from 401k', 500],
  ['USD', '4k tv 450', null],
  ['USD', '1.2k rent for 2', 1200],
  ['USD', 'lunch 2026-12-20 12 cash', 12],
  ['USD', 'lunch 20 Dec', null],
  // Half an amount
  ['VND', '1 triệu 200.000', null],
  ['VND', 'hai trăm 50 nghìn', null],
  ['VND', '2 500k', null],
  ['VND', 'cơm 50k 20k', null],
  ['EUR', '3€50', null],
  ['EUR', 'dinner for 4 120€', null],
  ['CNY', '打车12块半', null],
  ['CNY', '停车5毛', null],
  ['USD', '5 dollars 50 cents', null],
  // Numbers beside an amount that are no part of it
  ['VND', 'tiền điện tháng 11 850k', 850_000],
  ['VND', 'taxi quận 7 50k', 50_000],
  ['VND', 'ứng thợ đợt 1 150tr', 150_000_000],
  ['VND', 'lì xì mùng 1 500k', 500_000],
  ['VND', 'tiền điện tháng thứ 2 300k', 300_000],
  ['VND', 'thuê xe 3 ngày 1.200.000', 1_200_000],
  ['VND', 'tiền mạng 2 tháng 1.200.000', 1_200_000],
  ['VND', 'cơm 50k 2 người', 50_000],
  ['VND', 'biếu ba 500k', 500_000],
  // A bank ("ngân hàng"), and no thousands
  ['VND', 'luong 12000000 ngan hang', 12_000_000],
  ['VND', 'an trua 50k ngan hang', 50_000],
])('in %s, "%s" names %p', (currency, text, amount) => {
  // Wallets and categories are repeated because the second argument replaces the defaults. They
  // matter even for an amount, since digits and words that belong to a name compete with it.
  expect(parse(text, { wallets, categories, currency }).amount).toBe(amount);
});

// Relative to Monday 10 March 2025. A day alone looks back: "ngày 15" is 15 February, and "ngày
// 31" is null because February has no such day. Accents decide between rows: "thứ 6 tới" is the
// coming Friday, 14 March, and "thứ 6 tối" the evening of the past one, 7 March. Other words
// decide as well: "tối qua" dates a sentence, but in "ăn tối qua MoMo" the "qua" leads to the
// wallet. Where a number may count something else, as in "phở 3-4 người", the date is null.
test.each([
  ['hôm nay', monday],
  ['nay đổ xăng', monday],
  ['hôm kia', '2025-03-08'],
  ['gà rán bữa kia', '2025-03-08'],
  ['the day before yesterday', '2025-03-08'],
  ['hôm qua', '2025-03-09'],
  ['xăng hqua', '2025-03-09'],
  ['nhậu tối qua', '2025-03-09'],
  ['ăn tối qua MoMo', null],
  ['cơm trưa qua Grab', null],
  ['12/4', '2024-04-12'],
  ['10/3', monday],
  ['học phí đợt 1/2 3tr', null],
  ['tôm 2 ký 9/3 300k', '2025-03-09'],
  ['1/2 kg tôm 120k', null],
  ['1/2 ký thịt 120k', null],
  ['lunch £12 Jan 3', '2025-01-03'],
  ['12/3/25', '2025-03-12'],
  ['31/2', null],
  ['1/3/202', null],
  ['ngày 15', '2025-02-15'],
  ['tour 3 ngày 2 đêm 4tr', null],
  ['ngày 31', null],
  ['hôm 15 ăn cưới', '2025-02-15'],
  ['hôm 2 đứa ăn phở', null],
  ['học phí hôm mùng 5', '2025-03-05'],
  ['đồ cúng mùng 5 Tết', null],
  ['ngày 28 tháng 2', '2025-02-28'],
  ['ăn cưới ngày 5-12', '2024-12-05'],
  ['20-11 ăn cưới', '2024-11-20'],
  ['phở 3-4 người', null],
  ['chủ nhật', '2025-03-09'],
  ['thứ 2', monday],
  ['thứ tư', '2025-03-05'],
  ['thứ 5 50k', '2025-03-06'],
  ['mua hộ chị Thu 5 ký cam 150k', null],
  ['nhậu t5', '2025-03-06'],
  ['tiền điện t5', null],
  ['góp hụi t5 2tr', null],
  ['wifi T5 200k', null],
  ['lương tháng thứ 13', null],
  ['tiêm mũi thứ 2', null],
  ['khám thai lần thứ 3', null],
  ['cà phê với Lan chủ nhật', '2025-03-09'],
  // Money received
  ['thu 5 triệu', null],
  ['thu 5.000.000 tiền hàng', null],
  ['thu từ khách 500k', null],
  ['thu 3 tháng tiền nhà', null],
  ['thu 3 thang tien nha 15tr', null],
  ['thứ 3 tuần trước', '2025-03-04'],
  // The last one, and that of the last week
  ['last monday', '2025-03-03'],
  ['last friday', '2025-03-07'],
  ['friday last week', '2025-03-07'],
  ['thứ 2 tuần trước', '2025-03-03'],
  ['thứ 2 tuần này', monday],
  ['ngày 5 tháng trước', '2025-02-05'],
  ['ngày 30 tháng trước', null],
  ['5th of this month', '2025-03-05'],
  ['thứ 2 vừa rồi', '2025-03-03'],
  ['nhậu tuần trước 400k', '2025-03-03'],
  ['lương tuần trước 3tr', null],
  ['mua giày hai tuần trước 600k', '2025-02-24'],
  ['chị Hai tuần trước mua giày 600k', null],
  ['vài tuần trước sửa xe 300k', null],
  ['tuần trước nữa ăn lẩu 300k', null],
  ['phở 3 ngày trước', '2025-03-07'],
  ['petrol on the 3rd', '2025-03-03'],
  // To come
  ['thứ 6 tới', '2025-03-14'],
  ['nhậu thứ 6 tối', '2025-03-07'],
  ['thứ 6 tuần tới', '2025-03-21'],
  ['next friday', '2025-03-21'],
  ['trả góp xe ngày 5 tháng sau', '2025-04-05'],
  ['trả góp xe ngày 5 tháng tới', '2025-04-05'],
  ['trả góp xe ngày 5 tháng sáu', null],
  ['rent on the 1st of next month', '2025-04-01'],
  ['ngày mai đóng tiền nhà', '2025-03-11'],
  ['rent tomorrow', '2025-03-11'],
  ['tiền nhà ngày mai 3tr bằng MoMo', '2025-03-11'],
  ['tiền nhà 3tr ngày mai bằng thẻ Visa 1234', '2025-03-11'],
  ['rent 300 tomorrow from my MoMo account', '2025-03-11'],
  ['rent tomorrow 300 pounds', '2025-03-11'],
  ['ticket for tomorrow 20', null],
  ['vé ngày mai đi Huế 300k', null],
  ['dinner on 5th avenue', null],
  ['mai đóng tiền nhà 5tr', '2025-03-11'],
  ['Mai trả lại 200k', null],
  ['chị Mai mua áo 200k', null],
  ['tiền nhà ngày mốt 5tr', '2025-03-12'],
  ['rent 300 the day after tomorrow', '2025-03-12'],
  ['thứ 6 này đóng học phí', '2025-03-14'],
  // Counted, shortened or a feast
  ['vet a week ago', '2025-03-03'],
  ['ba tuần trước cho 500k', null],
  ['mùng 9 tháng 3', '2025-03-09'],
  ['9 tháng 3 ăn phở 50k', '2025-03-09'],
  ['ăn phở 50k 9 tháng 3', '2025-03-09'],
  ['sữa cho bé 6 tháng 2 hộp 500k', null],
  ['drinks on sat', '2025-03-08'],
  ['sat nav 80', null],
  ['sat lunch 15', '2025-03-08'],
  ['lunch the 8th 15', '2025-03-08'],
  ['black friday shoes 80', null],
  ['lunch sat 15 MoMo', '2025-03-08'],
  ['lunch 15 sat', '2025-03-08'],
  ['petrol 45 last weds', '2025-03-05'],
  ['phở 50k thứ 7', '2025-03-08'],
  ['an trua 50k 2 mon', null],
  // Bought before that day
  ['cake for saturday 15', null],
  ['bánh cho thứ 7 200k', null],
  ['di cho thu 7 200k', '2025-03-08'],
  ['vé xe 20/3 600k', null],
  ['đặt phòng Huế 20/3 600k', null],
  ['vé xe 20/5 600k', null],
  ['vé xe 20/5/2024 600k', '2024-05-20'],
  ['thưởng 30/4 500k', null],
  // Written out
  ['2024-12-20', '2024-12-20'],
  ['20.12.2024', '2024-12-20'],
  ['20 Dec', '2024-12-20'],
  ['Dec 20, 2023', '2023-12-20'],
  ['5 May', '2024-05-05'],
  ['2 may tinh 20tr', null],
  ['12 market', null],
  ['打车到虹桥T2', null],
  ['uber to T2', null],
])('%s is dated %p', (text, date) => {
  // A date is compared as an ISO string, without time or zone. Null means that the sentence names
  // no day or leaves it in doubt, which the result keeps apart from "hôm nay", where today is
  // named and returned.
  expect(parse(text).date).toBe(date);
});

// A day with its month but no year is taken from the coming month if it is near enough, otherwise
// from the past. The rows mark the border: from 30 January 2025, "2/3" lies 31 days ahead and
// stays in 2025, while "3/3" lies 32 days ahead and falls back to 2024. A day without a month does
// not look ahead: on 30 December "ngày 1" is 1 December, but "rent 1 Jan" is 1 January 2026.
test.each([
  ['2025-01-30', 'rent on 1 Feb', '2025-02-01'],
  ['2025-01-30', 'Feb 1', '2025-02-01'],
  ['2025-01-30', 'tiền nhà 1/2', '2025-02-01'],
  ['2025-01-30', 'tiền nhà ngày 1-2', '2025-02-01'],
  ['2025-01-30', 'ngày 1 tháng 2', '2025-02-01'],
  ['2025-01-30', '2/3', '2025-03-02'],
  ['2025-01-30', '3/3', '2024-03-03'],
  ['2025-12-30', 'rent 1 Jan', '2026-01-01'],
  ['2025-12-30', '31/12', '2025-12-31'],
  ['2025-12-30', 'ngày 1', '2025-12-01'],
  // Bought before the feast; the rent is still due.
  ['2025-10-18', 'hoa 20/10', null],
  ['2025-03-06', 'quà mùng 8 tháng 3', null],
  ['2025-03-09', 'hoa 8/3', '2025-03-08'],
  ['2025-04-28', 'tiền nhà 1/5', '2025-05-01'],
  // A street
  ['2025-12-30', 'phở 3/2', null],
])('on %s a day without a year may lie a month ahead: %s', (today, text, date) => {
  // Calls the parser directly because `parse` would put its fixed Monday in the place of `today`,
  // and the rows depend on how far the date lies from that day.
  expect(parseQuickEntry(text, today, { wallets, categories }).date).toBe(date);
});

// The order is a preference that gives way to the calendar: "12/23" is 23 December even for "dmy",
// as there is no month 23. With "either" the reading nearer to 10 March 2025 wins: "3/2" could be
// 3 February, 35 days back, or 2 March, 8 days back, and becomes 2 March. `as const` on the table
// keeps the first column as literal values, which would otherwise widen to `string`.
test.each([
  ['dmy', '12/8', '2024-08-12'],
  ['mdy', '12/8', '2024-12-08'],
  ['ymd', '12/8', '2024-12-08'],
  ['dmy', '12/23', '2024-12-23'],
  ['mdy', '23/12', '2024-12-23'],
  ['mdy', '4/1', '2025-04-01'],
  // On 10 March
  ['either', '3/2', '2025-03-02'],
  ['either', '5/3', '2025-03-05'],
  ['either', '12/31', '2024-12-31'],
] as const)('who reads dates as %s means by %s %s', (dateOrder, text, date) => {
  expect(parse(text, { wallets, categories, dateOrder }).date).toBe(date);
});

// The other tests look at a few fields at a time; this one compares whole results with `toEqual`,
// so a new field with a value or a null that turns into undefined shows up here. Its sentences
// cover an expense, a transfer and empty input.
test('a whole sentence', () => {
  // Amount, wallet with its connector, day and hashtag are taken out of the text, and the note is
  // what remains. The words that tell the category are not taken out: "Cà phê" chooses the
  // category and is still the note.
  expect(parse('Cà phê 45k bằng MoMo hôm qua #bạnbè')).toEqual({
    kind: 'expense',
    amount: 45_000,
    date: '2025-03-09',
    walletId: 'MoMo',
    toWalletId: null,
    categoryId: 'Cà phê',
    likelyId: null,
    debtId: null,
    tags: ['bạnbè'],
    note: 'Cà phê',
  });
  // Between the two names stands " sang ", which `isLed` accepts as leading from the first wallet
  // to the second, and "từ" marks "Tiền mặt" as the payer. Both signs agree, so money leaves "Tiền
  // mặt" and reaches "MoMo". The verb itself is not counted as used, which is why "Chuyển" is left
  // as the note.
  expect(parse('Chuyển 2tr5 từ Tiền mặt sang MoMo')).toEqual({
    kind: 'transfer',
    amount: 2_500_000,
    date: null,
    walletId: 'Tiền mặt',
    toWalletId: 'MoMo',
    categoryId: null,
    likelyId: null,
    debtId: null,
    tags: [],
    note: 'Chuyển',
  });
  // A wallet for money set aside, marked by `exclude_from_total`. Its name contains the word for a
  // fund, so it is meant as a wallet in the sentence below and not as the purpose of a payment.
  const fund = { id: 'Tết', name: 'Quỹ Tết', exclude_from_total: true };
  // The connector "cho" goes together with the wallet that it leads to. If only the name were
  // taken out, the note would end in a dangling "cho".
  expect(parse('Để dành 2tr cho quỹ Tết', { wallets: [...wallets, fund], categories }).note).toBe('Để dành');
  // The same in English with an article between connector and name: "to the MoMo" disappears in
  // one piece, and neither "to" nor "the" may stay behind in the note.
  expect(parse('Moved 200 to the MoMo').note).toBe('Moved');
  // Splitting a blank yields empty strings, which `wordsOf` filters out, so there are no words at
  // all. `noteOf` then joins an empty list and gives '' rather than null. The other finds are
  // null, the tags an empty list, and the kind falls back to expense.
  expect(parse(' ')).toEqual({
    kind: 'expense',
    amount: null,
    date: null,
    walletId: null,
    toWalletId: null,
    categoryId: null,
    likelyId: null,
    debtId: null,
    tags: [],
    note: '',
  });
});

// `wordsOf` cuts such text where East Asian letters meet digits and behind a currency sign such as
// 円. "コーヒー450円現金" becomes コーヒー, 450, 円 and 現金, the last three marked as glued. In the third
// sentence the digits are full width; they count as digits for the cut, and `halfWidth` turns them
// into ASCII by subtracting 0xfee0, so ４ (0xff14) becomes 4 (0x34).
test.each(['コーヒー450円現金', '現金450円コーヒー', 'コーヒー４５０'])(
  '%s needs no space beside its number',
  (text) => {
    const known = { wallets: [{ id: 'cash', name: '現金' }], categories: [category('コーヒー', 'coffee')] };
    // The wallet is expected only where its name is in the text. The third sentence names none,
    // and the single wallet there is must not be filled in by default.
    expect(parse(text, known)).toMatchObject({
      amount: 450,
      categoryId: 'コーヒー',
      walletId: text.includes('現金') ? 'cash' : null,
    });
  },
);

// Guards the sample sentence shown as a placeholder: what the app suggests typing has to be
// understood by its own parser. Languages and currencies are combined in full, so a new language,
// a new currency or a changed translation is covered without editing the test. It is asynchronous
// because each dictionary is loaded by a call.
test('the example of each language is understood whole, in every currency', async () => {
  for (const { code } of LANGS) {
    const { default: texts } = await dictionaries[code]();
    // The names of the wallet and the category come from the same dictionary as the sentence,
    // because the parser can only find them if they are written as the example writes them. The
    // empty defaults satisfy the types where a key may be absent.
    const [cash = '', coffee = ''] = [texts['flow.wallet.kinds.cash'], texts['flow.cat.coffee']];
    for (const { code: currency } of CURRENCY_LIST) {
      // The amount is formatted for the locale of the language and not of the currency, so one
      // currency is tried with different group separators.
      const amount = exampleAmount(1, currency, numberLocaleOf(code));
      // Cuts off the translated "for example" before the sentence. If a language introduces its
      // example with another prefix, the pattern does not match and `example` becomes ''. An empty
      // sentence has no amount, so the expectation below fails instead of passing unnoticed.
      const [, example = ''] =
        /^(?:e\.g\. |VD: |예: |例如：|例：)(.*)$/.exec(
          fillIn(texts['flow.quick.placeholder'] ?? '', { amount }),
        ) ?? [];
      const known = {
        wallets: [{ id: cash, name: cash }],
        categories: [category(coffee, 'coffee')],
        currency,
      };
      // The expected number is made by dropping everything but digits, so "1,200" and "1.200" both
      // give 1200. That works for example amounts without decimals; "5.50" would become 550. For
      // đồng the value is written out as 50,000. The tag differs by language, so the test asks for
      // exactly one string and not for its text.
      expect(parse(example, known)).toMatchObject({
        amount: currency === 'VND' ? 50_000 : Number(amount.replace(/\D/g, '')),
        walletId: cash,
        categoryId: coffee,
        note: coffee,
        tags: [expect.any(String)],
      });
    }
  }
});

// Who gives and who receives, told by words, their order and the wallets. "Mẹ gửi 3tr" is income
// and "gửi mẹ 3tr" an expense. With two wallets the verb matters: in "chuyển 500k MoMo qua tiền
// mặt" the word "qua" leads to the target, because `payersAmong` does not count it as a source
// beside "chuyển"; in "rút 500k tiền mặt qua MoMo" there is no "chuyển", so "qua" marks MoMo as
// the payer. Two wallets without a verb of moving, "tiền mặt và momo 50k", stay an expense from
// the first.
test.each([
  ['chuyển 50k vào MoMo Tiết kiệm', 'expense', 'MoMo Tiết kiệm', null, 50_000],
  ['chuyển 50k từ MoMo sang MoMo Tiết kiệm', 'transfer', 'MoMo', 'MoMo Tiết kiệm', 50_000],
  ['rút 500k tiền mặt từ MoMo', 'transfer', 'MoMo', 'Tiền mặt', 500_000],
  ['chuyển 500k MoMo qua tiền mặt', 'transfer', 'MoMo', 'Tiền mặt', 500_000],
  ['rút 500k tiền mặt qua MoMo', 'transfer', 'MoMo', 'Tiền mặt', 500_000],
  ['nạp momo 200k từ tiền mặt', 'transfer', 'Tiền mặt', 'MoMo', 200_000],
  ['nạp tiền vào momo 200k từ tiền mặt', 'transfer', 'Tiền mặt', 'MoMo', 200_000],
  ['nap 200k tien mat vao momo', 'transfer', 'Tiền mặt', 'MoMo', 200_000],
  ['nạp điện thoại 50k momo', 'expense', 'MoMo', null, 50_000],
  ['tiền mặt và momo 50k', 'expense', 'Tiền mặt', null, 50_000],
  ['momoney 50k', 'expense', null, null, 50_000],
  ['interest from car loan 90', 'expense', null, null, 90],
  ['mortgage interest refund 30', 'income', null, null, 30],
  ['nhận lãi cho vay mua nhà 2tr', 'income', null, null, 2_000_000],
  ['thu lãi cho vay 500k', 'income', null, null, 500_000],
  ['anh Bảy đóng lãi 4tr', 'income', null, null, 4_000_000],
  ['chi tiền đóng lãi 4tr', 'expense', null, null, 4_000_000],
  ['em đã trả lãi 4tr', 'expense', null, null, 4_000_000],
  ['anh Hai trả lãi ngân hàng 4tr', 'expense', null, null, 4_000_000],
  ['anh Hai trả lãi nhà 4tr', 'expense', null, null, 4_000_000],
  ['hoa hồng tháng 3 5tr', 'income', null, null, 5_000_000],
  ['hoa hồng 200k', 'expense', null, null, 200_000],
  ['hoa hồng cho Dũng 5tr', 'expense', null, null, 5_000_000],
  ['Visa 1234 ăn phở 50000', 'expense', 'Visa 1234', null, 50_000],
  ['nhận lương 20tr', 'income', null, null, 20_000_000],
  ['nhan 20tr', 'income', null, null, 20_000_000],
  ['mua nhẫn 20tr', 'expense', null, null, 20_000_000],
  ['trả lương giúp việc 6tr', 'expense', null, null, 6_000_000],
  ['nhận tiền khách trả 5tr', 'income', null, null, 5_000_000],
  ['trúng vé số 200k', 'income', null, null, 200_000],
  ['thắng kèo 200k', 'income', null, null, 200_000],
  ['thắng độ 200k', 'income', null, null, 200_000],
  ['tiền nhà tháng đó 3tr', 'expense', null, null, 3_000_000],
  ['tien nha thang do 3tr', 'expense', null, null, 3_000_000],
  ['lãi chứng khoán 2tr', 'income', null, null, 2_000_000],
  ['lãi bán hàng 2tr', 'income', null, null, 2_000_000],
  ['đưa lại bạn 200k', 'expense', null, null, 200_000],
  ['trả lãi chứng khoán 2tr', 'expense', null, null, 2_000_000],
  ['rút tiền đầu tư 5tr', 'income', null, null, 5_000_000],
  ['rút 5tr từ SSI về MoMo', 'income', 'MoMo', null, 5_000_000],
  ['rút tiền SSI về MoMo 5tr', 'income', 'MoMo', null, 5_000_000],
  ['withdrew 500 from Robinhood', 'income', null, null, 500],
  ['rút tiền từ MoMo cho mẹ 2tr', 'expense', 'MoMo', null, 2_000_000],
  ['stock profit 300', 'income', null, null, 300],
  ['non-profit donation 300', 'expense', null, null, 300],
  ['trả hàng được hoàn tiền 200k', 'income', null, null, 200_000],
  ['got paid 300', 'income', null, null, 300],
  ['got rent from Dave 300', 'income', null, null, 300],
  ['got rent from Tuấn 300', 'income', null, null, 300],
  ['transfer from Dave 300 rent', 'income', null, null, 300],
  ['venmo from Dave 300 for hotel', 'income', null, null, 300],
  ['transfer from airport 45', 'expense', null, null, 45],
  ['transfer from Gatwick to hotel 60', 'expense', null, null, 60],
  ['term deposit interest 300', 'income', null, null, 300],
  ['withdrew 300 from super', 'income', null, null, 300],
  ['friend paid back 50', 'income', null, null, 50],
  ['got 50 back from Mike', 'income', null, null, 50],
  ['Tom paid back 50', 'income', null, null, 50],
  ['Tomás paid back 50', 'income', null, null, 50],
  ['Tom paid you $50 for pizza', 'income', null, null, 50],
  ['just paid back 50', 'expense', null, null, 50],
  ['got back pain cream 50', 'expense', null, null, 50],
  ['khách trả 10 triệu', 'income', null, null, 10_000_000],
  ['khách ck 300k', 'income', null, null, 300_000],
  ['thu tiền 3 khách 350k', 'income', null, null, 350_000],
  ['cho mẹ 2 triệu', 'expense', null, null, 2_000_000],
  ['mua quà cho mẹ cho bố 2 triệu', 'expense', null, null, 2_000_000],
  ['thu 5 triệu', 'income', null, null, 5_000_000],
  ['thu 50000 tiền hàng', 'income', null, null, 50_000],
  ['thu hôm qua 2tr1', 'income', null, null, 2_100_000],
  ['thu bán bún 2tr1', 'income', null, null, 2_100_000],
  ['thu quán cà phê 2tr1', 'income', null, null, 2_100_000],
  ['đi chợ với thu hôm qua 50k', 'expense', null, null, 50_000],
  ['mua áo thu hôm qua 500k', 'expense', null, null, 500_000],
  ['khách mua áo thu 500k', 'income', null, null, 500_000],
  ['Bán rau 350k', 'income', null, null, 350_000],
  ['ăn trưa với ban 350k', 'expense', null, null, 350_000],
  ['mua cá về bán 350k', 'expense', null, null, 350_000],
  ['ban hang 1tr2', 'income', null, null, 1_200_000],
  ['tien ban ca 350k', 'income', null, null, 350_000],
  ['ban xoai 1tr2', 'income', null, null, 1_200_000],
  ['ban xe cu 5tr', 'income', null, null, 5_000_000],
  ['tien ban heo 8 trieu', 'income', null, null, 8_000_000],
  ['ban 2 ta lua 3tr', 'income', null, null, 3_000_000],
  ['mua xoai 50k', 'expense', null, null, 50_000],
  ['thue nhan cong hai xoai 1tr2', 'expense', null, null, 1_200_000],
  ['ban 2 chi vang 29tr', 'income', null, null, 29_000_000],
  ['ban ca phe 50k', 'expense', null, null, 50_000],
  ['ban ghe 500k', 'expense', null, null, 500_000],
  ['hot hui 20tr', 'income', null, null, 20_000_000],
  ['tiền thất nghiệp 4tr2', 'income', null, null, 4_200_000],
  ['bhxh bhyt bhtn 2tr', 'expense', null, null, 2_000_000],
  ['back pay 340', 'income', null, null, 340],
  ['dong hui 2tr', 'expense', null, null, 2_000_000],
  ['thu nợ chị Hoa 300k', 'income', null, null, 300_000],
  ['lãi sổ tiết kiệm 2tr', 'income', null, null, 2_000_000],
  ['sổ tiết kiệm đáo hạn 50tr', 'income', null, null, 50_000_000],
  ['đáo hạn sổ tiết kiệm 50tr', 'income', null, null, 50_000_000],
  ['rút 50tr từ sổ tiết kiệm', 'income', null, null, 50_000_000],
  ['rút 50tr từ tiết kiệm về MoMo', 'income', 'MoMo', null, 50_000_000],
  ['rút 50tr vào tiết kiệm', 'expense', null, null, 50_000_000],
  ['withdrew 500 from my savings', 'income', null, null, 500],
  ['term deposit matured 5000', 'income', null, null, 5000],
  ['transfer 500 from savings to MoMo', 'income', 'MoMo', null, 500],
  ['500 from savings account to MoMo', 'income', 'MoMo', null, 500],
  ['ISA interest 42.10', 'income', null, null, 42.1],
  ['premium bond prize 25', 'income', null, null, 25],
  ['laptop 900 from savings', 'expense', null, null, 900],
  ['tiền lời tiết kiệm 2tr', 'income', null, null, 2_000_000],
  ['đóng tiền lời 2tr', 'expense', null, null, 2_000_000],
  ['lanh lai ngan hang 1tr250', 'income', null, null, 1_250_000],
  ['tiền lời vay ngân hàng 2tr', 'expense', null, null, 2_000_000],
  ['bank interest 12', 'income', null, null, 12],
  ['gui lai tiet kiem 2tr', 'expense', null, null, 2_000_000],
  ['lai gui tien cho me 2tr', 'expense', null, null, 2_000_000],
  ['mẹ gửi 3tr', 'income', null, null, 3_000_000],
  ['me goi 3tr', 'income', null, null, 3_000_000],
  ['hôm qua bà Tư trả lại 500k', 'income', null, null, 500_000],
  ['con gái cho mẹ 2tr', 'income', null, null, 2_000_000],
  ['bố mẹ chồng lì xì 1tr', 'income', null, null, 1_000_000],
  ['tiền lì xì của Bống 2tr', 'income', null, null, 2_000_000],
  ['lì xì của con cho bà 200k', 'expense', null, null, 200_000],
  ['được mừng cưới 1tr', 'income', null, null, 1_000_000],
  ['nhận phong bì cưới của cô Lan 1tr', 'income', null, null, 1_000_000],
  ['mừng cưới cô Lan 1tr', 'expense', null, null, 1_000_000],
  ['tiền mừng cưới 150tr', 'income', null, null, 150_000_000],
  ['tiền mừng cưới 2tr', 'expense', null, null, 2_000_000],
  ['mừng cưới em trai 20tr', 'expense', null, null, 20_000_000],
  ['phúng điếu 40tr', 'income', null, null, 40_000_000],
  ['công ty tặng quà Tết 500k', 'income', null, null, 500_000],
  ['tiền thai sản 30tr', 'income', null, null, 30_000_000],
  ['đóng tiền thai sản 30tr', 'expense', null, null, 30_000_000],
  ['quà Tết công đoàn 500k', 'income', null, null, 500_000],
  ['đánh bài thắng 200k', 'income', null, null, 200_000],
  ['đập heo 4tr', 'income', null, null, 4_000_000],
  ['các con biếu 3tr', 'income', null, null, 3_000_000],
  ['được cháu gái biếu ông bà 3tr', 'income', null, null, 3_000_000],
  ['con dâu biếu 1tr', 'income', null, null, 1_000_000],
  ['con biếu cô giáo 500k', 'expense', null, null, 500_000],
  ['gửi mẹ 3tr', 'expense', null, null, 3_000_000],
  // The same in other words
  ['3tr mẹ gửi', 'income', null, null, 3_000_000],
  ['3tr gửi mẹ', 'expense', null, null, 3_000_000],
  ['mẹ gửi: 3tr', 'income', null, null, 3_000_000],
  ['mới mẹ gửi 3tr', 'income', null, null, 3_000_000],
  ['nay bán cà phê 350k', 'income', null, null, 350_000],
  ['thanh lý tủ lạnh 1tr2', 'income', null, null, 1_200_000],
  ['mẹ gửi xe 5k', 'expense', null, null, 5_000],
  ['thang tuan gui 2 trieu', 'income', null, null, 2_000_000],
  ['con Lan cho tiền thuốc 1 triệu', 'income', null, null, 1_000_000],
  ['thang nay gui 2 trieu', 'expense', null, null, 2_000_000],
  ['con gà cho con 200k', 'expense', null, null, 200_000],
  ['công ty tạm ứng chuyến Hà Nội 5tr', 'income', null, null, 5_000_000],
  ['trả công ty tạm ứng dư 300k', 'expense', null, null, 300_000],
  ['Shopee hoàn 45k', 'income', null, null, 45_000],
  ['công ty hỗ trợ ăn trưa 700k', 'income', null, null, 700_000],
  ['duoc tip 150k', 'income', null, null, 150_000],
  ['chạy grab 350k', 'income', null, null, 350_000],
  ['chạy grab cả ngày 350k', 'income', null, null, 350_000],
  ['ghế cũ bán 200k', 'income', null, null, 200_000],
  ['chạy grab về nhà 50k', 'expense', null, null, 50_000],
  ['tenant paid rent 900', 'income', null, null, 900],
  ['ba lô cho con 300k', 'expense', null, null, 300_000],
  ['chi phí chuyển khoản 5k', 'expense', null, null, 5_000],
  ['bạn cho mượn 500k', 'income', null, null, 500_000],
  ['gave sam his money back 20', 'expense', null, null, 20],
  ['got my money back 20', 'income', null, null, 20],
  ['got half of school fees back 20', 'income', null, null, 20],
  ['paid the school fees back 20', 'expense', null, null, 20],
  ['hoàn lại học phí 3tr', 'income', null, null, 3_000_000],
  ['me di cho 200k', 'expense', null, null, 200_000],
  ['bánh trung thu 200k', 'expense', null, null, 200_000],
  ['returned shoes 35', 'income', null, null, 35],
  ['trả lại hàng shopee 180k', 'income', null, null, 180_000],
  ['hôm qua Shopee trả 2tr85', 'income', null, null, 2_850_000],
  ['shipper đưa tiền cod 1tr4', 'income', null, null, 1_400_000],
  ['rút tiền shopee về MoMo 2tr', 'income', 'MoMo', null, 2_000_000],
  ['ghtk chuyển tiền thu hộ 5tr1 về MoMo', 'income', 'MoMo', null, 5_100_000],
  ['Shopee về MoMo 2tr', 'income', 'MoMo', null, 2_000_000],
  ['Shopee về 200k', 'expense', null, null, 200_000],
  ['COD đã trả 200k', 'expense', null, null, 200_000],
  ['tiền về tài khoản 5tr', 'income', null, null, 5_000_000],
  ['tien ve 300k', 'expense', null, null, 300_000],
  ['Shopee trả tiền mặt 300k', 'expense', 'Tiền mặt', null, 300_000],
  ['vinted sale 15', 'income', null, null, 15],
  ['sales today 300', 'income', null, null, 300],
  ['January sales 60', 'expense', null, null, 60],
  ['refund to a customer 12', 'expense', null, null, 12],
  ['card rewards 25', 'income', null, null, 25],
  ['đổi điểm 500k', 'income', null, null, 500_000],
  ['Shopee trả sau 300k', 'expense', null, null, 300_000],
  ['tiền Shopee 300k', 'expense', null, null, 300_000],
  ['khách trả hàng 250k', 'expense', null, null, 250_000],
  ['khách trả tiền hàng 250k', 'income', null, null, 250_000],
  ['khách trả hàng tháng 2tr', 'income', null, null, 2_000_000],
  ['tra lai hang thang 2tr', 'expense', null, null, 2_000_000],
  ['lunch thu 12', 'expense', null, null, 12],
  ['ăn với Thu 50k', 'expense', null, null, 50_000],
  ['đưa thu 500k', 'expense', null, null, 500_000],
  ['hái dưa thu 500k', 'income', null, null, 500_000],
  // Who gives to whom
  ['hôm qua thu tiền trọ 2tr', 'income', null, null, 2_000_000],
  ['mua cá thu 80k', 'expense', null, null, 80_000],
  ['Nam trả lại 500k', 'income', null, null, 500_000],
  ['thằng Tí trả lại 500k', 'income', null, null, 500_000],
  ['Lương hỏi mượn 500k', 'expense', null, null, 500_000],
  ['Lan trả lại tiền cơm 40k', 'income', null, null, 40_000],
  ['Nam chuyển lại 600k tiền ăn', 'income', null, null, 600_000],
  ['Nam ck lại tiền vé 600k', 'income', null, null, 600_000],
  ['mình chuyển lại Nam 40k', 'expense', null, null, 40_000],
  ['thu lại tiền ăn của Nam 600k', 'income', null, null, 600_000],
  ['hủy vé hoàn 400k', 'income', null, null, 400_000],
  ['TK 0123xxx +500,000VND luc 12:03 25/12 an trua', 'income', null, null, 500_000],
  ['TK 0123xxx -500,000VND luc 12:03 25/12 an trua', 'expense', null, null, 500_000],
  ['vay chị Lan 2tr', 'income', null, null, 2_000_000],
  ['mượn Tú 100k', 'income', null, null, 100_000],
  ['muon cua co Sau 1tr', 'income', null, null, 1_000_000],
  ['vay tiền Hải 2tr', 'income', null, null, 2_000_000],
  ['vay đồng nghiệp 500k', 'income', null, null, 500_000],
  ['vay app 3tr', 'income', null, null, 3_000_000],
  ['vay Zara 500k', 'expense', null, null, 500_000],
  ['mượn sách 20k', 'expense', null, null, 20_000],
  ['cho mượn Tú 100k', 'expense', null, null, 100_000],
  ['Tuấn trả nợ 200k', 'income', null, null, 200_000],
  ['tuần trả nợ 200k', 'expense', null, null, 200_000],
  ['Mình trả nợ 200k', 'expense', null, null, 200_000],
  ['tôi mượn em gái 2tr mua cơm', 'income', null, null, 2_000_000],
  ['chồng đưa tiền chợ 3tr', 'income', null, null, 3_000_000],
  ['tien chong dua 5tr', 'income', null, null, 5_000_000],
  ['ck dua 5tr', 'income', null, null, 5_000_000],
  ['ck trả 500k', 'expense', null, null, 500_000],
  ['em gai tra 2tr', 'income', null, null, 2_000_000],
  ['em tra 2tr', 'expense', null, null, 2_000_000],
  ['tien nha tra 3tr', 'expense', null, null, 3_000_000],
  ['công ty trả lương 15tr', 'income', null, null, 15_000_000],
  ['cty ứng tiền xăng 1tr', 'income', null, null, 1_000_000],
  ['trả tiền nhà cho chủ nhà chuyển khoản 5tr', 'expense', null, null, 5_000_000],
  ['đóng bảo hiểm ck 2tr', 'expense', null, null, 2_000_000],
  ['chở khách sân bay 250k', 'income', null, null, 250_000],
  ['đổ xăng chở khách 100k', 'expense', null, null, 100_000],
  ['trường hoàn học phí 1tr2', 'income', null, null, 1_200_000],
  ['hoàn tạm ứng viện phí 3tr', 'income', null, null, 3_000_000],
  ['đóng tạm ứng viện phí 5tr', 'expense', null, null, 5_000_000],
  ['bảo hiểm bồi thường 18tr', 'income', null, null, 18_000_000],
  ['bao hiem boi thuong 18tr', 'income', null, null, 18_000_000],
  ['bảo hiểm y tế hoàn lại 1tr2', 'income', null, null, 1_200_000],
  ['bhxh trả thai sản 25tr', 'income', null, null, 25_000_000],
  ['bảo hiểm thất nghiệp 4tr5', 'income', null, null, 4_500_000],
  ['rút bhxh 1 lần 45tr', 'income', null, null, 45_000_000],
  ['photo hồ sơ bảo hiểm thất nghiệp 20k', 'expense', null, null, 20_000],
  ['hoàn tiền áo cho khách 250k', 'expense', null, null, 250_000],
  ['thu hộ tiền điện 350k', 'income', null, null, 350_000],
  ['tiệc liên hoan 200k', 'expense', null, null, 200_000],
  ['ăn mừng lương về 400k', 'expense', null, null, 400_000],
  ['mẹ ck tiền ăn 1tr5', 'income', null, null, 1_500_000],
  ['tien hoc me dua 2tr', 'income', null, null, 2_000_000],
  ['con dâu đưa 1tr tiền ăn', 'income', null, null, 1_000_000],
  ['các cháu biếu quà tết 1tr', 'income', null, null, 1_000_000],
  ['bà nội lì xì cho bé 1tr', 'income', null, null, 1_000_000],
  ['xin mẹ 200k đổ xăng', 'income', null, null, 200_000],
  ['dc li xi 500k', 'income', null, null, 500_000],
  ['flight to dc 200', 'expense', null, null, 200],
  ['venmo from jake for pizza 12', 'income', null, null, 12],
  ['lương giúp việc 6tr', 'expense', null, null, 6_000_000],
  ['lương về mua giày 500k', 'expense', null, null, 500_000],
  ['cà phê với Lương 45k', 'expense', null, null, 45_000],
  ['ca phe voi Thuong 60k', 'expense', null, null, 60_000],
  ['bun bo thuong 35k', 'expense', null, null, 35_000],
  ['bun bo cho con 35k', 'expense', null, null, 35_000],
  ['cty thuong 2tr', 'income', null, null, 2_000_000],
  ['vay Thuong 500k', 'income', null, null, 500_000],
  ['thưởng với lương 20tr', 'income', null, null, 20_000_000],
  ['ứng lương cho Hoa 500k', 'expense', null, null, 500_000],
  ['cho con Thảo ứng lương 500k', 'expense', null, null, 500_000],
  ['sếp cho em ứng lương 500k', 'income', null, null, 500_000],
  ['thưởng tết cho thợ 2tr', 'expense', null, null, 2_000_000],
  ['thưởng tết cho em Hương 2tr', 'expense', null, null, 2_000_000],
  ['thưởng con học giỏi 200k', 'expense', null, null, 200_000],
  ['thưởng tết cho tháng 13 8tr', 'income', null, null, 8_000_000],
  ['lương tháng 3 cho chị Hương 4tr5', 'expense', null, null, 4_500_000],
  ['lương cho tháng 3 15tr', 'income', null, null, 15_000_000],
  ['hoàn tiền cho khách 200k', 'expense', null, null, 200_000],
  ['chạy xe được 400k', 'income', null, null, 400_000],
  ['nhận hàng 250k', 'expense', null, null, 250_000],
  ['gift from mum 50', 'income', null, null, 50],
  ['venmo 30 from Kate', 'income', null, null, 30],
  ['birthday check from grandma 50', 'income', null, null, 50],
  ['child support from Rob 450', 'income', null, null, 450],
  ['got child support 450', 'income', null, null, 450],
  ['child support came in 450', 'income', null, null, 450],
  ['sent child support 450', 'expense', null, null, 450],
  ['Rob reimbursed 90', 'income', null, null, 90],
  ['Tomás reimbursed 90', 'income', null, null, 90],
  ['work reimbursed hotel 90', 'income', null, null, 90],
  ['travel allowance 200', 'income', null, null, 200],
  ['reimbursed Rob 90', 'expense', null, null, 90],
  ['nhận công tác phí tháng 3 6tr', 'income', null, null, 6_000_000],
  ['kế toán ck công tác phí 6tr', 'income', null, null, 6_000_000],
  ['công tác phí taxi 300k', 'expense', null, null, 300_000],
  ['trả công tác phí 2tr', 'expense', null, null, 2_000_000],
  ['hoàn lại tiền tạm ứng cho công ty 1tr5', 'expense', null, null, 1_500_000],
  ['bị trừ lương 500k', 'expense', null, null, 500_000],
  ['Rob borrowed 90', 'expense', null, null, 90],
  ['yesterday my brother Rob borrowed 90 from me', 'expense', null, null, 90],
  ['Rob repaid me 90', 'income', null, null, 90],
  ['yesterday borrowed 90', 'income', null, null, 90],
  ['just borrowed 90 off Rob', 'income', null, null, 90],
  ['husband borrowed 90 from mum', 'income', null, null, 90],
  ['birthday from nan 50', 'income', null, null, 50],
  ['allowance from dad 20', 'income', null, null, 20],
  ['coffee from work 2', 'expense', null, null, 2],
  ['cleaner wages 40', 'expense', null, null, 40],
  ['driver salary 30', 'expense', null, null, 30],
  ['wages for the gardener 30', 'expense', null, null, 30],
  ['pension contribution 200', 'expense', null, null, 200],
  ['put 200 in my pension', 'expense', null, null, 200],
  ['200 into pension', 'expense', null, null, 200],
  ['state pension 900', 'income', null, null, 900],
  ['VA disability 1,800', 'income', null, null, 1800],
  ["carer's allowance 333", 'income', null, null, 333],
  ['PIP 434', 'income', null, null, 434],
  ['lunch with Pip 20', 'expense', null, null, 20],
  ['kids allowance 20', 'expense', null, null, 20],
  ['disability insurance 45', 'expense', null, null, 45],
  ['disability parking permit 25', 'expense', null, null, 25],
  ['housing benefit January 400', 'income', null, null, 400],
  ['inheritance tax 4000', 'expense', null, null, 4000],
  ['inheritance from grandma 5000', 'income', null, null, 5000],
  ['returned library book 2', 'expense', null, null, 2],
  ['Lan trả nợ 600k', 'income', null, null, 600_000],
  ['chị Ba trả bớt 1tr', 'income', null, null, 1_000_000],
  ['chị Hạnh trả 200k', 'income', null, null, 200_000],
  ['chi lì xì 200k', 'expense', null, null, 200_000],
  ['đã trả nợ 600k', 'expense', null, null, 600_000],
  ['rút tiền trả nợ 600k', 'expense', null, null, 600_000],
  ['vay Nam 500k', 'income', null, null, 500_000],
  ['vay hoa 500k', 'expense', null, null, 500_000],
  ['tiền ca trực 800k', 'income', null, null, 800_000],
  ['mẹ ck 2tr', 'income', null, null, 2_000_000],
  ['mẹ bank tiền ăn 500k', 'income', null, null, 500_000],
  ['power bank 300k', 'expense', null, null, 300_000],
  ['ngoại lì xì 200k', 'income', null, null, 200_000],
  ['ngoại cho 200k', 'income', null, null, 200_000],
  ['ba ngoai cho 200k', 'income', null, null, 200_000],
  ['tien rau ngoai cho 50k', 'expense', null, null, 50_000],
  ['noi cho me 300k', 'expense', null, null, 300_000],
  ['pass vé concert 800k', 'income', null, null, 800_000],
  ['ca tối 120k', 'income', null, null, 120_000],
  ['ca đêm cà phê 20k', 'expense', null, null, 20_000],
  ['red packet from grandma 50', 'income', null, null, 50],
  ['ban com 1tr5', 'income', null, null, 1_500_000],
  ['tiền lương thợ 5tr', 'expense', null, null, 5_000_000],
  ['got car loan 5000', 'income', null, null, 5000],
  ['cd interest 450', 'income', null, null, 450],
  ['my pay check 1850', 'income', null, null, 1850],
  ['overtime pay 15', 'income', null, null, 15],
  ['overtime dinner 15', 'expense', null, null, 15],
  ['trả tiền mặt bằng 7tr', 'expense', null, null, 7_000_000],
  ['paid loan from dad 50', 'expense', null, null, 50],
  ['gas money from sam 10', 'income', null, null, 10],
  ['payment from Acme 1020', 'income', null, null, 1020],
  ['mum sent 200', 'income', null, null, 200],
  ['Sara give me 10', 'income', null, null, 10],
  ['hôm 8/3 mẹ gửi 2tr', 'income', null, null, 2_000_000],
  ['hôm thứ 7 Linh trả lại 200k', 'income', null, null, 200_000],
  ['on Friday dad sent 200', 'income', null, null, 200],
  ['MoMo sang tiền mặt 50k', 'transfer', 'MoMo', 'Tiền mặt', 50_000],
  ['MoMo Tiết kiệm 50k từ ví MoMo', 'expense', 'MoMo', null, 50_000],
  ['to MoMo from Visa 1234 transfer 50k', 'transfer', 'MoMo', 'Visa 1234', 50_000],
])('%s: %s from %p to %p', (text, kind, walletId, toWalletId, amount) => {
  // Only these four fields are compared. Category, date and note may change without breaking a
  // row, so a row here proves nothing about them. `walletId` is the wallet concerned: for income
  // it is the one that receives, and `toWalletId` is then null.
  expect(parse(text)).toMatchObject({ kind, walletId, toWalletId, amount });
});

/**
 * One wallet of each kind, which lets the parser infer a side that the sentence does not name. The
 * order counts too: the test on one or two wallets takes the first entries with `slice`, expecting
 * cash alone and then cash with a bank account. `as const` keeps `kind` a literal.
 */
const purse = [
  { id: 'Tiền mặt', name: 'Tiền mặt', kind: 'cash' },
  { id: 'VCB', name: 'VCB', kind: 'bank' },
  { id: 'MoMo', name: 'MoMo', kind: 'ewallet' },
  { id: 'Visa', name: 'Visa', kind: 'credit_card' },
] as const;

// The kind of the named wallet fills in the other side. "Rút 2 triệu từ VCB" draws from a bank
// account, so `endsAt` puts the purse "Tiền mặt" as the target; from MoMo, an e-wallet, the target
// stays null because several others are possible. "In" depends on the kind as well: in "put 50
// tiền mặt in VCB" it leads to the target, but in "top up MoMo 50 in tiền mặt" it leads to cash,
// which pays. A fee such as "phí rút" stops a sentence from becoming a transfer.
test.each([
  ['rút tiền ATM 2 triệu về tiền mặt', 'transfer', null, 'Tiền mặt'],
  ['rút 2 triệu từ ATM BIDV', 'transfer', null, 'Tiền mặt'],
  ['cash machine 100', 'transfer', null, 'Tiền mặt'],
  ['drew out 100 from VCB', 'transfer', 'VCB', 'Tiền mặt'],
  ['paid cash into bank 200', 'transfer', 'Tiền mặt', 'VCB'],
  ['MoMo về tài khoản 500k', 'transfer', 'MoMo', 'VCB'],
  ['chuyển về tài khoản MoMo 500k', 'transfer', null, 'MoMo'],
  ['rút tiền mặt 2 triệu VCB', 'transfer', 'VCB', 'Tiền mặt'],
  ['rút tiền mặt nộp vào VCB 2tr', 'transfer', 'Tiền mặt', 'VCB'],
  ['rút tiền mặt nộp VCB 2tr', 'transfer', 'Tiền mặt', 'VCB'],
  ['rut 2tr tu tien mat gui VCB', 'transfer', 'Tiền mặt', 'VCB'],
  ['rút tiền gửi VCB 2tr tiền mặt', 'transfer', 'VCB', 'Tiền mặt'],
  ['rút 2 triệu từ VCB', 'transfer', 'VCB', 'Tiền mặt'],
  ['rút tiền 2 triệu', 'transfer', null, 'Tiền mặt'],
  ['rút tiền ngân hàng 2 triệu', 'transfer', null, 'Tiền mặt'],
  ['rút tiền trả nợ 2 triệu', 'expense', null, null],
  ['rút 2 triệu từ MoMo', 'transfer', 'MoMo', null],
  ['lấy tiền từ ATM 2 triệu', 'transfer', null, 'Tiền mặt'],
  ['cash from the ATM 50', 'transfer', null, 'Tiền mặt'],
  ['cash from ATM 50 VCB', 'transfer', 'VCB', 'Tiền mặt'],
  ['phí rút tiền mặt 50k Visa', 'expense', 'Visa', null],
  ['nạp MoMo 500k', 'transfer', null, 'MoMo'],
  ['ck 500k sang MoMo', 'transfer', null, 'MoMo'],
  ['paid 800 into MoMo', 'transfer', null, 'MoMo'],
  ['ck 500k MoMo', 'expense', 'MoMo', null],
  ['ck trả nợ 5tr vào MoMo', 'expense', 'MoMo', null],
  ['nạp 500k vô MoMo', 'transfer', null, 'MoMo'],
  ['bỏ tiền mặt vô VCB 500k', 'transfer', 'Tiền mặt', 'VCB'],
  ['nạp thẻ 100k MoMo', 'expense', 'MoMo', null],
  ['chuyển khoản VCB 500k', 'expense', 'VCB', null],
  ['put 50 into VCB', 'transfer', null, 'VCB'],
  ['put 50 into my VCB account', 'transfer', null, 'VCB'],
  ['put 50 tiền mặt in VCB', 'transfer', 'Tiền mặt', 'VCB'],
  ['top up MoMo 50 in tiền mặt', 'transfer', 'Tiền mặt', 'MoMo'],
  ['deposited 50 tiền mặt in VCB', 'transfer', 'Tiền mặt', 'VCB'],
  ['deposited 50 VCB from tiền mặt', 'transfer', 'Tiền mặt', 'VCB'],
  ['deposited 50 tiền mặt', 'transfer', 'Tiền mặt', null],
  ['deposited 50 tiền mặt at Chase', 'transfer', 'Tiền mặt', null],
  ['deposited 50 in VCB', 'income', 'VCB', null],
  ['deposited 50 tiền mặt tips', 'income', 'Tiền mặt', null],
  ['made 240 tonight', 'income', null, null],
  ['last night we made 64 on uber eats VCB', 'income', 'VCB', null],
  ['made 50 donation VCB', 'expense', 'VCB', null],
  ['tailor made 120 shirt', 'expense', null, null],
  ['made 15 lunch', 'expense', null, null],
  ['had keys made 12 at the mall', 'expense', null, null],
  ['transfer 50 to account VCB', 'transfer', null, 'VCB'],
  ['chuyển 2tr vào VCB để ăn uống', 'transfer', null, 'VCB'],
  ['moved 300 to VCB for coffee', 'transfer', null, 'VCB'],
  ['coffee 3 to VCB', 'expense', 'VCB', null],
  ['ck sang MoMo 500k', 'transfer', null, 'MoMo'],
  ['ck MoMo 500k', 'expense', 'MoMo', null],
  ['500 to VCB', 'transfer', null, 'VCB'],
  ['paid 300 into VCB', 'transfer', null, 'VCB'],
  ['50 in cash', 'expense', 'Tiền mặt', null],
  ['bố gửi vào tài khoản VCB 2tr', 'income', 'VCB', null],
  ['chuyển 2tr từ Timo sang VCB', 'income', 'VCB', null],
  ['moved 500 from my old account to VCB', 'income', 'VCB', null],
  ['nộp 2tr tiền mặt vào tài khoản VCB', 'transfer', 'Tiền mặt', 'VCB'],
  ['rút 2tr từ tài khoản VCB', 'transfer', 'VCB', 'Tiền mặt'],
  ['paid my Visa 120 from my VCB', 'transfer', 'VCB', 'Visa'],
  ['transfer from my MoMo 50', 'transfer', 'MoMo', null],
  ['trả Visa 5 triệu từ VCB', 'transfer', 'VCB', 'Visa'],
  ['ăn trưa Visa 200k từ VCB', 'expense', 'VCB', null],
  ['paid extra on Visa 100', 'transfer', null, 'Visa'],
  ['ck trả Visa 5 triệu từ VCB', 'transfer', 'VCB', 'Visa'],
  ['trả Visa 5 triệu', 'transfer', null, 'Visa'],
  ['trả nợ Visa 5 triệu', 'transfer', null, 'Visa'],
  ['trả nợ thẻ tín dụng đến hạn 5 triệu', 'transfer', null, 'Visa'],
  ['trả thẻ 5 triệu', 'transfer', null, 'Visa'],
  ['trả sao kê 5 triệu', 'transfer', null, 'Visa'],
  ['trả tiền in sao kê 50k', 'expense', null, null],
  ['trả nốt Visa kỳ này 5 triệu', 'transfer', null, 'Visa'],
  ['trả nợ thẻ tháng 9 5 triệu từ VCB', 'transfer', 'VCB', 'Visa'],
  ['paid my card 120', 'transfer', null, 'Visa'],
  ['paid the bill 120', 'expense', null, null],
  ['ăn trưa 50k trả thẻ', 'expense', null, null],
  ['trả nợ anh Nam 200k Visa', 'expense', 'Visa', null],
  ['trả lãi nợ Visa 200k', 'expense', 'Visa', null],
  ['credit card payment 120 Visa', 'transfer', null, 'Visa'],
  ['paid credit card 120 from checking', 'transfer', null, 'Visa'],
  ["I've just paid my Visa 120", 'transfer', null, 'Visa'],
  ['just paid my Visa 120', 'transfer', null, 'Visa'],
  ['I withdrew 120', 'transfer', null, 'Tiền mặt'],
  ['thanh toán sao kê Visa 5 triệu', 'transfer', null, 'Visa'],
  ['thanh toán hoá đơn Visa 5 triệu', 'transfer', null, 'Visa'],
  ['trả hoá đơn thẻ tháng 9 5 triệu từ VCB', 'transfer', 'VCB', 'Visa'],
  ['thanh toán hoá đơn 500k Visa', 'expense', 'Visa', null],
  ['trả hoá đơn điện Visa 500k', 'expense', 'Visa', null],
  ['paid Visa statement balance 500 from VCB', 'transfer', 'VCB', 'Visa'],
  ['paid Visa in full 500 from VCB', 'transfer', 'VCB', 'Visa'],
  ['Visa minimum 95 from VCB', 'transfer', 'VCB', 'Visa'],
  ['tối thiểu Visa 1tr5', 'transfer', null, 'Visa'],
  ['made the minimum payment on Visa 95', 'transfer', null, 'Visa'],
  ['phone payment on Visa 95', 'expense', 'Visa', null],
  ['sent Min 95 on Visa', 'expense', 'Visa', null],
  ['card for Min 20', 'expense', null, null],
  ['extra payment Visa 200', 'transfer', null, 'Visa'],
  ['paid down Visa 200', 'transfer', null, 'Visa'],
  ['paid down payment 200 on Visa', 'expense', 'Visa', null],
  ['Visa autopay 500 from VCB', 'transfer', 'VCB', 'Visa'],
  ['netflix autopay 15 Visa', 'expense', 'Visa', null],
  ['trả bớt Visa 2tr VCB', 'transfer', 'VCB', 'Visa'],
  ['tất toán Visa 2tr VCB', 'transfer', 'VCB', 'Visa'],
  ['nộp tiền vào Visa 2tr từ VCB', 'transfer', 'VCB', 'Visa'],
  ['chuyển 2tr vào Visa từ VCB', 'transfer', 'VCB', 'Visa'],
  ['trả bằng Visa 200k', 'expense', 'Visa', null],
  ['ăn trưa trả Visa 200k', 'expense', 'Visa', null],
  ['tiền lãi Visa 50k', 'expense', 'Visa', null],
  ['tiền lãi VCB 50k', 'income', 'VCB', null],
])('what kind of wallet is named tells where the money went: %s', (text, kind, walletId, toWalletId) => {
  // Categories that could distract from a transfer. Bills, phone cards and interest have words in
  // common with sentences on paying off a card or topping up a wallet. The category for repayments
  // is known by its `system_key` alone, its `default_key` being null. With these present, "trả hoá
  // đơn điện Visa 500k" must still be an expense and "thanh toán hoá đơn Visa 5 triệu" a transfer
  // to the card.
  const more = [
    category('Hoá đơn', 'bills'),
    category('Thẻ cào', 'phone_bill'),
    category('Tiền lãi', 'interest', 'income'),
    { ...category('Trả nợ', null), system_key: 'debt_repay' },
  ];
  const known = { wallets: purse, categories: [...categories, ...more] };
  expect(parse(text, known)).toMatchObject({ kind, walletId, toWalletId });
});

// Such a wallet is stored as an e-wallet but owes money like a card, so "trả" before its name
// makes it the target, while a purchase with its name makes it the payer. The last row keeps the
// two apart: "thẻ tín dụng" still means the wallet of kind credit card.
test.each([
  ['trả SPayLater 800k từ VCB', 'transfer', 'VCB', 'SPayLater'],
  ['trả nợ ví trả sau 1tr240 VCB', 'transfer', 'VCB', 'Ví trả sau'],
  ['áo 300k SPayLater', 'expense', 'SPayLater', null],
  ['ăn tối 300k thẻ tín dụng', 'expense', 'Visa', null],
])(
  'what is paid later is paid off like a card, though kept as an e-wallet: %s',
  (text, kind, walletId, toWalletId) => {
    // These are added to `purse` rather than used alone, so the real credit card remains as a
    // competitor for words about paying off. `as const` on the kind is needed because an object
    // built in `map` would widen it to `string`.
    const later = ['SPayLater', 'Ví trả sau'].map((name) => ({ id: name, name, kind: 'ewallet' as const }));
    expect(parse(text, { wallets: [...purse, ...later], categories })).toMatchObject({
      kind,
      walletId,
      toWalletId,
    });
  },
);

// "Ví" may be left out or said: "tiền mặt" and "ví MoMo" both find their wallet. Leaving it out
// must not turn the rest of a name into a trigger where it is an ordinary word. "Ví nhà" without
// its first word is "nhà", and "tiền nhà 3tr" is rent, so no wallet is expected there.
test.each([
  ['phở 45k tiền mặt', 'expense', 'Ví tiền mặt', null],
  ['phở 45k ví MoMo', 'expense', 'Ví MoMo', null],
  ['nộp 5tr tiền mặt vào VCB', 'transfer', 'Ví tiền mặt', 'VCB'],
  ['nạp momo 200k', 'transfer', null, 'Ví MoMo'],
  ['tiền nhà 3tr', 'expense', null, null],
])('a wallet whose name begins with "Ví" is heard without it: %s', (text, kind, walletId, toWalletId) => {
  const named = (name: string, kind: 'cash' | 'ewallet' | 'bank') => ({ id: name, name, kind });
  const known = [
    named('Ví tiền mặt', 'cash'),
    named('Ví MoMo', 'ewallet'),
    named('Ví nhà', 'cash'),
    named('VCB', 'bank'),
  ];
  expect(parse(text, { wallets: known, categories })).toMatchObject({ kind, walletId, toWalletId });
});

// A nickname counts when it points to one wallet. "vcb" stands for Vietcombank through
// `QUICK_BANKS` and here means the everyday account and not the one for savings. "momo" fits two
// wallets, so the result is null and the word stays in the note. Position matters: after the price
// "vcb" is taken out, but in "học phí vcb 5tr" it pays and stays in the note as well. Words with
// another sense are left alone, as in "visa run" or "joint of lamb".
test.each([
  ['ăn trưa 50k vcb', 'Vietcombank lương', 'ăn trưa'],
  ['ăn trưa 50k vcb lương', 'Vietcombank lương', 'ăn trưa'],
  ['ăn trưa 50k tech chi tiêu', 'Techcombank - Chi tiêu', 'ăn trưa'],
  ['lunch 12 on chase', 'Chase checking', 'lunch'],
  ['ăn trưa 50k thẻ tín dụng', 'VPBank Visa', 'ăn trưa'],
  // Not the partner's cash
  ['lunch 12 cash', 'Ví của tôi', 'lunch'],
  // Two are called so.
  ['ăn trưa 50k momo', null, 'ăn trưa momo'],
  // Before the price it may also be what was paid for.
  ['học phí vcb 5tr', 'Vietcombank lương', 'học phí vcb'],
  ['mua cổ phiếu vcb 5tr', null, 'mua cổ phiếu vcb'],
  ['phí thẻ tín dụng 300k', 'VPBank Visa', 'phí thẻ tín dụng'],
  ['ăn trưa 50k quẹt thẻ vpbank', 'VPBank Visa', 'ăn trưa'],
  ['học phí 5tr chuyển khoản vcb', 'Vietcombank lương', 'học phí'],
  ['50k mua ca vcb', 'Vietcombank lương', 'mua ca'],
  ['lunch 12 with my Chase card', 'Chase checking', 'lunch'],
  ['sửa thẻ nhớ 200k vcb', 'Vietcombank lương', 'sửa thẻ nhớ'],
  ['cà phê bằng vcb 45k', 'Vietcombank lương', 'cà phê'],
  ['phí làm visa 2tr', null, 'phí làm visa'],
  ['visa run 200', null, 'visa run'],
  ['paid visa fee 160', null, 'paid visa fee'],
  ['paid visa 120 chase', 'Chase checking', 'paid'],
  ['visa bill 120 chase', 'Chase checking', 'bill'],
  ['visa 2tr đi Nhật', null, 'visa đi Nhật'],
  ['visa 350k ăn trưa', 'VPBank Visa', 'ăn trưa'],
  ['vcb 350k ăn trưa', 'Vietcombank lương', 'ăn trưa'],
  ['đi siêu thị 845k quẹt thẻ visa', 'VPBank Visa', 'đi siêu thị'],
  ['groceries 54 with my visa card', 'VPBank Visa', 'groceries'],
  ['rent 900 from checking', 'Chase checking', 'rent'],
  ['checking to savings 200', 'Chase checking', 'checking to savings'],
  ['rent 950 joint', 'Joint account', 'rent'],
  ['joint of lamb 12', null, 'joint of lamb'],
  ['cash back 12 chase', 'Chase checking', 'cash back'],
  ['train to halifax 25', null, 'train to halifax'],
])('a wallet is also called by its bank or its kind: %s', (text, walletId, note) => {
  const named = (name: string, kind: 'cash' | 'bank' | 'credit_card' | 'ewallet') => ({
    id: name,
    name,
    kind,
  });
  // Built to collide: two accounts at one bank, two e-wallets that share their first word, and two
  // purses of which one has `my_role` "full" and belongs to a partner. "Halifax current" is there
  // although `QUICK_BANKS` leaves that name out, so that "train to halifax 25" can show that it is
  // not heard.
  const known = [
    named('Ví của tôi', 'cash'),
    { ...named('Ví của Lan', 'cash'), my_role: 'full' as const },
    named('Vietcombank lương', 'bank'),
    named('Vietcombank tiết kiệm', 'bank'),
    named('Techcombank - Chi tiêu', 'bank'),
    named('Chase checking', 'bank'),
    named('Halifax current', 'bank'),
    named('Joint account', 'bank'),
    named('VPBank Visa', 'credit_card'),
    named('MoMo Nam', 'ewallet'),
    named('MoMo Lan', 'ewallet'),
  ];
  // The note is compared along with the wallet because the two depend on each other. A word that
  // named the wallet disappears from the note, while one that was left undecided must stay there,
  // or the user would lose what was typed.
  expect(parse(text, { wallets: known, categories })).toMatchObject({ walletId, note });
});

// Both wallets answer to "vcb". The bare name goes to the account, whose whole name it is. "Thẻ
// vcb" may be the debit card of the account or the credit card, so it gives null, and "thẻ tín
// dụng" settles it. In "nạp MoMo 500k từ vcb" the word "từ" makes the account a payer, and
// `toppedUp` takes the wallet after "nạp" that is no payer, which is MoMo.
test.each([
  ['ăn trưa 50k vcb', 'expense', 'Vietcombank', null],
  ['ăn trưa 50k thẻ vcb', 'expense', null, null],
  ['ăn trưa 50k vcb tín dụng', 'expense', null, null],
  ['ăn trưa 50k vcb thẻ tín dụng', 'expense', 'VCB Visa', null],
  ['nạp MoMo 500k từ vcb', 'transfer', 'Vietcombank', 'MoMo'],
  ['trả thẻ tín dụng 4tr vcb', 'transfer', 'Vietcombank', 'VCB Visa'],
  ['trả thẻ tín dụng 4tr từ Vietcombank', 'transfer', 'Vietcombank', 'VCB Visa'],
])('an account is told from a card of the same bank: %s', (text, kind, walletId, toWalletId) => {
  const known = [
    { id: 'Vietcombank', name: 'Vietcombank', kind: 'bank' as const },
    { id: 'VCB Visa', name: 'VCB Visa', kind: 'credit_card' as const },
    { id: 'MoMo', name: 'MoMo', kind: 'ewallet' as const },
  ];
  expect(parse(text, { wallets: known, categories })).toMatchObject({ kind, walletId, toWalletId });
});

// Here the word "thẻ" is part of the cards' names, so "thẻ tcb" means the card and "tcb" the
// account. In the last row "thẻ" fits two cards. The sentence is still understood as a transfer
// with its source, and only the target is left open; one doubtful side does not discard the rest.
test.each([
  ['ăn trưa 50k tcb', 'expense', 'Techcombank', null],
  ['ăn trưa 50k thẻ tcb', 'expense', 'Thẻ Techcombank', null],
  ['trả thẻ tcb 4tr từ vpb', 'transfer', 'VPBank', 'Thẻ Techcombank'],
  // Either card may be meant.
  ['trả nợ thẻ 4tr từ Techcombank', 'transfer', 'Techcombank', null],
])('with an account and a card at two banks: %s', (text, kind, walletId, toWalletId) => {
  // The kind is read off the name, so names in this list that begin with "Thẻ" become cards and
  // the others accounts. Renaming an entry changes its kind with it.
  const known = ['VPBank', 'Thẻ VPBank', 'Techcombank', 'Thẻ Techcombank'].map((name) => ({
    id: name,
    name,
    kind: name.startsWith('Thẻ') ? ('credit_card' as const) : ('bank' as const),
  }));
  expect(parse(text, { wallets: known, categories })).toMatchObject({ kind, walletId, toWalletId });
});

// The last digits serve two purposes. They choose between cards of one bank, and once they have
// named a wallet they are no candidate for the amount: "chase 4410 gas 21" costs 21. Without
// digits "visa" fits both cards, so no wallet is chosen and the word stays in the note. The year
// in "quà tết 2027 500k" is neither the amount nor enough to name the fund.
test.each([
  ['gas 21 visa 8821', 'gas', 21, 'Chase Visa 8821'],
  ['chase 4410 gas 21', 'gas', 21, 'Chase Visa 4410'],
  ['gas 21 credit card visa 8821', 'gas', 21, 'Chase Visa 8821'],
  ['gas 21 visa', 'gas visa', 21, null],
  ['quà tết 2027 500k', 'quà tết 2027', 500_000, null],
])('cards of one bank are told apart by their last digits: %s', (text, note, amount, walletId) => {
  const cards = ['Chase Visa 8821', 'Chase Visa 4410'].map((name) => ({
    id: name,
    name,
    kind: 'credit_card' as const,
  }));
  // The fund shares "Tết 2027" with the sentence about a present. Without it in the list, the row
  // that expects no wallet would prove nothing.
  const known = [...cards, { id: 'fund', name: 'Quỹ Tết 2027', kind: 'bank' as const }];
  expect(parse(text, { wallets: known, categories })).toMatchObject({ note, amount, walletId });
});

// Two wallets begin with the same bank and neither is called by the bank alone. "Credit card"
// claims the card first, so "chase" is left for the account that pays. Without such a hint, as in
// "lunch 12 chase", both fit and the wallet stays null.
test('a card that is paid from an account of the same bank leaves the name of the bank to it', () => {
  const known = [
    { id: 'account', name: 'Chase checking', kind: 'bank' as const },
    { id: 'card', name: 'Chase Visa', kind: 'credit_card' as const },
  ];
  const paid = { kind: 'transfer', walletId: 'account', toWalletId: 'card' };
  expect(parse('paid credit card 500 from chase', { wallets: known, categories })).toMatchObject(paid);
  // Either may have paid this one.
  expect(parse('lunch 12 chase', { wallets: known, categories }).walletId).toBeNull();
});

// Unlike in the test before, the account is called exactly like the bank, so "lunch 12 chase" may
// choose it. "Credit card" before or after the bank's name turns to the card in a purchase, yet in
// "chase credit card payment 500" the account pays and the card is the target. "Card" alone stays
// open, since an account has a card too.
test.each([
  ['paid credit card 500 from chase', 'transfer', 'Chase', 'Chase Visa'],
  ['chase credit card payment 500', 'transfer', 'Chase', 'Chase Visa'],
  ['lunch 12 on credit card chase', 'expense', 'Chase Visa', null],
  ['lunch 12 on my chase credit card', 'expense', 'Chase Visa', null],
  ['lunch 12 from the chase account', 'expense', 'Chase', null],
  ['lunch 12 chase debit card', 'expense', 'Chase', null],
  // Either may be meant.
  ['lunch 12 chase card', 'expense', null, null],
  ['ăn trưa 120k quẹt thẻ chase', 'expense', null, null],
  // No credit card sends money, and none is paid off by itself.
  ['ck cho mẹ 200k từ thẻ chase', 'expense', 'Chase', null],
  ['trả nợ tín dụng chase 500k', 'expense', 'Chase', null],
  ['lunch 12 chase', 'expense', 'Chase', null],
  ['chase fee 12 from chase', 'expense', 'Chase', null],
])(
  'an account called like the bank leaves "credit card" to the card: %s',
  (text, kind, walletId, toWalletId) => {
    const known = [
      { id: 'Chase', name: 'Chase', kind: 'bank' as const },
      { id: 'Chase Visa', name: 'Chase Visa', kind: 'credit_card' as const },
    ];
    expect(parse(text, { wallets: known, categories })).toMatchObject({ kind, walletId, toWalletId });
  },
);

// Finds the purse that receives cash when the sentence does not name it. A purse called plainly
// cash wins over one with a longer name, and a picture in the name does not count. With two
// equally plain names, "Tiền mặt" and "Cash", the choice stays open. The first column is a list
// itself; the test receives it as one argument and prints it with %j.
test.each([
  [['Tiền mặt', 'Chi chung'], 'Tiền mặt'],
  [['Tiền mặt ở nhà', 'Ví tiền mặt 💵'], 'Ví tiền mặt 💵'],
  [['Tiền mặt ở nhà', 'Ví nhỏ'], null],
  [['Tiền mặt', 'Cash'], null],
])('of the purses %j money drawn fills %s', (purses, toWalletId) => {
  const wallet = (name: string, kind: 'bank' | 'cash') => ({ id: name, name, kind });
  const wallets = [wallet('Vietcombank', 'bank'), ...purses.map((name) => wallet(name, 'cash'))];
  // A purse of somebody else, to which the user may only add, given `my_role` "add". It is called
  // "Cash", so if it counted as the user's own, the first row would have two plain purses and end
  // in null like the last.
  const partners = { ...wallet('Cash', 'cash'), my_role: 'add' as const };
  expect(parse('rút 2tr Vietcombank', { wallets: [...wallets, partners], categories })).toMatchObject({
    kind: 'transfer',
    toWalletId,
  });
  // Without a bank account there is nothing from which cash could have been drawn into a purse, so
  // no target may be made up, even when one of the purses has the plain name.
  const onlyPurses = purses.map((name) => wallet(name, 'cash'));
  expect(parse('rút 2tr', { wallets: onlyPurses, categories }).toWalletId).toBeNull();
});

// The same word serves twice. "vcb" is a nickname of the wallet and also part of the name of the
// loan, and taking it for one must not hide it from the other. The expected result therefore has
// both a `walletId` and a `debtId`.
test('a loan is found by its name where a wallet is called by the same bank', () => {
  const known = {
    wallets: [{ id: 'bank', name: 'Vietcombank' }],
    categories: [category('Trả nợ', 'debt_repay')],
    loans: [debt('loan', 900, { name: 'Vay VCB' })],
  };
  expect(parse('trả nợ vay vcb 5tr', known)).toMatchObject({ walletId: 'bank', debtId: 'loan' });
});

// Cash is mentioned but no purse is called so. With two boxes of kind cash the sentence is still a
// transfer and only the cash side is null. Without a purse the transfer cannot be made, so it
// becomes income or an expense of the bank account. "Tài khoản" or "bank" works the other way
// round: "MoMo to bank 100" finds the one account by its kind.
test.each([
  ['rút tiền mặt 2tr VCB', ['Két quầy', 'Két giao hàng'], 'transfer', 'VCB', null],
  ['nộp 5tr tiền mặt vào VCB', ['Két quầy', 'Két giao hàng'], 'transfer', null, 'VCB'],
  ['MoMo to bank 100', ['Ví'], 'transfer', 'MoMo', 'VCB'],
  // Never from MoMo
  ['nộp 5tr tiền mặt vào VCB', [], 'income', 'VCB', null],
  ['rút tiền mặt 2tr VCB', [], 'expense', 'VCB', null],
  ['cash machine 100 VCB', [], 'expense', 'VCB', null],
])('cash of purses that are called otherwise: %s, with %j', (text, purses, kind, walletId, toWalletId) => {
  const cash = purses.map((name) => ({ id: name, name, kind: 'cash' as const }));
  // Keeps the bank account and the e-wallet from the shared list and drops its cash, so that the
  // purses of the row are the only ones. MoMo stays as a bait: in the rows without a purse it is
  // the one wallet left beside VCB, and it must not be taken as the other side merely for that.
  const others = purse.filter(({ id }) => id === 'VCB' || id === 'MoMo');
  expect(parse(text, { wallets: [...cash, ...others], categories })).toMatchObject({
    kind,
    walletId,
    toWalletId,
  });
});

// Paying a debt at the grocer's is the moment of spending, so the category is that of the goods.
// If a loan with a matching name exists, as for "gạo", the payment belongs to the loan and the
// category is the one for repayments. A debt that names a person and no goods also goes to
// repayments, though without a loan to attach it to.
test.each([
  ['trả nợ thịt chị Năm 7tr8', 'Đi chợ', null],
  ['trả nợ cà phê 100k', 'Cà phê', null],
  ['trả nợ mẹ 2tr', 'Trả nợ', null],
  ['trả nợ gạo 2tr', 'Trả nợ', 'Nợ gạo'],
  ['trả góp tủ lạnh 1tr', 'Trả nợ', 'Tủ lạnh trả góp'],
])(
  'food had on credit is spending once it is paid, unless a loan is kept for it: %s',
  (text, paid, debtId) => {
    // The amount given to `debt` is far above most payments in the rows only in bare digits; what
    // the rows vary is the name. Each loan uses its name as the id too, so `debtId` can be
    // compared with the visible name.
    const known = {
      wallets,
      categories: [
        category('Đi chợ', 'groceries'),
        category('Cà phê', 'coffee'),
        category('Trả nợ', 'debt_repay'),
      ],
      loans: ['Nợ gạo', 'Tủ lạnh trả góp'].map((name) => debt(name, 9000, { name })),
    };
    expect(parse(text, known)).toMatchObject({ categoryId: paid, debtId });
  },
);

// These sentences do not say that a debt is meant; the verb for paying together with the name of a
// loan has to do. Part of the name is enough: "FE Credit" finds "Vay tiêu dùng FE Credit". A
// stated purpose cancels it, so "trả mẹ tiền chợ 200k" and "trả phí FE Credit 200k" repay nothing,
// and neither does buying a present for somebody to whom money is owed.
test.each([
  ['trả FE Credit tháng 9 2tr7', 'Vay tiêu dùng FE Credit'],
  ['paid Navient 120 MoMo', 'Navient'],
  ['trả mẹ 2tr', 'Vay mẹ'],
  ['trả mẹ tiền chợ 200k', null],
  ['trả phí FE Credit 200k', null],
  ['mua quà cho mẹ 200k', null],
])('a loan that is paid by its name alone is repaid: %s', (text, debtId) => {
  const loans = ['Vay tiêu dùng FE Credit', 'Navient', 'Vay mẹ'].map((name) => debt(name, 9000, { name }));
  const known = { wallets, categories: [...categories, category('Trả nợ', 'debt_repay')], loans };
  expect(parse(text, known).debtId).toBe(debtId);
});

// A loan and a category may answer to the same word. "Car payment" goes to the car loan when the
// category is called "Car", but a category called "Car payments" is the closer match and keeps the
// entry for itself. Without a word for paying off, as in "car wash 15", the category wins too.
test.each([
  ['car payment 350', 'Car', 'car'],
  ['car payment 350', 'Car payments', null],
  ['car wash 15', 'Car', null],
  ['trả góp ô tô 8tr', 'Ô tô', 'car'],
  ['trả góp nhà 12tr', 'Nhà', 'home'],
  ['tiền điện nhà 900k', 'Nhà', null],
  ['trả nợ mẹ 2tr', 'Mẹ', 'mother'],
])('%s, by who made a category "%s"', (text, own, debtId) => {
  const known = {
    wallets: [],
    categories: [category('Trả nợ', 'debt_repay'), category('Nhà cửa', 'housing'), category(own, null)],
    loans: [
      debt('car', 900, { category: 'CarLoan' }),
      debt('home', 900, { category: 'Mortgage' }),
      debt('mother', 900, { category: 'FamilyLoan', name: 'Nợ mẹ' }),
    ],
  };
  // Loan and category have to agree. When a loan is found, the category must be the one for
  // repayments, and otherwise the category that the user made. A result with a loan and the user's
  // own category would fail here.
  expect(parse(text, known)).toMatchObject({ debtId, categoryId: debtId ? 'Trả nợ' : own });
});

// "Về tiền mặt" makes the purse the target, and `endsAt` looks for the source among the other
// wallets. With one wallet there is none, so it returns null and the entry becomes income of the
// purse. With two, the single other wallet, VCB, is taken as the source and the entry is a
// transfer.
test('money withdrawn by who has one or two wallets', () => {
  const withdrawn = (count: number) => {
    const { kind, walletId, toWalletId } = parse('rút ATM 2tr về tiền mặt', {
      wallets: purse.slice(0, count),
      categories,
    });
    return [kind, walletId, toWalletId];
  };
  expect(withdrawn(1)).toEqual(['income', 'Tiền mặt', null]);
  expect(withdrawn(2)).toEqual(['transfer', 'VCB', 'Tiền mặt']);
});

// A piggy bank is stored as cash, but cash drawn or mentioned in general must not go to it. Verbs
// decide the direction: "đập" and "rút" take money out, "bỏ" puts it in. "Tm" is short for cash
// and means the ordinary purse even with the piggy bank in the list.
test.each([
  ['đập heo đất 4tr', null, 'Heo đất', null],
  ['rút heo đất 500k tiền mặt', null, 'Heo đất', 'Tiền mặt'],
  ['bỏ heo đất 50k', null, null, 'Heo đất'],
  ['bỏ heo đất 50k VCB', null, 'VCB', 'Heo đất'],
  ['heo đất về ngân hàng 500k', null, 'Heo đất', 'VCB'],
  ['phở 50k heo đất', 'Ăn uống', 'Heo đất', null],
  ['cà phê 25k tm', 'Cà phê', 'Tiền mặt', null],
])('a piggy bank is filled and spent from, and no purse: %s', (text, categoryId, walletId, toWalletId) => {
  const pig = { id: 'Heo đất', name: 'Heo đất', kind: 'cash' } as const;
  // The kind follows from the category column: in this table the rows with a category are
  // purchases and the others move money. A row for income would need a column of its own.
  const kind = categoryId ? 'expense' : 'transfer';
  const read = parse(text, { wallets: [...purse, pig], categories });
  expect(read).toMatchObject({ kind, categoryId, walletId, toWalletId });
});

// The names show what the stored kind does not. "Vietcombank" is treated as an account, so money
// drawn there ends in "Ví tiền mặt" although both have the kind cash. For MoMo the target stays
// null, as the money may have reached the bank or the purse.
test.each([
  ['rút 2tr Vietcombank', 'Vietcombank', 'Ví tiền mặt'],
  // It may have gone to the bank.
  ['rút 2tr MoMo', 'MoMo', null],
  ['rút tiền vcb 2tr tiền mặt', 'Vietcombank', 'Ví tiền mặt'],
  ['rút tiền 2tr', null, 'Ví tiền mặt'],
  ['nạp MoMo 500k', null, 'MoMo'],
  ['nộp tiền mặt vào vcb 5tr', 'Ví tiền mặt', 'Vietcombank'],
])('a bank account that was left at the kind of cash is no purse: %s', (text, walletId, toWalletId) => {
  const cash = (name: string) => ({ id: name, name, kind: 'cash' }) as const;
  const known = { wallets: [cash('Ví tiền mặt'), cash('Vietcombank'), cash('MoMo')], categories };
  expect(parse(text, known)).toMatchObject({ kind: 'transfer', walletId, toWalletId });
});

// The name says credit card and the kind says bank. Paying it off has to work by the name, so "trả
// thẻ 5tr" reaches it as the only card around. In the last row "vib" is also the name of an
// ordinary account, and "thẻ" before it must lead past that account to the card.
test.each([
  ['trả thẻ tín dụng 5tr', null],
  ['trả thẻ 5tr', null],
  ['trả thẻ tín dụng 5tr vcb', 'Vietcombank'],
  // Beside an account that is called like the bank
  ['trả thẻ vib 5tr từ vcb', 'Vietcombank'],
])('a credit card that is kept as a bank account is paid off like one: %s', (text, walletId) => {
  const bank = (name: string) => ({ id: name, name, kind: 'bank' }) as const;
  const known = { wallets: ['Vietcombank', 'VIB', 'Thẻ tín dụng VIB'].map(bank), categories };
  expect(parse(text, known)).toMatchObject({ kind: 'transfer', walletId, toWalletId: 'Thẻ tín dụng VIB' });
});

// Wallet names are ordinary words here, and they may be heard only where they are meant. Each
// result lists wallet, kind and category together, because a name heard wrongly tends to spoil all
// three.
test('a wallet is heard with its accents, and says nothing of kind and category when it pays', () => {
  const known = (...names: string[]) => names.map((name) => ({ id: name, name }));
  const others = [category('Đầu tư', 'invest'), category('Tiền lãi', 'interest', 'income')];
  const heard = (text: string, names: string[]) => {
    const { walletId, kind, categoryId } = parse(text, {
      wallets: known(...names),
      categories: [...categories, ...others],
    });
    return [walletId, kind, categoryId];
  };
  // "Ăn" with its accent is a word for eating and not the wallet "An". The next check turns this
  // round: typed without accents, "an" may be the wallet "Ăn", and it still counts for the
  // category as well.
  expect(heard('ăn trưa 50k bằng MoMo', ['An', 'MoMo'])).toEqual(['MoMo', 'expense', 'Ăn uống']);
  expect(heard('an trua 50k', ['Ăn'])).toEqual(['Ăn', 'expense', 'Ăn uống']);
  // "Cho" and "qua" differ from "Chợ" and "Quà" only by accents. Since this sentence is typed with
  // accents elsewhere, the difference counts and no wallet is named.
  expect(heard('mẹ cho 50k hôm qua', ['Chợ', 'Quà'])).toEqual([null, 'income', null]);
  expect(heard('trả tiền cho Nam 50k', ['Tiền chợ'])).toEqual([null, 'expense', null]);
  expect(heard('phở 50k tiền mat', ['Tiền mặt'])).toEqual(['Tiền mặt', 'expense', 'Ăn uống']);
  // "Salary" would point to income if it were read as a plain word. Behind "from" it is part of
  // the name of the wallet that pays, so kind and category come from "lunch" alone.
  expect(heard('lunch 12 from Salary account', ['Salary account'])).toEqual([
    'Salary account',
    'expense',
    'Ăn uống',
  ]);
  expect(heard('laptop 900 from Savings', ['Savings'])).toEqual(['Savings', 'expense', null]);
  expect(heard('ăn trưa 50k thẻ lương', ['Thẻ lương'])).toEqual(['Thẻ lương', 'expense', 'Ăn uống']);
  // Without a connector the word is heard twice: as the wallet "Lương" and as the category of the
  // same name. It may then also say that money came in, unlike in the sentences before, where the
  // wallet is led to by a word or stands behind the price.
  expect(heard('lương 15tr', ['Lương'])).toEqual(['Lương', 'income', 'Lương']);
  expect(heard('lãi tiết kiệm 200k', ['Tiết kiệm'])).toEqual(['Tiết kiệm', 'income', 'Tiền lãi']);
  expect(heard('nhan lai tien 50k', [])).toEqual([null, 'income', null]); // Back ("lại"), and no interest.
  expect(heard('rút tiết kiệm 200k', ['Tiết kiệm'])).toEqual(['Tiết kiệm', 'expense', 'Đầu tư']);
  expect(heard('rau 40k Đầu tư', ['Đầu tư'])).toEqual(['Đầu tư', 'expense', 'Đầu tư']);

  // Two wallets of the same name, one shared by somebody else and one of the user's own. The
  // foreign one stands first in the list, so taking the first match would give the wrong id; the
  // role "owner" has to decide.
  const joint = (id: string, my_role: 'owner' | 'full') => ({ id, name: 'MoMo', my_role });
  const both = { wallets: [joint('theirs', 'full'), joint('mine', 'owner')], categories };
  expect(parse('phở 50k MoMo', both).walletId).toBe('mine');
});

// "Học phí" is both a purpose and a wallet. In "học phí con 5tr MoMo" `isPurpose` holds for the
// fund, so `walletsIn` drops it and MoMo pays; in "học phí 5tr" nothing else would remain, so the
// fund is kept and pays. In "MoMo sang học phí 5tr" the word between the names makes `isLed` true
// and both are kept. "Chuyển khoản" is blotted out before the search for verbs of moving, so it
// does not turn a payment by bank into a transfer to the fund.
test.each([
  ['học phí con 5tr MoMo', 'expense', 'MoMo', null],
  ['học phí 5tr', 'expense', 'Học phí', null],
  ['cho con 5tr từ học phí', 'expense', 'Học phí', null],
  ['nộp học phí 5tr', 'expense', 'Học phí', null],
  ['nộp quỹ học phí 5tr', 'transfer', null, 'Học phí'],
  ['nạp học phí 5tr MoMo', 'transfer', 'MoMo', 'Học phí'],
  ['MoMo sang học phí 5tr', 'transfer', 'MoMo', 'Học phí'],
  ['học phí con 5tr chuyển khoản MoMo', 'expense', 'MoMo', null],
  ['hôm qua học phí 5tr MoMo', 'expense', 'MoMo', null],
  ['mua sách 500k từ quỹ học phí', 'expense', 'Học phí', null],
  ['chuyển 3tr vào quỹ học phí', 'transfer', null, 'Học phí'],
  ['chuyển 3tr vào quỹ học phí từ MoMo', 'transfer', 'MoMo', 'Học phí'],
  ['góp quỹ học phí 500k', 'transfer', null, 'Học phí'],
  ['góp 500k vào quỹ học phí từ MoMo', 'transfer', 'MoMo', 'Học phí'],
  ['góp quỹ học phí 500k từ MoMo', 'transfer', 'MoMo', 'Học phí'],
  ['đóng quỹ học phí 500k', 'transfer', null, 'Học phí'],
  ['để dành 2tr cho học phí', 'transfer', null, 'Học phí'],
  ['để dành học phí cho con 2tr từ MoMo', 'transfer', 'MoMo', 'Học phí'],
  ['trích lương 2tr vào quỹ học phí', 'transfer', null, 'Học phí'],
  ['trích quỹ học phí mua sách 500k', 'expense', 'Học phí', null],
  ['put 200 aside for học phí', 'transfer', null, 'Học phí'],
  ['gửi tiền tiết kiệm 2tr', 'transfer', null, 'Tiết kiệm'],
  ['gửi tiết kiệm 2tr cho con', 'transfer', null, 'Tiết kiệm'],
  ['tiết kiệm hàng tháng 2tr', 'transfer', null, 'Tiết kiệm'],
  ['cho con 2tr tiết kiệm', 'expense', 'Tiết kiệm', null],
  ['hôm nay tiết kiệm 2tr cho quỹ học phí', 'transfer', null, 'Học phí'],
  ['gửi tiết kiệm 2tr cho quỹ học phí', 'transfer', null, 'Học phí'],
  ['tiết kiệm tiền học phí 2tr từ MoMo', 'transfer', 'MoMo', 'Học phí'],
  ['lấy tiết kiệm đóng học phí 2tr', 'expense', 'Tiết kiệm', null],
  ['tiết kiệm 2tr từ MoMo', 'transfer', 'MoMo', 'Tiết kiệm'],
  ['rút sổ tiết kiệm 2tr', 'transfer', 'Tiết kiệm', null],
  ['rut tien gui tiet kiem 2tr', 'transfer', 'Tiết kiệm', null],
  ['rút 2tr gửi tiết kiệm', 'transfer', null, 'Tiết kiệm'],
  ['sổ tiết kiệm đáo hạn 2tr', 'transfer', 'Tiết kiệm', null],
  ['tất toán sổ tiết kiệm 2tr MoMo', 'transfer', 'Tiết kiệm', 'MoMo'],
  ['chuyển tiền tiết kiệm qua MoMo 2tr', 'transfer', 'Tiết kiệm', 'MoMo'],
  ['mua sách 500k tiết kiệm', 'expense', 'Tiết kiệm', null],
  ['hoàn học phí 2tr', 'income', null, null],
  ['hoàn học phí 2tr vào MoMo', 'income', 'MoMo', null],
  ['bà cho 2tr vào học phí', 'income', 'Học phí', null],
])(
  'money set aside for something pays for it unless another wallet does, and grows only by what is put there: %s',
  (text, kind, walletId, toWalletId) => {
    const fund = { id: 'Học phí', name: 'Học phí', kind: 'bank', exclude_from_total: true } as const;
    // Savings are not marked as set aside, so `isPurpose` is false for them whatever the sentence
    // says. They show the other ambiguity of the table: "tiết kiệm" can be the wallet or the act
    // of saving, and before "quỹ học phí" it is the act, with the fund as target.
    const savings = { id: 'Tiết kiệm', name: 'Tiết kiệm', kind: 'bank' } as const;
    expect(parse(text, { wallets: [...wallets, fund, savings], categories })).toMatchObject({
      kind,
      walletId,
      toWalletId,
    });
  },
);

// A fund can belong to a group whose treasurer is the user. If somebody else is named as the one
// who pays in, the entry is income of the fund; without such a person, "đóng quỹ lớp cho con 500k"
// is the user's own money moving there. What stands before the verb must be a person: "ăn uống
// đóng 500k quỹ cầu lông" and "chung cư đóng 600k quỹ cầu lông" are spending from the fund.
test.each([
  ['mẹ Bảo An đóng quỹ lớp 500k', 'income', 'Quỹ lớp 3A', null],
  ['Tuấn ck 200k vào quỹ cầu lông', 'income', 'Quỹ cầu lông', null],
  ['Tuấn đóng quỹ cầu lông 200k tiền mặt', 'income', 'Quỹ cầu lông', null],
  ['cắt tóc ck 90k quỹ cầu lông', 'expense', 'Quỹ cầu lông', null],
  ['8 người góp quỹ cầu lông tháng 5 1tr6', 'income', 'Quỹ cầu lông', null],
  ['thu quỹ cầu lông tháng 5 8 người 1tr6', 'income', 'Quỹ cầu lông', null],
  ['thu mua vợt 800k quỹ cầu lông', 'expense', 'Quỹ cầu lông', null],
  ['thu gom rác 30k quỹ cầu lông', 'expense', 'Quỹ cầu lông', null],
  ['Hương góp 3tr vào VCB', 'income', 'VCB', null],
  ['mum put 50 into VCB', 'income', 'VCB', null],
  ['Tom sent 20 to the VCB', 'income', 'VCB', null],
  ['put 50 into our VCB', 'transfer', null, 'VCB'],
  ['Tom paid in cash 20', 'expense', 'Tiền mặt', null],
  ['Tom paid 20 VCB', 'expense', 'VCB', null],
  ['ăn uống đóng 500k quỹ cầu lông', 'expense', 'Quỹ cầu lông', null],
  ['Tuấn đóng tiền sân 500k quỹ cầu lông', 'expense', 'Quỹ cầu lông', null],
  ['chung cư đóng 600k quỹ cầu lông', 'expense', 'Quỹ cầu lông', null],
  ['mua sách 3tr từ quỹ lớp', 'expense', 'Quỹ lớp 3A', null],
  ['đóng quỹ lớp cho con 500k', 'transfer', null, 'Quỹ lớp 3A'],
  ['đóng cho con 500k VCB', 'expense', 'VCB', null],
  ['quỹ lớp trả lại tiền bánh 350k', 'transfer', 'Quỹ lớp 3A', null],
  ['quỹ lớp trả lại 350k vào VCB', 'transfer', 'Quỹ lớp 3A', 'VCB'],
  ['quỹ lớp trả lại tiền cho Hoa 350k', 'expense', 'Quỹ lớp 3A', null],
  ['rút quỹ cầu lông 300k', 'transfer', 'Quỹ cầu lông', null],
  ['rút quỹ cầu lông 300k VCB', 'transfer', 'Quỹ cầu lông', 'VCB'],
  ['rút 300k VCB bỏ quỹ cầu lông', 'transfer', 'VCB', 'Quỹ cầu lông'],
  ['rút tiền đóng quỹ lớp 300k', 'transfer', null, 'Quỹ lớp 3A'],
  ['rút tiền gửi quỹ lớp 300k', 'transfer', null, 'Quỹ lớp 3A'],
  ['Tom paid into Kitty 10', 'income', 'Kitty', null],
])(
  'who keeps the money of a class or a club gets what others pay in: %s',
  (text, kind, walletId, toWalletId) => {
    // New wallets are of cash.
    const pots = ['Quỹ lớp 3A', 'Quỹ cầu lông'].map((name) => ({ id: name, name, kind: 'cash' as const }));
    // Its name has no word for a fund, so nothing but `exclude_from_total` and the connector
    // "into" tell that money is kept there. The other pots are the reverse case: a telling name
    // without the mark.
    const kitty = { id: 'Kitty', name: 'Kitty', exclude_from_total: true };
    expect(parse(text, { wallets: [...purse, ...pots, kitty], categories })).toMatchObject({
      kind,
      walletId,
      toWalletId,
    });
  },
);

// Pictures are ignored on both sides, in wallets as in categories. Two things can go wrong: names
// that differ only by a picture become equal, and a name made of nothing but a picture becomes
// empty. An empty name would be found in any sentence if it were searched for.
test('wallets and categories are called without the pictures in their names', () => {
  const names = ['Heo đất 🐷', 'Heo đất', '💵 Quỹ đen', 'Heo đất Tết ❤️', '👨‍👩‍👧'];
  const known = {
    wallets: names.map((name) => ({ id: name, name })),
    categories: [category('👨‍👩‍👧', null), category('🍜 Phở', null), ...categories],
  };
  // Of the names that begin with "Heo đất" the longest that fits is taken, so the target is the
  // one with "Tết" and not a shorter one that stands earlier in the list.
  expect(parse('chuyển 1tr từ quỹ đen vào heo đất Tết', known)).toMatchObject({
    kind: 'transfer',
    walletId: '💵 Quỹ đen',
    toWalletId: 'Heo đất Tết ❤️',
  });
  // Two wallets are called "Heo đất" once the picture is gone. The one whose stored name is
  // exactly what was typed is chosen, although the other comes first.
  expect(parse('phở 50k heo đất', known)).toMatchObject({ walletId: 'Heo đất', categoryId: '🍜 Phở' });
  // Neither the wallet nor the category whose name is a mere picture may match here. The category
  // falls to food by its built-in meaning, and the wallet stays open.
  expect(parse('bún 50k', known)).toMatchObject({ walletId: null, categoryId: 'Ăn uống' });
});

test('a longer phrase speaks before those in it, and a parent stands in for a missing child', () => {
  const [food, coffee] = categories;
  // Passes exactly the categories listed, so a test can leave out the best match and see what
  // takes its place. `categories` is an array, so its destructured members may be undefined by
  // type; `flatMap` with an empty list drops such a member.
  const chosen = (text: string, ...known: (QuickCategory | undefined)[]) =>
    parse(text, { wallets, categories: known.flatMap((each) => each ?? []) }).categoryId;
  // "Ca phe" contains no word for food in general, yet food may take it when the coffee category
  // is missing. The three checks fix the order: the precise category first, then its parent, and a
  // category of income with the right key is passed over for an expense.
  expect(chosen('ca phe 20k', food, coffee)).toBe('Cà phê');
  expect(chosen('ca phe 20k', food)).toBe('Ăn uống');
  expect(chosen('ca phe 20k', food, { ...category('Cafe', 'coffee'), kind: 'income' })).toBe('Ăn uống');
  expect(chosen('do uong 2 tram ngan', food, category('Đi lại', 'transport'))).toBe('Ăn uống');
  // "Home" is the name of a category here, but behind a ride it is the destination. The ride has
  // to win although the category "Home" matches a word literally.
  for (const ride of ['taxi home 9', 'cab home 9', 'grab home 95k', 'lyft home 16'])
    expect(chosen(ride, category('Home', 'housing'), category('Transport', 'transport'))).toBe('Transport');
  expect(chosen('dầu xe 100k', category('Đi lại', 'transport'))).toBeNull();
  expect(chosen('vé số 20k', food, coffee, category('V', null))).toBeNull();
  expect(chosen('phở 20k', category('Phở', null), food)).toBe('Phở');
  expect(chosen('thịt heo 50k', food, category('Đi chợ', 'groceries'))).toBe('Đi chợ');
  expect(chosen('cơm thịt 50k', food, category('Đi chợ', 'groceries'))).toBe('Ăn uống');
  // A key that is also a property found on plain objects in JavaScript. If built-in meanings were
  // looked up in such an object without care, "constructor" would yield a function instead of
  // nothing. Labels and keys come from data, so the lookup has to withstand it.
  expect(chosen('phở 20k', category('constructor', 'constructor'))).toBeNull();
  const [gifts, investing] = [category('Biếu tặng', 'gifts_family'), category('Đầu tư', 'invest')];
  expect(chosen('mua vàng 12tr', gifts, investing)).toBe('Đầu tư');
  expect(chosen('mua vàng mã 80k', gifts, investing)).toBe('Biếu tặng');
  expect(
    chosen('nước lau sàn 95k', category('Ăn ngoài', 'restaurant'), category('Đồ dùng', 'household')),
  ).toBe('Đồ dùng');
  for (const market of ['tiền chợ 200k', 'chợ sáng 200k']) expect(chosen(market, food)).toBe('Ăn uống');
  for (const weighed of ['mua 2 lạng thịt 30k', '1kg thịt 120k', '300g cá 90k', '1,5kg rau 30k'])
    expect(chosen(weighed, food)).toBe('Ăn uống');
  expect(chosen('ăn ốc 90k', food)).toBe('Ăn uống');
  // Without accents "cho" can be the market or the verb for giving. "An cho" reads as somebody
  // giving, "tien cho" as money for the market, and "tien cho me" as money for mother, so just the
  // second one chooses food.
  expect(chosen('An cho 90k', food)).toBeNull();
  expect(chosen('tien cho 200k', food)).toBe('Ăn uống');
  expect(chosen('tien cho me 200k', food)).toBeNull();
  expect(chosen('cho bạn mượn 200k', category('Cho vay', 'lend'))).toBe('Cho vay');
  expect(chosen('cho anh Nam mượn 500k', category('Cho vay', 'lend'))).toBe('Cho vay');
  expect(chosen('Nam cho mượn 500k', category('Cho vay', 'lend'))).toBeNull();
  expect(chosen('cho con váy 200k', category('Cho vay', 'lend'))).toBeNull();
  expect(chosen('gửi mẹ 2tr', gifts)).toBe('Biếu tặng');
  expect(chosen('cho ông bà ngoại tiền 500k', gifts)).toBe('Biếu tặng');
  expect(chosen('chuyển khoản cho mẹ 2tr', gifts)).toBe('Biếu tặng');
  expect(chosen('gửi bà chủ nhà 3tr', gifts)).toBeNull();
  expect(chosen('car loan 300', category('Debt repayment', 'debt_repay'))).toBe('Debt repayment');
  expect(chosen('trả nợ 2tr', category('Debt repayment', 'debt_repay'))).toBe('Debt repayment');
  expect(
    chosen('trả góp điện thoại 500k', category('Cước', 'phone_bill'), category('Mua sắm', 'shopping')),
  ).toBe('Mua sắm');
});

// Buying or paying in is an expense under "Đầu tư", selling or drawing out is income under "Rút
// đầu tư". What is sold has to be an asset: "bán xe tải" counts, while "sold car seat" and "bán
// vàng mã" do not. "Đợt" makes the payment for a home an instalment of a purchase, whereas "đóng
// tiền nhà tháng 2" is rent. "Đặt mua" is an order and not land, though both look alike without
// accents.
test.each([
  ['bán cổ phiếu VNM 25tr2', 'Rút đầu tư'],
  ['ban co phieu 25tr', 'Rút đầu tư'],
  ['bán 2 chỉ vàng 29tr', 'Rút đầu tư'],
  ['bán xe tải 930tr', 'Rút đầu tư'],
  ['sold my car 8000', 'Rút đầu tư'],
  ['sold car seat 40', null],
  ['bán bớt nửa cây vàng 76tr', 'Rút đầu tư'],
  ['sold my stocks 500', 'Rút đầu tư'],
  ['sold company stock 20000', 'Rút đầu tư'],
  ['sold Apple shares 2100', 'Rút đầu tư'],
  ['rút tiền chứng khoán về VCB 10tr', 'Rút đầu tư'],
  ['rút quỹ dự phòng 40tr', 'Rút đầu tư'],
  ['rút 10tr từ quỹ khẩn cấp về VCB', 'Rút đầu tư'],
  ['bù lại quỹ khẩn cấp 3tr', 'Đầu tư'],
  ['put 200 in the emergency fund', 'Đầu tư'],
  ['savings from my account 200', 'Đầu tư'],
  ['took 500 from my emergency fund', 'Rút đầu tư'],
  ['mua cổ phiếu VNM 20tr', 'Đầu tư'],
  ['nạp tiền chứng khoán 10tr', 'Đầu tư'],
  ['mua 1 cây vàng 85tr', 'Đầu tư'],
  ['mua chứng chỉ quỹ 2tr', 'Đầu tư'],
  ['đặt cọc mua nhà 100tr', 'Đầu tư'],
  ['dong tien nha dot 2 300tr', 'Đầu tư'],
  ['tiền mua đất 300tr', 'Đầu tư'],
  ['đặt mua 150k', null],
  ['tiền đặt mua 150k', null],
  ['đóng tiền nhà tháng 2 9tr', 'Thuê nhà'],
  ['tiền bán mảnh đất 600tr', 'Rút đầu tư'],
  ['bán nhà hàng 900tr', null],
  ['bán vàng mã 80k', null],
  ['bán 2 chỉ nhẫn 28tr', 'Rút đầu tư'],
  ['đóng hụi cô Tư 2tr', 'Đầu tư'],
  ['hốt hụi 22tr', 'Rút đầu tư'],
  ['lấy tiền hụi đóng học phí 8tr', null],
  ['bị giựt hụi 10tr', null],
])('what is invested and what comes back of it: %s', (text, categoryId) => {
  const known = [
    category('Đầu tư', 'invest'),
    category('Rút đầu tư', 'withdraw', 'income'),
    category('Thuê nhà', 'rent'),
  ];
  expect(parse(text, { wallets: purse, categories: known })).toMatchObject({ categoryId });
});

// "Trả góp" before the goods pays an instalment of an earlier purchase and goes to repayments.
// Behind a purchase it only tells how it is paid, as in "mua tủ lạnh 12tr trả góp 0% 12 tháng". A
// loan payment assumed there would count the spending as debt.
test('what is bought in instalments is spent, and pays off no loan', () => {
  const repayment = { ...category('Trả nợ', null), system_key: 'debt_repay' };
  const known = { wallets: purse, categories: [repayment, category('Mua sắm', 'shopping')] };
  const chosen = (text: string) => parse(text, known).categoryId;
  expect(chosen('trả góp tủ lạnh 1tr VCB')).toBe('Trả nợ');
  expect(chosen('mua tủ lạnh 12tr trả góp 0% 12 tháng')).toBeNull();
  expect(chosen('tivi 9tr trả góp Visa')).toBeNull();
  expect(chosen('mua laptop trả góp 20tr VCB')).toBe('Mua sắm');
});

// Several words in one sentence each point to a category. In general the first thing named wins:
// "gửi xe xem phim" is parking. In English compounds the last word rules, so "hospital parking" is
// parking too. A place gives way to what was done there, as in "ăn trưa ở siêu thị". A thing made
// for something is not the thing itself: "máy pha cà phê" is no coffee and gives null.
test.each([
  // What was paid for comes first, but for English compounds
  ['gửi xe xem phim 15k', 'parking'],
  ['taxi to the hospital 20k', 'ride_hailing'],
  ['hospital parking 20k', 'parking'],
  ['petrol tesco 400k', 'fuel'],
  ['đi siêu thị mua áo 200k', 'clothes'],
  ['ăn trưa ở siêu thị 50k', 'food'],
  ['ăn sáng xong mua đồ ở siêu thị 400k', 'groceries'],
  ['lunch stuff at Costco 45', 'groceries'],
  ['gửi lì xì của con vào tiết kiệm 3tr', 'invest'],
  ['trả tiền nhà hàng 500k', 'restaurant'],
  ['tiền phòng khám 200k', 'health'],
  ['coffee mug 120k', 'household'],
  ['booking.com 900k', null],
  // Without accents it has other words in it
  ['di an cuoi tuan 300k', 'food'],
  ['an cuoi Lan 300k', 'friends'],
  ['thay dau xe 150k', 'repairs'],
  ['khan giay 25k', 'household'],
  // Some things are only made for it
  ['máy pha cà phê 700k', null],
  ['may pha ca phe 700k', null],
  ['cuối tuần cà phê 70k', 'coffee'],
  ['với Hà cà phê 70k', 'coffee'],
  ['hat for the wedding 900k', null],
  ['paid for the wedding 900k', 'friends'],
  ['stopped for coffee 70k', 'coffee'],
  ['coffee w friends 70k', 'coffee'],
  // Who gets the money tells more than what it is for
  ['đưa mẹ 1tr5 đi siêu thị', 'gifts_family'],
  ['đưa vợ 1tr5 đi siêu thị', 'groceries'],
  ['đưa vợ 1tr5', 'gifts_family'],
  ['đưa bà xã 1tr5', 'gifts_family'],
  ['tiền phong bì cô giáo 500k', 'gifts_family'],
  ['cho con Trang mượn tiền đi siêu thị 500k', 'lend'],
  ['Khang mượn 20k cà phê', null],
  ['Rob borrowed 90k for coffee', 'lend'],
  ['cho Tèo 200k mua áo', null],
  ['cà phê 45k Nam trả', null],
  ['trúng thưởng 500k', 'other_income'],
  ['trung thuong 500k', 'other_income'],
  ['chị Hạnh trả tiền mượn 500k', 'collect_debt'],
  ['Nam ck lại tiền mượn 500k', 'collect_debt'],
  ['return coat 600k', null],
  ['half the doctor back 600k', null],
  ['taxi back 60k', 'ride_hailing'],
])('one of several things that a sentence names is its category: %s', (text, key) => {
  // Each key also serves as label and id, so the second column of the table can be compared
  // directly. Adding a key here can change rows that expect null, since null partly means that no
  // category on offer fits.
  const keys = ['parking', 'ride_hailing', 'fuel', 'clothes', 'restaurant', 'rent', 'coffee', 'health'];
  const others = [
    'entertainment',
    'groceries',
    'friends',
    'gifts_family',
    'lend',
    'household',
    'food',
    'repairs',
    'invest',
  ];
  const known = [...keys, ...others].map((each) => category(each, each));
  // Categories of income have to be marked as such, or a sentence about money received, like
  // "trúng thưởng 500k", would find no category of its kind.
  const earned = ['salary', 'other_income', 'borrow', 'collect_debt'].map((each) =>
    category(each, each, 'income'),
  );
  expect(parse(text, { wallets, categories: [...known, ...earned] }).categoryId).toBe(key);
});

// A category that somebody made outranks the built-in ones on its own words: "quà Tết 900k" goes
// to "Quà" although a category for gifts exists. The match has to be a whole word in the right
// sense, so "sữa tắm" is no milk, "trà sữa" is a drink, and "con" in "2 con gà" counts animals.
// Persons and places that are merely mentioned do not count: "cà phê với bé Na" remains coffee.
test.each([
  ['thuốc cho bé Na 90k', 'Bé Na'],
  ['cho mẹ 500k', 'Cho mẹ'],
  ['gửi mẹ 500k', 'Biếu tặng'],
  ['gởi mẹ 500k', 'Biếu tặng'],
  // Also where a longer phrase stands for another
  ['đổi gas 450k', 'Gas'],
  ['gas 450k', 'Gas'],
  ['car wash 300k', 'Car'],
  ['quà Tết 900k', 'Quà'],
  ['bảo hiểm xe 500k', 'Bảo hiểm'],
  ['gởi xe tháng 150k', 'Gởi xe'],
  // Part of its name, or what such a category is for
  ['nails 450k', 'Hair & nails'],
  ['gift 300k', 'Gifts'],
  ['bỉm 350k', 'Con cái'],
  ['daycare 350k', 'Daycare'],
  ['nhập nước ngọt 2tr', 'Nhập hàng'],
  // But not another word with the same syllable, nor whom or where somebody went
  ['sữa tắm 130k', 'household'],
  ['trà sữa 45k', 'coffee'],
  ['cà phê với bé Na 70k', 'coffee'],
  ['taxi to the car 70k', 'ride_hailing'],
  ['taxi home 70k', 'ride_hailing'],
  ['đổ xăng xe cả nhà 70k', 'transport'],
  ['dog food 300k', 'pets'],
  // Nor a word with other accents, nor how animals are counted
  ['đồ ăn cho con 50k', 'Con cái'],
  ['đồ ăn cho chó 50k', 'Chó'],
  ['nha khoa 500k', 'health'],
  ['2 con gà 300k', null],
  // Nor what is still theirs
  ['mua 2 chỉ vàng cho con 18tr', 'invest'],
  ['put 50k in savings for the kids', 'invest'],
  ['kids shoes from savings 300k', 'Kids'],
])('who made a category for it means that one: %s', (text, label) => {
  const keys = ['household', 'coffee', 'ride_hailing', 'transport', 'bills', 'pets', 'health', 'invest'];
  const starters = keys.map((key) => category(key, key));
  const known = [category('Thuốc men', 'medicine'), category('Biếu tặng', 'gifts_family'), ...starters];
  // Their `default_key` is null, so they can be found by name alone. They are placed behind the
  // built-in ones in the list, which shows that their precedence does not come from their
  // position. "Con" and "Con cái" are both present, as are "Nhà" and "Home & Garden", to make
  // short names compete.
  const own = [
    ...['Bé Na', 'Cho mẹ', 'Gas', 'Car', 'Quà', 'Bảo hiểm', 'Hair & nails', 'Gifts', 'Con cái', 'Sữa'],
    ...['Home & Garden', 'Food', 'Chó', 'Con', 'Nhà', 'Kids', 'Daycare', 'Nhập hàng', 'Gởi xe'],
  ].map((label) => category(label, null));
  expect(parse(text, { wallets, categories: [...known, ...own] }).categoryId).toBe(label);
});

// `likelyId` is a weaker answer than `categoryId`. It is given for words that hint at a category
// without settling it, such as "tivi" for the household. Rows with null show where even a hint
// would go too far: "noi 300k" without accents may be a pot or several other words, while "nồi
// inox" is clear.
test.each([
  ['nồi inox 300k', 'household'],
  ['noi 300k', null],
  ['mua 2 cái quạt cho mẹ 600k', 'household'],
  ['mua ba cái quạt 900k', 'household'],
  ['ba lô cho con 300k', 'shopping'],
  ['mua cái quạt 600k', 'household'],
  ['laptop cũ 5tr', 'shopping'],
  ['macbook order 900', 'shopping'],
  ['work boots for Tom 600k', 'clothes'],
  ['watch strap 600k', null],
  ['dog shampoo 60k', 'pets'],
  ['son môi 200k', 'shopping'],
  ['tivi 9tr', 'household'],
  ['đồ online 200k', 'shopping'],
  ['cây đào 1tr2', 'shopping'],
  ['mua 2 chỉ nhẫn 9999 29tr', 'invest'],
  ['góp hụi tháng 5 2tr', 'invest'],
  ['thuê váy cưới 2tr', null],
  ['sửa loa 100k', 'repairs'],
  ['sua loa 100k', null],
  ['Nam trả tiền quạt 300k', null],
  // Money that came in
  ['bán quạt 300k', 'other_income'],
  ['sáng nay bán 2tr3', 'other_income'],
  ['sold coat 50', 'other_income'],
  ['mẹ gửi 3tr', 'other_income'],
  ['cháu gửi 3tr', 'other_income'],
  ['bố mẹ cho 3tr', 'other_income'],
  ['ông xã đưa 5tr', 'other_income'],
  ['con gái cho 2tr', 'other_income'],
  ['sếp lì xì 1tr', 'other_income'],
  ['được bà ngoại mừng tuổi 200k', 'other_income'],
  ['tiền mừng cưới 150tr', 'other_income'],
  ['birthday money from dad 50', 'other_income'],
  ['cho thuê nhà 5tr', 'other_income'],
  ['ban hoc tra 50k', null],
  ['vo cho con 30k', null],
  ['sold coat shipping 50', null],
])('what a note names suggests a category where nothing else tells it: %s', (text, key) => {
  const keys = ['household', 'clothes', 'pets', 'repairs', 'shopping', 'invest'];
  const known = keys.map((each) => category(each, each));
  const earned = category('other_income', 'other_income', 'income');
  // Both fields are checked, since a hint must not be passed off as a choice. If the parser became
  // sure of one of these sentences, `categoryId` would be filled and the row would fail.
  expect(parse(text, { wallets, categories: [...known, earned] })).toMatchObject({
    categoryId: null,
    likelyId: key,
  });
});

// Folded, "sửa chữa" and "sữa chua" are the same letters. Without accents the reading depends on
// the next word: "sua chua quat" names a thing to repair, and "mua sua chua" something bought.
// With accents there is no doubt, and the second sentence of each pair confirms that.
test('"sua chua" is yoghurt, or a repair where it says of what', () => {
  const known = { wallets, categories: [category('Sửa chữa', 'repairs'), category('Đi chợ', 'groceries')] };
  const chosen = (text: string) => parse(text, known).categoryId;
  expect(['mua sua chua 28k', 'sữa chua 28k'].map(chosen)).toEqual(['Đi chợ', 'Đi chợ']);
  expect(['sua chua quat 90k', 'sửa chữa 90k'].map(chosen)).toEqual(['Sửa chữa', 'Sửa chữa']);
});

// The same word is judged by the currency of the entry. In dollars "gas" settles on fuel; in đồng
// it may be a gas bottle, so the category is left open although fuel is the only one offered.
test('gas fuels a car in America, elsewhere it may also be for the kitchen', () => {
  const known = { wallets, categories: [category('Fuel', 'fuel')] };
  expect(parse('gas 42', { ...known, currency: 'USD' }).categoryId).toBe('Fuel');
  expect(parse('gas 420k', { ...known, currency: 'VND' }).categoryId).toBeNull();
});

// When another person is the subject, the money may be theirs, a repayment or a treat, so the
// category stays null. Accents separate a name from a pronoun: "Minh trả" is somebody else, "Mình
// trả" the user. A verb or a dish before "trả" is no person either, so "đi trả" and "phở trả" keep
// the category. The month in "wages for January" must not pass for a person as "Joe" does.
test('who pays is left open when a sentence tells it of somebody else', () => {
  for (const who of ['Nam', 'Minh']) expect(parse(`${who} trả tiền cơm 50k`).categoryId).toBeNull();
  expect(parse('Mình trả tiền cơm 50k').categoryId).toBe('Ăn uống');
  expect(parse('đi trả tiền cơm 50k').categoryId).toBe('Ăn uống');
  expect(parse('phở trả tiền mặt 50k', { wallets: [], categories }).categoryId).toBe('Ăn uống');
  expect(parse('Hà trả 50k cơm').categoryId).toBeNull();
  expect(parse('bạn cùng phòng trả tiền cơm 50k').categoryId).toBeNull();
  expect(parse('cơm 50k mẹ trả').categoryId).toBeNull();
  expect(parse('khách lấy 2 ly cà phê 50k').categoryId).toBeNull();
  // Without accents "ban" may be a friend or the verb for selling, so the coffee may have been
  // sold or paid for by another. "Ban nãy" in the next check is a time of day and leaves the user
  // as the one who drank it.
  expect(parse('ban ca phe 50k').categoryId).toBeNull();
  expect(parse('ban nãy uống cà phê 50k').categoryId).toBe('Cà phê');
  expect(parse('chị Hà đưa con đi ăn trưa 50k').categoryId).toBe('Ăn uống');
  for (const text of ['mua trà sữa 50k', 'mua tra sua 50k']) expect(parse(text).categoryId).toBe('Cà phê');
  for (const text of ['lương chuyển khoản 15tr', 'lương cơ bản 15tr'])
    expect(parse(text).categoryId).toBe('Lương');
  expect(parse('ăn trưa chuyển khoản Hà 50k').categoryId).toBe('Ăn uống');
  const english = { wallets, categories: [category('Rent', 'rent'), category('Salary', 'salary', 'income')] };
  expect(parse('Ben paid rent 400', english).categoryId).toBeNull();
  expect(parse('rent 400 from Ben', english).categoryId).toBeNull();
  expect(parse('just paid rent 400', english).categoryId).toBe('Rent');
  expect(parse('rent paid for May 400', english).categoryId).toBe('Rent');
  expect(parse('Ben owes me 400 for rent', english).categoryId).toBeNull();
  expect(parse('wages for Joe 400', english).categoryId).toBeNull();
  expect(parse('wages for January 400', english).categoryId).toBe('Salary');
  // For repayments the position of the name tells the direction. After "trả nợ" it is the person
  // who gets the money, so the category holds; before it, that person pays the user back, and a
  // category of expense would be wrong.
  const debts = { wallets, categories: [category('Trả nợ', 'debt_repay')] };
  expect(parse('trả nợ Ngọc 200k MoMo', debts).categoryId).toBe('Trả nợ');
  expect(parse('rút tiền trả nợ Ngọc 200k', debts).categoryId).toBe('Trả nợ');
  expect(parse('hôm qua trả nợ 200k MoMo', debts).categoryId).toBe('Trả nợ');
  expect(parse('Ngọc trả nợ 200k MoMo', debts).categoryId).toBeNull();
});

// Here not even a hint is allowed, so `likelyId` has to be null as well as `categoryId`. The list
// holds plain strings, which Jest passes as the single argument. Suitable categories for both
// directions are offered, so null comes from the doubt and not from a lack of choices.
test.each([
  'người thuê đóng tiền điện 500k',
  'em Lan biếu 500k',
  'lương chị Hoa 5tr',
  'hủy đơn áo 200k',
  'Nam nợ tiền cơm 50k',
  'hoàn tiền cho Nam 200k',
  'rút ví Shopee về 500k',
  "Tom's half of dinner 20",
])('money that may have gone either way has no category: %s', (text) => {
  const spent = ['electricity', 'gifts_family', 'clothes', 'food', 'shopping'];
  const earned = ['salary', 'refund'].map((each) => category(each, each, 'income'));
  const known = [...spent.map((each) => category(each, each)), ...earned];
  expect(parse(text, { wallets, categories: known })).toMatchObject({ categoryId: null, likelyId: null });
});

// Words such as 还我, もらった and 받음 say that money came back or was received. The name of the category
// is still in the sentence, but an expense category would then state the wrong direction. The last
// check shows that the same name is found once that word is gone.
test('a category named in Chinese, Japanese or Korean stays open beside a word of money that comes back', () => {
  const known = { wallets, categories: ['朋友', '家賃', '월세'].map((name) => category(name, null)) };
  const chosen = (text: string) => parse(text, known).categoryId;
  for (const text of ['朋友还我200', '家賃もらった50000円', '월세 받음 500000원'])
    expect(chosen(text)).toBeNull();
  expect(chosen('家賃50000円')).toBe('家賃');
});

// These have no `default_key`, so their name is the only evidence. Standing alone it makes the
// entry income: "sạp rau 420k". A word for spending or a verb of its own overrules it, as in "mua
// quà 200k". The final sentence has "qua" twice, once for yesterday and once leading to the
// wallet, and neither may be heard as "Quà".
test('a category of income that somebody made is enough to say that money came in', () => {
  const own = ['Sạp rau', 'Quà'].map((name) => category(name, null, 'income'));
  const known = { wallets, categories: [...categories, ...own] };
  const heard = (text: string) => {
    const { kind, categoryId } = parse(text, known);
    return [kind, categoryId];
  };
  expect(heard('sạp rau 420k')).toEqual(['income', 'Sạp rau']);
  expect(heard('ăn trưa ở sạp rau 30k')).toEqual(['expense', 'Ăn uống']);
  expect(heard('trả tiền thuê sạp rau 2tr')).toEqual(['expense', null]);
  expect(heard('quà 200k')).toEqual(['income', 'Quà']);
  expect(heard('mua quà 200k')).toEqual(['expense', null]);
  expect(heard('nhậu tối qua 500k qua MoMo')).toEqual(['expense', 'Ăn uống']);
});

// The whole text beside the amount is the name of the category in the first sentence, which is
// enough for income. In the second another person's wages are meant, so the same characters inside
// a longer text must not turn the entry into income.
test('the name of a category of income alone says that money came in', () => {
  const known = { wallets, categories: [category('人工', 'salary', 'income')] };
  expect(parse('人工 22000', known)).toMatchObject({ kind: 'income', categoryId: '人工' });
  expect(parse('姐姐人工 5000', known).kind).toBe('expense');
});

// Korean joins words without a space, so a name of one syllable has to be found inside others: 약
// in 약국 and 감기약. The same syllable also occurs by chance, as in 치약 or 약속, and those words have to
// be excluded one by one in meaning, not by length or position.
test('a category of one Korean syllable is heard within longer words, unless these mean something else', () => {
  const known = { wallets, categories: [category('약', 'medicine'), category('옷', 'clothes')] };
  const heard = (text: string) => parse(text, known).categoryId;
  expect(['약국 6000', '감기약 7000', '옷35000원', '속옷 15000'].map(heard)).toEqual([
    '약',
    '약',
    '옷',
    '옷',
  ]);
  expect(['치약 4500', '청약 100000', '식당 예약금 50000', '약속 9000'].map(heard)).toEqual(
    Array(4).fill(null),
  );
});

// The note is made of the words not marked as used. From "Bánh mì , ngon 20k !" the price goes,
// the spaces before "," and "!" are closed up, and "!" stays because only spaces, commas, points,
// colons, semicolons and hyphens are trimmed at the ends. In "1200円ランチ" the last word loses its
// glued mark once 円 is used; otherwise cutting off the first character would leave ンチ. In "phở50k"
// the amount starts at position 3 behind letters, so the word is kept whole.
test.each([
  ['Bánh mì , ngon 20k !', 'Bánh mì, ngon!'],
  ['- phở (MoMo) 50k/tô .', 'phở'],
  ['phở50k bằng MoMo', 'phở50k'],
  ['phở 45k bằng ví MoMo', 'phở'],
  ['午餐50元', '午餐'],
  ['午餐50块钱', '午餐'],
  ['1200円ランチ', 'ランチ'],
  ['ビール2本 ＃友だち 600円', 'ビール2本'],
  ['점심9000원', '점심'],
  ['mua quà 50k vào hôm qua', 'mua quà'],
  ['tối hôm qua xem phim 150k', 'xem phim'],
  ['học phí 3tr5 hôm 5/3', 'học phí'],
  ['£10 on lunch', 'lunch'],
  // As people dictate
  ['bữa nay mua thuốc hết 350 ngàn trả bằng MoMo', 'mua thuốc'],
  ['tiền điện 500k đã trả tiền mặt', 'tiền điện'],
  ['hồi tối hôm qua nhậu 500k', 'nhậu'],
  ['mấy bữa nay ăn ngoài 500k', 'ăn ngoài'],
  ['an sang 50k', 'an sang'],
  ['gởi xe 5k', 'gởi xe'],
])('%s leaves the note %s', (text, note) => {
  expect(parse(text).note).toBe(note);
});

// Tags differing only in case count once, in the spelling met first. A sign behind a letter starts
// no tag, so "a#b" gives none and "#c#d" gives "c" alone, while "##e" still gives "e". Decomposed
// accents come back composed, the full-width ＃ works like #, and undefined text gives an empty
// list. `newHashtags` leaves out those that the second text already has, regardless of case.
test('hashtags stand apart from words and count once', () => {
  expect(extractHashtags('#Ăn #ăn x #trưa a#b #c#d ##e')).toEqual(['Ăn', 'trưa', 'c', 'e']);
  expect(extractHashtags('#bạnbè'.normalize('NFD'))).toEqual(['bạnbè']);
  expect(extractHashtags('カフェ　＃友だち')).toEqual(['友だち']);
  expect(extractHashtags(undefined)).toEqual([]);
  expect(newHashtags('#Old #new', 'an #old note')).toEqual(['new']);
});

// Tags the user already has may contain spaces, signs and pictures, which a newly typed one
// cannot. The longest known tag that ends at a word's end is taken: "#Gia đình" is one tag, but
// "#gia đìnhs" is "gia" and leaves "đìnhs" in the note. The known spelling is returned, even for
// "#dalat". A different accent makes a new tag, so "#ăn" is not "An", and ハハ is not パパ although
// they differ by a mark alone.
test.each([
  ['kem #Gia đình #gia đìnhs #gia #chi (nhà)', ['gia đình', 'gia', 'chi (nhà)'], 'kem đìnhs'],
  ['kem #đà lạt 45k', ['Đà Lạt 🌲'], 'kem'],
  ['kem #Đà Lạt 🌲 #da lat', ['Đà Lạt 🌲'], 'kem'],
  ['#dalat kem', ['Đà Lạt 🌲'], 'kem'],
  ['kem #an #ăn #ạn', ['An', 'ăn', 'ạn'], 'kem'],
  ['kem #ハハ', ['ハハ'], 'kem'],
])('"%s" has the tags %p', (text, tags, note) => {
  const known = ['gia', 'gia đình', 'chi (nhà)', 'Đà Lạt 🌲', 'An', 'パパ'];
  expect(parse(text, { wallets, categories, tags: known })).toMatchObject({ tags, note });
});

// Each piece repeats the beginning of something the parser looks for, such as a number, a date or
// an amount with its unit, and the final "x" spoils the match at the very end. That is the worst
// case for a regular expression with nested repetition. The limit is shared by the whole loop and
// set wide, so a slow machine does not fail it.
test('a whole page pasted by mistake does not hold the app', () => {
  const start = performance.now();
  for (const piece of ['1', '1.', '1 000 ', '- ', '2tr ', 'ngày 1/']) parse(`${piece.repeat(5000)}x`);
  // Takes a fraction of a second; a pattern that tries every way to split the text would take hours.
  expect(performance.now() - start).toBeLessThan(60_000);
});
