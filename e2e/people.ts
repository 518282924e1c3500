import type { SupabaseClient } from '@supabase/supabase-js';
import type { BrowserContext } from '@playwright/test';

import type { TestBackend } from '../local-backend/testing.ts';
import { POLICY_VERSION } from '../src/core/settings.ts';

export type Person = { client: SupabaseClient; email: string; userId: string };
export type Household = Person & { familyId: string; memberId: string };

let made = 0;
/** An address that nobody has used in this run. */
export const newAddress = (name = 'person') => `${name}.${process.pid}.${++made}@example.com`;

/** Calls a server function and gives its answer; a refusal ends the test. */
export async function call<T>(client: SupabaseClient, name: string, input: object = {}): Promise<T> {
  const { data, error } = await client.rpc(name, input);
  if (error) throw new Error(`${name}: ${error.message}`);
  return data as T;
}

/** Adds a row as the app does and gives its id. */
export async function insert(client: SupabaseClient, table: string, row: object): Promise<string> {
  const { data, error } = await client.from(table).insert(row).select('id').single();
  if (error) throw new Error(`${table}: ${error.message}`);
  return data.id as string;
}

/** A registered person who agreed to the terms. */
export async function newPerson(backend: TestBackend, fullName = 'Lan Nguyễn'): Promise<Person> {
  const email = newAddress();
  const client = await backend.signUp(email, fullName);
  for (const purpose of ['terms', 'core_processing'])
    await call(client, 'record_consent', {
      p_purpose: purpose,
      p_granted: true,
      p_policy_version: POLICY_VERSION,
      p_app_version: 'test',
    });
  const { data } = await client.auth.getUser();
  if (!data.user) throw new Error('The new person is not signed in.');
  return { client, email, userId: data.user.id };
}

export async function newHousehold(
  backend: TestBackend,
  { name = 'Gia đình Nguyễn', person = 'Lan Nguyễn', currency = 'VND' } = {},
): Promise<Household> {
  const owner = await newPerson(backend, person);
  const familyId = await call<string>(owner.client, 'create_family', {
    family_name: name,
    my_display_name: person,
    p_base_currency: currency,
  });
  const { data, error } = await owner.client.from('family_members').select('id').single();
  if (error) throw new Error(error.message);
  return { ...owner, familyId, memberId: data.id as string };
}

/** An invitation into the household, as the last part of its link. */
export const invite = (owner: Household, email: string, role = 'viewer', memberId: string | null = null) =>
  call<string>(owner.client, 'create_family_invite', {
    p_member_id: memberId,
    p_family_role: role,
    p_email: email,
  });

/** The invited person confirms their address with the mailed code and joins. */
export async function join(backend: TestBackend, { client, email }: Person, token: string) {
  await client.auth.signInWithOtp({ email });
  const code = (await backend.mailTo(email))?.code ?? '';
  const { error } = await client.auth.verifyOtp({ email, token: code, type: 'email' });
  if (error) throw error;
  await call(client, 'accept_family_invite', { p_token: token });
}

/** The browser opens the app as this person. */
export async function signInBrowser(
  context: BrowserContext,
  { client }: Pick<Person, 'client'>,
  language = 'en',
) {
  const { data } = await client.auth.getSession();
  const session = JSON.stringify(data.session);
  await context.addInitScript(
    ([kept, lang]) => {
      if (localStorage.getItem('lorimel.test.signedIn')) return;
      localStorage.setItem('lorimel.test.signedIn', '1');
      localStorage.setItem('lorimel.session', kept!);
      localStorage.setItem('lorimel.lang', lang!);
    },
    [session, language],
  );
}

const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10);

/** The little that most journeys need, in a moment: assets, a home loan, two wallets and two months of entries. */
export async function fillSmallHousehold({ client, familyId, memberId }: Household) {
  const asset = (name: string, category: string, amount: number, days: number, more: object = {}) =>
    call<string>(client, 'create_asset', {
      p_family: familyId,
      p_name: name,
      p_category: category,
      p_currency: 'VND',
      p_liquidity: category === 'RealEstate' ? 'Low' : 'High',
      p_start_date: daysAgo(days),
      p_owner_ids: [memberId],
      p_initial_amount: amount,
      ...more,
    });
  const savings = await asset('Sổ tiết kiệm', 'Savings', 420_000_000, 420);
  await asset('Căn hộ Thảo Điền', 'RealEstate', 3_200_000_000, 900);
  await asset('Vàng SJC', 'Gold', 165_000_000, 300);
  await asset('Quỹ mở cổ phiếu', 'MutualFund', 90_000_000, 200);
  await asset('Quỹ dự phòng', 'EmergencyFund', 120_000_000, 380);
  const { data: loan, error } = await client
    .from('liabilities')
    .insert({
      family_id: familyId,
      name: 'Vay mua nhà',
      category: 'Mortgage',
      lender: 'Vietcombank',
      current_balance: 1_150_000_000,
      original_amount: 1_600_000_000,
      interest_rate: 8.5,
      interest_type: 'Reducing',
      term_months: 240,
      start_date: daysAgo(900),
      owner_id: memberId,
    })
    .select('id')
    .single();
  if (error) throw new Error(error.message);
  await client
    .from('families')
    .update({ monthly_income: 65_000_000, monthly_expense: 38_000_000 })
    .eq('id', familyId);
  await call(client, 'pay_debt', {
    p_liability: loan.id,
    p_amount: 14_000_000,
    p_date: daysAgo(12),
    p_asset: savings,
    p_interest: 8_100_000,
  });
  await fillSpending(client);
}

/** Two wallets and two months of everyday entries. */
async function fillSpending(client: SupabaseClient) {
  await call(client, 'hf_ensure_default_categories');
  const wallet = async (name: string, kind: string, opening: number) =>
    (
      await call<{ id: string }>(client, 'hf_save_wallet', {
        p_id: null,
        p_name: name,
        p_kind: kind,
        p_opening_balance: opening,
      })
    ).id;
  const cash = await wallet('Tiền mặt', 'cash', 3_000_000);
  const bank = await wallet('Vietcombank', 'bank', 48_000_000);
  const { data: categories, error } = await client
    .from('hf_categories')
    .select('id, kind, default_key, system_key');
  if (error) throw new Error(error.message);
  const expenses = categories.filter(({ kind, default_key }) => kind === 'expense' && default_key);
  const salary = categories.find(({ system_key }) => system_key === 'salary');
  const entry = (
    kind: string,
    amount: number,
    category: string | undefined,
    day: number,
    from: string,
    note: string,
  ) =>
    call(client, 'hf_save_transaction', {
      p_id: null,
      p_kind: kind,
      p_wallet_id: from,
      p_to_wallet_id: null,
      p_amount: amount,
      p_category_id: category ?? null,
      p_note: note,
      p_tags: [],
      p_occurred_on: daysAgo(day),
    });
  await entry('income', 42_000_000, salary?.id, 20, bank, 'Lương');
  const notes = ['Cà phê', 'Đi chợ', 'Xăng xe', 'Tiền điện', 'Ăn tối', 'Sách cho con'];
  for (let day = 0; day < 60; day += 2) {
    const at = day / 2;
    const category = expenses[at % expenses.length];
    await entry(
      'expense',
      45_000 + ((at * 137_000) % 900_000),
      category?.id,
      day,
      at % 3 ? bank : cash,
      notes[at % notes.length]!,
    );
  }
}
