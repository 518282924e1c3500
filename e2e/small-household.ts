import { day } from './days.ts';
import { call, insert, type Household } from './people.ts';
import { addAsset, addEntry, addWallet, startCategories } from './records.ts';

/** The little that most journeys need, in a moment: assets, a home loan, two wallets and two months of entries. */
export async function fillSmallHousehold(household: Household) {
  const { client, familyId, memberId } = household;
  const asset = (name: string, category: string, amount: number, days: number, liquidity = 'High') =>
    addAsset(household, name, category, amount, { p_start_date: day(-days), p_liquidity: liquidity });
  const savings = await asset('Sổ tiết kiệm', 'Savings', 420_000_000, 420);
  await asset('Căn hộ Thảo Điền', 'RealEstate', 3_200_000_000, 900, 'Low');
  await asset('Vàng SJC', 'Gold', 165_000_000, 300);
  await asset('Quỹ mở cổ phiếu', 'MutualFund', 90_000_000, 200);
  await asset('Quỹ dự phòng', 'EmergencyFund', 120_000_000, 380);
  const loan = await insert(client, 'liabilities', {
    family_id: familyId,
    name: 'Vay mua nhà',
    category: 'Mortgage',
    lender: 'Vietcombank',
    current_balance: 1_150_000_000,
    original_amount: 1_600_000_000,
    interest_rate: 8.5,
    interest_type: 'Reducing',
    term_months: 240,
    start_date: day(-900),
    owner_id: memberId,
  });
  await client
    .from('families')
    .update({ monthly_income: 65_000_000, monthly_expense: 38_000_000 })
    .eq('id', familyId);
  await call(client, 'pay_debt', {
    p_liability: loan,
    p_amount: 14_000_000,
    p_date: day(-12),
    p_asset: savings,
    p_interest: 8_100_000,
  });
  await fillSpending(household);
}

const EVERYDAY = [
  ['coffee', 'Cà phê'],
  ['groceries', 'Đi chợ'],
  ['fuel', 'Xăng xe'],
  ['electricity', 'Tiền điện'],
  ['restaurant', 'Ăn tối'],
  ['education', 'Sách cho con'],
] as const;

async function fillSpending(household: Household) {
  const { client } = household;
  const category = await startCategories(household);
  const cash = await addWallet(client, 'Tiền mặt', 'cash', 3_000_000);
  const bank = await addWallet(client, 'Vietcombank', 'bank', 48_000_000);
  await addEntry(client, bank, category('salary'), 42_000_000, {
    p_kind: 'income',
    p_note: 'Lương',
    p_occurred_on: day(-20),
  });
  for (let at = 0; at < 30; at++) {
    const [key, note] = EVERYDAY[at % EVERYDAY.length]!;
    await addEntry(client, at % 3 ? bank : cash, category(key), 45_000 + ((at * 137_000) % 900_000), {
      p_note: note,
      p_occurred_on: day(-2 * at),
    });
  }
}
