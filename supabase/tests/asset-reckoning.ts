// What assets are worth, what they cost and what their sales gained, reckoned anew from all that people said, in the order in
// which they said it. Amounts are in cents, days are texts.

export type Entry = {
  is: 'entry';
  id: string;
  /** Where it was recorded. */
  asset: string;
  type: 'In' | 'Out';
  amount: number;
  /** Of a sale's amount what took nothing: a corrected price says that the asset had been worth more. */
  raised: number;
  date: string;
  /** Of the asset's own currency; null: none was typed. */
  quantity: number | null;
  /** A quantity that nobody typed is the amount's part of what is held; `quantity` has that of what came in. */
  shares: boolean;
  /** How much had been said of all assets when it was recorded, or last put off from a day that had come. */
  heard: number;
  /** The day for which a sale says what the asset was worth. */
  soldOn: string | null;
  /** What somebody typed with a sale that the asset was worth before it. */
  valued: number | null;
  /** Both sides of a transfer share one. */
  transfer: string | null;
  /** The day for which it is an asset's first value: what comes before it in the story is in it up to then. */
  opens: string | null;
};

/** An entry that was deleted. Typed anew, it takes its place in the story again. */
export type Gone = Pick<Entry, 'asset' | 'type' | 'amount' | 'date' | 'soldOn' | 'valued'> & {
  is: 'gone';
  at: number;
};

export type Said =
  /** What an asset is worth, or what it cost, on a day. */
  | { is: 'value'; asset: string; amount: number; on: string }
  | { is: 'cost'; asset: string; amount: number; on: string; moved?: boolean }
  /** What it had cost after all that was said to be gone, once its sale is recorded. */
  | { is: 'sold'; asset: string; amount: number }
  | { is: 'merge'; asset: string; into: string }
  | Gone
  | Entry;

type Counted = { date: string; effect: number; cost: number; quantity: number; inCost: boolean };
export type Figures = { value: number; cost: number; quantity: number; counted: Counted[] };
type Reckoning = { assets: Map<string, Figures>; gains: Map<string, number> };

const total = <T>(rows: T[], amount: (row: T) => number) => rows.reduce((sum, row) => sum + amount(row), 0);

/** The part of a whole that leaves with an amount; nothing leaves where nothing is. */
const part = (whole: number, amount: number, of: number) =>
  Math.max(0, amount >= of ? whole : (whole * amount) / of);

export function reckon(story: readonly Said[]): Reckoning {
  const assets = new Map<string, Figures>();
  const gains = new Map<string, number>();
  const figuresOf = (asset: string) => {
    const own = assets.get(asset) ?? { value: 0, cost: 0, quantity: 0, counted: [] };
    assets.set(asset, own);
    return own;
  };
  for (const said of story) {
    if (said.is === 'gone') continue;
    const own = figuresOf(said.asset);
    if (said.is === 'merge') {
      const target = figuresOf(said.into);
      target.value += own.value;
      target.cost += own.cost;
      target.quantity += own.quantity;
      target.counted.push(...own.counted);
      assets.delete(said.asset);
    } else if (said.is === 'value') {
      // What was recorded for later days comes on top.
      own.value = said.amount + total(later(own, said.on), ({ effect }) => effect);
    } else if (said.is === 'cost') {
      own.cost = said.amount + total(later(own, said.on), ({ cost }) => cost);
      for (const entry of own.counted) entry.inCost ||= entry.date <= said.on;
    } else if (said.is === 'sold') {
      own.cost += said.amount;
    } else {
      if (said.opens !== null) {
        for (const entry of own.counted) entry.inCost ||= entry.date <= said.opens;
        const rest = later(own, said.opens);
        own.value = total(rest, ({ effect }) => effect);
        own.cost = total(rest, ({ cost }) => cost);
        if (said.quantity !== null) own.quantity = total(rest, ({ quantity }) => quantity);
      }
      const { cost, quantity } = said.type === 'In' ? paidIn(said) : sold(said, own);
      if (said.type === 'Out') gains.set(said.id, said.amount + cost);
      const effect = said.type === 'In' ? said.amount : said.raised - said.amount;
      own.value += effect;
      own.cost += cost;
      own.quantity += quantity;
      own.counted.push({ date: said.date, effect, cost, quantity, inCost: false });
    }
  }
  return { assets, gains };
}

const later = ({ counted }: Figures, day: string) => counted.filter(({ date }) => date > day);

const paidIn = ({ amount, quantity }: Entry) => ({ cost: amount, quantity: quantity ?? 0 });

function sold({ amount, raised, quantity, shares, soldOn }: Entry, own: Figures) {
  const after = soldOn === null ? [] : later(own, soldOn);
  const worth = own.value + raised - total(after, ({ effect }) => effect);
  const cost = own.cost - total(after, (entry) => (entry.inCost ? 0 : entry.cost));
  return {
    cost: -Math.round(part(cost, amount, worth)),
    quantity: -(shares ? part(own.quantity, amount, worth) : (quantity ?? 0)),
  };
}
