/*
 * Puts 2500 expenses straight into the table of a test household and reads them back in two ways,
 * as a span of entries and as a ledger. Both must give the same rows in the same order.
 */
import { given, startHousehold, type TestHousehold } from '@/core/jest-backend';

import { fetchLedger, fetchTxns } from './txn-requests';
import { saveWallet } from './wallet-requests';

let home: TestHousehold;

beforeAll(async () => {
  home = await startHousehold({ settings: { maxRows: 1000 } });
});

afterAll(() => home.close());

test('a ledger longer than the server answers at once comes whole, in one order', async () => {
  const wallet = await given(saveWallet({ id: null, name: 'Cash', kind: 'cash', openingBalance: 0 }));
  // Rows of one statement share their moment, so that only their ids tell them apart.
  await home.sql(
    `insert into hf_transactions (owner_id, kind, amount, wallet_id, occurred_on)
     select $1, 'expense', 1, $2, date '2025-03-01' + n % 2 from generate_series(1, 2500) n`,
    [home.userId, wallet],
  );
  const span = { from: '2025-01-01', to: '2025-12-31' };
  const { rows, truncated } = await given(fetchTxns(span.from, span.to));
  // Ids are counted once each, so a row that a page edge skipped shows as a number below 2500.
  expect([new Set(rows.map((row) => row.id)).size, truncated]).toEqual([2500, false]);
  expect((await given(fetchLedger(span, { today: '2025-03-10' }))).rows).toEqual(rows);
});
