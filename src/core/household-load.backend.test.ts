import { supabase } from './backend';
import { addDays } from './calendar';
import { readHousehold } from './household-load';
import { given, startHousehold, type TestHousehold } from './jest-backend';
import { send } from './server-functions';
import { today } from './today';

const day = today();
let home: TestHousehold;
let asset: string;

beforeAll(async () => {
  home = await startHousehold();
  asset = await fill();
});

afterAll(() => home.close());

/** One record of each kind that a household has, and a neighbour's. */
async function fill() {
  const { sql, familyId } = home;
  const id = await given(
    send('create_asset', {
      p_family: familyId,
      p_name: 'Cash',
      p_category: 'Cash',
      p_currency: 'EUR',
      p_liquidity: 'High',
      p_start_date: day,
      p_owner_ids: [],
      p_initial_amount: 1234.5,
    }),
  );
  await sql(
    `with debt as (
       insert into liabilities (family_id, name, category, current_balance) values ($1, 'Loan', 'Other', 900) returning id
     ), later as (
       insert into debt_payments (liability_id, direction, amount, interest, date, happened)
       select id, 'Payment', amount, 9.5, paid_on, happened
       from debt, (values (50, $3::date, false), (20, $3, true), (9.5, $4, true)) as paid (amount, paid_on, happened)
     ), owner as (
       insert into asset_contributors (asset_id, member_id) select $2, id from family_members where family_id = $1
     ), closing as (
       insert into snapshots (family_id, as_of, total_assets, total_liabilities, net_worth) values ($1, '2020-01-31', 5, 5, 0)
     )
     insert into cashflows (asset_id, type, amount, date) values ($2, 'In', 20.25, $3)`,
    [familyId, id, addDays(day, 9), addDays(day, -9)],
  );
  const goal = (p_type: string) =>
    given(
      send('save_goal', {
        p_family_id: familyId,
        p_name: p_type,
        p_type,
        p_target_amount: 5,
        p_target_date: '2050-01-01',
        p_rt_retire_age: 60,
        p_rt_monthly_spending: 5,
      }),
    );
  const [plan, archived] = [await goal('Retirement'), await goal('SaveUp')];
  await given(send('set_goal_allocations', { p_goal_id: plan.id, p_asset_ids: [id], p_percentages: [40] }));
  await given(send('set_goal_archived', { p_goal: archived.id, p_archived: true }));
  await sql(
    `with family as (insert into families (name, base_currency) values ('Next door', 'EUR') returning id)
     insert into liabilities (family_id, name, category, current_balance) select id, 'Loan', 'Other', 5 from family`,
  );
  return id;
}

test('a photo that is stored or replaced shows in the next answer', async () => {
  const photos = async () => (await given(readHousehold(day))).photos;
  const stored = [await photos()];
  for (const letter of ['a', 'b']) {
    await supabase.storage
      .from('avatars')
      .upload(`${asset}.jpg`, letter, { upsert: true, contentType: 'image/jpeg' });
    stored.push(await photos());
  }
  expect(new Set(stored).size).toBe(3);
});

test('one answer holds what the tables say, also where the database does not know it yet', async () => {
  const together = await given(readHousehold(day));
  expect(together).toMatchObject({
    goalsError: null,
    household: {
      family: { id: home.familyId },
      assets: [{ current_value: 1254.75 }],
      liabilities: [{ current_balance: 849, paid_on: addDays(day, -9) }],
      snapshots: [{ as_of: '2020-01-31' }],
      goals: [{ type: 'EmergencyFund' }, { type: 'Retirement' }],
      archivedGoals: [{ type: 'SaveUp' }],
      goalAllocations: [{ percentage: 40 }],
    },
  });
  expect(Object.values(together.household.pending.value)).toEqual([20.25]);
  expect(Object.values(together.household.pending.balance)).toEqual([-40.5]);

  await home.sql('drop function household_lists');
  const oneByOne = await given(readHousehold(day));
  const pulse = { ...together.pulse, rows: expect.anything() };
  const liabilities = together.household.liabilities.map((debt) => ({ ...debt, paid_on: undefined }));
  const household = { ...together.household, liabilities };
  expect(oneByOne).toEqual({ ...together, household, pulse, photos: expect.anything() });
});
