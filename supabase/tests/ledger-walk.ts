/*
 * Plays random but repeatable steps of household members against the database and checks the books
 * afterwards. Both entry points found a household and fill it, then loop: the current books shape
 * the next step, the step is tried, and a refusal counts as a fault unless its code is foreseen.
 * The walk goes one step at a time, compares the books before and after, and throws at the first
 * fault. The storm runs several such loops at once and checks the books only at the end. Draws
 * come from one sequence per walk or device, so adding, removing or reordering a draw changes what
 * a seed does.
 */
import { mulberry32 } from '../../src/goals/simulated-markets.ts';
import { faultsIn, readBooks, wrongsOf, type Books, type Leave, olderThanLink } from './books.ts';
import { day, type Access, type Refusal, type Row } from './database.ts';

// A household whose members do, at random, anything the app lets them do.

/** Repeatable chance: the same seed takes the same walk. */
export function chanceOf(seed: number) {
  const next = mulberry32(seed);
  // With 9 rows and a draw of 0.37 the index is floor(3.33) = 3. An empty list gives index 0 and
  // so undefined, which callers must handle.
  const pick = <T>(rows: readonly T[]) => rows[Math.floor(next() * rows.length)];
  return { next, pick, some: (odds: number) => next() < odds };
}
type Chance = ReturnType<typeof chanceOf>;

type Step = { who: string; what: string; args: Row };
type Home = { family: string; people: string[]; members: string[] };

const amounts = [1, 7.5, 20, 33.33, 50, 99.99, 100, 240, 500];

/** One random thing that somebody may try; many are refused. */
function chooseStep(home: Home, books: Books, { pick, some, next }: Chance): Step {
  // Not final: entry may hand the step to the owner of the entry it changes. The list of own
  // wallets below stays that of the first person picked, so such a step often names somebody
  // else's wallet.
  let who = pick(home.people)!;
  const own = books.wallets.filter(({ owner }) => owner === who);
  const amount = () => pick(amounts)!;
  // The offset runs from -24 to 5, so some dates lie ahead; past runs from -23 to 0. Both stay
  // after the -30 on which the funds made by fill start.
  const date = () => day(Math.floor(next() * 30) - 24);
  const past = () => day(-Math.floor(next() * 24));
  const maybe = <T>(odds: number, value: () => T) => (some(odds) ? value() : null);
  // Null when nothing fits. The step is then still sent with a null id, and the database has to
  // refuse it or cope with it.
  const idOf = <T extends { id: string }>(rows: T[], fits: (row: T) => boolean = () => true) =>
    pick(rows.filter(fits))?.id ?? null;
  const wallet = () => idOf(some(0.9) ? own : books.wallets);
  // The odds are drawn anew for each wallet that is not a bank, so the number of draws depends on
  // the books as well as on the seed.
  const bank = () => idOf(own, ({ kind }) => kind === 'bank' || some(0.2));
  const asset = () => idOf(books.assets);
  const debt = () => idOf(books.debts);
  const member = () => maybe(0.3, () => pick(home.members));
  const note = () => maybe(0.3, () => `note ${next()}`);
  // Categories whose key speaks of investing, repaying or borrowing pass every time and the others
  // half of the time, which makes entries tied to assets or debts more frequent.
  const category = (kind: string) =>
    idOf(
      books.categories,
      (one) => one.kind === kind && (some(0.5) || /invest|repay|borrow/.test(one.key ?? '')),
    );

  /** A new entry, or an old one with some of it changed. */
  function entry(id: string | null): Row {
    // A null id finds nothing, so old is undefined and every part is drawn afresh. The same
    // happens when oldEntry finds no entry to change.
    const old = books.entries.find((one) => one.id === id);
    if (old && some(0.9)) who = old.owner;
    // Keeping holds on to kind, wallets and category together, because a category drawn for one
    // kind would not suit another. The amount and note are drawn anew either way.
    const keeps = old !== undefined && some(0.6);
    const kind = keeps ? old.kind : pick(['expense', 'expense', 'income', 'transfer'])!;
    const chosen = keeps ? old.category : kind === 'transfer' ? null : category(kind);
    const key = books.categories.find((one) => one.id === chosen)?.key ?? '';
    // A condition that fails spreads false, which adds nothing, so the argument is absent rather
    // than null. Later spreads win: the rare p_link_asset: false replaces a true set further up.
    return {
      p_id: id,
      p_kind: kind,
      p_wallet_id: keeps ? old.from : wallet(),
      p_to_wallet_id: keeps ? old.to : kind === 'transfer' ? wallet() : null,
      p_amount: amount(),
      p_category_id: chosen,
      p_note: note(),
      p_tags: [],
      p_occurred_on: keeps && some(0.5) ? old.date : date(),
      ...(key === 'invest' &&
        some(0.7) && {
          p_link_asset: true,
          p_asset_id: asset(),
          ...(some(0.3) && { p_foreign_amount: pick([0, 3]) }),
        }),
      ...(/repay|borrow/.test(key) &&
        some(0.7) && { p_debt_link: true, p_debt_liability: debt(), p_debt_interest: maybe(0.3, () => 1) }),
      ...(some(0.05) && { p_link_asset: false, p_debt_link: false }),
      ...(some(0.15) && { p_goal_id: idOf(books.goals, ({ type }) => type === 'SaveUp'), p_goal_set: true }),
    };
  }
  // Entries tied to a cashflow or a debt movement stay in the draw with odds of 0.8 against 0.3,
  // as changing them touches more than a wallet.
  const oldEntry = () => idOf(books.entries, ({ flow, movement }) => some(flow || movement ? 0.8 : 0.3));

  function savedWallet(): Row {
    const id = maybe(0.5, wallet);
    // An existing wallet keeps its kind, and a kind is drawn only when there is none to change.
    // The sign of the opening balance follows from it: an amount of 240 opens a bank at 240 and a
    // credit card at -240.
    const kind = books.wallets.find((one) => one.id === id)?.kind ?? pick(['bank', 'credit_card'])!;
    const opening = kind === 'bank' ? amount() : -amount();
    return {
      p_id: id,
      p_name: `Wallet ${next()}`,
      p_kind: kind,
      p_opening_balance: opening,
      p_shared: some(0.5),
      p_said: some(0.5),
    };
  }
  // Ordinary outflows stay in the draw with odds of 0.9, other flows with 0.3. An amount or date
  // that is not redrawn is sent as it was, so a step may change one, both or neither.
  function changedFlow(): Row {
    const old = pick(
      books.flows.filter(({ kind, type }) => some(kind === 'Normal' && type === 'Out' ? 0.9 : 0.3)),
    );
    return {
      id: old?.id ?? null,
      amount: some(0.7) ? amount() : old?.amount,
      date: some(0.5) ? date() : old?.date,
    };
  }
  // Leaves out about seven in ten active assets, so a month is often closed with values typed for
  // only some of them.
  const typedValues = () =>
    books.assets
      .filter(({ status }) => status === 'Active' && some(0.3))
      .map(({ id }) => ({ asset_id: id, value: amount() }));
  // One income and one transfer go in the same request. The two wallets of the transfer are drawn
  // separately and may be the same one or null.
  const imported = () => {
    const income = idOf(books.categories, ({ key }) => key === 'other_income');
    const row = { kind: 'income', wallet_id: wallet(), category_id: income };
    const move = { kind: 'transfer', wallet_id: wallet(), to_wallet_id: wallet() };
    return [row, move].map((one) => ({ ...one, amount: amount(), occurred_on: date() }));
  };
  // Drawn at every step, whether or not the chosen request uses it; the same holds for the
  // archived flag. Moving these draws into the requests would change every walk.
  const closed = { p_closed: some(0.7) };
  const archived = { p_archived: some(0.5) };
  const family = { p_family: home.family };

  // Weights are relative and need not add up to anything: 16 comes up 80 times as often as 0.2.
  // Arguments are functions so that only the chosen request makes its draws. A name with a space
  // is a statement on a table, the others are database functions.
  const choices: [weight: number, what: string, args: () => Row][] = [
    [16, 'hf_save_transaction', () => entry(null)],
    [12, 'hf_save_transaction', () => entry(oldEntry())],
    [
      5,
      'hf_delete_transaction',
      () => ({ p_id: idOf(books.entries, ({ owner }) => owner === who || some(0.1)) }),
    ],
    [3, 'hf_save_wallet', savedWallet],
    [1, 'hf_archive_wallet', () => ({ p_id: wallet(), ...archived })],
    [1, 'hf_delete_wallet', () => ({ p_id: wallet() })],
    [
      1,
      'hf_set_wallet_member_role',
      () => ({ p_wallet: wallet(), p_user: pick(home.people), p_role: pick(['view', 'add', 'full']) }),
    ],
    [2, 'hf_rebalance_wallet', () => ({ p_wallet: wallet(), p_actual: amount(), p_on: past() })],
    [1, 'hf_import_set_opening', () => ({ p_wallet: wallet(), p_balance: amount(), p_on: date() })],
    [0.5, 'hf_import_txns', () => ({ p_rows: imported() })],
    [
      2,
      'hf_create_card_wallet',
      () => ({
        p_name: `Card ${next()}`,
        p_mode: pick(['none', 'new', 'existing']),
        p_liability: debt(),
        p_balance: amount(),
      }),
    ],
    [
      4,
      'hf_link_card_wallet',
      () => ({
        p_wallet: idOf(own, (one) => one.kind === 'credit_card' && !one.debt),
        p_mode: pick(['new', 'existing']),
        p_keep: pick(['wallet', 'wealth']),
        p_liability: idOf(books.debts, (one) => one.category === 'CreditCard'),
      }),
    ],
    [1, 'hf_unlink_card_wallet', () => ({ p_wallet: idOf(own, (one) => one.debt !== null) })],
    [0.2, 'hf_delete_my_data', () => ({})],
    [
      1,
      'hf_merge_category',
      () => {
        // Only a category of the person's own is merged away, into one of the same kind. Without
        // one, p_from is null and the target is looked for among expenses.
        const from = pick(books.categories.filter(({ owner }) => owner === who));
        return { p_from: from?.id ?? null, p_into: category(from?.kind ?? 'expense') };
      },
    ],

    [
      3,
      'create_asset',
      () => ({
        ...family,
        p_name: 'Asset',
        p_category: pick(['MutualFund', 'EmergencyFund', 'Cash']),
        p_currency: 'VND',
        p_liquidity: 'High',
        p_start_date: date(),
        p_owner_ids: some(0.5) ? [pick(home.members)] : [],
        p_initial_amount: amount(),
      }),
    ],
    [
      9,
      'insert cashflows',
      () => ({
        asset_id: asset(),
        type: pick(['In', 'Out']),
        amount: amount(),
        date: date(),
        value_before: maybe(0.1, () => amount() * 3),
        foreign_amount: maybe(0.2, () => 3),
        contributor_id: member(),
      }),
    ],
    [6, 'update cashflows', changedFlow],
    [4, 'delete_cashflow', () => ({ p_id: idOf(books.flows) })],
    [3, 'revalue_asset', () => ({ p_asset: asset(), p_new_value: amount() * 2 })],
    [1, 'reset_asset_cost_basis', () => ({ p_asset: asset(), p_principal: amount() })],
    [1, 'set_asset_closed', () => ({ p_asset: idOf(books.assets, ({ value }) => value === 0), ...closed })],
    [
      3,
      'create_transfer',
      () => ({
        p_from: asset(),
        p_to: asset(),
        p_amount: amount(),
        p_date: date(),
        p_foreign_amount: maybe(0.2, () => 2),
      }),
    ],
    [
      4,
      'wealth_withdraw_to_wallet',
      () => ({
        p_asset_id: asset(),
        p_amount: amount(),
        p_date: date(),
        p_note: note(),
        p_contributor: member(),
        p_foreign_amount: null,
        p_value_before: maybe(0.2, () => amount() * 3),
        p_wallet_id: bank(),
      }),
    ],
    [0.5, 'merge_assets', () => ({ p_target: asset(), p_sources: [asset()] })],
    [0.5, 'delete assets', () => ({ id: asset() })],

    [
      2,
      'insert liabilities',
      () => ({
        family_id: home.family,
        name: 'Debt',
        category: pick(['Other', 'CreditCard']),
        current_balance: amount() * 3,
      }),
    ],
    [1, 'update liabilities', () => ({ id: debt(), current_balance: amount() * 2 })],
    [
      6,
      'pay_debt',
      () => ({
        p_liability: debt(),
        p_amount: amount(),
        p_date: date(),
        p_asset: maybe(0.5, asset),
        p_interest: maybe(0.3, () => 1),
        p_note: note(),
      }),
    ],
    [
      4,
      'charge_debt',
      () => ({ p_liability: debt(), p_amount: amount(), p_date: date(), p_asset: maybe(0.3, asset) }),
    ],
    [
      4,
      'edit_debt_payment',
      () => ({
        p_id: idOf(books.movements),
        p_amount: amount(),
        p_date: date(),
        p_interest: pick([null, 0, 1, 20]),
        p_note: note(),
      }),
    ],
    [3, 'delete_debt_payment', () => ({ p_id: idOf(books.movements) })],
    [
      1,
      'set_liability_closed',
      () => ({ p_liability: idOf(books.debts, ({ balance }) => balance === 0), ...closed }),
    ],
    [0.5, 'delete liabilities', () => ({ id: debt() })],

    [1, 'close_month', () => ({ ...family, p_as_of: past(), p_values: JSON.stringify(typedValues()) })],
    [1, 'delete_snapshot', () => ({ p_id: idOf(books.closings) })],
    [
      0.5,
      'save_goal',
      () => ({
        p_family_id: home.family,
        p_name: 'Trip',
        p_type: 'SaveUp',
        p_target_amount: 1000,
        p_target_date: day(900),
      }),
    ],
    [
      2,
      'set_goal_allocations',
      () => ({
        p_goal_id: idOf(books.goals, ({ type }) => type === 'SaveUp' || some(0.2)),
        p_asset_ids: [asset(), asset()],
        p_percentages: [pick([10, 40, 60]), pick([10, 40, 60])],
      }),
    ],
    [0.3, 'set_goal_archived', () => ({ p_goal: idOf(books.goals), ...archived })],
    [0.3, 'delete goals', () => ({ id: idOf(books.goals) })],
    [0.3, 'delete_my_account', () => ({ p_role: pick(roles.slice(1)) })],
    [0.3, 'change_base_currency', () => ({ p_to: pick(['USD', 'EUR']), p_rate: pick([0.7, 1.3, 3]) })],
    [0.3, 'unlink_member_account', () => ({ p_member_id: pick(home.members) })],
    [
      0.4,
      'update family_members',
      () => ({ id: pick(home.members), family_role: pick(['full', 'basic', 'viewer']) }),
    ],
  ];
  // Each weight is taken off until the rest falls below zero. With weights 16, 12 and 5 a start of
  // 20 goes to 4 and then -8, which picks the second. The fallback to the first choice covers a
  // rest that rounding keeps from going negative.
  let left = next() * choices.reduce((total, [weight]) => total + weight, 0);
  const [, what, args] = choices.find(([weight]) => (left -= weight) < 0) ?? choices[0]!;
  const given = args(); // May also settle who acts.
  return { who, what, args: given };
}

/**
 * Looked up by leaveOf after its special cases, which return first. A request not named here gets
 * an empty list, so any change beyond its dated rows and their effect is reported as wrong.
 */
const leaves: Record<string, Leave[]> = {
  hf_save_wallet: ['wallet'],
  hf_import_set_opening: ['wallet'],
  revalue_asset: ['asset'],
  reset_asset_cost_basis: ['principal'],
  merge_assets: ['asset', 'principal'],
  'delete assets': ['closing'],
  'update liabilities': ['debt'],
  delete_debt_payment: ['pairs'], // What a viewer bought stays in their wallet.
  close_month: ['asset', 'closing', 'closings'],
  delete_snapshot: ['closings'],
  change_base_currency: ['asset', 'principal', 'debt', 'wallet', 'closing', 'closed books', 'closings'],
};

/** What a step may change besides dated rows and their effect. */
function leaveOf({ what, args }: Step, before: Books): Leave[] {
  if (what === 'hf_save_transaction' && olderThanLink(before, args.p_id)) return ['debt'];
  // Somebody takes back what a wallet was said to hold, or says it anew.
  const saysAnew = ({ id, said }: Books['wallets'][number]) =>
    said.some((one) => one.id === args.p_id || (id === args.p_wallet && String(args.p_on) < one.on));
  // Say a wallet has a stated balance on the 20th and is rebalanced as of the 5th. If an entry of
  // the wallet dates from the 1st, nothing else may change and the list is empty. If its entries
  // all date from the 5th or later, the wallet itself may change. With no stated balance affected,
  // the wallet may change in either case.
  if (what === 'hf_rebalance_wallet') {
    // Before its first entry only the balance that a wallet began with can be wrong.
    const isFirst = before.entries.every(
      ({ from, to, date }) => ![from, to].includes(String(args.p_wallet)) || date >= String(args.p_on),
    );
    return before.wallets.some(saysAnew) && !isFirst ? [] : ['wallet'];
  }
  // Dates are compared as text, which works for year-month-day strings. A step without p_on
  // compares the word 'undefined', which sorts after any digit, so naming a wallet alone does not
  // count as saying its balance anew.
  if (before.wallets.some(saysAnew)) return ['wallet'];
  // The side that is not kept may change. Mode 'new' decides before p_keep does: with 'new' and
  // 'wealth' it is still the debt that may change.
  if (what === 'hf_link_card_wallet')
    return [args.p_mode === 'new' || args.p_keep === 'wallet' ? 'debt' : 'wallet'];
  // Only a new cashflow and a withdrawal to a wallet carry a value before. A missing or null one
  // falls through to the table.
  if (!(args.value_before ?? args.p_value_before)) return leaves[what] ?? [];
  // What somebody typed to be gone cost something again once its sale is recorded.
  const isGone = ({ id, value, principal }: Books['assets'][number]) =>
    value === 0 && principal === 0 && Object.values(args).includes(id);
  // An asset at value 0 and principal 0 that any argument names lets both figures change;
  // otherwise a typed value before may move the value only.
  return before.assets.some(isGone) ? ['asset', 'principal'] : ['asset'];
}

/** Refusals with a sentence for people, and those for want of a right. */
const foreseen = new Set(['P0001', '42501']);

/** Tries one step; the refusal when there was one. */
async function take({ call }: Access, { who, what, args }: Step): Promise<Refusal | undefined> {
  try {
    await call(who, what, args);
  } catch (error) {
    // An error without a code, such as a TypeError, is a failure of the test itself and is thrown
    // on. Everything else is handed back for the caller to judge by its code.
    const { code = '', hint = '', message = '' } = error as Partial<Refusal>;
    if (code === '') throw error;
    return { code, hint, message };
  }
  return undefined;
}

/**
 * The order ties three lists together: people[i] holds roles[i], and members, which leaves out the
 * owner, is shifted by one, so members[0] belongs to people[1].
 */
const roles = ['owner', 'full', 'basic'];

/** A new household with three accounts. */
export async function foundHome({ addPerson, admin, call }: Access, name: string): Promise<Home> {
  const people = [];
  for (const role of roles) people.push(await addPerson(`${role}.${name}@example.com`));
  // The first person founds the family and is therefore missing from the insert below, which adds
  // only the other two with their accounts already attached.
  const family = await call<string>(people[0]!, 'create_family', {
    family_name: name,
    my_display_name: 'owner',
  });
  const rows = await admin<{ id: string }>(
    `insert into family_members (family_id, name, family_role, user_id)
     select $1, role, role, person from unnest($2::text[], $3::uuid[]) as given (role, person) returning id`,
    [family, roles.slice(1), people.slice(1)],
  );
  return { family, people, members: rows.map(({ id }) => id) };
}

/** Accounts that were removed come back, and others for deleted ones, so that the walk goes on. */
async function rejoin({ addPerson, admin }: Access, { people, members }: Home) {
  const there = await admin<{ id: string }>('select id from auth.users where id = any ($1)', [people]);
  // Replaces the id inside the shared array, so that later steps and readings of the books use the
  // new account. The old id serves as the name in the new address, which keeps addresses distinct.
  for (const [index, person] of people.entries())
    if (!there.some(({ id }) => id === person)) people[index] = await addPerson(`${person}@example.com`);
  // Only members left without an account are touched, so a role changed by an earlier step
  // survives for those who still have theirs. Somebody who comes back gets the role they started
  // with.
  await admin(
    `update family_members set user_id = person, family_role = role
     from unnest($1::uuid[], $2::text[], $3::uuid[]) as given (member, role, person) where id = member and user_id is null`,
    [members, roles.slice(1), people.slice(1)],
  );
}

/** Something to begin with, for everybody. */
async function fill({ call }: Access, { family, people }: Home) {
  // These requests bypass take, so a refusal here throws and ends the run before any random step.
  // Each person gets their own bank, card, fund, loan and goal, so that early steps find something
  // to work on.
  for (const who of people) {
    const bank = { p_id: null, p_name: 'Bank', p_kind: 'bank', p_opening_balance: 1000, p_shared: true };
    await call(who, 'hf_ensure_default_categories');
    await call(who, 'hf_save_wallet', bank);
    await call(who, 'hf_create_card_wallet', { p_name: 'Card', p_mode: 'new', p_balance: 300 });
    await call(who, 'create_asset', {
      p_family: family,
      p_name: 'Fund',
      p_category: 'MutualFund',
      p_currency: 'VND',
      p_liquidity: 'High',
      p_start_date: day(-30),
      p_owner_ids: [],
      p_initial_amount: 800,
    });
    await call(who, 'insert liabilities', {
      family_id: family,
      name: 'Loan',
      category: 'Other',
      current_balance: 600,
    });
    const trip = { p_name: 'Trip', p_type: 'SaveUp', p_target_amount: 1000, p_target_date: day(900) };
    await call(who, 'save_goal', { p_family_id: family, ...trip });
  }
}

/** Takes random steps and stops at the first that leaves anything wrong. */
export async function walk(access: Access, seed: number, steps: number): Promise<void> {
  const chance = chanceOf(seed);
  const home = await foundHome(access, `walk${seed}`);
  await fill(access, home);
  // The state after one accepted step serves as the state before the next. A refused step reads
  // nothing, so if it changed anything after all, that shows up in the comparison after the next
  // accepted step.
  let before = await readBooks(access.admin, home.family, home.people);
  for (let count = 1; count <= steps; count++) {
    const step = chooseStep(home, before, chance);
    const refusal = await take(access, step);
    const faults = refusal && !foreseen.has(refusal.code) ? [`${refusal.code} ${refusal.message}`] : [];
    if (!refusal) {
      // Matches delete_my_account and unlink_member_account. This has to come before the reading
      // below, which needs the new ids in home.people.
      if (/account/.test(step.what)) await rejoin(access, home);
      const after = await readBooks(access.admin, home.family, home.people);
      // When midnight falls between the two readings, both checks are left out for this step, and
      // the walk goes on from the new books.
      if (before.today === after.today)
        faults.push(...faultsIn(after), ...wrongsOf(before, after, leaveOf(step, before)));
      before = after;
    }
    // The seed and the step number in the message are what is needed to take the same walk again
    // up to this point.
    if (faults.length > 0) {
      throw new Error(
        `Seed ${seed}, step ${count}: ${step.what} ${JSON.stringify(step.args)}\n${faults.join('\n')}`,
      );
    }
  }
}

/** Several devices of one household take random steps at the same time; everything that is wrong afterwards. */
export async function storm(access: Access, seed: number, devices: number, steps: number): Promise<string[]> {
  const home = await foundHome(access, `storm${seed}`);
  await fill(access, home);
  const faults: string[] = [];
  const look = () => readBooks(access.admin, home.family, home.people);
  async function act(device: number) {
    // Each device gets its own sequence: seed 7 and device 2 give 7002. Sequences of neighbouring
    // seeds stay apart as long as there are fewer than 1000 devices.
    const chance = chanceOf(seed * 1000 + device);
    for (let count = 0; count < steps; count++) {
      // Other devices may act between this reading and the request, so a step can rest on books
      // that are already out of date. A foreseen refusal is then a normal result.
      const step = chooseStep(home, await look(), chance);
      const refusal = await take(access, step);
      if (refusal && !foreseen.has(refusal.code))
        faults.push(`${step.what}: ${refusal.code} ${refusal.message}`);
    }
  }
  await Promise.all(Array.from({ length: devices }, (_, device) => act(device)));
  // With steps overlapping, no change can be put down to a single one, so there is no comparison
  // of before and after. What is checked is whether the final books agree with themselves, once
  // every device has finished.
  return [...faults, ...faultsIn(await look())];
}
