import type { Access, Refusal, Row } from './database.ts';

// A household whose members do anything the app lets them do, at random, and what must hold whatever they did.

type Wallet = {
  id: string;
  owner: string;
  kind: string;
  opening: number;
  balance: number;
  debt: string | null;
  archived: boolean;
  shared: boolean;
};
type Entry = {
  id: string;
  owner: string;
  kind: string;
  amount: number;
  from: string;
  to: string | null;
  category: string | null;
  date: string;
  note: string | null;
  flow: string | null;
  movement: string | null;
  wealth: boolean;
};
type Asset = {
  id: string;
  value: number;
  principal: number;
  status: string;
  category: string;
  currency: string;
};
type Flow = {
  id: string;
  asset: string;
  type: string;
  kind: string;
  amount: number;
  date: string;
  note: string | null;
  debt: string | null;
  transfer: string | null;
  basis: number;
  gain: number | null;
  member: string | null;
};
type Debt = { id: string; balance: number; status: string; category: string };
type Movement = {
  id: string;
  debt: string;
  direction: string;
  amount: number;
  interest: number;
  date: string;
  note: string | null;
  flow: string | null;
  member: string | null;
};
type Closing = { id: string; date: string; assets: number; debts: number; net: number; rows: number | null };
type Share = { goal: string; asset: string; share: number };
export type Books = {
  today: string;
  wallets: Wallet[];
  entries: Entry[];
  assets: Asset[];
  flows: Flow[];
  debts: Debt[];
  movements: Movement[];
  closings: Closing[];
  shares: Share[];
  goals: { id: string; type: string; archived: boolean }[];
  categories: { id: string; kind: string; key: string | null; owner: string | null }[];
};

const list = (columns: string, from: string, order: string) =>
  `coalesce((select json_agg(json_build_object(${columns}) order by ${order}) from ${from}), '[]')`;

/** Everything that a household and its people have stored. */
async function read(admin: Access['admin'], family: string, people: string[]): Promise<Books> {
  const assets = '(select id from assets where family_id = $1)';
  const debts = '(select id from liabilities where family_id = $1)';
  const [row] = await admin<{ books: Books }>(
    `select json_build_object('today', (now() at time zone 'utc')::date,
      'wallets', ${list(
        `'id', id, 'owner', owner_id, 'kind', kind, 'opening', opening_balance, 'balance', balance, 'debt', liability_id,
         'archived', archived_at is not null, 'shared', shared`,
        'hf_wallets join hf_wallet_balances on wallet_id = id where owner_id = any ($2)',
        'created_at, id',
      )},
      'entries', ${list(
        `'id', id, 'owner', owner_id, 'kind', kind, 'amount', amount, 'from', wallet_id, 'to', to_wallet_id, 'category', category_id,
         'date', occurred_on, 'note', note, 'flow', asset_cashflow_id, 'movement', debt_payment_id, 'wealth', from_wealth`,
        'hf_transactions where wallet_id in (select id from hf_wallets where owner_id = any ($2))',
        'created_at, amount, id',
      )},
      'assets', ${list(
        `'id', id, 'value', current_value, 'principal', principal, 'status', status, 'category', category, 'currency', currency`,
        'assets where family_id = $1',
        'created_at, id',
      )},
      'flows', ${list(
        `'id', id, 'asset', asset_id, 'type', type, 'kind', kind, 'amount', amount, 'date', date, 'note', note, 'debt', liability_id,
         'transfer', transfer_group_id, 'basis', cost_basis_delta, 'gain', realized_pnl, 'member', contributor_id`,
        `cashflows where asset_id in ${assets}`,
        'created_at, type, id',
      )},
      'debts', ${list(
        `'id', id, 'balance', current_balance, 'status', status, 'category', category`,
        'liabilities where family_id = $1',
        'created_at, id',
      )},
      'movements', ${list(
        `'id', id, 'debt', liability_id, 'direction', direction, 'amount', amount, 'interest', interest, 'date', date, 'note', note,
         'flow', cashflow_id, 'member', contributor_id`,
        `debt_payments where liability_id in ${debts}`,
        'created_at, amount, id',
      )},
      'closings', ${list(
        `'id', id, 'date', as_of, 'assets', total_assets, 'debts', total_liabilities, 'net', net_worth,
         'rows', (select sum(value) from asset_snapshots where snapshot_id = id)`,
        'snapshots where family_id = $1',
        'as_of',
      )},
      'shares', ${list(`'goal', goal_id, 'asset', asset_id, 'share', percentage`, `goal_allocations where asset_id in ${assets}`, 'created_at, percentage')},
      'goals', ${list(`'id', id, 'type', type, 'archived', archived_at is not null`, 'goals where family_id = $1', 'created_at, id')},
      'categories', ${list(
        `'id', id, 'kind', kind, 'key', system_key, 'owner', owner_id`,
        'hf_categories where owner_id is null or owner_id = any ($2)',
        'sort, name',
      )}) as books`,
    [family, people],
  );
  return row!.books;
}

const cents = (amount: number) => Math.round(amount * 100);
const sum = <T>(rows: T[], amount: (row: T) => number) =>
  rows.reduce((total, row) => total + cents(amount(row)), 0);
const inAsset = (flow: Flow) => (flow.type === 'In' ? flow.amount : -flow.amount);
const inDebt = (movement: Movement) =>
  movement.direction === 'Charge' ? movement.amount : movement.interest - movement.amount;
const inWallet = (wallet: string) => (entry: Entry) =>
  entry.from === wallet && entry.kind !== 'income' ? -entry.amount : entry.amount;
const touches = (wallet: string) => (entry: Entry) => entry.from === wallet || entry.to === wallet;

/** What stands in a record besides its dated rows: it moves only when somebody says what the record is worth. */
const restOf = {
  wallet: (books: Books, { id, balance }: Wallet) =>
    cents(balance) - sum(books.entries.filter(touches(id)), inWallet(id)),
  asset: (books: Books, { id, value }: Asset) =>
    cents(value) -
    sum(
      books.flows.filter(({ asset }) => asset === id),
      inAsset,
    ),
  principal: (books: Books, { id, principal }: Asset) =>
    cents(principal) -
    sum(
      books.flows.filter(({ asset }) => asset === id),
      ({ basis }) => basis,
    ),
  debt: (books: Books, { id, balance }: Debt) =>
    cents(balance) -
    sum(
      books.movements.filter(({ debt }) => debt === id),
      inDebt,
    ),
  closing: (_: Books, { assets, rows }: Closing) => cents(assets) - cents(rows ?? 0),
};

const ahead =
  ({ today }: Books) =>
  ({ date }: { date: string }) =>
    date > today;

/** What a card wallet and its debt hold without the other side: only records from before the two were linked. */
function unpaired({ wallets, entries, movements }: Books): string[] {
  const paired = new Set(entries.map(({ movement }) => movement));
  return wallets.flatMap(({ id, debt }) => {
    const own = new Set(
      movements.filter((movement) => movement.debt === debt).map((movement) => movement.id),
    );
    return [
      ...entries.filter((entry) => debt && touches(id)(entry) && !own.has(entry.movement ?? '')),
      ...movements.filter(
        (movement) => debt && own.has(movement.id) && inDebt(movement) !== 0 && !paired.has(movement.id),
      ),
    ].map((row) => `${id} ${row.id}`);
  });
}

/** Everything about a household's books that is wrong in itself. */
export function faultsIn(books: Books): string[] {
  const faults: string[] = [];
  const must = (holds: boolean, fault: string) => void (holds || faults.push(fault));
  const flowOf = new Map(books.flows.map((flow) => [flow.id, flow]));
  const movementOf = new Map(books.movements.map((movement) => [movement.id, movement]));
  const cards = new Map(
    books.wallets.flatMap((wallet) => (wallet.debt ? [[wallet.debt, wallet] as const] : [])),
  );

  for (const wallet of books.wallets) {
    const entries = books.entries.filter(touches(wallet.id));
    if (!wallet.debt) {
      must(
        restOf.wallet(books, wallet) === cents(wallet.opening),
        `wallet ${wallet.id} is not opening plus entries`,
      );
      continue;
    }
    const debt = books.debts.find(({ id }) => id === wallet.debt);
    must(debt?.status === 'Active' && !wallet.archived, `card ${wallet.id} shows a debt that is not open`);
    if (!debt) continue;
    const movements = books.movements.filter((movement) => movement.debt === debt.id);
    const shown = cents(wallet.balance) - sum(entries.filter(ahead(books)), inWallet(wallet.id));
    const owed = cents(debt.balance) - sum(movements.filter(ahead(books)), inDebt);
    must(shown === -owed, `card ${wallet.id} shows ${shown}, its debt is ${owed}`);
  }

  for (const entry of books.entries) {
    const flow = entry.flow ? flowOf.get(entry.flow) : undefined;
    const movement = entry.movement ? movementOf.get(entry.movement) : undefined;
    must(!entry.flow || flow !== undefined, `entry ${entry.id} lost its cash flow`);
    must(!entry.movement || movement !== undefined, `entry ${entry.id} lost its movement`);
    if (flow) {
      must(
        flow.amount === entry.amount && flow.date === entry.date && flow.note === entry.note,
        `entry ${entry.id} and its cash flow differ`,
      );
      must(
        (flow.type === 'Out') === (entry.kind === 'income'),
        `entry ${entry.id} runs against its cash flow`,
      );
    }
    if (movement) {
      const amount = movement.amount - (entry.wealth ? movement.interest : 0);
      must(
        cents(amount) === cents(entry.amount) && movement.date === entry.date && movement.note === entry.note,
        `entry ${entry.id} and its movement differ`,
      );
    }
  }

  for (const flow of books.flows) {
    must(
      flow.type === 'In' || cents(flow.gain ?? NaN) === cents(flow.amount + flow.basis),
      `gain of cash flow ${flow.id}`,
    );
    if (flow.debt && (flow.kind === 'DebtPayment' || flow.type === 'In')) {
      const movement = books.movements.find((one) => one.flow === flow.id);
      must(
        movement?.debt === flow.debt && movement.amount === flow.amount && movement.date === flow.date,
        `cash flow ${flow.id} of debt ${flow.debt} has no movement like it`,
      );
    }
  }
  for (const [transfer, legs] of Map.groupBy(books.flows, (flow) => flow.transfer)) {
    if (transfer === null) continue;
    const [one, other] = legs;
    must(
      legs.length === 1 || // The other asset was deleted.
        (legs.length === 2 &&
          one?.amount === other?.amount &&
          one?.date === other?.date &&
          one?.type !== other?.type),
      `the legs of transfer ${transfer} differ`,
    );
  }

  for (const { id, value, status } of books.assets) {
    must(value >= 0, `asset ${id} is below zero`);
    must(status === 'Active' || value === 0, `closed asset ${id} holds value`);
  }
  for (const { id, balance, status } of books.debts) {
    must(balance >= 0, `debt ${id} is below zero`);
    must(status === 'Active' || !cards.has(id), `closed debt ${id} has a card`);
  }
  for (const [asset, shares] of Map.groupBy(books.shares, (share) => share.asset)) {
    must(sum(shares, ({ share }) => share) <= 10_000, `asset ${asset} is promised more than once`);
  }
  for (const { date, assets, debts, net } of books.closings) {
    must(cents(net) === cents(assets - debts), `the closing of ${date} does not add up`);
  }
  return faults;
}

/** What a step may do besides adding, changing and deleting dated rows. */
type Leave = keyof typeof restOf | 'closed books' | 'closings';

/** Everything one step changed that it had no leave to. */
function wrongsOf(before: Books, after: Books, leave: Leave[]): string[] {
  const wrongs: string[] = [];
  function keeps<T extends { id: string }>(
    name: keyof typeof restOf,
    was: T[],
    is: T[],
    rest: (books: Books, row: T) => number,
  ) {
    if (leave.includes(name)) return;
    for (const old of was) {
      const now = is.find(({ id }) => id === old.id);
      if (now && rest(before, old) !== rest(after, now)) {
        wrongs.push(`${name} ${old.id}: ${rest(before, old)} besides its rows became ${rest(after, now)}`);
      }
    }
  }
  const stillLinked = new Set(after.wallets.filter(({ debt }) => debt).map(({ id }) => id));
  const alone = before.wallets.filter(({ id, debt }) => !debt || !stillLinked.has(id));
  keeps('wallet', alone, after.wallets, restOf.wallet);
  keeps('asset', before.assets, after.assets, restOf.asset);
  keeps('principal', before.assets, after.assets, restOf.principal);
  keeps('debt', before.debts, after.debts, restOf.debt);
  keeps('closing', before.closings, after.closings, restOf.closing);

  for (const leg of before.flows) {
    const stands = (flow: Flow) =>
      flow.transfer === leg.transfer && after.flows.some(({ id }) => id === flow.id);
    const gone =
      leg.transfer &&
      !after.flows.some(({ id }) => id === leg.id) &&
      after.assets.some(({ id }) => id === leg.asset);
    if (gone && before.flows.some(stands)) wrongs.push(`one leg of transfer ${leg.transfer} stands alone`);
  }
  const halves = new Set(unpaired(before));
  const linkedBefore = new Set(before.wallets.filter(({ debt }) => debt).map(({ id }) => id));
  for (const half of unpaired(after)) {
    if (!halves.has(half) && linkedBefore.has(half.split(' ')[0]!))
      wrongs.push(`half of a pair stands alone: ${half}`);
  }

  const closed = before.closings.at(-1)?.date ?? '';
  const inside = ({ date }: { date: string }) => date <= closed;
  const fixed = ({ flows, movements }: Books) =>
    [
      ...flows.filter(inside).map(({ id, type, amount, date, member }) => [id, type, amount, date, member]),
      ...movements
        .filter(inside)
        .map(({ id, amount, interest, date, member }) => [id, amount, interest, date, member]),
    ].map(String);
  if (!leave.includes('closed books') && fixed(before).toSorted().join() !== fixed(after).toSorted().join()) {
    wrongs.push(`something changed inside the books closed on ${closed}`);
  }
  const totals = ({ closings }: Books) =>
    closings.map(({ id, date, assets, debts }) => [id, date, assets, debts]).join();
  if (!leave.includes('closings') && totals(before) !== totals(after)) wrongs.push('a closing changed');
  return wrongs;
}

/** Repeatable chance: the same seed takes the same walk. */
export function chanceOf(seed: number) {
  let state = seed;
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
  const pick = <T>(rows: readonly T[]) => rows[Math.floor(next() * rows.length)];
  return { next, pick, some: (odds: number) => next() < odds };
}
export type Chance = ReturnType<typeof chanceOf>;

export const day = (offset: number) => new Date(Date.now() + offset * 86_400_000).toISOString().slice(0, 10);

type Step = { who: string; what: string; args: Row; leave?: Leave[] };
type Home = { family: string; people: string[]; members: string[] };

const amounts = [1, 7.5, 20, 33.33, 50, 99.99, 100, 240, 500];

/** One random thing that somebody may try; many are refused. */
function chooseStep(home: Home, books: Books, { pick, some, next }: Chance): Step | undefined {
  const who = pick(home.people)!;
  const amount = () => pick(amounts)!;
  const date = () => day(Math.floor(next() * 30) - 24);
  const idOf = (rows: { id: string }[]) => pick(rows)?.id ?? null;
  const maybe = <T>(odds: number, value: () => T) => (some(odds) ? value() : null);
  const own = books.wallets.filter(({ owner }) => owner === who);
  const [wallet, asset, debt] = [
    () => idOf(some(0.9) ? own : books.wallets),
    () => idOf(books.assets),
    () => idOf(books.debts),
  ];
  const category = (kind: string) =>
    idOf(
      books.categories.filter(
        (one) => one.kind === kind && (some(0.5) ? /invest|repay|borrow/.test(one.key ?? '') : true),
      ),
    );

  const entry = (id: string | null): Step => {
    const old = books.entries.find((one) => one.id === id);
    const kind = old && some(0.8) ? old.kind : pick(['expense', 'expense', 'income', 'transfer'])!;
    const keeps = old !== undefined && some(0.6);
    const chosen = keeps ? old.category : kind === 'transfer' ? null : category(kind);
    const key = books.categories.find((one) => one.id === chosen)?.key;
    const [link, repays] = [
      key === 'invest' && some(0.7),
      (key === 'debt_repay' || key === 'borrow') && some(0.7),
    ];
    const paid = amount();
    return {
      who: old && some(0.9) ? old.owner : who,
      what: 'hf_save_transaction',
      args: {
        p_id: id,
        p_kind: kind,
        p_wallet_id: keeps ? old.from : wallet(),
        p_to_wallet_id: kind === 'transfer' ? (keeps && old.to ? old.to : wallet()) : null,
        p_amount: paid,
        p_category_id: kind === 'transfer' ? null : chosen,
        p_note: maybe(0.3, () => `note ${paid}`),
        p_tags: [],
        p_occurred_on: keeps && some(0.5) ? old.date : date(),
        ...(link && { p_link_asset: true, p_asset_id: asset() }),
        ...(repays && { p_debt_link: true, p_debt_liability: debt(), p_debt_interest: maybe(0.3, () => 1) }),
        ...(!link && !repays && some(0.1) && { p_link_asset: false, p_debt_link: false }),
      },
    };
  };
  const flow = (): Step => {
    const type = pick(['In', 'Out'])!;
    const typed = type === 'Out' && some(0.2) ? amount() * 3 : null;
    return {
      who,
      what: 'insert cashflows',
      args: {
        asset_id: asset(),
        type,
        amount: amount(),
        date: date(),
        value_before: typed,
        foreign_amount: maybe(0.2, () => 3),
        contributor_id: maybe(0.3, () => pick(home.members)),
      },
      leave: typed === null ? [] : ['asset'],
    };
  };

  const steps: [weight: number, step: () => Step][] = [
    [16, () => entry(null)],
    [
      12,
      () =>
        entry(idOf(books.entries.filter(({ flow: tied, movement }) => some(tied || movement ? 0.8 : 0.3)))),
    ],
    [
      5,
      () => ({
        who,
        what: 'hf_delete_transaction',
        args: { p_id: idOf(books.entries.filter((one) => one.owner === who || some(0.1))) },
      }),
    ],
    [
      3,
      () => {
        const id = maybe(0.5, wallet);
        const kind = books.wallets.find((one) => one.id === id)?.kind ?? pick(['bank', 'credit_card'])!;
        const args = {
          p_id: id,
          p_name: `Wallet ${next()}`,
          p_kind: kind,
          p_opening_balance: kind === 'bank' ? amount() : -amount(),
          p_shared: some(0.5),
        };
        return { who, what: 'hf_save_wallet', args, leave: ['wallet'] };
      },
    ],
    [1, () => ({ who, what: 'hf_archive_wallet', args: { p_id: wallet(), p_archived: some(0.4) } })],
    [1, () => ({ who, what: 'hf_delete_wallet', args: { p_id: wallet() } })],
    [
      1,
      () => {
        const args = { p_wallet: wallet(), p_user: pick(home.people), p_role: pick(['view', 'add', 'full']) };
        return { who, what: 'hf_set_wallet_member_role', args };
      },
    ],
    [
      2,
      () => ({
        who,
        what: 'hf_rebalance_wallet',
        args: { p_wallet: wallet(), p_actual: amount(), p_on: day(-Math.floor(next() * 9)) },
        leave: ['wallet'],
      }),
    ],
    [
      1,
      () => ({
        who,
        what: 'hf_import_set_opening',
        args: { p_wallet: wallet(), p_balance: amount(), p_on: date() },
        leave: ['wallet'],
      }),
    ],
    [
      2,
      () => {
        const args = {
          p_name: `Card ${next()}`,
          p_mode: pick(['none', 'new', 'existing']),
          p_liability: debt(),
          p_balance: amount(),
        };
        return { who, what: 'hf_create_card_wallet', args };
      },
    ],
    [
      4,
      () => {
        const cards = own.filter((one) => one.kind === 'credit_card' && !one.debt);
        const cardDebts = books.debts.filter((one) => one.category === 'CreditCard');
        const [mode, keep] = [pick(['new', 'existing']), pick(['wallet', 'wealth'])];
        const args = { p_wallet: idOf(cards), p_mode: mode, p_keep: keep, p_liability: idOf(cardDebts) };
        return {
          who,
          what: 'hf_link_card_wallet',
          args,
          leave: [mode === 'new' || keep === 'wallet' ? 'debt' : 'wallet'],
        };
      },
    ],
    [
      1,
      () => ({ who, what: 'hf_unlink_card_wallet', args: { p_wallet: idOf(own.filter((one) => one.debt)) } }),
    ],
    [
      3,
      () => {
        const args = {
          p_family: home.family,
          p_name: 'Asset',
          p_category: pick(['MutualFund', 'EmergencyFund', 'Cash']),
          p_currency: 'VND',
          p_liquidity: 'High',
          p_start_date: date(),
          p_owner_ids: maybe(0.5, () => [pick(home.members)]) ?? [],
          p_initial_amount: amount(),
        };
        return { who, what: 'create_asset', args };
      },
    ],
    [9, flow],
    [
      6,
      () => {
        const old = pick(
          books.flows.filter(({ kind, type }) => some(kind === 'Normal' && type === 'Out' ? 0.9 : 0.3)),
        );
        const args = {
          id: old?.id ?? null,
          amount: maybe(0.7, amount) ?? old?.amount,
          date: maybe(0.4, date) ?? old?.date,
        };
        return { who, what: 'update cashflows', args };
      },
    ],
    [4, () => ({ who, what: 'delete_cashflow', args: { p_id: idOf(books.flows) } })],
    [
      3,
      () => ({
        who,
        what: 'revalue_asset',
        args: { p_asset: asset(), p_new_value: amount() * 2 },
        leave: ['asset'],
      }),
    ],
    [
      1,
      () => ({
        who,
        what: 'reset_asset_cost_basis',
        args: { p_asset: asset(), p_principal: amount() },
        leave: ['principal'],
      }),
    ],
    [
      1,
      () => ({
        who,
        what: 'set_asset_closed',
        args: { p_asset: idOf(books.assets.filter((one) => one.value === 0)), p_closed: some(0.7) },
      }),
    ],
    [
      3,
      () => {
        const args = {
          p_from: asset(),
          p_to: asset(),
          p_amount: amount(),
          p_date: date(),
          p_foreign_amount: maybe(0.2, () => 2),
        };
        return { who, what: 'create_transfer', args };
      },
    ],
    [
      4,
      () => {
        const typed = maybe(0.2, () => amount() * 3);
        const args = {
          p_asset_id: asset(),
          p_amount: amount(),
          p_date: date(),
          p_note: maybe(0.3, () => 'taken out'),
          p_contributor: null,
          p_foreign_amount: null,
          p_value_before: typed,
          p_wallet_id: idOf(own.filter(({ kind }) => kind === 'bank' || some(0.2))),
        };
        return { who, what: 'wealth_withdraw_to_wallet', args, leave: typed === null ? [] : ['asset'] };
      },
    ],
    [
      0.5,
      () => {
        const args = { p_target: asset(), p_sources: [asset()] };
        return { who, what: 'merge_assets', args, leave: ['asset', 'principal'] };
      },
    ],
    [0.5, () => ({ who, what: 'delete assets', args: { id: asset() }, leave: ['closing'] })],
    [
      2,
      () => {
        const args = {
          family_id: home.family,
          name: 'Debt',
          category: pick(['PersonalLoan', 'CreditCard']),
          current_balance: amount() * 3,
        };
        return { who, what: 'insert liabilities', args };
      },
    ],
    [
      1,
      () => ({
        who,
        what: 'update liabilities',
        args: {
          id: idOf(books.debts.filter((one) => one.status === 'Active')),
          current_balance: amount() * 2,
        },
        leave: ['debt'],
      }),
    ],
    [
      6,
      () => ({
        who,
        what: 'pay_debt',
        args: {
          p_liability: debt(),
          p_amount: amount(),
          p_date: date(),
          p_asset: maybe(0.5, asset),
          p_interest: maybe(0.3, () => 1),
          p_note: maybe(0.3, () => 'paid'),
        },
      }),
    ],
    [
      4,
      () => ({
        who,
        what: 'charge_debt',
        args: { p_liability: debt(), p_amount: amount(), p_date: date(), p_asset: maybe(0.3, asset) },
      }),
    ],
    [
      4,
      () => {
        const args = {
          p_id: idOf(books.movements),
          p_amount: amount(),
          p_date: date(),
          p_interest: maybe(0.5, () => pick([0, 1, 20])),
          p_note: null,
        };
        return { who, what: 'edit_debt_payment', args };
      },
    ],
    [3, () => ({ who, what: 'delete_debt_payment', args: { p_id: idOf(books.movements) } })],
    [
      1,
      () => ({
        who,
        what: 'set_liability_closed',
        args: { p_liability: idOf(books.debts.filter((one) => one.balance === 0)), p_closed: some(0.7) },
      }),
    ],
    [0.5, () => ({ who, what: 'delete liabilities', args: { id: debt() } })],
    [
      1,
      () => {
        const values = books.assets
          .filter(({ status }) => status === 'Active' && some(0.3))
          .map(({ id }) => ({ asset_id: id, value: amount() }));
        const args = {
          p_family: home.family,
          p_as_of: day(-Math.floor(next() * 24)),
          p_values: JSON.stringify(values),
        };
        return { who, what: 'close_month', args, leave: ['asset', 'closings'] };
      },
    ],
    [1, () => ({ who, what: 'delete_snapshot', args: { p_id: idOf(books.closings) }, leave: ['closings'] })],
    [
      2,
      () => {
        const args = {
          p_goal_id: idOf(books.goals.filter(({ type }) => type === 'SaveUp' || some(0.2))),
          p_asset_ids: [asset(), asset()],
          p_percentages: [pick([10, 40, 60]), pick([10, 40, 60])],
        };
        return { who, what: 'set_goal_allocations', args };
      },
    ],
    [
      0.5,
      () => {
        const args = {
          p_family_id: home.family,
          p_name: 'Trip',
          p_type: 'SaveUp',
          p_target_amount: 1000,
          p_target_date: day(900),
        };
        return { who, what: 'save_goal', args };
      },
    ],
    [
      0.3,
      () => ({ who, what: 'set_goal_archived', args: { p_goal: idOf(books.goals), p_archived: some(0.6) } }),
    ],
    [
      0.3,
      () => ({
        who,
        what: 'change_base_currency',
        args: { p_to: pick(['USD', 'EUR']), p_rate: pick([0.7, 1.3, 3]) },
        leave: ['asset', 'principal', 'debt', 'wallet', 'closing', 'closed books', 'closings'],
      }),
    ],
    [0.3, () => ({ who, what: 'unlink_member_account', args: { p_member_id: pick(home.members) } })],
    [
      0.4,
      () => {
        const args = { id: pick(home.members), family_role: pick(['full', 'basic', 'viewer']) };
        return { who: home.people[0]!, what: 'update family_members', args };
      },
    ],
    [0.2, () => ({ who, what: 'hf_delete_my_data', args: {} })],
    [
      0.5,
      () => {
        const row = {
          kind: 'income',
          wallet_id: wallet(),
          category_id: category('income'),
          amount: amount(),
        };
        const move = { kind: 'transfer', wallet_id: wallet(), to_wallet_id: wallet(), amount: amount() };
        return {
          who,
          what: 'hf_import_txns',
          args: { p_rows: [row, move].map((one) => ({ ...one, occurred_on: date() })) },
        };
      },
    ],
  ];
  let left = next() * steps.reduce((total, [weight]) => total + weight, 0);
  return steps.find(([weight]) => (left -= weight) < 0)?.[1]();
}

/** Tries one step; the refusal when there was one. */
async function take({ call }: Access, { who, what, args }: Step): Promise<Refusal | undefined> {
  try {
    await call(who, what, args);
  } catch (error) {
    const { code = '', hint = '', message = '' } = error as Partial<Refusal>;
    if (code === '') throw error;
    return { code, hint, message };
  }
  return undefined;
}

const roles = ['owner', 'full', 'basic'];

/** A new household with three accounts. */
export async function foundHome({ addPerson, admin, call }: Access, name: string): Promise<Home> {
  const people = [];
  for (const role of roles) people.push(await addPerson(`${role}.${name}@example.com`));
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

/** Accounts that were removed come back, so that the walk goes on. */
const rejoin = ({ admin }: Access, { people, members }: Home) =>
  admin(
    `update family_members set user_id = person, family_role = role
     from unnest($1::uuid[], $2::text[], $3::uuid[]) as given (member, role, person) where id = member and user_id is null`,
    [members, roles.slice(1), people.slice(1)],
  );

/** Something to begin with, for everybody. */
async function fill({ call, asPerson }: Access, { family, people }: Home) {
  for (const who of people) {
    const wallet = { p_id: null, p_opening_balance: 1000, p_shared: true };
    await call(who, 'hf_save_wallet', { ...wallet, p_name: 'Bank', p_kind: 'bank' });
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
    await call(who, 'save_goal', {
      p_family_id: family,
      p_name: 'Trip',
      p_type: 'SaveUp',
      p_target_amount: 1000,
      p_target_date: day(900),
    });
    await asPerson(who, (ask) =>
      ask(
        `insert into liabilities (family_id, name, category, current_balance) values ($1, 'Loan', 'PersonalLoan', 600)`,
        [family],
      ),
    );
  }
}

/** How often each step was taken, and how often it was refused for which reason. */
export type Tally = Map<string, number>;

/** Takes random steps and stops at the first that leaves anything wrong. */
export async function walk(
  access: Access,
  seed: number,
  steps: number,
  tally: Tally = new Map(),
): Promise<void> {
  const chance = chanceOf(seed);
  const home = await foundHome(access, `walk${seed}`);
  await fill(access, home);
  let before = await read(access.admin, home.family, home.people);
  for (let count = 1; count <= steps; count++) {
    const step = chooseStep(home, before, chance);
    if (!step) continue;
    const refusal = await take(access, step);
    const outcome = refusal ? `${step.what}: ${refusal.hint || refusal.message}` : step.what;
    tally.set(outcome, (tally.get(outcome) ?? 0) + 1);

    const faults = refusal && refusal.code !== 'P0001' ? [`${refusal.code} ${refusal.message}`] : [];
    if (!refusal) {
      if (step.what === 'unlink_member_account') await rejoin(access, home);
      const after = await read(access.admin, home.family, home.people);
      if (before.today === after.today)
        faults.push(...faultsIn(after), ...wrongsOf(before, after, step.leave ?? []));
      before = after;
    }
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
  await Promise.all(
    Array.from({ length: devices }, async (_, device) => {
      const chance = chanceOf(seed * 1000 + device);
      for (let count = 0; count < steps; count++) {
        const step = chooseStep(home, await read(access.admin, home.family, home.people), chance);
        const refusal = step && (await take(access, step));
        if (refusal && refusal.code !== 'P0001')
          faults.push(`${step.what}: ${refusal.code} ${refusal.message}`);
      }
    }),
  );
  return [...faults, ...faultsIn(await read(access.admin, home.family, home.people))];
}
