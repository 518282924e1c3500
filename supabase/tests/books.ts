/*
 * Reads all that a household has stored into one plain object and judges it, in texts that name
 * what does not hold. `readBooks` fetches the state, `faultsIn` checks a single state by itself,
 * and `wrongsOf` compares the states before and after one step with what that step had leave to
 * change. The comparison rests on `restOf`, the part of a balance that its dated rows do not
 * explain. Amounts are turned into whole cents before they are compared, so equality is exact. An
 * empty list means that nothing was found.
 */
import type { Access } from './database.ts';

// Everything a household has stored, and what must hold in it whatever its members did.

type Wallet = {
  id: string;
  owner: string;
  kind: string;
  opening: number;
  balance: number;
  /**
   * The debt that a card shows. While it is set, the wallet is checked against that debt and no
   * longer against its opening balance.
   */
  debt: string | null;
  archived: boolean;
  shared: boolean;
  /** What it was said to hold, in the order of the days. */
  said: Said[];
};
type Entry = {
  id: string;
  owner: string;
  kind: string;
  amount: number;
  /**
   * The wallet in which it was recorded. For income this is the one that receives the money, see
   * `inWallet`.
   */
  from: string;
  to: string | null;
  category: string | null;
  date: string;
  happened: boolean;
  note: string | null;
  flow: string | null;
  movement: string | null;
  /**
   * Paid from an asset rather than from a wallet's own money: then the amount leaves out the
   * interest of its movement.
   */
  wealth: boolean;
  /** It stands for what somebody said that the wallet held. */
  gap: boolean;
  at: string;
};
/** When somebody said a figure, and for which day; `id` is that of the adjustment, if one stands for it. */
type Said = { id?: string; at: string; on: string };
type Asset = {
  id: string;
  value: number;
  principal: number;
  status: string;
  category: string;
  currency: string;
  /** What it may seem to lack, and be empty nevertheless, since its amounts were converted. */
  lost: number;
};
type Flow = {
  id: string;
  asset: string;
  type: string;
  kind: string;
  amount: number;
  /**
   * What a sale says the asset had been worth more, or less if negative, than on file.
   */
  raised: number;
  date: string;
  note: string | null;
  debt: string | null;
  transfer: string | null;
  /**
   * By how much it changes the asset's cost; less than zero when a sale takes cost away.
   */
  basis: number;
  gain: number | null;
  member: string | null;
  /** Whether what somebody has said last of the asset's value or cost is for its day or a later one. */
  inValue: boolean;
  inCost: boolean;
};
type Debt = { id: string; balance: number; said: Said[]; status: string; category: string };
type Movement = {
  id: string;
  debt: string;
  direction: string;
  amount: number;
  interest: number;
  date: string;
  happened: boolean;
  note: string | null;
  flow: string | null;
  member: string | null;
  at: string;
};
/**
 * `rows` is the sum of the asset values stored with the closing, or null if there are none.
 */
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

/**
 * Builds one subquery that gives the rows as a JSON array. `json_agg` answers null for no rows, so
 * the empty array is put in its place and callers can loop without asking.
 */
const list = (columns: string, from: string, order: string) =>
  `coalesce((select json_agg(json_build_object(${columns}) order by ${order}) from ${from}), '[]')`;

/** Everything that a household and its people have stored, in an order that chance ids do not decide. */
export async function readBooks(admin: Access['admin'], family: string, people: string[]): Promise<Books> {
  const assets = '(select id from assets where family_id = $1)';
  const debts = '(select id from liabilities where family_id = $1)';
  // One statement for everything, so that all lists show the same moment. With several, a change
  // in between could look like a broken pair. `$1` is the family, `$2` the people whose wallets
  // and categories are read.
  const [row] = await admin<{ books: Books }>(
    `select json_build_object('today', (now() at time zone 'utc')::date,
      'wallets', ${list(
        `'id', id, 'owner', owner_id, 'kind', kind, 'opening', opening_balance, 'balance', balance, 'debt', liability_id,
         'archived', archived_at is not null, 'shared', shared,
         'said', ${list(
           `'id', id, 'at', created_at, 'on', occurred_on`,
           `private.gaps_since(wallet_id)`,
           'occurred_on, created_at',
         )}`,
        'hf_wallets join hf_wallet_balances on wallet_id = id where owner_id = any ($2)',
        'created_at, id',
      )},
      'entries', ${list(
        `'id', id, 'owner', owner_id, 'kind', kind, 'amount', amount, 'from', wallet_id, 'to', to_wallet_id, 'category', category_id,
         'date', occurred_on, 'happened', happened, 'note', note, 'flow', asset_cashflow_id, 'movement', debt_payment_id,
         'wealth', from_wealth, 'at', created_at, 'gap', id in (select id from private.gaps_since(wallet_id))`,
        'hf_transactions where wallet_id in (select id from hf_wallets where owner_id = any ($2))',
        'created_at, amount, kind, occurred_on, id',
      )},
      'assets', ${list(
        `'id', id, 'value', current_value, 'principal', principal, 'status', status, 'category', category, 'currency', currency,
         'lost', private.lost_in_rounding(assets)`,
        'assets where family_id = $1',
        'created_at, id',
      )},
      'flows', ${list(
        `'id', id, 'asset', asset_id, 'type', type, 'kind', kind, 'amount', amount, 'raised', raised, 'date', date, 'note', note, 'debt', liability_id,
         'transfer', transfer_group_id, 'basis', cost_basis_delta, 'gain', realized_pnl, 'member', contributor_id,
         'inValue', private.known(cashflows, 'value'), 'inCost', private.known(cashflows, 'cost')`,
        `cashflows where asset_id in ${assets}`,
        'created_at, type, id',
      )},
      'debts', ${list(
        `'id', id, 'balance', current_balance, 'status', status, 'category', category,
         'said', case when revalued_at is null then '[]' else json_build_array(json_build_object('at', revalued_at, 'on', revalued_on)) end`,
        'liabilities where family_id = $1',
        'created_at, id',
      )},
      'movements', ${list(
        `'id', id, 'debt', liability_id, 'direction', direction, 'amount', amount, 'interest', interest, 'date', date,
         'happened', happened, 'note', note, 'flow', cashflow_id, 'member', contributor_id, 'at', created_at`,
        `debt_payments where liability_id in ${debts}`,
        'created_at, amount, date, id',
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

/**
 * Decimal amounts are not exact as floating numbers: 0.29 * 100 gives slightly less than 29.
 * Rounding makes it a whole number that can be compared with `===`.
 */
const cents = (amount: number) => Math.round(amount * 100);
/**
 * Rounds each row before adding, so that small errors cannot pile up over many rows. The result is
 * in cents.
 */
const sum = <T>(rows: T[], amount: (row: T) => number) =>
  rows.reduce((total, row) => total + cents(amount(row)), 0);
/**
 * What a cash flow does to the value. A sale of 180 from an asset that was worth 20 less than on
 * file has -20 raised, and so takes away 200.
 */
const inAsset = (flow: Flow) => (flow.type === 'In' ? flow.amount : flow.raised - flow.amount);
/**
 * What a movement does to what is owed. A charge adds its amount. A payment lowers the debt only
 * by what is not interest: 190 with 20 interest gives -170.
 */
const inDebt = (movement: Movement) =>
  movement.direction === 'Charge' ? movement.amount : movement.interest - movement.amount;
/**
 * What an entry does to one of the wallets it touches. Only the wallet it was recorded in can
 * lose, and not by income. The other side of a transfer gains. It must not be asked about a wallet
 * that the entry does not touch.
 */
const inWallet = (wallet: string) => (entry: Entry) =>
  entry.from === wallet && entry.kind !== 'income' ? -entry.amount : entry.amount;
const touches = (wallet: string) => (entry: Entry) => entry.from === wallet || entry.to === wallet;

/**
 * Whether somebody has said a figure since a row was recorded, for its day or a later one: then the row is in it. So is an
 * adjustment in all that was said of later days.
 */
const known = (row: { id: string; at: string; date: string; gap?: boolean }, figures: Said[]) =>
  figures.some(
    ({ id, at, on }) =>
      row.id === id || (row.at < at && row.date <= on) || (row.gap === true && row.date < on),
  );

/**
 * What stands in a record besides its dated rows: it moves only when somebody says what the record is worth.
 */
const restOf = {
  // With a balance of 70 and a single expense of 30 this is 70 + 30 = 100. Entries that are in a
  // figure somebody said are left out, as changing them no longer moves the balance.
  wallet: (books: Books, { id, balance, said }: Wallet) =>
    cents(balance) -
    sum(
      books.entries.filter((entry) => touches(id)(entry) && !known(entry, said)),
      inWallet(id),
    ),
  // If 99 came in and the value was then said to be 120, the rest is 120, and it stays 120 when
  // the 99 becomes 9. A flow that came later is subtracted.
  asset: ({ flows }: Books, { id, value }: Asset) =>
    cents(value) -
    sum(
      flows.filter((flow) => flow.asset === id && !flow.inValue),
      inAsset,
    ),
  // Goes by `inCost` and not by `inValue`: a new value says nothing of the cost, so a flow may be
  // in one figure and still move the other.
  principal: ({ flows }: Books, { id, principal }: Asset) =>
    cents(principal) -
    sum(
      flows.filter((flow) => flow.asset === id && !flow.inCost),
      ({ basis }) => basis,
    ),
  debt: (books: Books, { id, balance, said }: Debt) =>
    cents(balance) -
    sum(
      books.movements.filter((movement) => movement.debt === id && !known(movement, said)),
      inDebt,
    ),
  // In an old closing this need not be zero. It is only compared with itself before and after a
  // step; new closings are held to zero in `wrongsOf`.
  closing: (_: Books, { assets, rows }: Closing) => cents(assets) - cents(rows ?? 0),
};

/**
 * Tells whether a row is still to come. Both conditions are needed: a row dated ahead that is
 * marked as happened already counts.
 */
const ahead =
  ({ today }: Books) =>
  ({ date, happened }: { date: string; happened: boolean }) =>
    date > today && !happened;

/**
 * What a card wallet and its debt hold without the other side: only records from before the two were linked, those that are in
 * what the wallet was said to hold then, and entries of closed books that are in what is owed.
 */
function unpaired({ wallets, entries, movements }: Books, closed = ''): string[] {
  return wallets.flatMap(({ id, debt, said }) => {
    // The movements that the entries of this card point to. Together with the set below it shows
    // from either side which partner is lacking.
    const paired = new Set(entries.filter(touches(id)).map(({ movement }) => movement));
    const own = new Set(
      movements.filter((movement) => movement.debt === debt).map((movement) => movement.id),
    );
    // A movement that changes nothing in the debt, such as a payment of interest alone, needs no
    // entry. An adjustment stands by itself as well. The wallet's id comes first in each text, and
    // `wrongsOf` splits it off again.
    return [
      ...entries.filter(
        (entry) =>
          debt &&
          touches(id)(entry) &&
          !own.has(entry.movement ?? '') &&
          !entry.gap &&
          !known(entry, said) &&
          entry.date > closed,
      ),
      ...movements.filter(
        (movement) => debt && own.has(movement.id) && inDebt(movement) !== 0 && !paired.has(movement.id),
      ),
    ].map((row) => `${id} ${row.id}`);
  });
}

/** Whether an entry lies on a card since before the card showed a debt: the debt contains it without a movement. */
export function olderThanLink(books: Books, entryId: unknown): boolean {
  const entry = books.entries.find(({ id }) => id === entryId);
  const movement = books.movements.find(({ id }) => id === entry?.movement);
  // An entry that points to no movement, or to one of another debt, counts as older. An id that is
  // not in the books gives false.
  return (
    entry !== undefined &&
    books.wallets.some(({ id, debt }) => debt !== null && touches(id)(entry) && movement?.debt !== debt)
  );
}

/** Everything about a household's books that is wrong in itself. */
export function faultsIn(books: Books): string[] {
  const faults: string[] = [];
  const must = (holds: boolean, fault: string) => {
    if (!holds) faults.push(fault);
  };
  const flowOf = new Map(books.flows.map((flow) => [flow.id, flow]));
  const movementOf = new Map(books.movements.map((movement) => [movement.id, movement]));
  // From a debt to the card that shows it, for looking up a movement's card below.
  const cards = new Map(
    books.wallets.flatMap((wallet) => (wallet.debt ? [[wallet.debt, wallet] as const] : [])),
  );

  for (const wallet of books.wallets) {
    const entries = books.entries.filter(touches(wallet.id));
    if (!wallet.debt) {
      // The opening balance has to come out after subtracting every entry, adjustments too.
      // Therefore what was said is emptied here: otherwise `restOf` would skip the entries
      // contained in it.
      must(
        restOf.wallet(books, { ...wallet, said: [] }) === cents(wallet.opening),
        `wallet ${wallet.id} is not opening plus entries`,
      );
      continue;
    }
    const debt = books.debts.find(({ id }) => id === wallet.debt);
    // A debt that was not found fails this as well, so the next line can leave the card without a
    // report of its own.
    must(debt?.status === 'Active' && !wallet.archived, `card ${wallet.id} shows a debt that is not open`);
    if (!debt) continue;
    const movements = books.movements.filter((movement) => movement.debt === debt.id);
    // Rows to come are taken off both sides, each by its own amounts, so the two are compared as
    // they stand today. A card at -50 must show a debt of 50.
    const shown = cents(wallet.balance) - sum(entries.filter(ahead(books)), inWallet(wallet.id));
    const owed = cents(debt.balance) - sum(movements.filter(ahead(books)), inDebt);
    must(shown === -owed, `card ${wallet.id} shows ${shown}, its debt is ${owed}`);
  }

  for (const entry of books.entries) {
    const flow = entry.flow ? flowOf.get(entry.flow) : undefined;
    const movement = entry.movement ? movementOf.get(entry.movement) : undefined;
    // A link that leads to nothing is reported here once. The comparisons below run only for what
    // was found.
    must(!entry.flow || flow !== undefined, `entry ${entry.id} lost its cash flow`);
    must(!entry.movement || movement !== undefined, `entry ${entry.id} lost its movement`);
    if (flow) {
      must(
        flow.amount === entry.amount && flow.date === entry.date && flow.note === entry.note,
        `entry ${entry.id} and its cash flow differ`,
      );
      // Money that leaves an asset arrives in the wallet as income, and money that goes into an
      // asset leaves the wallet.
      must(
        (flow.type === 'Out') === (entry.kind === 'income'),
        `entry ${entry.id} runs against its cash flow`,
      );
    }
    if (movement) {
      // With 190 paid and 20 of it interest, an entry from wealth has 170, any other entry 190.
      const amount = movement.amount - (entry.wealth ? movement.interest : 0);
      const card = cards.get(movement.debt);
      // The movement can be seen in the household's debt while the card is not shared. A note from
      // such a card must therefore not be copied, and the movement has to have null instead.
      const secret = !entry.wealth && card?.shared === false && touches(card.id)(entry);
      must(
        cents(amount) === cents(entry.amount) &&
          movement.date === entry.date &&
          movement.note === (secret ? null : entry.note),
        `entry ${entry.id} and its movement differ`,
      );
    }
  }

  for (const flow of books.flows) {
    // The gain is the price less the cost that left: 180 with a basis of -100 gives 80. A sale
    // without a gain becomes NaN, which equals nothing, and is reported.
    must(
      flow.type === 'In' || cents(flow.gain ?? NaN) === cents(flow.amount + flow.basis),
      `gain of cash flow ${flow.id}`,
    );
    // A flow that belongs to a debt as a payment, or that brought money in, needs a movement with
    // the same amount and day. Other outgoing flows that name a debt are not held to this.
    if (flow.debt && (flow.kind === 'DebtPayment' || flow.type === 'In')) {
      const movement = books.movements.find((one) => one.flow === flow.id);
      must(
        movement?.debt === flow.debt && movement.amount === flow.amount && movement.date === flow.date,
        `cash flow ${flow.id} of debt ${flow.debt} has no movement like it`,
      );
    }
  }
  for (const [transfer, legs] of Map.groupBy(books.flows, (flow) => flow.transfer)) {
    // Flows that belong to no transfer are grouped under null and have nothing to match.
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
    must(status === 'Active' || (balance === 0 && !cards.has(id)), `closed debt ${id} owes or has a card`);
  }
  for (const [asset, shares] of Map.groupBy(books.shares, (share) => share.asset)) {
    // `sum` turns percentages into hundredths, so 10,000 is 100%.
    must(sum(shares, ({ share }) => share) <= 10_000, `asset ${asset} is promised more than once`);
  }
  for (const { date, assets, debts, net } of books.closings) {
    must(cents(net) === cents(assets - debts), `the closing of ${date} does not add up`);
  }
  return faults;
}

/** What a step may do besides adding, changing and deleting dated rows. */
export type Leave = keyof typeof restOf | 'closed books' | 'closings' | 'pairs';

/** Everything one step changed that it had no leave to. */
export function wrongsOf(before: Books, after: Books, leave: Leave[]): string[] {
  const wrongs: string[] = [];
  function keeps<T extends { id: string }>(
    name: keyof typeof restOf,
    was: T[],
    is: T[],
    rest: (books: Books, row: T) => number,
  ) {
    // A step with leave for this kind of figure may change it in any record, so nothing is
    // compared.
    if (leave.includes(name)) return;
    for (const old of was) {
      const now = is.find(({ id }) => id === old.id);
      const [first, last] = [rest(before, old), now && rest(after, now)];
      // A record that the step deleted has no `last` and is passed over. One that it added is not
      // looked at, since there is nothing to compare it with.
      if (last !== undefined && first !== last)
        wrongs.push(`${name} ${old.id}: ${first} besides its rows became ${last}`);
    }
  }
  const stillLinked = new Set(after.wallets.filter(({ debt }) => debt).map(({ id }) => id));
  // A card that shows a debt before and after the step is left out: its balance goes with the
  // debt, which is compared itself. Wallets that were linked or unlinked by the step are still
  // compared.
  const alone = before.wallets.filter(({ id, debt }) => !debt || !stillLinked.has(id));
  const saidBefore = new Map(before.wallets.map(({ id, said }) => [id, said]));
  // Both states are measured by what had been said before. If 100 is now said to be 80, the
  // adjustment of 20 is one more row and the rest stays at 100. By the new figure, older entries
  // would drop out and the rest would seem to move.
  keeps('wallet', alone, after.wallets, (books, wallet) =>
    restOf.wallet(books, { ...wallet, said: saidBefore.get(wallet.id) ?? [] }),
  );
  // An empty asset that lost something in the rounding of converted amounts cannot be reckoned to
  // the cent. Left out here, it is treated by `keeps` like a deleted one.
  const exact = after.assets.filter(({ value, lost }) => value > 0 || lost === 0);
  keeps('asset', before.assets, exact, restOf.asset);
  keeps('principal', before.assets, exact, restOf.principal);
  keeps('debt', before.debts, after.debts, restOf.debt);
  keeps('closing', before.closings, after.closings, restOf.closing);

  for (const leg of before.flows) {
    const stands = (flow: Flow) =>
      flow.transfer === leg.transfer && after.flows.some(({ id }) => id === flow.id);
    // Counts only while the leg's asset is still there: deleting an asset takes its legs along and
    // may leave the other side alone.
    const gone =
      leg.transfer &&
      !after.flows.some(({ id }) => id === leg.id) &&
      after.assets.some(({ id }) => id === leg.asset);
    if (gone && before.flows.some(stands)) wrongs.push(`one leg of transfer ${leg.transfer} stands alone`);
  }
  // The last closing before the step, as closings are read in the order of their days. Both states
  // are measured by it, even if the step closes another month.
  const closed = before.closings.at(-1)?.date ?? '';
  const halves = new Set(unpaired(before));
  const linkedBefore = new Set(before.wallets.filter(({ debt }) => debt).map(({ id }) => id));
  // What is in a balance stays a half of its own when that is taken back.
  const wallets = after.wallets.map((wallet) => ({ ...wallet, said: saidBefore.get(wallet.id) ?? [] }));
  for (const half of leave.includes('pairs') ? [] : unpaired({ ...after, wallets }, closed)) {
    // Only new halves count, and only on cards that showed a debt before. A card linked in this
    // very step brings older entries that never had a movement.
    if (!halves.has(half) && linkedBefore.has(half.split(' ')[0]!))
      wrongs.push(`half of a pair stands alone: ${half}`);
  }

  for (const closing of after.closings) {
    // A closing made by this step has to equal its rows exactly. Older ones were compared with
    // their former state above.
    if (before.closings.every(({ id }) => id !== closing.id) && restOf.closing(after, closing) !== 0) {
      wrongs.push(`the closing of ${closing.date} is not the sum of its rows`);
    }
  }
  const inside = ({ date }: { date: string }) => date <= closed;
  // Only what a closed month depends on. A note, for instance, is not listed and may still change.
  const fixed = ({ flows, movements }: Books) =>
    [
      ...flows.filter(inside).map(({ id, type, amount, date, member }) => [id, type, amount, date, member]),
      ...movements
        .filter(inside)
        .map(({ id, amount, interest, date, member }) => [id, amount, interest, date, member]),
    ].map(String);
  // Sorted, so that order plays no part. Adding, deleting or moving a row across the closing day
  // changes the lines just as a new amount does.
  if (!leave.includes('closed books') && fixed(before).toSorted().join() !== fixed(after).toSorted().join()) {
    wrongs.push(`something changed inside the books closed on ${closed}`);
  }
  // A closing that was added or deleted changes this text too, so a step that closes a month needs
  // leave for it.
  const totals = ({ closings }: Books) =>
    closings.map(({ id, date, assets, debts }) => [id, date, assets, debts]).join();
  if (!leave.includes('closings') && totals(before) !== totals(after)) wrongs.push('a closing changed');
  return wrongs;
}
