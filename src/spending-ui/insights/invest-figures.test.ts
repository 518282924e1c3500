/*
 * Pins down how a period's entries are divided into income, spending, investing, loans and
 * transfers, using small ledgers whose sums can be checked by hand. The hard part is money that
 * goes round: what was withdrawn and invested again, or invested and then returned, must not count
 * as newly invested. Most cases run through investFigures, one continues into withReceived, and
 * the last covers debtMoves, which reads the same kind of rows by owner instead of by wallet.
 */
import { txn } from '@/spending/jest-rows';

import { debtMoves } from './debt-moves';
import { investFigures } from './invest-figures';
import { withReceived } from './overspending';

/**
 * Some rows lie before this range on purpose. They add nothing to its sums themselves, but decide
 * whether a purchase within it is new money or a renewal.
 */
const range = { start: '2025-03-01', end: '2025-03-31' };
/**
 * Called without arguments it gives an empty set, for a role that no category or wallet plays.
 */
const ids = (...of: string[]) => new Set(of);

test('what came in is split to the cent into what became of it', () => {
  const rows = [
    txn('2025-03-01', 1000, { kind: 'income', category_id: 'pay' }),
    txn('2025-03-01', 500, { kind: 'income', category_id: 'borrow' }),
    txn('2025-03-02', 200.4, { category_id: 'food' }),
    txn('2025-03-03', 100, { category_id: 'repay', debt_interest: 5 }),
    txn('2025-03-10', 300, { category_id: 'invest' }),
    txn('2025-03-05', 50, { kind: 'transfer', to_wallet_id: 'fund' }),
    txn('2025-03-06', 25, { kind: 'transfer', to_wallet_id: 'away' }),
    // A savings book that matured on a Friday and was renewed on Monday with 10 more; another paid for a car.
    txn('2025-02-28', 900, { kind: 'income', category_id: 'withdraw' }),
    txn('2025-03-03', 910, { category_id: 'invest' }),
    txn('2025-03-07', 1000, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'car' }),
    // Lent to a friend who has paid most of it back.
    txn('2025-03-07', 80, { category_id: 'lend' }),
    txn('2025-03-08', 70, { kind: 'income', category_id: 'collect' }),
    // Shares that were sold at a profit, and some bought again much later; a little put into the savings that paid for the car.
    txn('2025-03-09', 200, { category_id: 'invest', asset_cashflow_id: 'bought' }),
    txn('2025-03-18', 252, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'sold' }),
    txn('2025-03-28', 90, { category_id: 'invest', asset_cashflow_id: 'bought again' }),
    txn('2025-03-06', 20, { category_id: 'invest', asset_cashflow_id: 'saved' }),
    // A fund that was changed for another weeks later, and shares that were changed for others before these were sold, too.
    txn('2025-03-11', 400, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'old fund' }),
    txn('2025-03-30', 400, { category_id: 'invest', asset_cashflow_id: 'new fund' }),
    txn('2025-03-12', 500, { category_id: 'invest', asset_cashflow_id: 'first in' }),
    txn('2025-03-20', 500, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'first out' }),
    txn('2025-03-22', 500, { category_id: 'invest', asset_cashflow_id: 'next in' }),
    txn('2025-03-29', 500, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'next out' }),
    // Coins that were bought and sold in the month before, and bought again in this one.
    txn('2025-02-10', 70, { category_id: 'invest', asset_cashflow_id: 'coins in' }),
    txn('2025-02-20', 70, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'coins out' }),
    txn('2025-03-08', 70, { category_id: 'invest', asset_cashflow_id: 'coins again' }),
    // A fund that was bought long ago, sold in the month before and changed for another in this one.
    txn('2025-01-10', 40, { category_id: 'invest', asset_cashflow_id: 'long ago' }),
    txn('2025-02-15', 40, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'sold before' }),
    txn('2025-03-12', 40, { category_id: 'invest', asset_cashflow_id: 'changed' }),
    // Money back from what was invested without naming an asset.
    txn('2025-03-30', 110, { kind: 'income', category_id: 'withdraw' }),
  ];
  // `fund` is both a wallet and a fund wallet, and `away` is neither, which sends the transfer of
  // 50 to `fund` and the one of 25 to `moved`. The entries 'old fund' and 'new fund' have no asset
  // in the map, and their 400 still counts as renewed.
  const figures = investFigures(rows, {
    wallets: ids('cash', 'fund'),
    fundWallets: ids('fund'),
    range,
    buckets: [range],
    invest: ids('invest'),
    otherIn: ids('borrow', 'collect', 'withdraw'),
    otherOut: ids('repay', 'lend'),
    withdrawn: ids('withdraw'),
    assets: new Map([
      ['bought', 'shares'],
      ['sold', 'shares'],
      ['bought again', 'shares'],
      ['saved', 'book'],
      ['car', 'book'],
      ['first in', 'first'],
      ['first out', 'first'],
      ['next in', 'next'],
      ['next out', 'next'],
      ['long ago', 'vintage'],
      ['sold before', 'vintage'],
      ['coins in', 'coins'],
      ['coins out', 'coins'],
      ['coins again', 'coins'],
    ]),
    loans: { lent: ids('lend'), collected: ids('collect'), repaid: ids('repay'), borrowed: ids('none') },
  });
  // Spending is 200.4 for food plus 5 of interest. `otherOut` is the other 95 of the repayment
  // plus the 10 that the friend still owes. So 1000 - 205.4 - 380 - 50 - 105 - 25 leaves 234.6,
  // and `over` is 205.4 + 380 - 1000. The borrowed 500 is no part of the income.
  expect(figures).toMatchObject({
    income: 1000,
    spend: 205.4,
    invest: 380,
    fund: 50,
    otherOut: 105,
    moved: 25,
    received: 0,
    left: 234.6,
    over: -414.6,
    columns: [{ invest: 380, spend: 205.4 }],
  });
  // The records come newest first. Taking renewed and returned amounts off each leaves 90 + 190 +
  // 70 + 20 + 10, the 380 from above. The shares sold for 252 return no more than the 200 paid for
  // them, so the profit does not lower what else was invested. Of the 910 put into the savings
  // book, 900 had matured the Friday before, which leaves 10 as new.
  expect(figures.records.map((row) => [row.amount, figures.uncounted(row)])).toEqual([
    [400, { renewed: 400, returned: 0 }],
    [90, { renewed: 0, returned: 0 }],
    [500, { renewed: 500, returned: 0 }],
    [500, { renewed: 500, returned: 0 }],
    [40, { renewed: 40, returned: 0 }],
    [300, { renewed: 0, returned: 110 }],
    [200, { renewed: 0, returned: 200 }],
    [70, { renewed: 0, returned: 0 }],
    [20, { renewed: 0, returned: 0 }],
    [910, { renewed: 900, returned: 0 }],
  ]);
});

test('besides an income, loans came in, and what others transferred less what went back, but for funds', () => {
  // Names both wallets, because the direction decides: into `cash` from outside is received, and
  // out of it is what went back.
  const transfer = (amount: number, wallet_id: string, to_wallet_id: string) =>
    txn('2025-03-05', amount, { kind: 'transfer', wallet_id, to_wallet_id });
  const rows = [
    txn('2025-03-01', 1000, { kind: 'income', category_id: 'pay' }),
    txn('2025-03-01', 500, { kind: 'income', category_id: 'borrow' }),
    txn('2025-03-03', 100, { category_id: 'repay' }),
    transfer(300, 'partner', 'cash'),
    transfer(25, 'cash', 'partner'),
    transfer(50, 'cash', 'fund'),
    transfer(7, 'partner', 'fund'),
  ];
  const figures = investFigures(rows, {
    wallets: ids('cash'),
    fundWallets: ids('fund'),
    range,
    buckets: [range],
    invest: ids('invest'),
    otherIn: ids('borrow'),
    otherOut: ids('repay'),
    withdrawn: ids(),
    assets: new Map(),
    loans: { lent: ids(), collected: ids(), repaid: ids('repay'), borrowed: ids() },
  });
  // Received is 300 from the partner less the 25 sent back. The 50 and the 7 that went into the
  // fund change nothing here. With an income, withReceived adds the 275 to it, giving 1275;
  // without one it stays at 0.
  expect(figures).toMatchObject({ income: 1000, otherIn: 500, received: 275 });
  // Only who has an income can live beyond it.
  expect([figures, { ...figures, income: 0 }].map((split) => withReceived(split).income)).toEqual([1275, 0]);
});

test('a savings book renewed month by month is invested once, in its first month', () => {
  // Every month ends on the 28th here, which is enough because no entry falls later.
  const months = ['2025-01', '2025-02', '2025-03'].map((of) => ({ start: `${of}-01`, end: `${of}-28` }));
  const rows = [
    txn('2025-01-02', 200, { category_id: 'invest', asset_cashflow_id: 'first in' }),
    txn('2025-02-02', 201, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'first out' }),
    txn('2025-02-02', 200, { category_id: 'invest', asset_cashflow_id: 'second in' }),
    txn('2025-03-02', 201, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'second out' }),
    txn('2025-03-02', 201, { category_id: 'invest', asset_cashflow_id: 'third in' }),
  ];
  // 'third in' is missing from the map, so the last renewal has to be recognised without a known
  // asset.
  const asked = {
    wallets: ids('cash'),
    fundWallets: ids(),
    range: { start: '2025-01-01', end: '2025-03-28' },
    buckets: months,
    invest: ids('invest'),
    otherIn: ids('withdraw'),
    otherOut: ids(),
    withdrawn: ids('withdraw'),
    assets: new Map([
      ['first in', 'first'],
      ['first out', 'first'],
      ['second in', 'second'],
      ['second out', 'second'],
    ]),
    loans: { lent: ids(), collected: ids(), repaid: ids(), borrowed: ids() },
  };
  const figures = investFigures(rows, asked);
  // January's 200 is new money. In February 201 came out and 200 went in, in March 201 each way,
  // so neither month adds anything.
  expect(figures.columns.map(({ invest }) => invest)).toEqual([200, 0, 0]);
  // Newest first again. A renewal is capped by the purchase: of the 201 paid out in February, 200
  // is matched. `uncounted` is handed to `map` by itself, so it must work without its object.
  expect(figures.records.map(figures.uncounted)).toEqual([
    { renewed: 201, returned: 0 },
    { renewed: 200, returned: 0 },
    { renewed: 0, returned: 0 },
  ]);
  // Other savings paid for a car meanwhile.
  const car = txn('2025-02-27', 190, { kind: 'income', category_id: 'withdraw', asset_cashflow_id: 'car' });
  // The 190 came out after February's renewal and must neither be taken for a return of January's
  // 200 nor lower the total.
  expect(investFigures([...rows, car], asked).invest).toBe(200);
  // One that was opened long before is only renewed, also twice.
  const twice = rows
    .slice(1)
    .map((row) => ({ ...row, occurred_on: row.occurred_on.replace('-02-', '-01-') }));
  // Without its first purchase the ledger opens with a withdrawal. The replacement moves the
  // February pair to 2 January and leaves the March dates alone, as their day has no dash after
  // it. Both purchases then follow a withdrawal that covers them, so no month counts as invested.
  expect(investFigures(twice, asked).columns.map(({ invest }) => invest)).toEqual([0, 0, 0]);
});

test('only the person’s own entries count as repaid and borrowed, from any wallet', () => {
  // One row for each reason to count or not: another wallet is fine, another owner or a date in
  // April is not, and a transfer matters if it goes to a card.
  const rows = [
    txn('2025-03-02', 40, { category_id: 'repay', wallet_id: 'other', debt_interest: 15 }),
    txn('2025-03-02', 99, { category_id: 'repay', owner_id: 'partner', debt_interest: 9 }),
    txn('2025-03-03', 70, { kind: 'income', category_id: 'borrow' }),
    txn('2025-04-03', 10, { category_id: 'repay' }),
    txn('2025-03-04', 95, { kind: 'transfer', to_wallet_id: 'card' }),
    txn('2025-03-04', 300, { kind: 'transfer', to_wallet_id: 'savings' }),
  ];
  const asked = {
    me: 'me',
    loans: { repaid: ids('repay'), borrowed: ids('borrow') },
    cardIds: ids('card'),
    buckets: [range],
  };
  // The 40 is repaid in full with its interest of 15 included, and the 95 sent to the card stays
  // apart from it. The transfer of 300 to savings shows up nowhere.
  expect(debtMoves(rows, asked)).toEqual({
    repaid: 40,
    interest: 15,
    toCards: 95,
    columns: [{ repaid: 40, borrowed: 70 }],
  });
});
