import assert from 'node:assert/strict';
import { test } from 'node:test';

import { type Entry, type Figures, type Gone, reckon, type Said } from './asset-reckoning.ts';
import { day, send, type Refusal, type Row } from './database.ts';
import { db } from './fresh-database.ts';
import { chanceOf, foundHome } from './ledger-walk.ts';

// Assets are bought, sold, valued, corrected and merged at random. After every step the database must hold what a reckoning of
// its own gives, and it refuses exactly what would leave less than nothing.

type Asset = { id: string; foreign: boolean; closed: boolean };
type Books = { assets: Asset[]; story: Said[] };
type Step = {
  name: string;
  args: Row;
  /** Why it cannot be, whatever the figures. */
  refusal?: string | false;
  /** The books after it; what it records has the id "new". */
  books: Books;
};

const amounts = [1, 7.5, 20, 33.33, 50, 99.99, 100, 240, 500];
const cents = (amount: number) => Math.round(amount * 100);
/** A refusal that the app knows by its sentence. */
const costBelowNothing = 'Vốn gốc không hợp lệ: không được âm.';
/** What roundings of a quantity may come to. */
const trifle = 1e-6;
const nothing: Figures = { value: 0, cost: 0, quantity: 0, counted: [] };

/** One random thing that somebody may try. */
function chooseStep(books: Books, family: string, { pick, some, next }: ReturnType<typeof chanceOf>): Step {
  const { assets, story } = books;
  const today = day();
  const figures = reckon(story).assets;
  const date = () => day(Math.floor(next() * 40) - 30);
  /** Only today's sales of a foreign currency say what all of it is worth. */
  const dateOf = ({ foreign }: Asset) => (foreign && some(0.5) ? today : date());
  const figuresSaid = story.filter(({ is }) => is === 'value' || is === 'cost');
  /** What somebody says an asset is worth has nothing in it of what they have deleted and not typed anew yet. */
  const told = (...said: Said[]): Books => ({
    assets,
    story: [
      ...story.filter(
        (old) =>
          old.is !== 'gone' || !said.some((one) => one.is === 'value' && one.asset === homeOf(old.asset).id),
      ),
      ...said,
    ],
  });
  const recorded = (asset: string, type: Entry['type'], given: Partial<Entry>): Entry => {
    const heard = figuresSaid.length + (given.soldOn ? 1 : 0);
    const none = {
      raised: 0,
      quantity: null,
      shares: false,
      heard,
      soldOn: null,
      valued: null,
      transfer: null,
      opens: null,
    };
    return { is: 'entry', id: 'new', asset, type, amount: 0, date: today, ...none, ...given };
  };
  /** An entry is told last, or at the place of a deleted one that it is typed anew for. */
  const toldAgain = (books: Books, entry: Entry, again: Gone | undefined): Books => {
    if (!again) return { ...books, story: [...books.story, entry] };
    const at = books.story.indexOf(again);
    const heard = books.story.slice(0, at).filter(({ is }) => is === 'value' || is === 'cost').length;
    const { asset, soldOn, valued } = again;
    return { ...books, story: books.story.with(at, { ...entry, heard, asset, soldOn, valued }) };
  };
  const goneLike = ({ asset, type, amount, date }: Pick<Entry, 'asset' | 'type' | 'amount' | 'date'>) =>
    story
      .filter((said) => said.is === 'gone')
      .filter((gone) => homeOf(gone.asset).id === asset && gone.type === type)
      .filter((gone) => gone.amount === amount && gone.date === date)
      .sort((one, next) => next.at - one.at)[0];
  /** The first value of an asset that a transfer into it paid for. */
  const paidBy = ({ asset: into, amount: paid, date: on }: Entry) => {
    if (story.some((said) => said.is === 'merge' && said.into === into)) return undefined;
    const first = story.find((said) => said.is === 'entry' && said.asset === into) as Entry | undefined;
    const isAbout = first !== undefined && Math.abs(first.amount - paid) <= first.amount / 10;
    return isAbout && first.opens !== null && first.date >= on ? first : undefined;
  };
  /** A transfer into a new asset that paid for its first value is told before that. */
  const toldFirst = (books: Books, money: Entry): Books => {
    const first = paidBy(money);
    const at = first ? books.story.indexOf(first) : books.story.length;
    return { ...books, story: books.story.toSpliced(at, 0, money) };
  };
  /** The quantity that money buys which comes without one, at the rate so far. It may be in the value already. */
  const boughtBy = (money: Entry, { story: then }: Books) => {
    const { quantity, value: now } = figures.get(money.asset) ?? nothing;
    const at = then.findIndex((said) => said.is === 'entry' && said.id === 'new' && said.type === 'In');
    const { asset: part } = then[at] as Entry;
    const isInQuantity = then.slice(at + 1).some((said) => {
      if (said.is !== 'entry' || said.asset !== part || said.quantity === null) return false;
      return said.opens !== null && said.opens >= money.date;
    });
    const had = isInQuantity ? now : reckon(then).assets.get(money.asset)!.value - money.amount;
    return quantity > trifle && had > 0 ? (quantity * money.amount) / had : null;
  };
  const hadBefore = (asset: string, again: Gone | Entry | undefined) => {
    const { assets: then } = reckon(again ? story.slice(0, story.indexOf(again)) : story);
    return then.get(again?.asset ?? asset) ?? nothing;
  };
  /** Whether there was a quantity of which a sale takes its part. */
  const hadQuantity = (asset: string, again: Gone | undefined) => hadBefore(asset, again).quantity > trifle;
  /** About as much of its own currency as an amount buys at the rate so far. */
  const quantityOf = (amount: number) => Math.ceil((held.quantity * amount) / Math.max(held.value, 1));
  /** How much more an asset is worth at the rate at which a part of it is sold today, if that says anything. */
  const raisedByRate = (
    asset: string,
    again: Gone | Entry | undefined,
    { amount, quantity: sold, date: on }: Pick<Entry, 'amount' | 'quantity' | 'date'>,
  ) => {
    const { value, quantity } = hadBefore(asset, again);
    if (!sold || again?.valued) return null;
    const hasRate = Math.abs(sold - quantity) <= trifle || (sold < quantity && on === today);
    const worth = Math.round((Number(quantity.toFixed(8)) * amount) / sold + 1e-9); // as exact as it is stored
    return hasRate && worth > value / 2 && worth < value * 2 ? worth - value : null;
  };
  /** What an asset had cost of which somebody said last that all was gone, as far as its entries tell. */
  const costOfEmptied = () => {
    const said = story.findLastIndex((said) => said.is === 'value' && homeOf(said.asset) === asset);
    const gone = story[said + 1];
    if (gone?.is !== 'cost' || !gone.moved) return 0;
    const unsaid = story.filter(({ is }, at) => at <= said || is !== 'cost');
    const { counted } = reckon(unsaid).assets.get(id)!;
    return Math.max(
      0,
      held.counted.reduce((sum, { cost }, at) => sum + (counted[at]!.inCost ? 0 : cost), 0),
    );
  };
  const homeOf = (id: string): Asset => {
    const merge = story.find((said) => said.is === 'merge' && said.asset === id);
    return merge?.is === 'merge' ? homeOf(merge.into) : assets.find((asset) => asset.id === id)!;
  };
  const [asset, other] = [pick(assets), pick(assets)];
  const amount = pick(amounts)!;
  if (!asset || !other || (assets.length < 4 && some(0.1))) return create();
  const { id, foreign, closed } = asset;
  const held = figures.get(id) ?? nothing;
  const holds = held.quantity > trifle;
  const ahead = held.counted.filter((entry) => entry.date > today);
  const entry = pick(story.filter((said) => said.is === 'entry' && said.amount > 0) as Entry[]);

  function create(): Step {
    const inDollars = some(0.4);
    const [start, quantity] = [day(-Math.floor(next() * 30)), inDollars ? pick(amounts)! : null];
    const opening = recorded('new', 'In', { amount: cents(amount), date: start, quantity, opens: start });
    return {
      name: 'create_asset',
      args: {
        p_family: family,
        p_name: 'Asset',
        p_category: 'MutualFund',
        p_currency: inDollars ? 'USD' : 'EUR',
        p_liquidity: 'High',
        p_start_date: start,
        p_owner_ids: [],
        p_initial_amount: amount,
        p_foreign_amount: quantity,
      },
      books: {
        assets: [...assets, { id: 'new', foreign: inDollars, closed: false }],
        story: [...story, opening],
      },
    };
  }

  /** What is said of an asset with a sale that names its value. */
  function valuedFor(amount: number | null, on: string): Said[] {
    if (!amount) return [];
    const value: Said = { is: 'value', asset: id, amount, on };
    const isEmpty = held.value === 0 && held.cost === 0;
    return isEmpty ? [{ is: 'sold', asset: id, amount: costOfEmptied() }, value] : [value];
  }

  function record(): Step {
    const deleted =
      some(0.3) && pick(story.filter((said) => said.is === 'gone' && homeOf(said.asset).id === id) as Gone[]);
    const entry = deleted || {
      type: pick(['In', 'Out'] as const)!,
      amount: cents(amount),
      date: dateOf(asset!),
    };
    const { type, date: on } = entry;
    const before = (deleted && some(0.7) && deleted.valued) || cents(pick(amounts)! * 2);
    const typed = type === 'Out' && some(0.2) ? before : null;
    const bill = (type === 'Out' && some(0.7) && quantityOf(entry.amount)) || pick(amounts)!;
    const quantity = foreign && (type === 'In' || holds) && some(0.5) ? bill : null;
    const like = goneLike({ asset: id, type, amount: entry.amount, date: on });
    const again = typed === null || typed === like?.valued ? like : undefined;
    const same = { amount: entry.amount, date: on, quantity };
    // All of it was sold, for less than it seemed to be worth.
    const rest =
      type === 'Out' && typed === null && quantity === null && !again ? held.value - entry.amount : 0;
    const less = rest > 0 && some(0.3) ? rest : 0;
    const raised = (type === 'Out' && typed === null && raisedByRate(id, again, same)) || -less;
    const given = {
      ...same,
      raised,
      soldOn: typed === null ? null : on,
      valued: typed,
    };
    const now = recorded(id, type, given);
    const bought = quantity === null && type === 'In' ? boughtBy(now, toldAgain(books, now, again)) : null;
    now.shares = quantity === null && (type === 'In' ? bought !== null : hadQuantity(id, again));
    now.quantity ??= bought;
    return {
      name: 'insert cashflows',
      args: {
        asset_id: id,
        type,
        amount: entry.amount / 100,
        date: on,
        foreign_amount: quantity,
        value_before: typed && typed / 100,
        ...(less > 0 && { raised: -less / 100 }),
      },
      refusal:
        (closed && 'asset_closed') ||
        (type === 'Out' && !again && entry.amount > (typed ?? held.value) + raised && 'asset_overdraw'),
      books: toldAgain(again ? books : told(...valuedFor(typed, on)), now, again),
    };
  }

  function transfer(): Step {
    const group = `transfer ${next()}`;
    const on = dateOf(asset!);
    const crosses = foreign !== other!.foreign;
    const typed = crosses && some(0.5) ? (foreign && quantityOf(cents(amount))) || 5 : null;
    const same = { amount: cents(amount), date: on };
    const [like, entered] = [
      goneLike({ ...same, asset: id, type: 'Out' }),
      goneLike({ ...same, asset: other!.id, type: 'In' }),
    ];
    const worth = some(0.2) ? cents(pick(amounts)! * 2) : null;
    const left = worth === null || worth === like?.valued ? like : undefined;
    const sold = foreign ? typed : null;
    const shares = crosses && sold === null && hadQuantity(id, left);
    const raised = (worth === null && raisedByRate(id, left, { ...same, quantity: sold })) || 0;
    const soldOn = worth === null ? null : on;
    const leaves = { ...same, transfer: group, shares, quantity: sold, raised, soldOn, valued: worth };
    const before = left ? books : told(...valuedFor(worth, on));
    const enters = recorded(other!.id, 'In', { ...same, transfer: group, quantity: foreign ? null : typed });
    const toldOf = (money: Entry, before: Books) =>
      entered ? toldAgain(before, money, entered) : toldFirst(before, money);
    if (crosses) enters.quantity ??= boughtBy(enters, toldOf(enters, books));
    return {
      name: 'create_transfer',
      args: {
        p_from: id,
        p_to: other!.id,
        p_amount: amount,
        p_date: on,
        p_foreign_amount: typed,
        p_value_before: worth && worth / 100,
      },
      refusal:
        ((closed || other!.closed) && 'asset_closed') ||
        (!left && cents(amount) > (worth ?? held.value) + raised && 'asset_overdraw'),
      books: toldOf(enters, toldAgain(before, recorded(id, 'Out', leaves), left)),
    };
  }

  function value(): Step {
    const now = some(0.2) ? 0 : amount;
    const stored = cents(now) + ahead.reduce((sum, { effect }) => sum + effect, 0);
    const worth: Said = { is: 'value', asset: id, amount: cents(now), on: today };
    // The difference was put in or taken out.
    const moved = some(0.3);
    const later = ahead.reduce((sum, one) => sum + one.cost, 0);
    const left = now > 0 ? held.cost + stored - held.value : 0;
    const paid = Math.max(left, later, 0) - later;
    return {
      name: 'revalue_asset',
      args: { p_asset: id, p_new_value: stored / 100, ...(moved && { p_moved: true }) },
      refusal: (closed && 'asset_closed') || (stored < 0 && 'asset_overdraw'),
      books: moved ? told(worth, { is: 'cost', asset: id, amount: paid, on: today, moved }) : told(worth),
    };
  }

  function cost(): Step {
    const paid = some(0.3) ? 0 : amount;
    const stored = cents(paid) + ahead.reduce((sum, one) => sum + one.cost, 0);
    return {
      name: 'reset_asset_cost_basis',
      args: { p_asset: id, p_principal: stored / 100 },
      refusal: (closed && 'asset_closed') || (stored < 0 && costBelowNothing),
      books: told({ is: 'cost', asset: id, amount: cents(paid), on: today }),
    };
  }

  function correct(old: Entry): Step {
    const at = story.indexOf(old);
    const given = { ...(some(0.8) && { amount }), ...(some(0.3) && { date: date() }) };
    const now = { ...old, ...given, amount: given.amount ? cents(given.amount) : old.amount };
    if (old.type === 'In' && old.shares) now.quantity = (old.quantity! * now.amount) / old.amount;
    // Where nothing is left, or was after the sale, a higher price takes nothing, and a lower one takes that back first. Then it
    // leaves something, unless somebody says that all was sold.
    const more = now.amount - old.amount;
    const isAll = old.type === 'Out' && leavesNothing(old);
    const had = isAll ? worthBefore(old) : 0;
    const worth = isAll && more < 0 && some(0.5) ? had + old.raised + more : null;
    const changed = now.amount !== old.amount || now.date !== old.date;
    // As long as nothing else has changed the rest, it is worth what a corrected rate says.
    const isLast =
      changed &&
      old.type === 'Out' &&
      figures.get(homeOf(old.asset).id)!.value === worthBefore(old) + old.raised - old.amount;
    const byRate = isLast && !old.shares ? raisedByRate(old.asset, old, now) : null;
    if (worth !== null) now.raised = worth - had;
    else if (byRate !== null) now.raised = byRate;
    else if (old.type === 'Out' && more < 0)
      now.raised = Math.max(old.raised + more, Math.min(old.raised, 0));
    else if (isAll) now.raised += more;
    // What lay ahead when something was said, and is moved to a day that has come, counts as recorded anew. The first value of what
    // was merged into its asset says something, too.
    const firstValues = story.slice(at + 1).filter((said) => said.is === 'entry' && said.opens !== null);
    const early =
      old.date > today &&
      now.date <= today &&
      [...figuresSaid.slice(old.heard), ...firstValues].some(
        (said) => homeOf(said.asset) === homeOf(old.asset),
      );
    if (old.date <= today && now.date !== old.date) now.heard = figuresSaid.length;
    // What had paid for a first value does not count by itself when that is recorded anew.
    const paidFor = { ...old, amount: 0, quantity: old.quantity && 0 };
    const rest = story.toSpliced(at, 1, ...(old.opens === null ? [] : [paidFor]));
    return {
      name: 'update cashflows',
      args: {
        id: old.id,
        note: 'corrected',
        ...given,
        ...(worth !== null && { value_before: worth / 100 }),
      },
      refusal:
        (old.transfer && 'transfer_leg_locked') || (changed && homeOf(old.asset).closed && 'asset_closed'),
      books: {
        assets,
        story: early
          ? [...rest, { ...now, asset: homeOf(old.asset).id, soldOn: null, valued: null, opens: null }]
          : story.map((said) => (said === old ? now : said)),
      },
    };
  }

  function leavesNothing(sale: Entry): boolean {
    const at = story.indexOf(sale);
    const home = homeOf(sale.asset);
    const others = (those: Said[], when: (date: string) => boolean) =>
      those
        .filter((said) => said.is === 'entry')
        .filter((said) => said !== sale && homeOf(said.asset) === home && when(said.date))
        .reduce((sum, said) => sum + (said.type === 'In' ? said.amount : said.raised - said.amount), 0);
    return (
      figures.get(home.id)!.value === others(story, (date) => date > today) ||
      sale.amount - sale.raised >= worthBefore(sale) + others(story.slice(at + 1), (date) => date < sale.date)
    );
  }

  /** What the asset held right before a sale, as it was recorded. */
  function worthBefore({ asset: from, soldOn, ...sale }: Entry): number {
    const at = story.findIndex((said) => said.is === 'entry' && said.id === sale.id);
    const { value, counted } = reckon(story.slice(0, at)).assets.get(from) ?? nothing;
    const later = counted.filter(({ date: on }) => soldOn !== null && on > soldOn);
    return value - later.reduce((sum, { effect }) => sum + effect, 0);
  }

  function remove(old: Entry): Step {
    const latest = Math.max(0, ...story.map((said) => (said.is === 'gone' ? said.at : 0)));
    const left = (entry: Entry): Gone => ({ ...entry, is: 'gone', at: latest + 1 });
    const goes = (said: Said) =>
      said === old || (said.is === 'entry' && old.transfer !== null && said.transfer === old.transfer);
    return {
      name: 'delete_cashflow',
      args: { p_id: old.id },
      refusal: story.some((said) => goes(said) && homeOf(said.asset).closed) && 'asset_closed',
      books: {
        assets,
        story: story.map((said) => (goes(said) ? left(said as Entry) : said)),
      },
    };
  }

  function close(): Step {
    const pending = ahead.reduce((sum, { effect }) => sum + effect, 0) !== 0;
    return {
      name: 'set_asset_closed',
      args: { p_asset: id, p_closed: !closed },
      refusal:
        !closed && ((held.value !== 0 && 'asset_close_not_empty') || (pending && 'asset_close_pending')),
      books: { assets: assets.map((one) => (one === asset ? { ...one, closed: !closed } : one)), story },
    };
  }

  function merge(): Step {
    return {
      name: 'merge_assets',
      args: { p_target: id, p_sources: [other!.id] },
      refusal: (closed || other!.closed || foreign !== other!.foreign) && 'merge_same',
      books: {
        assets: assets.filter((one) => one !== other),
        story: [...story, { is: 'merge', asset: other!.id, into: id }],
      },
    };
  }

  const choices: [weight: number, step: () => Step][] = [
    [10, record],
    [3, value],
    [1.5, cost],
    [1, close],
    ...(entry
      ? ([
          [6, () => correct(entry)],
          [4, () => remove(entry)],
        ] as [number, () => Step][])
      : []),
    ...(other !== asset
      ? ([
          [3, transfer],
          [0.3, merge],
        ] as [number, () => Step][])
      : []),
  ];
  let left = next() * choices.reduce((sum, [weight]) => sum + weight, 0);
  return choices.find(([weight]) => (left -= weight) < 0)![1]();
}

/** What the figures after a step do not allow. */
function impossible({ story }: Books): string | undefined {
  const figures = [...reckon(story).assets.values()];
  if (figures.some(({ value }) => value < 0)) return 'asset_overdraw';
  return figures.some(({ quantity }) => quantity < -trifle) ? 'foreign_overdraw' : undefined;
}

/** Sent from a device that has the day of this test, whatever day it is where the household lives. */
const onDevice = (person: string, name: string, args: Row) =>
  db.asPerson(person, async (ask) => {
    await ask(`select set_config('request.headers', $1, true)`, [JSON.stringify({ 'x-today': day() })]);
    return send(ask, name, args);
  });

async function live(seed: number, steps: number) {
  const chance = chanceOf(seed);
  const { people, family } = await foundHome(db, `lives${seed}`);
  await db.admin(`update families set base_currency = 'EUR' where id = $1`, [family]);
  let books: Books = { assets: [], story: [] };
  const trail: string[] = [];
  for (let count = 1; count <= steps; count++) {
    const { name, args, refusal, books: next } = chooseStep(books, family, chance);
    const expected = refusal || impossible(next);
    trail.push(`${name} ${JSON.stringify(args)} ${expected ?? ''}`);
    try {
      const refused = await onDevice(people[0]!, name, args).then(
        () => undefined,
        // What is scheduled to go out is missing like anything else.
        ({ hint, message }: Refusal) =>
          hint === 'asset_scheduled' && expected?.endsWith('_overdraw') ? expected : hint || message,
      );
      assert.equal(refused, expected);
      const stored = await read(family);
      if (!refused) books = named(next, stored);
      check(books, stored);
    } catch (error) {
      throw new Error(`Seed ${seed}, step ${count}:\n${trail.slice(-30).join('\n')}\n${String(error)}`, {
        cause: error,
      });
    }
  }
}

type Stored = {
  assets: { id: string; value: number; cost: number; quantity: number }[];
  flows: { id: string; asset: string; type: string; gain: number | null }[];
};

async function read(family: string): Promise<Stored> {
  const [row] = await db.admin<Stored>(
    `select
      (select json_agg(json_build_object('id', id, 'value', current_value, 'cost', principal,
        'quantity', coalesce(foreign_amount, 0))) from assets where family_id = $1) as assets,
      (select coalesce(json_agg(json_build_object('id', flow.id, 'asset', asset_id, 'type', type, 'gain', realized_pnl)), '[]')
        from cashflows as flow join assets on assets.id = asset_id where family_id = $1) as flows`,
    [family],
  );
  return row!;
}

/** The books with the ids that the database gave. */
function named({ assets, story }: Books, stored: Stored): Books {
  const known = new Set([...assets, ...story.filter((said) => said.is === 'entry')].map(({ id }) => id));
  const asset = stored.assets.find(({ id }) => !known.has(id))?.id ?? '';
  const fresh = stored.flows.filter(({ id }) => !known.has(id));
  return {
    assets: assets.map((one) => (one.id === 'new' ? { ...one, id: asset } : one)),
    story: story.map((said) =>
      said.is === 'entry' && said.id === 'new'
        ? {
            ...said,
            id: fresh.find(({ type }) => type === said.type)!.id,
            asset: said.asset === 'new' ? asset : said.asset,
          }
        : said,
    ),
  };
}

function check({ assets, story }: Books, stored: Stored) {
  const { assets: figures, gains } = reckon(story);
  for (const { id, value, cost, quantity } of stored.assets) {
    const own = figures.get(id) ?? nothing;
    assert.deepEqual(
      { id, value: cents(value), cost: cents(cost) },
      { id, value: own.value, cost: own.cost },
    );
    assert.ok(
      Math.abs(quantity - own.quantity) < Math.max(1e-4, own.quantity / 1e6),
      `${id} holds ${quantity} in place of ${own.quantity}`,
    );
    // Only what is recorded against the order of the days can take more than was paid.
    const inOrder = story.every((said) => {
      if (said.is === 'merge') return said.into !== id;
      if (said.asset !== id || said.is !== 'entry') return true;
      return said.date <= day() && said.soldOn === null;
    });
    assert.ok(!inOrder || cost >= 0, `${id} cost less than nothing`);
  }
  assert.equal(stored.assets.length, assets.length);
  for (const { id, type, gain } of stored.flows)
    if (type === 'Out') assert.equal(cents(gain!), gains.get(id), `the gain of ${id}`);
}

// LIVES=600,250 FROM=301 lives through seeds 301 to 600, with 250 steps each.
const [last, steps] = (process.env.LIVES ?? '10,150').split(',').map(Number) as [number, number];
for (let seed = Number(process.env.FROM ?? 1); seed <= last; seed++)
  test(`whatever happens to assets, their figures follow (life ${seed})`, () => live(seed, steps));
