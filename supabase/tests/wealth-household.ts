/*
 * Sets up households, members, assets and debts for tests of Wealth, and reads back what the
 * database stored. Setup goes through the same calls a signed-in person makes where it can, and
 * through admin statements where a test needs a state directly. A household comes first, because
 * asset and debt take their owner and family from it. The readers use admin access, so they show
 * the stored rows whoever wrote them.
 */
import { day, send, type Row } from './database.ts';
import { db, person } from './fresh-database.ts';

export type Household = { owner: string; family: string; ownerMember: string };

export async function household(): Promise<Household> {
  const owner = await person();
  const family = await db.call<string>(owner, 'create_family', {
    family_name: 'Home',
    my_display_name: 'Owner',
  });
  return { owner, family, ownerMember: await memberOf(owner) };
}

export async function memberOf(user: string): Promise<string> {
  const [member] = await db.admin<{ id: string }>('select id from family_members where user_id = $1', [user]);
  return member!.id;
}

export async function joinAs(role: string, family: string): Promise<string> {
  const user = await person();
  // The role fills both name and family_role, so a member who joins as a given role also carries
  // it as name.
  await db.admin(
    `insert into family_members (family_id, name, family_role, user_id) values ($1, $2, $2, $3)`,
    [family, role, user],
  );
  return user;
}

type AssetOptions = { value: number; principal?: number; category?: string; name?: string; start?: string };

export async function asset(home: Household, options: AssetOptions): Promise<string> {
  const id = await db.call<string>(home.owner, 'create_asset', {
    p_family: home.family,
    p_name: options.name ?? 'Fund',
    p_category: options.category ?? 'MutualFund',
    p_currency: 'VND',
    p_liquidity: 'High',
    p_start_date: options.start ?? day(-100),
    p_owner_ids: [],
    p_initial_amount: options.value,
  });
  // Compared with undefined and not by truth, so that a principal of 0 is set too. Left out, the
  // principal stays as create_asset made it.
  if (options.principal !== undefined) {
    await db.call(home.owner, 'reset_asset_cost_basis', { p_asset: id, p_principal: options.principal });
  }
  return id;
}

/**
 * Fields in more come last and override the defaults, including the balance.
 */
export async function debt(home: Household, balance: number, more: Row = {}): Promise<string> {
  const values = {
    family_id: home.family,
    name: 'Loan',
    category: 'PersonalLoan',
    current_balance: balance,
    ...more,
  };
  const [row] = await insert(home.owner, 'liabilities', values);
  return row!.id;
}

// Written straight to a table; each gives the ids of the rows it reached.
export type Reached = { id: string }[];
export const insert = (user: string, table: string, values: Row) =>
  db.call<Reached>(user, `insert ${table}`, values);
export const update = (user: string, table: string, id: string, values: Row) =>
  db.call<Reached>(user, `update ${table}`, { id, ...values });
export const remove = (user: string, table: string, id: string) =>
  db.call<Reached>(user, `delete ${table}`, { id });

/** The last and the first day that is today somewhere, and how one person writes on a device that is there. */
export async function atBothEnds(user: string) {
  const [days] = await db.admin<{ ahead: string; behind: string }>(
    'select private.latest_today() as ahead, private.earliest_today() as behind',
  );
  const where = (today: string, name: string, args: Row) =>
    db.asPerson(user, async (ask) => {
      // The true keeps the setting to the current transaction, so it has to be made through the
      // same ask as the write that follows. Another connection would not see the x-today header.
      await ask(`select set_config('request.headers', $1, true)`, [JSON.stringify({ 'x-today': today })]);
      return send(ask, name, args);
    });
  return { ...days!, where };
}

/** "value / principal" as it is stored. */
export async function worth(id: string): Promise<string> {
  const [row] = await db.admin('select current_value, principal from assets where id = $1', [id]);
  // The order of the columns in the select decides the order in the text: a value of 270 with a
  // principal of 250 reads "270 / 250".
  return Object.values(row!).join(' / ');
}

export async function owed(id: string): Promise<number> {
  const [row] = await db.admin<{ current_balance: number }>(
    'select current_balance from liabilities where id = $1',
    [id],
  );
  return row!.current_balance;
}

/** "cost_basis_delta, realized_pnl" of a cash flow. */
export async function effect(id: string): Promise<string> {
  const [row] = await db.admin('select cost_basis_delta, realized_pnl from cashflows where id = $1', [id]);
  return Object.values(row!).join(', ');
}
