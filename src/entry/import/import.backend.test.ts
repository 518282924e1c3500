import { given, startHousehold, type TestHousehold } from '@/core/jest-backend';
import { t } from '@/i18n/text';
import { ensureDefaultCategories, fetchCategories, saveCategory } from '@/spending/category-requests';
import { importSetOpening, importTxns } from '@/spending/import-requests';
import { categoryLabelOf } from '@/spending/labels';
import { fetchWallets, saveWallet } from '@/spending/wallet-requests';

import { categoryIdFor, categoryIdsByKey, categoryKey } from './import-categories';
import { dropExisting, readSavedTxns, savedSignatures } from './import-duplicates';
import { buildMoneyLoverPlan } from './import-plan';
import { findOutsideWallet, landingsOf } from './import-wallets';
import { parseMoneyLoverText } from './money-lover-file';

let home: TestHousehold;
let me: string;

beforeAll(async () => {
  home = await startHousehold();
  me = home.userId;
  await given(ensureDefaultCategories());
}, 60_000);

afterAll(() => home.close());

/** Everything that an import stores, with each wallet merged into the one of its name. */
async function importFile(text: string) {
  const categories = await given(fetchCategories());
  const mine = categories.filter(({ owner_id }) => owner_id === null || owner_id === me);
  const systemKeys = new Set(mine.flatMap(({ system_key }) => system_key ?? []));
  const outside = t('flow.import.outsideWallet');
  const plan = buildMoneyLoverPlan(parseMoneyLoverText(text).rows, outside, systemKeys);

  const { wallets } = await given(fetchWallets(me));
  const walletIds = new Map<string, string>();
  const landings = landingsOf(plan.wallets, wallets, new Set());
  for (const landing of landings) {
    const { wallet } = landing;
    const id = landing.into
      ? landing.into.id
      : await given(
          saveWallet({
            id: null,
            name: landing.name,
            kind: landing.kind,
            openingBalance: wallet.opening,
          }),
        );
    walletIds.set(wallet.name, id);
  }
  if (plan.usesOutside)
    walletIds.set(
      outside,
      (await findOutsideWallet(wallets))?.id ??
        (await given(
          saveWallet({ id: null, name: outside, kind: 'cash', openingBalance: 0, excludeFromTotal: true }),
        )),
    );
  const categoryIds = await categoryIdsByKey(mine, (category) => categoryLabelOf(t, category));
  for (const { kind, name } of plan.categories)
    if (!categoryIds.has(categoryKey(kind, name)))
      categoryIds.set(categoryKey(kind, name), await given(saveCategory({ id: null, kind, name })));

  const saved = await given(readSavedTxns(plan.ops.map(({ date }) => date)));
  const names = new Map([...walletIds].map(([name, id]) => [id, name]));
  const { kept, skipped } = dropExisting(plan.ops, savedSignatures(saved, names));
  const stored = await given(
    importTxns(
      kept.map((op) => ({
        wallet_id: walletIds.get(op.wallet) ?? '',
        to_wallet_id: walletIds.get(op.toWallet ?? '') ?? null,
        kind: op.kind,
        amount: op.amount,
        category_id: categoryIdFor(op, categoryIds),
        note: op.note,
        occurred_on: op.date,
        tags: op.tags,
      })),
    ),
  );
  for (const { wallet, into } of landings)
    if (into) await given(importSetOpening(into.id, wallet.total, wallet.lastDate));
  const { wallets: after } = await given(fetchWallets(me));
  return { stored, skipped, balances: Object.fromEntries(after.map(({ name, balance }) => [name, balance])) };
}

test('a file gives the balances it had, and nothing new when it comes again', async () => {
  const file = [
    'Id;Date;Category;Amount;Note;Wallet',
    '1;01/01/2024;Initial Balance;1.000,10;;Cash',
    `2;05/01/2024;Food;-20,20;${'Phở  bò 🎉 '.normalize('NFD')};Cash`,
    '3;05/01/2024;Food;-20,20;phở  bò 🎉;cash',
    `4;05/01/2024;food;-0,01;"two\r\nlines	and #Tag #tag";Cash`,
    '5;06/01/2024;Outgoing Transfer;-100;Send to Bank: rent;Cash',
    '6;06/01/2024;Incoming Transfer;100;Received from Cash;Bank',
    '7;07/01/2024;Withdrawal;-30;;Bank',
    '8;31/01/2024;Salary;2.500;;Bank',
    '9;31/01/2024;Loan;-5;;Bank',
    `10;31/01/2024;;-1;${'x'.repeat(12_000)};`,
  ].join('\n');
  const balances = { Cash: 859.69, Bank: 2565, 'Money Lover': -1, [t('flow.import.outsideWallet')]: 30 };
  expect(await importFile(file)).toEqual({ stored: 8, skipped: 0, balances });
  expect(await importFile(file)).toEqual({ stored: 0, skipped: 8, balances });
  // Two days later the export has one more line.
  const longer = `${file}\n11;02/02/2024;Food;-9,69;;Cash`;
  expect(await importFile(longer)).toEqual({ stored: 1, skipped: 8, balances: { ...balances, Cash: 850 } });
});
