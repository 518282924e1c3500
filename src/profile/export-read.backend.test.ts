/*
 * Fills a test database with a long ledger and reads it back through readExport and exportFiles,
 * to show that reading in pages neither loses nor repeats entries and that the file still follows
 * the date.
 */
import { given, startHousehold, type TestHousehold } from '@/core/jest-backend';

import { exportFiles } from './export-files';
import { readExport } from './export-read';

let home: TestHousehold;

beforeAll(async () => {
  home = await startHousehold();
});

afterAll(() => home.close());

test('a long ledger is taken along whole, also where rows have no id of their own', async () => {
  // 50 wallets times 30 categories make 1500 pairs, inserted by a step that Postgres runs although
  // nothing selects from it. Even n fall on 1 March, odd n on 2 March.
  await home.sql(
    `with wallet as (
       insert into hf_wallets (owner_id, kind, name) select $1, 'bank', 'Bank ' || n from generate_series(1, 50) n returning id
     ), category as (
       insert into hf_categories (owner_id, kind, name) select $1, 'expense', 'Kind ' || n from generate_series(1, 30) n returning id
     ), scope as (
       insert into hf_category_wallets (category_id, wallet_id) select category.id, wallet.id from category, wallet
     )
     insert into hf_transactions (owner_id, kind, amount, wallet_id, occurred_on)
     select $1, 'expense', n, (select id from wallet limit 1), date '2025-03-01' + n % 2 from generate_series(1, 20500) n`,
    [home.userId],
  );
  const rows = await given(readExport());
  expect(new Set(rows.categoryWallets.map((row) => `${row.category_id} ${row.wallet_id}`)).size).toBe(1500);
  const txns = exportFiles(rows, home.userId).find(({ name }) => name.endsWith('-expenseTxns.csv'));
  const lines = (txns?.csv ?? '').split('\r\n').slice(1, -1);
  const total = lines.reduce((sum, line) => sum + Number(line.split(',')[3]), 0);
  // The amounts are 1 to 20500, so a lost or repeated row would change the count or the sum of
  // 210,135,250.
  expect([lines.length, total]).toEqual([20_500, (20_500 * 20_501) / 2]);
  expect([lines[0], lines.at(-1)]).toEqual([
    expect.stringContaining(',2025-03-01,expense,'),
    expect.stringMatching(/,2025-03-02,expense,\d+,EUR,/),
  ]);
});
