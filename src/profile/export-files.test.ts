/*
 * Runs small hand-made tables of a household through exportFiles and compares the CSV text, with
 * the day fixed at 2025-03-09. One shared set of rows feeds the tests, and later ones replace
 * whole tables in it to bring out a single rule. The first test pins headers, cells and line
 * order, so a new column has to be entered here too. The others cover missing settings, figures
 * adjusted for planned entries, names shared by several records, and a household name too long for
 * a file name.
 */
import { asset, debt, goal, retirementPlan } from '@/core/jest-rows';
import type { Cashflow, DebtPayment, Snapshot } from '@/core/records';
import { fixToday } from '@/core/today';
import { category, subscription, txn, wallet } from '@/spending/jest-rows';

import { exportFiles, type ExportRows } from './export-files';

const stamps = { created_at: '2025-01-02T03:04:05Z', created_by: null, updated_by: null };

/**
 * Several values take a special form in a cell: the note gains a leading apostrophe so that a
 * spreadsheet reads it as text, 0.00000015 is written out where JavaScript's own text would be
 * 1.5e-7, and negative numbers stay bare. No liability has the id gone, so that cell shows the id
 * itself.
 */
const flow: Cashflow = {
  ...stamps,
  id: 'f1',
  asset_id: 'btc',
  type: 'Out',
  kind: 'Normal',
  amount: 250.5,
  foreign_amount: 0.00000015,
  date: '2025-02-01',
  happened: true,
  note: '=1+1',
  contributor_id: 'ann',
  liability_id: 'gone',
  transfer_group_id: null,
  value_before: 900,
  principal_before: 800,
  cost_basis_delta: -200,
  realized_pnl: -50.5,
  is_opening: false,
};

/**
 * The line break in the note is a bare \n inside quotes, which stays apart from the \r\n that ends
 * a row.
 */
const payment: DebtPayment = {
  ...stamps,
  id: 'p1',
  liability_id: 'loan',
  direction: 'Payment',
  amount: 100,
  interest: 7,
  borrowed: false,
  date: '2025-02-03',
  happened: true,
  asset_id: null,
  cashflow_id: null,
  contributor_id: 'ann',
  note: 'two\nlines',
};

const plan = retirementPlan('g1', { monthly_spending: 30, withdrawal_rate: 4 });

/**
 * The five part scores run from 1 to 5, so two swapped columns would show in the expected row.
 */
const closing: Snapshot = {
  ...stamps,
  id: 's1',
  family_id: 'home',
  as_of: '2025-01-31',
  total_assets: 9,
  total_liabilities: 4,
  net_worth: 5,
  health_overall: 70,
  health_liquidity: 1,
  health_savings: 2,
  health_stability: 3,
  health_resilience: 4,
  health_diversification: 5,
  health_is_complete: true,
  health_scoring_version: 2,
};

/**
 * Without a user_id the && leaves account_linked_at null, so one argument decides role, account
 * and linking date together.
 */
const member = (id: string, name: string, user_id: string | null) => ({
  id,
  name,
  type: 'Adult' as const,
  relationship: 'Self',
  family_role: user_id ? ('owner' as const) : null,
  user_id,
  account_linked_at: user_id && '2025-01-01T00:00:00Z',
  created_at: '',
});

const noLook = { icon: null, color: null };

/**
 * The asset btc is held by ann and by left, an id with no member, while cash has no contributors
 * and falls back to its owner ben. Entry t1 leads over flow f1 to btc and so to the name Bitcoin.
 * The second entry is ben's and must not appear. Entry t3 is stored as income with parted set, and
 * comes out as a transfer into Purse without its category. The built-in category food gives names
 * but no setup row of its own.
 */
const rows: ExportRows = {
  households: [{ name: 'Our "Home"', base_currency: 'USD' }],
  members: [member('ann', 'Ann', 'me'), member('ben', 'Ben, Jr', null)],
  assets: [
    asset('btc', 900, { name: 'Bitcoin', currency: 'EUR', foreign_amount: 0.01, notes: '-note' }),
    asset('cash', 5, { name: 'Cash', owner_id: 'ben', do_not_sell: true }),
  ],
  assetContributors: [
    { asset_id: 'btc', member_id: 'ann' },
    { asset_id: 'btc', member_id: 'left' },
  ],
  liabilities: [debt('loan', 500, { name: 'Loan', interest_type: 'Flat', owner_id: 'ann', term_months: 12 })],
  cashflows: [flow],
  debtPayments: [payment],
  goals: [
    goal('g1', {
      name: 'Later',
      type: 'Retirement',
      monthly_contribution: 10,
      expected_return: 7,
      inflation: 4,
      owner_id: 'ann',
      archived_at: '2025-03-01T00:00:00Z',
    }),
  ],
  retirementPlans: [plan],
  goalAllocations: [
    { goal_id: 'g1', asset_id: 'btc', percentage: 40, created_at: '' },
    { goal_id: 'g1', asset_id: 'cash', percentage: 60, created_at: '' },
  ],
  snapshots: [closing],
  wallets: [
    wallet('w1', { name: 'Purse', opening_balance: 3 }),
    wallet('w2', { name: 'Theirs', owner_id: 'ben' }),
  ],
  walletBalances: [{ wallet_id: 'w1', balance: -12.5 }],
  txns: [
    txn('2025-02-01', 9, {
      id: 't1',
      wallet_id: 'w2',
      to_wallet_id: 'gone',
      category_id: 'food',
      tags: ['a', 'b'],
      in_wealth: true,
      asset_cashflow_id: 'f1',
      goal_id: 'g1',
    }),
    txn('2025-02-02', 8, { owner_id: 'ben' }),
    {
      ...txn('2025-02-03', 7, { id: 't3', kind: 'income', wallet_id: 'w1', category_id: 'food' }),
      parted: true,
    },
  ],
  categories: [
    category('food', { name: null, default_key: 'food', owner_id: null }),
    category('snack', { name: 'Snacks', parent_id: 'food', hidden: true }),
  ],
  categoryWallets: [
    { category_id: 'snack', wallet_id: 'w1' },
    { category_id: 'snack', wallet_id: 'w2' },
  ],
  budgets: [
    { id: 'b1', category_id: null, amount: 100 },
    { id: 'b2', category_id: null, amount: 50, is_total: false, wallet_id: 'w2', name: 'Eating' },
  ],
  budgetCategories: [
    { budget_id: 'b2', category_id: 'food' },
    { budget_id: 'b2', category_id: 'snack' },
  ],
  tags: [{ id: 'tag', name: 'trip', color: 'sky' }],
  subscriptions: [
    subscription('sub', 5, '2025-04-01', { name: 'Music', share_kind: 'shared', shared_with: 'Kim' }),
  ],
  subscriptionPrices: [{ subscription_id: 'sub', amount: 4, effective_from: '2025-01-01' }],
  funds: [{ id: 'fund', wallet_id: 'w1', name: 'Car', target_amount: 700, due_on: '2026-01-01', ...noLook }],
  settings: [{ user_id: 'me', payday: 25, include_in_wealth: false, data_currency: 'VND' }],
};

// The day goes into the file names and decides which entries are still ahead, so a running clock
// would change both.
beforeEach(() => fixToday('2025-03-09'));
afterEach(() => fixToday());

test('nine files hold everything, in a form that never changes', () => {
  const files = exportFiles(rows, 'me');
  expect(files.map(({ name }) => name)).toEqual(
    [
      'assets',
      'liabilities',
      'cashflows',
      'debtPayments',
      'goals',
      'snapshots',
      'members',
      'expenseTxns',
      'expenseSetup',
    ].map((key) => `lorimel-Our-Home-2025-03-09-${key}.csv`),
  );
  // The byte order mark is taken off, and the last piece dropped is the empty one behind the final
  // \r\n.
  expect(files.map(({ csv }) => csv.replace('\ufeff', '').split('\r\n').slice(0, -1))).toEqual([
    [
      'id,ten,loai,gia_tri_hien_tai,von_goc,lai_chua_chot,tien_te,tien_te_nam_giu,so_luong_ngoai_te,nguoi_nam_giu,ngay_bat_dau,trang_thai,thuong_hieu,khong_ban,ghi_chu',
      `btc,Bitcoin,Cash,900,900,0,USD,EUR,0.01,"Ann; left",,Active,,khong,'-note`,
      'cash,Cash,Cash,5,5,0,USD,,,"Ben, Jr",,Active,,co,',
    ],
    [
      'id,ten,loai,du_no,so_tien_goc,tien_te,lai_suat_nam,kieu_tinh_lai,ben_cho_vay,nguoi_dung_ten,the_chap,ky_han_thang,ngay_bat_dau,trang_thai,ly_do_vay,ghi_chu',
      'loan,Loan,PersonalLoan,500,,USD,,Flat,,Ann,,12,,Active,,',
    ],
    [
      'id,ngay,tai_san,chieu,nghiep_vu,so_tien,tien_te,ngoai_te,von_truoc,gia_tri_truoc,thay_doi_von_goc,lai_da_chot,thanh_vien,khoan_no,nhom_chuyen_khoan,mo_so,ghi_chu',
      "f1,2025-02-01,Bitcoin,Out,Normal,250.5,USD,0.00000015,800,900,-200,-50.5,Ann,gone,,khong,'=1+1",
    ],
    [
      'id,ngay,khoan_no,tra_tu_tai_san,so_tien,phan_lai,chieu,thanh_vien,ghi_chu',
      'p1,2025-02-03,Loan,,100,7,Payment,Ann,"two\nlines"',
    ],
    [
      'id,ten,loai,mau,dich,dich_theo_gia_hom_nay,ngay_dich,gop_hang_thang,loi_suat_ky_vong,lam_phat,nguoi_so_huu,nguon_tien,chi_tieu_thang_du_phong,so_thang_du_phong,tuoi_luc_lap_ke_hoach,tuoi_nghi_huu,tuoi_tho,chi_tieu_thang_khi_nghi,bien_dong,loi_suat_khi_nghi,ty_le_rut,ngay_bat_dau,da_luu_tru,ghi_chu',
      'g1,Later,Retirement,,0,,2050-01-01,10,7,4,Ann,"Bitcoin 40%; Cash 60%",,,40,60,85,30,12,,4,,2025-03-01T00:00:00Z,',
    ],
    [
      'id,ngay_chot,tong_tai_san,tong_no,tai_san_rong,diem_suc_khoe,thanh_khoan,tich_san,do_vung,chong_chiu,da_dang,phien_ban_thang_diem',
      's1,2025-01-31,9,4,5,70,1,2,3,4,5,2',
    ],
    [
      'id,ten,quan_he,loai,bac_quyen,co_tai_khoan,ngay_gan_tai_khoan',
      'ann,Ann,Self,Adult,owner,co,2025-01-01T00:00:00Z',
      'ben,"Ben, Jr",Self,Adult,,khong,',
    ],
    [
      'id,ngay,loai,so_tien,tien_te,vi,vi_dich,danh_muc,nhan,tinh_vao_gia_san,tai_san_gia_san,ghi_chu,dia_diem,muc_tieu',
      't1,2025-02-01,expense,9,VND,Theirs,gone,Food and drink,"a; b",co,Bitcoin,,,Later',
      't3,2025-02-03,transfer,7,VND,,Purse,,,khong,,,,',
    ],
    [
      'muc,id,ten,loai,so_du_dau,so_du_hien_tai,dung_chung,khong_cong_vao_tong,da_luu_tru,an,mau,gia_tri,ngay,ghi_chu,danh_muc_cha,vi,danh_muc',
      'vi,w1,Purse,bank,3,-12.5,khong,khong,,,,,,,,,',
      'danh_muc,snack,Snacks,expense,,,,,,co,,,,,Food and drink,"Purse, Theirs",',
      'han_muc,b1,Total spending,,,,,,,,,100,,,,All wallets,Total spending',
      'han_muc,b2,Eating,,,,,,,,,50,,,,Theirs,"Food and drink, Snacks"',
      'nhan,tag,trip,,,,,,,,sky,,,,,,',
      'goi_dang_ky,sub,Music,monthly,,,shared: Kim,,,,,5,2025-04-01,,,,',
      'quy_du_chi,fund,Car,,,,,,,,,700,2026-01-01,,,Purse,',
      'gia_goi,sub,Music,,,,,,,,,4,2025-01-01,,,,',
      'ngay_luong,,,,,,,,,,,25,,,,,',
      'tinh_vao_gia_san,,,,,,,,,,,khong,,,,,',
      'tien_te_so_lieu,,,,,,,,,,,VND,,,,,',
    ],
  ]);
});

test('a person without settings has no settings rows, and amounts are in the base currency', () => {
  const csvOf = (key: string) =>
    exportFiles({ ...rows, settings: [] }, 'me').find(({ name }) => name.endsWith(`-${key}.csv`))?.csv;
  expect(csvOf('expenseSetup')).not.toContain('ngay_luong');
  // Entry t1 shows 9 with VND while data_currency is set; without settings the household's USD
  // takes its place.
  expect(csvOf('expenseTxns')).toContain(',9,USD,');
});

test('the figures are those of the screens, and records of one name can be told apart', () => {
  // One day after the fixed day and not happened: an entry needs both to count as ahead.
  const ahead = { date: '2025-03-10', happened: false };
  const csvOf = (more: Partial<ExportRows>, key: string) =>
    exportFiles({ ...rows, ...more }, 'me').find(({ name }) => name.endsWith(`-${key}.csv`))?.csv;
  const planned = {
    cashflows: [{ ...flow, ...ahead, amount: 100, cost_basis_delta: -90, foreign_amount: 0.002 }],
    debtPayments: [{ ...payment, ...ahead }],
    txns: [txn('2025-03-10', 2, { wallet_id: 'w1', owner_id: 'ben' })],
  };
  // The stored 900 already lacks the planned outflow, so it is added back: 900 + 100 = 1000 in
  // value, 900 + 90 = 990 in principal, 10 between them, and 0.01 + 0.002 = 0.012 in foreign
  // money.
  expect(csvOf(planned, 'assets')).toContain('btc,Bitcoin,Cash,1000,990,10,USD,EUR,0.012,');
  // Of the planned payment of 100, 7 is interest, so 93 goes back onto the debt: 500 + 93 = 593.
  expect(csvOf(planned, 'liabilities')).toContain('loan,Loan,PersonalLoan,593,');
  // The planned expense of 2 is undone: -12.5 + 2 = -10.5. The entry is ben's, yet it counts,
  // since a wallet's balance includes other people's entries.
  expect(csvOf(planned, 'expenseSetup')).toContain('vi,w1,Purse,bank,3,-10.5,');

  // The debt behind a card was there before the card was.
  const card = {
    wallets: [wallet('w1', { name: 'Visa', kind: 'credit_card', liability_id: 'loan' })],
    walletBalances: [{ wallet_id: 'w1', balance: -500 }],
    txns: [txn('2025-02-01', 20, { wallet_id: 'w1' }), txn('2025-03-10', 30, { wallet_id: 'w1' })],
  };
  // Before both expenses the card stood at -500 + 20 + 30 = -450. Today's balance undoes only the
  // 30 of tomorrow: -500 + 30 = -470.
  expect(csvOf(card, 'expenseSetup')).toContain('vi,w1,Visa,credit_card,-450,-470,');

  // Both are called Gold, so each name takes the first eight characters of its id, which end
  // before the hyphen.
  const twins = ['0a1b2c3d-4e', '5f6a7b8c-9d'].map((id) => asset(id, 1, { name: 'Gold' }));
  const bought = { assets: twins, cashflows: [{ ...flow, asset_id: '5f6a7b8c-9d' }] };
  expect(csvOf(bought, 'assets')).toContain('0a1b2c3d-4e,Gold (0a1b2c3d),');
  expect(csvOf(bought, 'cashflows')).toContain(',Gold (5f6a7b8c),');

  // The app's own two of this name are told apart by the kind of the entry.
  const adjustments = (['expense', 'income'] as const).map((kind) =>
    category(kind, { kind, owner_id: null, system_key: kind === 'income' ? 'adjust_in' : 'adjust_out' }),
  );
  // Names are made for each kind separately, so the expense's category carries no id. One list for
  // both kinds would add it and break the match on the comma right after the name.
  const adjusted = { categories: adjustments, txns: [txn('2025-02-01', 2, { category_id: 'expense' })] };
  expect(csvOf(adjusted, 'expenseTxns')).toContain(',Balance adjustment,');
});

test('a long name of the household leaves the date in the names of the files', () => {
  // 15 times 4 characters make a name of 60, which is shortened from its end until the date fits
  // behind it.
  const households = [{ name: 'Nhà '.repeat(15), base_currency: 'VND' }];
  const [file] = exportFiles({ ...rows, households }, 'me');
  expect(file?.name).toMatch(/^lorimel-Nhà-Nhà-.*-2025-03-09-assets.csv$/);
});
