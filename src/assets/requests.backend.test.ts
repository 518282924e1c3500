import {
  closeMonth,
  deleteSnapshot,
  fetchAssetSnapshots,
  fetchPastRecords,
  fetchRealizedBetween,
} from '@/closings/closing-requests';
import { backDatedAssets } from '@/closings/past-figures';
import { uploadAssetAvatar } from '@/core/avatar-files';
import { supabase } from '@/core/backend';
import { addDays } from '@/core/calendar';
import { given, startHousehold, type TestHousehold } from '@/core/jest-backend';
import { debt } from '@/core/jest-rows';
import type { Outcome } from '@/core/outcome';
import type { Asset, FamilyMember, Liability } from '@/core/records';
import { insertRow } from '@/core/table-writes';
import { today } from '@/core/today';
import {
  chargeDebt,
  createLiability,
  createWholeLiability,
  deleteDebtPayment,
  deleteLiability,
  editDebtPayment,
  fetchDebtPaymentById,
  fetchDebtPayments,
  firstClosedDebtDay,
  payDebt,
  updateLiability,
} from '@/debts/debt-requests';
import { balanceAfterDelete, balanceAfterEdit } from '@/debts/payments';
import {
  computePeriodAttributionDetailed,
  computePeriodBridge,
  realizedByAssetOf,
} from '@/overview/attribution';
import { createCardWallet } from '@/spending/card-requests';
import { fetchWallets, saveWallet } from '@/spending/wallet-requests';

import {
  createAsset,
  deleteAsset,
  fetchRealizedPnl,
  firstEntryDay,
  mergeAssets,
  resetCostBasis,
  revalueAsset,
  setAssetClosed,
  setAssetOwners,
  updateAsset,
} from './asset-requests';
import {
  deleteCashflow,
  fetchCashflow,
  fetchCashflows,
  fetchCounterpart,
  fetchTransfers,
  recordTxn,
  updateCashflow,
} from './cashflow-requests';
import { buildTxnPlan, type TxnForm } from './txn-plan';

const day = today();
const ever = { from: null, to: null };

let home: TestHousehold;
let familyId: string;

const refusalOf = async (request: Promise<Outcome<unknown>>) => {
  const { error } = await request;
  return error?.hint ?? error?.code;
};

const newAsset = (name: string, value: number, startDate = addDays(day, -30)) =>
  given(createAsset({ familyId, name, category: 'Stock', currency: 'EUR', startDate, ownerIds: [], value }));

async function rowOf<Row>(table: 'assets' | 'liabilities', id: string): Promise<Row> {
  const { data } = await supabase
    .from(table)
    .select('*')
    .eq('id', id)
    .overrideTypes<Row[], { merge: false }>();
  const [row] = data ?? [];
  if (!row) throw new Error(`${table} has no row ${id}.`);
  return row;
}
const assetOf = (id: string) => rowOf<Asset>('assets', id);
const balanceOf = async (id: string) => (await rowOf<Liability>('liabilities', id)).current_balance;

const newDebt = {
  category: 'Other',
  lender: null,
  original_amount: null,
  interest_rate: null,
  interest_type: null,
  is_secured: null,
  term_months: null,
  reason: null,
  notes: null,
  start_date: day,
  owner_id: null,
  avatar_url: null,
} as const;

const emptyForm: TxnForm = {
  type: 'In',
  amount: '',
  assetId: null,
  destId: null,
  liabilityId: null,
  payExternal: false,
  interest: '',
  date: day,
  note: '',
  foreignAmt: '',
  foreignSent: 0,
  valueBefore: '',
  isForeignAsset: false,
  isCrossCcyTransfer: false,
  contributorId: null,
  debtContributorId: null,
  sourceValue: null,
  debtBalance: null,
  liveDebtBalance: null,
  walletId: null,
};

/** Sends what the cash-flow sheet would. */
async function record(form: Partial<TxnForm>, less?: number, wasOwed?: boolean) {
  const result = buildTxnPlan({ ...emptyForm, ...form });
  if (!result.ok) throw new Error(result.error);
  await given(recordTxn(result.plan, less, wasOwed));
}

beforeAll(async () => {
  home = await startHousehold();
  familyId = home.familyId;
});

afterAll(() => home.close());

test('assets, and every way that money moves in and out of them', async () => {
  const [fund, gold] = [await newAsset('Fund', 1000), await newAsset('Gold', 200)];
  const wallet = await given(saveWallet({ id: null, name: 'Cash', kind: 'cash', openingBalance: 0 }));
  await record({ amount: '100.5', assetId: fund });
  await record({ type: 'Out', amount: '600', assetId: fund, sourceValue: 1100.5, valueBefore: '1200' });
  await record({ type: 'Out', amount: '50', assetId: fund, sourceValue: 600, walletId: wallet });
  await record({ type: 'Transfer', amount: '25', assetId: fund, destId: gold, sourceValue: 550 });
  expect([(await assetOf(fund)).current_value, (await assetOf(gold)).current_value]).toEqual([525, 225]);
  expect(await given(fetchRealizedPnl(fund))).toBeGreaterThan(0);

  const flows = await given(fetchCashflows([fund], { from: day, to: day }));
  expect(flows.rows.map(({ amount }) => amount)).toEqual([25, 50, 600, 100.5]);
  const many = Array.from({ length: 2000 }, () => crypto.randomUUID());
  expect(await given(fetchCashflows([...many, fund], { from: day, to: day }))).toEqual(flows);
  const [transfer, , , bought] = flows.rows;
  expect((await given(fetchTransfers([fund, gold]))).rows).toHaveLength(2);
  expect(await given(fetchCounterpart(transfer!))).toBe(gold);
  await given(updateCashflow(bought!.id, { amount: 90.5, date: day, note: 'Less', contributor_id: null }));
  expect(await given(fetchCashflow(bought!.id))).toMatchObject({ amount: 90.5, note: 'Less' });
  await given(deleteCashflow(transfer!.id));
  expect(await given(fetchCashflow(transfer!.id))).toBeNull();
  // What the fund was worth has been said since the correction's entry was recorded.
  expect([(await assetOf(fund)).current_value, (await assetOf(gold)).current_value]).toEqual([550, 200]);

  const { name, category, currency, brand, notes, do_not_sell, start_date, ...asset } = await assetOf(gold);
  const details = { name, category, currency, brand, notes, do_not_sell, start_date };
  await given(updateAsset(asset, { ...details, name: 'Gold bars', avatar_url: 'gold:01' }));
  const { data: members } = await supabase.from('family_members').select('id');
  const me = members?.[0]?.id ?? '';
  await given(setAssetOwners(gold, [me]));
  await given(resetCostBasis(gold, 150));
  expect(await assetOf(gold)).toMatchObject({ name: 'Gold bars', owner_id: me, value_adjustment: 50 });
  // More was put in: that is no gain.
  await given(revalueAsset(gold, 260, true));
  expect(await assetOf(gold)).toMatchObject({ current_value: 260, value_adjustment: 50 });
  expect(await refusalOf(setAssetClosed(gold, true))).toBe('asset_close_not_empty');
  await given(revalueAsset(gold, 0));
  await given(setAssetClosed(gold, true));
  expect(await assetOf(gold)).toMatchObject({ status: 'Closed', current_value: 0 });
  await given(setAssetClosed(gold, false));
  await given(mergeAssets(fund, [await assetOf(gold)]));
  await expect(assetOf(gold)).rejects.toThrow('assets has no row');
  await given(deleteAsset({ id: fund, avatar_url: null }));
  expect(await refusalOf(deleteAsset({ id: fund, avatar_url: null }))).toBe('PGRST116');
});

test('the photo of an asset goes with it, whether it is deleted or becomes one with another', async () => {
  async function photographed(name: string) {
    const id = await newAsset(name, 10);
    return { id, avatar_url: await given(uploadAssetAvatar(btoa('a small picture'), id)) };
  }
  const [car, trailer, boat] = [
    await photographed('Car'),
    await photographed('Trailer'),
    await photographed('Boat'),
  ];
  await given(mergeAssets(car.id, [trailer]));
  await given(deleteAsset(boat));
  expect(await home.sql('select name from storage.objects')).toEqual([{ name: car.avatar_url }]);
  await given(deleteAsset(car));
});

test('a debt follows its payments and charges as the rules foresee', async () => {
  const bank = await newAsset('Bank', 500);
  const details = {
    name: 'Loan',
    category: 'PersonalLoan',
    lender: null,
    original_amount: 800,
    interest_rate: 5,
    interest_type: 'Reducing',
    is_secured: null,
    term_months: 12,
    reason: null,
    notes: null,
    start_date: day,
    owner_id: null,
  } as const;
  const id = await given(
    createLiability({ ...details, family_id: familyId, current_balance: 800, avatar_url: null }),
  );
  const movement = { liabilityId: id, assetId: bank, date: day, note: ' ', contributorId: null };
  await record({ type: 'DebtPayment', amount: '110.1', interest: '10', assetId: bank, liabilityId: id });
  await given(payDebt({ ...movement, assetId: null, amount: 50, interest: 0 }));
  await given(chargeDebt({ ...movement, amount: 20, borrowed: true }));
  await given(updateLiability({ id, avatar_url: null }, { ...details, notes: 'Uncle' }));
  expect([await balanceOf(id), (await assetOf(bank)).current_value]).toEqual([669.9, 409.9]);

  const { rows } = await given(fetchDebtPayments(id, ever));
  expect(rows.map(({ direction, amount }) => [direction, amount])).toEqual([
    ['Charge', 20],
    ['Payment', 50],
    ['Payment', 110.1],
  ]);
  const paid = rows[2]!;
  const edited = { ...paid, amount: 120.3, interest: 5, note: 'More' };
  const expected = balanceAfterEdit(debt('loan', 669.9), paid, edited);
  await given(editDebtPayment(paid.id, { amount: 120.3, interest: 5 }));
  // Whoever opened the entry before that and changes only its note leaves the figures alone.
  await given(editDebtPayment(paid.id, { note: 'More' }));
  expect(await balanceOf(id)).toBe(expected);
  expect(await given(fetchDebtPaymentById(paid.id))).toMatchObject({ amount: 120.3, note: 'More' });
  await given(deleteDebtPayment(paid.id));
  expect(await balanceOf(id)).toBe(balanceAfterDelete(debt('loan', expected), edited));

  // 520 and 770 by now: what is scheduled to be paid with them is left alone, and the refusal says why.
  await given(payDebt({ ...movement, amount: 400, interest: 0, date: addDays(day, 3) }));
  const refused = (more: { amount: number; interest?: number; assetId?: null }) =>
    refusalOf(payDebt({ ...movement, interest: 0, ...more }));
  expect([
    await refused({ amount: 130 }),
    await refused({ amount: 521, interest: 521 }),
    await refused({ amount: 380, assetId: null }),
    await refused({ amount: 771, assetId: null }),
    await refusalOf(revalueAsset(bank, 390 - 400)),
  ]).toEqual(['asset_scheduled', 'asset_overdraw', 'debt_scheduled', 'P0001', 'asset_scheduled']);
  await given(deleteLiability({ id, avatar_url: null }));
  expect(await refusalOf(updateLiability({ id, avatar_url: null }, details))).toBe('PGRST116');
  await given(deleteAsset({ id: bank, avatar_url: null }));
});

test('closings say what the app foresees, and explain the change between them', async () => {
  const [first, second] = [addDays(day, -2), addDays(day, -1)];
  const [fund, bank] = [await newAsset('Fund', 1000), await newAsset('Bank', 300)];
  const debt = await given(
    createLiability({ ...newDebt, name: 'Loan', family_id: familyId, current_balance: 40 }),
  );
  await record({ type: 'Out', amount: '400', assetId: fund, valueBefore: '1250', date: second });
  await record({ amount: '70', assetId: bank, date: second });
  await record({ amount: '9', assetId: bank, date: addDays(day, 3) });

  const past = await given(fetchPastRecords(first, day, []));
  const foreseen = backDatedAssets([await assetOf(fund), await assetOf(bank)], first, day, past);
  const opening = await given(closeMonth(familyId, first, []));
  const closing = await given(
    closeMonth(familyId, second, [
      { asset_id: fund, value: 900 },
      { asset_id: bank, value: 379 },
    ]),
  );
  const { rows } = await given(fetchAssetSnapshots([opening, closing]));
  const rowsOf = (id: string) => rows.filter((row) => row.snapshot_id === id);
  expect(new Map(rowsOf(opening).map((row) => [row.asset_id, [row.value, row.principal]]))).toEqual(
    new Map(foreseen.map((asset) => [asset.id, [asset.current_value, asset.principal]])),
  );

  // 70 came in, 400 went out; the fund was worth 1250 and is worth 900 + 400 now.
  const realizedByAsset = realizedByAssetOf(await given(fetchRealizedBetween([fund, bank], first, second)));
  const attribution = computePeriodAttributionDetailed(rowsOf(closing), rowsOf(opening), () => 'Stock', {
    realizedByAsset,
  });
  expect(computePeriodBridge(attribution.rows, 40, 40)).toEqual({
    openNw: 1510,
    contribTotal: expect.closeTo(-330, 6),
    revalTotal: expect.closeTo(50, 6),
    debtChange: 0,
    closeNw: 1230,
  });

  expect([
    await given(firstEntryDay(bank, second)),
    await given(firstClosedDebtDay(debt, second)),
    await refusalOf(deleteAsset({ id: bank, avatar_url: null })),
  ]).toEqual([addDays(day, -30), null, 'wealth_period_closed']);
  const closedToday = await given(closeMonth(familyId, day, []));
  await given(deleteSnapshot(closedToday));
  expect((await given(fetchAssetSnapshots([closedToday]))).rows).toEqual([]);
});

test.each([
  ['that of the wallet with its name', 'Visa', 850, 850],
  ['that of the wallet, whose balance holds if none is typed', 'Amex', 0, 200],
  ["not that of the wallet with its name if it is somebody else's", 'JCB', 850, null],
])('a new card debt is %s', async (_what, name, typed, shared) => {
  const { data: me } = await supabase.from('family_members').select().eq('user_id', home.userId).single();
  const minh = { family_id: familyId, name: 'Minh', type: 'Adult' } as const;
  const wallet = await given(createCardWallet({ name, mode: 'none', balance: 200 }));
  const debt = {
    ...newDebt,
    name,
    category: 'CreditCard',
    family_id: familyId,
    current_balance: typed,
    owner_id: shared ? null : await given(insertRow('family_members', minh)),
  } as const;
  const missing = await given(createWholeLiability(debt, { walletOf: me as FamilyMember }));
  const { wallets } = await given(fetchWallets(home.userId));
  const card = wallets.find(({ id }) => id === wallet);
  const owed = card?.liability_id ? await balanceOf(card.liability_id) : null;
  expect([missing, card?.balance, owed]).toEqual([shared ? null : 'cardWallet', -(shared ?? 200), shared]);
});

test('nothing is left of what was sold completely, though for less than on file, wherever the money went', async () => {
  const bank = await newAsset('Bank', 100);
  // A card that owed more than it seemed to
  const newCard = { ...newDebt, family_id: familyId, category: 'CreditCard', current_balance: 70 } as const;
  const ways = [
    { type: 'Out' },
    {
      type: 'Out',
      walletId: await given(saveWallet({ id: null, name: 'Purse', kind: 'cash', openingBalance: 0 })),
    },
    { type: 'Transfer', destId: bank },
    { type: 'DebtPayment', liabilityId: await given(createLiability({ ...newCard, name: 'Visa' })) },
  ] as const;
  for (const way of ways) {
    const ring = await newAsset('Ring', 100);
    await record({ ...way, amount: '80', assetId: ring }, 20, true);
    expect((await assetOf(ring)).current_value).toBe(0);
  }
  // The page of a debt has a sheet of its own.
  const [ring, card] = [
    await newAsset('Ring', 100),
    await given(createLiability({ ...newCard, name: 'Other card' })),
  ];
  const bill = { liabilityId: card, assetId: ring, amount: 80, interest: 0, date: day, note: '' };
  await given(payDebt({ ...bill, contributorId: null, less: 20, wasOwed: true }));
  expect([(await assetOf(ring)).current_value, await balanceOf(card)]).toEqual([0, 0]);
});
