/*
 * Checks how a text is matched to a bill's name: the name becomes a key, then the strict and the
 * looser matcher are both asked about it.
 */
import { billKey, isPaying, isPayingShortly } from './bill-words';

test.each<[text: string, name: string, says: 'its name' | 'a word of it' | 'something else']>([
  ['Pay for rent', 'Rent', 'its name'],
  ['Pay rent deposit', 'Rent', 'something else'],
  ['rent t6/2025 + t7', 'Rent', 'its name'],
  ['Rent Q2', 'Rent', 'its name'],
  ['góp tiền trọ tháng 6', 'Tiền trọ', 'its name'],
  ['tiền trọ', '🏠 Tiền trọ', 'its name'],
  ['đóng tiền nhà', 'Tiền trọ', 'its name'],
  ['Thuê nhà', 'Tiền nhà', 'its name'],
  ['tiền nhà + điện nước', 'Tiền nhà', 'its name'],
  ['Sửa nhà', 'Tiền nhà', 'something else'],
  ['tiền nhà q2', 'Tiền nhà Q7', 'something else'],
  ['ck tiền học cho con', 'Học phí', 'its name'],
  ['Cước điện thoại', 'Điện thoại', 'its name'],
  ['nạp điện thoại', 'Tiền điện thoại', 'its name'],
  ['điện thoại', 'Điện thoại mẹ', 'something else'],
  ['phone', 'Phone bill', 'its name'],
  ['disney', 'Disney+', 'its name'],
  ['trả youtube', 'YouTube Premium', 'a word of it'],
  ['tiền internet', 'Mạng Viettel', 'a word of it'],
  ['nước', 'Tiền nước', 'a word of it'],
])('"%s" said of the bill "%s" is %s', (text, name, says) => {
  const key = billKey(name);
  // The looser test also agrees with many full names: "Rent Q2" and "Rent" both come down to
  // "rent". So the strict answer has to stand first below, and this one shows only where that
  // fails.
  const short = isPayingShortly(text, key) && 'a word of it';
  expect((isPaying(text, key) && 'its name') || short || 'something else').toBe(says);
});
