/*
 * Takes one investment, logged as an expense that also creates an asset, through an edit and a
 * deletion in the browser. After each step figures() reads the wallet's balance and the asset's
 * value, which must move by the same amount in opposite directions.
 */
import { answer, notice, press, typeAmount } from './forms.ts';
import { call, expect, newHousehold, signInBrowser, test } from './journey.ts';

test('an edit of an investment changes both ledgers, and its deletion takes it out of both', async ({
  page,
  backend,
}) => {
  const lan = await newHousehold(backend, { currency: 'USD' });
  await call(lan.client, 'hf_ensure_default_categories');
  const { id: wallet } = await call<{ id: string }>(lan.client, 'hf_save_wallet', {
    p_id: null,
    p_name: 'Checking',
    p_kind: 'bank',
    p_opening_balance: 2000.1,
  });
  const { data: invest } = await lan.client
    .from('hf_categories')
    .select('id')
    .eq('system_key', 'invest')
    .single();
  await call(lan.client, 'hf_save_transaction', {
    p_id: null,
    p_kind: 'expense',
    p_wallet_id: wallet,
    p_to_wallet_id: null,
    p_amount: 1250.37,
    p_category_id: invest?.id,
    p_note: 'Index',
    p_tags: [],
    p_occurred_on: new Date().toISOString().slice(0, 10),
    p_link_asset: true,
    p_new_asset: { name: 'World fund', category: 'ETF', liquidity: 'Medium', owner_ids: [lan.memberId] },
  });
  const { data: entry } = await lan.client.from('hf_transactions').select('id').single();
  // Reads the first row of each table, which is enough while there is one wallet and one asset. It
  // doesn't retry, so call it after the notice that confirms a change.
  const figures = async () => {
    const { data: balances } = await lan.client.from('hf_wallet_balances').select('balance');
    const { data: assets } = await lan.client.from('assets').select('current_value');
    return [balances?.[0]?.balance, assets?.[0]?.current_value];
  };
  // 2,000.10 − 1,250.37 = 749.73.
  expect(await figures()).toEqual([749.73, 1250.37]);

  await signInBrowser(page.context(), lan);
  await page.goto(`/flow/txn/${entry?.id}`);
  await press(page, 'Edit');
  await press(page, /^Change amount/);
  // Held down for 700 ms, the key clears the whole amount; a short press would leave digits for
  // the new ones to join.
  await page.getByRole('button', { name: 'Delete a digit' }).click({ delay: 700 });
  await typeAmount(page, '900.55');
  await press(page, 'Next');
  await press(page, 'Save');
  await notice(page, 'Logged $900.55 · into World fund in Wealth');
  expect(await figures()).toEqual([1099.55, 900.55]);

  await press(page, 'Edit');
  await press(page, 'Delete');
  const question = page.getByRole('dialog', { name: 'Delete this transaction?' });
  await expect(question).toContainText('The contribution to World fund in Wealth is removed too.');
  await answer(page, 'Delete');
  await notice(page, 'Transaction deleted');
  // The wallet is back at its opening balance, while the asset itself remains, at a value of 0.
  expect(await figures()).toEqual([2000.1, 0]);
});
