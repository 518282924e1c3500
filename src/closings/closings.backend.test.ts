import { createAsset, revalueAsset, setAssetClosed } from '@/assets/asset-requests';
import { updateCashflow } from '@/assets/cashflow-requests';
import { supabase } from '@/core/backend';
import { given, startHousehold, type TestHousehold } from '@/core/jest-backend';
import type { Outcome } from '@/core/outcome';
import { fixToday } from '@/core/today';
import {
  computePeriodAttributionDetailed,
  computePeriodBridge,
  realizedByAssetOf,
} from '@/overview/attribution';

import { closeMonth, deleteSnapshot, fetchAssetSnapshots, fetchRealizedBetween } from './closing-requests';

let home: TestHousehold;

beforeEach(async () => {
  home = await startHousehold();
});

afterEach(async () => {
  fixToday();
  await home.close();
});

/** Noon of a day, on the device and on the server. */
async function goTo(date: string) {
  fixToday(date);
  await home.signInAt(`${date}T12:00:00Z`);
}

const newAsset = (name: string, value: number, startDate: string) =>
  given(
    createAsset({
      familyId: home.familyId,
      name,
      category: 'Gold',
      currency: 'EUR',
      startDate,
      ownerIds: [],
      value,
    }),
  );

async function record(asset_id: string, type: 'In' | 'Out', amount: number, date: string) {
  const { data, error } = await supabase
    .from('cashflows')
    .insert({ asset_id, type, amount, date })
    .select('id')
    .single();
  if (error) throw error;
  return data.id;
}

const correct = (id: string, amount: number) => given(updateCashflow(id, { amount }));

const close = (date: string, values: Readonly<Record<string, number>> = {}) =>
  given(
    closeMonth(
      home.familyId,
      date,
      Object.entries(values).map(([asset_id, value]) => ({ asset_id, value })),
    ),
  );

/** "value / principal" of an asset, now or as a closing has it. */
async function worth(id: string, closing?: string) {
  if (closing) {
    const { rows } = await given(fetchAssetSnapshots([closing]));
    const row = rows.find(({ asset_id }) => asset_id === id);
    return row ? `${row.value} / ${row.principal}` : 'absent';
  }
  const { data } = await supabase.from('assets').select('current_value, principal').eq('id', id).single();
  return `${data?.current_value} / ${data?.principal}`;
}

async function refusalOf(request: Promise<Outcome<unknown>>) {
  return (await request).error?.hint;
}

test('months that are opened, corrected and closed again keep what was said of them then', async () => {
  await goTo('2026-09-29');
  const gold = await newAsset('Gold', 150, '2026-09-01');
  const savings = await newAsset('Savings', 1000, '2026-09-01');
  const deposit = await record(savings, 'In', 50, '2026-09-20');
  const bought = await record(gold, 'In', 10, '2026-09-21');
  const months = { '2026-09-30': 150, '2026-10-31': 170, '2026-11-30': 200 };
  const closings: string[] = [];
  for (const [date, value] of Object.entries(months)) {
    await goTo(date);
    closings.push(await close(date, { [gold]: value }));
  }
  await goTo('2026-12-20');
  await given(revalueAsset(gold, 180));
  for (const closing of closings) await given(deleteSnapshot(closing));
  await correct(deposit, 80);
  await correct(bought, 15);
  await record(savings, 'Out', 7, '2026-10-05');

  const again = [];
  for (const date of Object.keys(months)) {
    const closing = await close(date);
    again.push([await worth(gold, closing), await worth(savings, closing)]);
  }
  expect(again).toEqual([
    ['150 / 165', '1080 / 1080'],
    ['170 / 165', '1073 / 1073'],
    ['200 / 165', '1073 / 1073'],
  ]);
  expect([await worth(gold), await worth(savings)]).toEqual(['180 / 165', '1073 / 1073']);
});

test('a value that a closing got wrong is put right long after, and today stays as it is', async () => {
  await goTo('2026-10-31');
  const gold = await newAsset('Gold', 150, '2026-10-01');
  const savings = await newAsset('Savings', 1000, '2026-10-01');
  const wrong = await close('2026-10-31', { [gold]: 1550 });
  await goTo('2026-12-20');
  await given(revalueAsset(gold, 180));
  await given(deleteSnapshot(wrong));
  await given(closeMonth(home.familyId, '2026-10-31', [], [{ asset_id: gold, value: 155 }]));

  const { data } = await supabase.from('snapshots').select('id, total_assets').single();
  expect(data?.total_assets).toBe(1155);
  expect([await worth(gold, data?.id), await worth(savings, data?.id), await worth(gold)]).toEqual([
    '155 / 150',
    '1000 / 1000',
    '180 / 150',
  ]);
});

test('a month closed late takes the prices nearest to it, and no holding is worth less than nothing', async () => {
  await goTo('2026-01-10');
  const gold = await newAsset('Gold', 100, '2026-01-10');
  const fund = await newAsset('Fund', 100, '2026-01-10');
  await goTo('2026-06-20');
  await record(fund, 'In', 500, '2026-03-15');
  await given(revalueAsset(fund, 480));
  // Of the 480 that 600 have become, 100 had been paid in by February.
  expect(await worth(fund, await close('2026-02-28'))).toBe('80 / 100');

  await close('2026-06-20', { [gold]: 130 });
  await goTo('2026-12-20');
  await given(revalueAsset(gold, 500));
  expect(await worth(gold, await close('2026-08-31'))).toBe('130 / 100');
  expect(await worth(gold, await close('2026-11-30'))).toBe('500 / 100');
});

test('what was sold and closed keeps its profit, and a home recorded late counts with its loan', async () => {
  await goTo('2026-11-30');
  const gold = await newAsset('Gold', 100, '2026-11-01');
  const shares = await newAsset('Shares of a bankrupt', 50, '2026-11-01');
  const before = await close('2026-11-30', { [gold]: 110 });
  await goTo('2026-12-10');
  await given(revalueAsset(gold, 120));
  await record(gold, 'Out', 120, '2026-12-10');
  await given(revalueAsset(shares, 0));
  for (const id of [gold, shares]) await given(setAssetClosed(id, true));
  const after = await close('2026-12-10');
  expect([await worth(gold, after), await worth(shares, after)]).toEqual(['0 / 0', '0 / 50']);

  const { rows } = await given(fetchAssetSnapshots([before, after]));
  const rowsOf = (id: string) => rows.filter(({ snapshot_id }) => snapshot_id === id);
  const realized = await given(fetchRealizedBetween([gold, shares], '2026-11-30', '2026-12-10'));
  const change = computePeriodAttributionDetailed(rowsOf(after), rowsOf(before), () => 'Gold', {
    realizedByAsset: realizedByAssetOf(realized),
  });
  // 10 more for the gold than it was worth, and 50 lost.
  expect(computePeriodBridge(change.rows, 0, 0)).toMatchObject({ contribTotal: -120, revalTotal: -40 });

  const house = await newAsset('Home', 3000, '2020-05-01');
  const { error } = await supabase.from('liabilities').insert({
    family_id: home.familyId,
    name: 'Mortgage',
    category: 'Mortgage',
    current_balance: 2000,
    start_date: '2020-05-01',
  });
  expect(error).toBeNull();
  const november = await close('2026-11-30');
  expect(await worth(house, november)).toBe('3000 / 3000');
  const { data } = await supabase.from('snapshots').select('net_worth').eq('as_of', '2026-11-30').single();
  expect(data?.net_worth).toBe(110 + 50 + 3000 - 2000);

  for (const id of [november, after]) await given(deleteSnapshot(id));
  const { data: opening } = await supabase.from('cashflows').select('id').eq('asset_id', house).single();
  await correct(opening?.id ?? '', 3500);
  expect(await worth(house, await close('2026-11-30'))).toBe('3500 / 3500');
});

test('December can be opened again as long as the app asks for it, and is final from 4 January on', async () => {
  await goTo('2026-12-31');
  await newAsset('Gold', 100, '2026-12-01');
  const evening = await close('2026-12-31');
  await goTo('2027-01-03');
  await given(deleteSnapshot(evening));
  const closing = await close('2026-12-31');
  await close('2026-12-31');
  await goTo('2027-01-04');
  const again = closeMonth(home.familyId, '2026-12-31', []);
  expect([await refusalOf(again), await refusalOf(deleteSnapshot(closing))]).toEqual(
    Array(2).fill('closed_year_locked'),
  );
});

test('a closing dated today counts what the overview counts', async () => {
  await goTo('2026-12-10');
  const bank = await newAsset('Bank', 100, '2026-12-01');
  const flat = await newAsset('Flat, from next year on', 70, '2026-12-01');
  await record(bank, 'Out', 30, '2026-12-15');
  await supabase.from('assets').update({ start_date: '2027-01-01' }).eq('id', flat);
  const closing = await close('2026-12-10');
  expect([await worth(bank, closing), await worth(flat, closing)]).toEqual(['100 / 100', '70 / 70']);
});

test('a worthless asset that was closed stays out of a month, however often that is opened', async () => {
  await goTo('2026-12-20');
  const shares = await newAsset('Shares', 100, '2026-06-01');
  await given(revalueAsset(shares, 0));
  await given(deleteSnapshot(await close('2026-11-30')));
  await given(revalueAsset(shares, 100));
  await close('2026-12-01');
  await given(revalueAsset(shares, 0));
  await given(setAssetClosed(shares, true));
  for (let time = 0; time < 2; time++) {
    const closing = await close('2026-11-30');
    expect((await given(fetchAssetSnapshots([closing]))).rows).toEqual([]);
    await given(deleteSnapshot(closing));
  }
});
