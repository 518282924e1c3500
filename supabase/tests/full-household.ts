import { day, type Access, type Row } from './database.ts';

/** People of one household by their role. */
export type People = { owner: string; full: string; basic: string; viewer: string };

/** Up to here its books are closed. */
export const closedDay = day(-40);

/** A household with at least one row in every table, made by its owner; the ids of one record of each kind. */
export async function fullHousehold(
  { admin, call }: Pick<Access, 'admin' | 'call'>,
  people: People,
  name: string,
) {
  const { owner } = people;
  const id = async (text: string, values: unknown[]) =>
    (await admin<{ id: string }>(`${text} returning id`, values))[0]!.id;
  const own = (table: string, where = 'true') =>
    admin<{ id: string }>(`select id from ${table} where owner_id = $1 and ${where}`, [owner]).then(
      ([row]) => row!.id,
    );

  const family = await call<string>(owner, 'create_family', { family_name: name, my_display_name: 'Owner' });
  const joined: string[] = [];
  for (const role of ['full', 'basic', 'viewer'] as const) {
    const text = `insert into family_members (family_id, name, family_role, user_id) values ($1, $2, $2, $3)`;
    joined.push(await id(text, [family, role, people[role]]));
  }
  const profile = await id(`insert into family_members (family_id, name) values ($1, 'Child')`, [family]);
  const token = await call<string>(owner, 'create_family_invite', {
    p_member_id: profile,
    p_family_role: 'full',
    p_email: `guest.of.${owner}@example.com`,
  });
  const [invite] = await admin<{ id: string }>('select id from family_invites where family_id = $1', [
    family,
  ]);

  // Wealth
  const newAsset = { p_family: family, p_currency: 'VND', p_liquidity: 'High', p_start_date: day(-50) };
  const assetOf = (title: string, value: number) =>
    call<string>(owner, 'create_asset', {
      ...newAsset,
      p_name: title,
      p_category: 'MutualFund',
      p_owner_ids: [profile],
      p_initial_amount: value,
    });
  const [asset, spareAsset, emptyAsset] = [
    await assetOf('Fund', 500),
    await assetOf('Gold', 300),
    await assetOf('Old', 0),
  ];
  const debtOf = (category: string, balance: number) =>
    id(`insert into liabilities (family_id, name, category, current_balance) values ($1, $2, $2, $3)`, [
      family,
      category,
      balance,
    ]);
  const [debt, cardDebt, paidDebt] = [
    await debtOf('Other', 400),
    await debtOf('CreditCard', 90),
    await debtOf('Other', 0),
  ];
  const closing = await call<string>(owner, 'close_month', {
    p_family: family,
    p_as_of: closedDay,
    p_values: [{ asset_id: asset, value: 500 }],
  });
  await admin(`insert into reopened_values (asset_id, as_of, value, principal) values ($1, $2, 490, 500)`, [
    asset,
    day(-45),
  ]);
  const movement = await call<string>(owner, 'pay_debt', {
    p_liability: debt,
    p_amount: 20,
    p_date: day(-2),
    p_asset: asset,
  });
  const flow = await id(`insert into cashflows (asset_id, type, amount, date) values ($1, 'In', 5, $2)`, [
    spareAsset,
    day(-2),
  ]);
  const goalOf = (type: string) =>
    id(`insert into goals (family_id, name, type, target_date) values ($1, $2, $2, '2050-01-01')`, [
      family,
      type,
    ]);
  const [goal, retirement] = [await goalOf('SaveUp'), await goalOf('Retirement')];
  await admin(
    `insert into retirement_plans (goal_id, family_id, retire_age, monthly_spending) values ($1, $2, 60, 10)`,
    [retirement, family],
  );
  await call(owner, 'set_goal_allocations', { p_goal_id: goal, p_asset_ids: [asset], p_percentages: [50] });

  // Spending
  const walletOf = async (title: string, more: Row = {}) => {
    const args = { p_id: null, p_name: title, p_kind: 'bank', p_opening_balance: 1000, ...more };
    return (await call<{ id: string }>(owner, 'hf_save_wallet', args)).id;
  };
  const [wallet, sharedWallet, oldWallet] = [
    await walletOf('Bank'),
    await walletOf('Joint', { p_shared: true }),
    await walletOf('Old'),
  ];
  await call(owner, 'hf_archive_wallet', { p_id: oldWallet });
  const card = await walletOf('Card', { p_kind: 'credit_card', p_opening_balance: -50 });
  const { id: linkedCard } = await call<{ id: string }>(owner, 'hf_create_card_wallet', {
    p_name: 'Visa',
    p_mode: 'new',
    p_balance: 70,
  });
  await call(owner, 'hf_set_wallet_member_role', {
    p_wallet: sharedWallet,
    p_user: people.basic,
    p_role: 'add',
  });
  await call(owner, 'hf_save_settings', { p_include_in_wealth: true });
  await call(owner, 'hf_ensure_default_categories');
  const category = await own('hf_categories', `default_key = 'pets'`);
  const otherCategory = await own('hf_categories', `default_key = 'travel'`);
  const spareCategory = await own('hf_categories', `default_key = 'friends'`);
  await call(owner, 'hf_set_category_wallets', { p_category: otherCategory, p_wallets: [wallet] });
  const tagOf = async (title: string) =>
    (await call<{ id: string }>(owner, 'hf_save_tag', { p_id: null, p_name: title, p_color: 'red' })).id;
  const [tag, otherTag] = [await tagOf('dog'), await tagOf('cat')];
  const entryOf = (on: string, more: Row = {}) =>
    call<string>(owner, 'hf_save_transaction', {
      p_id: null,
      p_kind: 'expense',
      p_wallet_id: on,
      p_to_wallet_id: null,
      p_amount: 12,
      p_category_id: category,
      p_note: null,
      p_tags: ['dog'],
      p_occurred_on: day(-1),
      ...more,
    });
  const entry = await entryOf(wallet);
  await entryOf(sharedWallet);
  await entryOf(wallet, { p_category_id: otherCategory }); // The household sees no entry with this one.
  const system = async (key: string) =>
    (await admin<{ id: string }>('select id from hf_categories where system_key = $1', [key]))[0]!.id;
  const [invest, debtRepay] = [await system('invest'), await system('debt_repay')];
  await entryOf(wallet, { p_category_id: invest, p_link_asset: true, p_asset_id: asset });
  await entryOf(wallet, { p_category_id: debtRepay, p_debt_link: true, p_debt_liability: debt });
  const [tied] = await admin<{ flow: string; movement: string }>(
    `select max(asset_cashflow_id::text) as flow, max(debt_payment_id::text) as movement
     from hf_transactions where owner_id = $1`,
    [owner],
  );
  await call(owner, 'hf_save_budget', { p_category_id: category, p_amount: 100 });
  const fund = await call<string>(owner, 'hf_save_fund', {
    p_id: null,
    p_name: 'Roof',
    p_wallet_id: wallet,
    p_target: 900,
  });
  const plan = { p_id: null, p_name: 'Music', p_amount: 9, p_cycle: 'monthly', p_next_due: day(3) };
  await call(owner, 'hf_save_subscription', plan);

  // Kept by the services
  await call(owner, 'record_consent', {
    p_purpose: 'terms',
    p_granted: true,
    p_policy_version: `policy of ${name}`,
    p_app_version: '1',
  });
  await admin(`insert into account_unlinks (user_id, family_name) values ($1, 'Former')`, [owner]);
  await admin(`insert into ai_access (user_id, enabled) values ($1, true)`, [owner]);
  await admin(
    `insert into ai_usage (person, day, calls) values (sha256($1::uuid::text::bytea), current_date, 1)`,
    [owner],
  );
  await admin(`insert into deleted_avatars (path, family_id) values ($1::uuid || '.jpg', $1::uuid)`, [
    family,
  ]);

  return {
    family,
    account: people.full,
    owner,
    ownerMember: (
      await admin<{ id: string }>('select id from family_members where user_id = $1', [owner])
    )[0]!.id,
    accountMember: joined[0]!,
    profile,
    token,
    invite: invite!.id,
    asset,
    spareAsset,
    emptyAsset,
    debt,
    cardDebt,
    paidDebt,
    closing,
    movement,
    flow,
    goal,
    retirement,
    tiedFlow: tied!.flow,
    tiedMovement: tied!.movement,
    invest,
    debtRepay,
    wallet,
    sharedWallet,
    oldWallet,
    card,
    linkedCard,
    category,
    otherCategory,
    spareCategory,
    tag,
    otherTag,
    entry,
    budget: await own('hf_budgets'),
    fund,
    subscription: await own('hf_subscriptions'),
  };
}

export type Ids = Awaited<ReturnType<typeof fullHousehold>>;
