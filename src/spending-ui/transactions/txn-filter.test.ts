/*
 * Checks which entries the filter and the search leave, on rows that are never saved anywhere. The
 * filter tables and the first search table share `rows`; the later ones bring their own notes,
 * chosen to look alike. Both functions keep the order of the rows they are given, so the expected
 * lists are in that order, too.
 */
import { parentMap } from '@/spending/category-tree';
import { category, txn } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';

import { activeFilters, filterTxns, NO_FILTER, type TxnFilter, UNCATEGORISED } from './txn-filter';
import { searchTxns } from './txn-search';

/**
 * Coffee lies under food, so a filter for food has to find the latte as well, while one for coffee
 * must not find the lunch.
 */
const parentOf = parentMap([category('food'), category('coffee', { parent_id: 'food' })], 'me');
/**
 * The wallet "theirs" is left out. The row "in" still passes, as its money arrives in "cash", but
 * the row "theirs" touches neither of these two and must drop out of every result.
 */
const wallets = new Set(['cash', 'bank']);

// 2025-03-08 was a Saturday.
const rows = [
  txn('2025-03-08', 5, { id: 'latte', category_id: 'coffee', note: 'Cà phê  sữa đá', tags: ['Trip'] }),
  txn('2025-03-07', 9, { id: 'lunch', category_id: 'food', location: 'Quận 1' }),
  txn('2025-03-06', 1, { id: 'plain', wallet_id: 'bank' }),
  txn('2025-03-05', 7, { id: 'wage', kind: 'income', category_id: 'salary', wallet_id: 'bank' }),
  txn('2025-03-04', 2, { id: 'in', kind: 'transfer', wallet_id: 'theirs', to_wallet_id: 'cash' }),
  txn('2025-03-03', 3, { id: 'theirs', wallet_id: 'theirs', category_id: 'food' }),
];
const ids = (found: readonly Txn[]) => found.map(({ id }) => id);

// Weekdays count from 0 for Sunday to 6 for Saturday, so 0 and 6 leave the latte alone. In the
// last case it is the Saturday that rules the latte out and keeps Friday's lunch. The row "in" has
// no category either, but as a transfer it is not uncategorised.
test.each<[Partial<TxnFilter>, string[]]>([
  [{}, ['latte', 'lunch', 'plain', 'wage', 'in']],
  [{ kind: 'transfer' }, ['in']],
  [{ category: 'food' }, ['latte', 'lunch']],
  [{ category: 'coffee' }, ['latte']],
  [{ category: UNCATEGORISED }, ['plain']],
  [{ tag: 'trip' }, ['latte']],
  [{ weekdays: new Set([0, 6]) }, ['latte']],
  [{ weekdays: new Set([0, 1, 2, 3, 4, 5, 6]) }, ['latte', 'lunch', 'plain', 'wage', 'in']],
  [{ category: 'food', kind: 'expense', weekdays: new Set([1, 2, 3, 4, 5]) }, ['lunch']],
])('%j leaves %j', (filter, left) => {
  // Spread over `NO_FILTER`, a case names only what it narrows by.
  expect(ids(filterTxns(rows, { ...NO_FILTER, ...filter }, wallets, parentOf))).toEqual(left);
});

test('every day of the week is no filter', () => {
  const weekdays = new Set([0, 1, 2, 3, 4, 5, 6]);
  expect(activeFilters({ ...NO_FILTER, weekdays })).toBe(0);
  // The weekdays count as one filter, however many are chosen, which makes four with the kind, the
  // category and the tag.
  expect(activeFilters({ kind: 'income', category: UNCATEGORISED, tag: 'a', weekdays: new Set([1]) })).toBe(
    4,
  );
});

/**
 * Some wallets share words with categories on purpose: "Ví điện tử" has the "điện" of "Tiền điện",
 * and "Tiết kiệm ACB" the "Tiết kiệm" of a category. This tests that a category's word keeps its
 * meaning.
 */
const names = {
  categories: new Map([
    ['food', 'Ăn uống'],
    ['coffee', 'Đồ uống'],
    ['power', 'Tiền điện'],
    ['saved', 'Đầu tư / Tiết kiệm'],
  ]),
  topics: ['Ăn uống', 'Đồ uống', 'Tiền điện', 'Đầu tư / Tiết kiệm'],
  wallets: new Map([
    ['cash', 'Tiền mặt'],
    ['bank', 'Vietcombank'],
    ['ewallet', 'Ví điện tử'],
    ['savings', 'Tiết kiệm ACB'],
  ]),
  people: new Map([['minh', 'Minh Trần']]),
};

// The words may be spread out: "PHÊ sữa" is in the latte's note and "mặt" in its wallet's name. A
// lone "#" leaves no word to look for, so all rows come back. The search knows nothing of the
// wallets in view, which is why "an uong" finds the row "theirs", too.
test.each([
  ['ca phe', ['latte']],
  ['PHÊ sữa mặt', ['latte']],
  ['#trip', ['latte']],
  ['an uong', ['latte', 'lunch', 'theirs']],
  ['do uong', ['latte']],
  ['quan 1', ['lunch']],
  ['vietcom', ['plain', 'wage']],
  ['tien mat', ['latte', 'lunch', 'in']],
  [' # ', ids(rows)],
  ['tea', []],
])('"%s" finds %j', (query, found) => {
  expect(ids(searchTxns(rows, query, names, parentOf))).toEqual(found);
});

// "bank" has fewer than five letters and must begin a word at first. Nothing does, so the next
// round looks inside words and finds the two entries paid from "Vietcombank". "phone" is long
// enough to be found in "iPhone" at once. Digits are split from letters, so "12" finds "T12".
test.each([
  ['ăn uống', ['Cơm trưa']],
  ['tiền điện', ['Tiền điện']],
  ['thuế', ['Thuế đất', 'Thue môn bài']],
  ['Hóa đơn', ['Hoá đơn bác sĩ']],
  ['phone', ['Ốp iPhone']],
  ['bank', ['Lương tháng 9', 'Thuê nhà']],
  ['cơm mặt', ['Cơm trưa']],
  ['ăn mặt', ['Cơm trưa']],
  ['电费', ['交电费']],
  ['らーめん', ['ラーメン大盛り']],
  ['12', ['Gửi xe T12', 'Gym tháng 12']],
])('"%s" means only %j, whose words do not just contain its letters', (query, found) => {
  const noted = (note: string, wallet: string, under = '') =>
    txn('2025-03-08', 5, { note, wallet_id: wallet, category_id: under });
  const entries = [
    noted('Lương tháng 9', 'bank'),
    noted('Thuê nhà', 'bank'),
    noted('Cơm trưa', 'cash', 'food'),
    noted('Tiền điện', 'cash'),
    noted('Nạp điện thoại', 'cash'),
    noted('Thuế đất', 'cash'),
    noted('Thue môn bài', 'cash'),
    noted('Hoá đơn bác sĩ', 'cash'),
    noted('Sách khoa học, đồng phục', 'cash'),
    noted('Ốp iPhone', 'cash'),
    noted('交电费', 'cash'),
    noted('ラーメン大盛り', 'cash'),
    noted('Gửi xe T12', 'cash'),
    noted('Gym tháng 12', 'cash'),
  ];
  expect(searchTxns(entries, query, names, parentOf).map(({ note }) => note)).toEqual(found);
});

// "tiến" has the wrong accent and is found only in the last round, which drops accents and needs
// at least two words. "sữa" finds "Sửa xe" in the second round, where those two tones count as
// one. "điện" is a category's word, so the wallet "Ví điện tử" does not bring in "Grab"; the full
// name of that wallet is no such word and does. "Thuê nhà" is inherited, so "minh" must not find
// it.
test.each([
  ['điện', ['EVN', 'Quạt điện']],
  ['dien', ['EVN', 'Quạt điện']],
  ['điê', ['EVN', 'Quạt điện']],
  ['tiền điện', ['EVN']],
  ['tiến điện', ['EVN']],
  ['ví điện tử', ['Grab']],
  ['grab điện tử', ['Grab']],
  ['tiet kiem', ['Để dành']],
  ['minh', ['EVN', 'Tặng Minh']],
  ['minh evn', ['EVN']],
  // Nothing of this kind was recorded, and what looks alike is something else.
  ['đồ uống', []],
  ['thuế', []],
  ['quà', []],
  ['sữa', ['Sửa xe']],
])('"%s" finds %j, and not all that a wallet with such a name paid', (query, found) => {
  const entries = [
    txn('2025-03-08', 5, { note: 'EVN', category_id: 'power', owner_id: 'minh' }),
    txn('2025-03-08', 5, { note: 'Quạt điện' }),
    txn('2025-03-08', 5, { note: 'Grab', wallet_id: 'ewallet' }),
    txn('2025-03-08', 5, { note: 'Để dành', kind: 'transfer', to_wallet_id: 'savings' }),
    txn('2025-03-08', 5, { note: 'Tặng Minh' }),
    txn('2025-03-08', 5, { note: 'Thuê nhà', owner_id: 'minh', inherited: true }),
    txn('2025-03-08', 5, { note: 'Sửa xe' }),
    txn('2025-03-08', 5, { note: 'Quần áo' }),
  ];
  expect(searchTxns(entries, query, names, parentOf).map(({ note }) => note)).toEqual(found);
});
