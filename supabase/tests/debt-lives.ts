import assert from 'node:assert/strict';

import { mulberry32 } from '../../src/goals/simulated-markets.ts';
import { type Access, type Ask, type Refusal, type Row, send } from './database.ts';

// Somebody borrows, repays, shops by card, errs and puts things right, at random. After each step everything they own and owe
// is reckoned anew, from all that they have recorded, and compared with what the database says.

/** What was owed at the end of a day, as somebody said it, or the wallet that the card was linked to. */
type Said = { amount: number; at: number; on: string; byWallet: boolean };
/** `first` is what was borrowed without the movements that lent more, or a card's limit. */
type Debt = { id: string; card: boolean; open: boolean; said: Said; first: number | null };
/** `putOff` is when it was last moved from a day that had come. */
type Movement = {
  id: string;
  debt: string;
  way: 'Charge' | 'Payment';
  amount: number;
  interest: number;
  date: string;
  at: number;
  putOff?: number;
  byAsset: boolean;
  /** Money lent since somebody said how much that was. */
  lent: boolean;
  /** Who pays so much says that it was owed, if it is a card. */
  wasOwed?: boolean;
  /** What was known of that then. */
  owedBefore?: number;
};
/** A wallet that shows a debt has no balance of its own. */
type Wallet = {
  id: string;
  /** Its place among those made, all before the clock began. */
  made: number;
  card: boolean;
  opening: number;
  debt: string | null;
  archived: boolean;
};
type Entry = {
  id: string;
  kind: 'expense' | 'income' | 'transfer';
  category: string | null;
  amount: number;
  from: string;
  to: string | null;
  date: string;
  at: number;
  putOff?: number;
  /** When it was typed: it may count as recorded earlier. */
  typed?: number;
  /** Which day it was then for the person; where the currency is at home, if that was before it was deleted and typed anew. */
  typedOn?: string;
  movement: string | null;
  fromWealth: boolean;
  /** What an opening balance makes up for. */
  madeUp?: number;
  /** Only the opening balance was wrong, whatever was said before. */
  parted?: boolean;
};
type Life = {
  today: string;
  /** The day on which the wallets were made. */
  madeOn: string;
  clock: number;
  asset: { id: string; paidIn: number };
  debts: Debt[];
  movements: Movement[];
  wallets: Wallet[];
  entries: Entry[];
  /** Entries that were deleted, the latest last. */
  gone: (Entry & { goneAt: number })[];
  /** Movements that went and left their debt as it was. */
  dropped: Pick<Movement, 'debt' | 'way' | 'amount' | 'date' | 'at'>[];
};

class Impossible extends Error {}
const impossible = (why: string): never => {
  throw new Impossible(why);
};
function find<T extends { id: string }>(rows: T[], id: string | null): T {
  return rows.find((row) => row.id === id) ?? impossible('nothing there');
}
const sum = <T>(rows: T[], amount: (row: T) => number) => rows.reduce((total, row) => total + amount(row), 0);

const inDebt = ({ way, amount, interest }: Movement) => (way === 'Charge' ? amount : interest - amount);
const inWallet = ({ kind, from, amount }: Entry, wallet: string) =>
  from === wallet && kind !== 'income' ? -amount : amount;
const touches = (entry: Entry, wallet: string) => entry.from === wallet || entry.to === wallet;

/** What was recorded before somebody said a balance, for its day or an earlier one, is in it. */
const isIn = ({ at, on }: Said, row: { at: number; date: string }) => row.at < at && row.date <= on;

const movementsOf = (life: Life, { id }: Debt) => life.movements.filter(({ debt }) => debt === id);
const ahead = (life: Life, debt: Debt) =>
  sum(
    movementsOf(life, debt).filter(({ date }) => date > life.today),
    inDebt,
  );
/** How much more is owed than was known, as a payment has told. */
const owedMore = ({ said }: Debt, payment: Movement) =>
  payment.owedBefore !== undefined && payment.at === said.at
    ? Math.max(-inDebt(payment) - payment.owedBefore, 0)
    : 0;
/** All that is owed, with what lies ahead. */
const owed = (life: Life, debt: Debt) =>
  debt.said.amount +
  sum(
    movementsOf(life, debt).filter((one) => !isIn(debt.said, one)),
    (one) => inDebt(one) + owedMore(debt, one),
  );
const lentSince = (life: Life, debt: Debt) =>
  sum(movementsOf(life, debt), ({ lent, amount }) => (lent ? amount : 0));
const borrowed = (life: Life, debt: Debt) =>
  debt.first === null ? null : debt.first + lentSince(life, debt);
const worth = ({ asset, movements }: Life) =>
  asset.paidIn +
  sum(movements, ({ byAsset, way, amount }) => (byAsset ? (way === 'Charge' ? amount : -amount) : 0));
const entriesUntil = (life: Life, wallet: string, date: string) =>
  sum(
    life.entries.filter((entry) => touches(entry, wallet) && entry.date <= date),
    (entry) => inWallet(entry, wallet),
  );
function held(life: Life, { id, opening, debt }: Wallet): number {
  if (!debt) return opening + entriesUntil(life, id, life.today);
  const shown = find(life.debts, debt);
  return ahead(life, shown) - owed(life, shown);
}

/** A movement may change only while its debt is open. */
function openDebt(life: Life, id: string): Debt {
  const debt = find(life.debts, id);
  return debt.open ? debt : impossible('the debt is closed');
}
function drop(life: Life, movement: Movement) {
  if (isIn(openDebt(life, movement.debt).said, movement)) life.dropped.push(movement);
  life.movements = life.movements.filter(({ id }) => id !== movement.id);
}

type Dated = { date: string; at: number; putOff?: number };
/** What lay ahead when somebody said a figure, and is moved to a day that has come, counts as recorded anew. */
const comesEarly = ({ today }: Life, was: Dated, to: string, said: { at: number }[]) =>
  was.date > today && to <= today && said.some(({ at }) => at > (was.putOff ?? was.at));
const movesEarly = (life: Life, movement: Movement, to: string) =>
  comesEarly(life, movement, to, [find(life.debts, movement.debt).said]);
const entersEarly = (life: Life, entry: Entry, to: string) =>
  comesEarly(
    life,
    entry,
    to,
    life.entries.filter((one) => isGap(one) && touches(entry, one.from) && one.date >= to),
  ) || life.movements.some((one) => one.id === entry.movement && movesEarly(life, one, to));
const putOff = ({ today, clock }: Life, was: Dated, to: string) =>
  was.date <= today && was.date !== to ? clock : was.putOff;

function change(
  life: Life,
  movement: Movement,
  { at, ...figures }: Partial<Movement> & { date: string },
  age = movement.at,
) {
  const changed = { ...movement, ...figures, at: age };
  if (movesEarly(life, movement, figures.date)) changed.at = at ?? life.clock;
  else if (figures.date !== movement.date && isShownBy(life, movement.debt)) changed.at = at ?? movement.at;
  if (movement.owedBefore !== undefined && movement.at === find(life.debts, movement.debt).said.at)
    changed.at = movement.at;
  changed.putOff = putOff(life, movement, figures.date);
  if (
    inDebt(changed) !== inDebt(movement) ||
    changed.amount !== movement.amount ||
    changed.date !== movement.date
  )
    openDebt(life, movement.debt);
  Object.assign(movement, changed);
}

/** What arrives in an asset or a wallet, or was spent at once, is lent; interest and fees are not. */
const isLent = ({ card, said }: Debt, { way, at, date }: Pick<Movement, 'way' | 'at' | 'date'>) =>
  !card && way === 'Charge' && !isIn(said, { at, date });

/** A charge is in what was said if it is just what a payment has told that the card owed more. Only one can be. */
const wasMissing = (life: Life, debt: Debt, { way, amount, date }: Movement) =>
  way === 'Charge' &&
  movementsOf(life, debt).some(
    (payment, _, all) =>
      payment.date >= date &&
      owedMore(debt, payment) === amount &&
      !all.some((one) => one.at === debt.said.at - 0.5 && one.amount === amount && one.date <= payment.date),
  );

/** Somebody says how much was owed on a day. */
function say(life: Life, debt: Debt, amount: number, on = life.today) {
  debt.said = { amount, at: life.clock, on, byWallet: false };
  life.dropped = life.dropped.filter((one) => one.debt !== debt.id);
}

/** One that is typed anew is as old as it was. */
function add(life: Life, made: Movement) {
  const debt = openDebt(life, made.debt);
  const again = life.dropped.findLastIndex((old) =>
    (['debt', 'way', 'amount', 'date'] as const).every((key) => old[key] === made[key]),
  );
  if (again >= 0) {
    made.at = life.dropped.splice(again, 1)[0]!.at;
    if (!isIn(debt.said, made)) debt.said.amount -= inDebt(made);
  } else if (wasMissing(life, debt, made)) {
    made.at = debt.said.at - 0.5;
  } else if (made.wasOwed && debt.card && !isIn(debt.said, made) && owed(life, debt) + inDebt(made) < 0) {
    const later = movementsOf(life, debt).filter(({ date }) => date > made.date);
    made.owedBefore = Math.max(owed(life, debt) - Math.max(sum(later, inDebt), 0), 0);
    made.at = life.clock;
    const { on: saidOn, byWallet } = debt.said;
    const latest = byWallet || made.date > saidOn ? made.date : saidOn;
    const on = latest < life.today ? latest : life.today;
    const since = movementsOf(life, debt).filter(({ date }) => date > on);
    say(life, debt, owed(life, debt) - sum(since, inDebt), on);
  }
  made.lent &&= again >= 0 ? !debt.card : isLent(debt, made);
  life.movements.push(made);
}

type Loan = { debt: string; interest: number; wasOwed?: boolean };

const isShownBy = (life: Life, id: string) => life.wallets.some(({ debt }) => debt === id);
/** Whether somebody has said after a day what a linked card owes, if only of its wallet before the link. */
const wasSaidAfter = (life: Life, { id, said }: Debt, date: string) =>
  life.wallets.some(({ id: card, debt }) => {
    if (debt !== id) return false;
    if (!said.byWallet) return date < said.on;
    return saidOf(life, card).some((gap) => date < gap.date || (date === gap.date && date < gap.typedOn!));
  });
/**
 * An entry is as old as it is, but new to a balance that was reckoned from the other entries of its card. What somebody said of a
 * linked card has all that is recorded there of days before.
 */
function recordedFor(life: Life, debt: Debt, { at, date }: Entry): number {
  if (wasSaidAfter(life, debt, date)) return Math.min(at, debt.said.at - 0.5);
  return debt.said.byWallet ? life.clock : at;
}

/** Ties an entry to a movement of a debt, or to none. */
function tie(life: Life, entry: Entry, loan: Loan | null, way: Movement['way']) {
  const { amount, date } = entry;
  const at = loan ? recordedFor(life, find(life.debts, loan.debt), entry) : entry.at;
  const old = life.movements.find(({ id }) => id === entry.movement);
  if (old && old.debt === loan?.debt) {
    const lent = way === old.way ? old.lent : isLent(find(life.debts, old.debt), { way, at: old.at, date });
    // A corrected day makes it older or younger with its entry.
    const isAsOld = date !== old.date && old.at === life.entries.find(({ id }) => id === entry.id)?.at;
    const figures = { way, amount, date, at, interest: loan.interest, lent };
    return change(life, old, figures, isAsOld ? entry.at : old.at);
  }
  if (old) drop(life, old);
  entry.movement = loan && `of ${entry.id}`;
  if (!loan || !entry.movement) return;
  add(life, {
    debt: loan.debt,
    interest: loan.interest,
    id: entry.movement,
    way,
    amount,
    date,
    at,
    byAsset: false,
    lent: way === 'Charge',
    wasOwed: loan.wasOwed,
  });
}

const inOrder = (one: Entry, other: Entry) => one.date.localeCompare(other.date) || one.at - other.at;
const isGap = ({ category, movement }: Entry) => category?.startsWith('adjust_') && !movement;
/** Stands for what a wallet was said to hold when its opening balance was put right. */
const isOpening = ({ category }: Entry) => category === 'adjust_opening';
/** A gap that is explained is no entry, but may open again. */
const isShown = ({ amount }: Entry) => amount > 0;

/** What somebody has said since that a wallet held, for its day or a later one, makes up for an entry. */
const countsIn = (life: Life, wallet: string, { at, date }: Entry) =>
  !life.entries.some((one) => isGap(one) && one.from === wallet && one.at > at && one.date >= date);

/** A new entry, or an old one with other values. Cards that show a debt have a movement for each entry since then. */
function record(
  life: Life,
  entry: Entry,
  before: Entry | undefined,
  { loan, wasOwed }: { loan: Loan | null; wasOwed: boolean },
) {
  const oldDebt = life.movements.find(({ id }) => id === before?.movement)?.debt;
  const sides = [entry.from, entry.to].flatMap((id) => (id ? [find(life.wallets, id)] : []));
  const had = life.wallets.filter(({ id }) => before && touches(before, id));
  if ([...sides, ...had].some(({ archived }) => archived)) impossible('the wallet is archived');
  const counted = had.filter(({ id }) => before && countsIn(life, id, before));
  const counts = sides.filter(({ id }) => countsIn(life, id, entry));
  const left = counted.filter((wallet) => !counts.includes(wallet));
  const follows = counts.find(
    (wallet) => wallet.debt && (!counted.includes(wallet) || oldDebt === wallet.debt),
  );
  if (follows && sides.every(({ debt }) => debt) && sides.length > 1) impossible('from card to card');
  for (const { id, debt } of left) {
    if (!before || !debt || debt === oldDebt) continue;
    const shown = openDebt(life, debt);
    const { said } = shown;
    const change = inWallet(before, id);
    const way = change > 0 ? 'Payment' : 'Charge';
    if (!isIn(said, { ...before, at: recordedFor(life, shown, before) })) said.amount += change;
    else life.dropped.push({ ...before, debt, way });
  }
  // Income is money borrowed, but on a card a refund.
  if (follows?.debt)
    tie(
      life,
      entry,
      { debt: follows.debt, interest: 0, wasOwed },
      inWallet(entry, follows.id) > 0 ? 'Payment' : 'Charge',
    );
  else tie(life, entry, loan && { ...loan, wasOwed }, entry.kind === 'income' ? 'Charge' : 'Payment');
  if (before) Object.assign(before, entry);
  else life.entries.push(entry);
}

const saidOf = (life: Life, wallet: string) =>
  life.entries.filter((one) => isGap(one) && one.from === wallet).toSorted(inOrder);

const gapOf = (gap: Entry) => gap.madeUp ?? inWallet(gap, gap.from);

/** One of today is another one if nothing is missing without it, or too little was when a balance was said after the deletion. */
function typedAnew(life: Life, entry: Entry): Entry | undefined {
  const isMissing = ({ at, goneAt }: Life['gone'][number]) => {
    const said = saidOf(life, entry.from).find((gap) => gap.at > at && gap.date >= entry.date);
    if (!said) return true;
    return gapOf(said) !== 0 && (said.at < goneAt || gapOf(said) / inWallet(entry, entry.from) >= 1);
  };
  const place = life.gone.findLastIndex(
    (old) =>
      (['kind', 'amount', 'from', 'to', 'date'] as const).every((key) => old[key] === entry[key]) &&
      (entry.date < life.today || isMissing(old)),
  );
  return place < 0 ? undefined : life.gone.splice(place, 1)[0];
}

/**
 * A new entry of a day that was over when somebody said what one of its wallets held counts as recorded before that; on the day
 * itself it does if it fits into the gap found then. One that is older than a wallet and all that was said of it, and explains no
 * adjustment, counts as older than the wallet. One of today does if it is just what was missing.
 */
function recordedAt(life: Life, entry: Entry, typed = life.clock): number {
  const { date } = entry;
  const gaps = life.wallets.flatMap(({ id, debt, made }) => {
    const said = touches(entry, id) ? saidOf(life, id) : [];
    const isOld = date < life.madeOn && said.every((gap) => date < gap.date);
    const share = (gap: Entry) => gapOf(gap) / inWallet(entry, id);
    // Of what was moved into the wallet some may have been spent by then.
    const fits = (gap: Entry) => share(gap) >= (id === entry.to ? 0.5 : 1);
    const wasOver = (gap: Entry) => date < (gap.typedOn ?? life.madeOn);
    const isMissing = (gap: Entry) => Math.abs(gapOf(gap)) === entry.amount;
    const since = said.filter(
      (gap) =>
        gap.date >= date &&
        gap.at < typed &&
        (wasOver(gap) || (fits(gap) && (date < life.today || isMissing(gap)))),
    );
    const gap = (isOld && since.find((one) => !isOpening(one) && isShown(one))) || since[0];
    if (!gap) return [];
    return { debt, at: isOld && (isOpening(gap) || share(gap) < 1) ? made : gap.at };
  });
  return gaps.some(({ debt }) => !debt) ? Math.min(...gaps.map(({ at }) => at)) - 0.5 : typed;
}

/** Corrected, an entry is taken as if it had been typed like that at once. */
function correctedAt(life: Life, entry: Entry, before: Entry, typed: number): number {
  const isLinked = life.wallets.some(({ id, debt }) => debt && (touches(entry, id) || touches(before, id)));
  const isSame = (['kind', 'amount', 'from', 'to', 'date'] as const).every(
    (key) => entry[key] === before[key],
  );
  if (isSame || isGap(before) || isLinked) return before.at;
  if (entry.date >= life.today) return recordedAt(life, entry, typed);
  if (entry.date >= (before.typedOn ?? life.madeOn)) return typed;
  const fitsAlready = life.entries.some(
    (one) => isGap(one) && touches(entry, one.from) && one.date >= entry.date && one.at === before.at + 0.5,
  );
  return fitsAlready ? before.at : recordedAt(life, entry, typed);
}

/**
 * Puts something right that was recorded by then: wallets go on holding what somebody said since, and with an adjustment all that
 * was said of days after it. The opening balance sees to it where it was put right itself, before all other days, and for what is
 * older than the wallet.
 */
function putRight(
  life: Life,
  { at, adjusts, entry }: { at: number; adjusts?: string; entry?: Entry },
  work: () => void,
) {
  const heldOn = ({ from, date: day }: Entry) =>
    find(life.wallets, from).opening + entriesUntil(life, from, day);
  const said = life.entries
    .filter((one) => isGap(one) && one !== entry)
    .filter((one) => one.at > at || (adjusts && one.at < at && one.date > adjusts))
    .toSorted(inOrder)
    .map((gap) => ({ gap, held: heldOn(gap) }));
  work();
  for (const { gap, held: amount } of said) {
    const missing = amount - heldOn(gap);
    if (missing === 0) continue;
    const isOlder = at < find(life.wallets, gap.from).made;
    const isFirst = saidOf(life, gap.from).every(
      (one) => one.date >= gap.date || (gap.parted && one.at < gap.at),
    );
    if (isOlder || (isOpening(gap) && isFirst)) {
      find(life.wallets, gap.from).opening += missing;
      if (!isOlder) gap.madeUp = gapOf(gap) + missing;
      continue;
    }
    const left = inWallet(gap, gap.from) + missing;
    Object.assign(
      gap,
      left > 0 ? { kind: 'income', category: 'adjust_in' } : { kind: 'expense', category: 'adjust_out' },
    );
    gap.amount = Math.abs(left);
    gap.madeUp = undefined;
  }
}

/** What Wealth records on a card stands in its wallet too, without the interest. */
function mirror(life: Life, movement: Movement, carriedNone = true) {
  const wallet = life.wallets.find(({ debt }) => debt === movement.debt);
  if (!wallet) return;
  const amount = movement.amount - movement.interest;
  const old = life.entries.find((entry) => entry.movement === movement.id);
  if (amount === 0) life.entries = life.entries.filter((entry) => entry !== old);
  else if (old) {
    const anew = entersEarly(life, old, movement.date) && { at: life.clock, typedOn: life.today };
    Object.assign(old, { amount, date: movement.date, putOff: putOff(life, old, movement.date), ...anew });
  } else if (carriedNone) {
    const charge = movement.way === 'Charge';
    life.entries.push({
      id: `of ${movement.id}`,
      kind: charge ? 'expense' : 'income',
      category: charge ? 'card_charge' : 'card_payment',
      amount,
      from: wallet.id,
      to: null,
      date: movement.date,
      at: life.clock,
      typedOn: life.today,
      movement: movement.id,
      fromWealth: true,
    });
  }
}

/** The wallet keeps what it shows and all that lies ahead on it; the debt keeps what was recorded in Wealth. */
function unlink(life: Life, wallet: Wallet) {
  const debt = find(life.debts, wallet.debt);
  wallet.opening = held(life, wallet) - entriesUntil(life, wallet.id, life.today);
  const tied = life.entries.filter(
    (entry) =>
      touches(entry, wallet.id) &&
      life.movements.some(({ id, debt: of }) => id === entry.movement && of === debt.id),
  );
  const later = new Set(
    tied.filter(({ date, fromWealth }) => date > life.today && !fromWealth).map(({ movement }) => movement),
  );
  const more = sum(
    life.movements.filter(({ id }) => later.has(id)),
    (one) => owedMore(debt, one),
  );
  const rest = { ...life, movements: life.movements.filter(({ id }) => !later.has(id)) };
  if (owed(rest, debt) + more >= 0) {
    life.movements = rest.movements;
    debt.said.amount += more;
  }
  for (const entry of tied) Object.assign(entry, { movement: null, fromWealth: false });
  wallet.debt = null;
}

function link(life: Life, wallet: Wallet, debt: Debt, keep: 'wallet' | 'wealth') {
  const balance = held(life, wallet);
  if (balance > 0) impossible('the card is in credit');
  if (keep === 'wallet') debt.said = { amount: -balance, at: life.clock, on: life.today, byWallet: true };
  if (owed(life, debt) < 0) impossible('more will be repaid than the card owes');
  wallet.debt = debt.id;
  const later = life.entries.filter(
    (entry) => isShown(entry) && touches(entry, wallet.id) && entry.date > life.today,
  );
  for (const entry of later) {
    if (life.wallets.some(({ id, debt: other }) => id !== wallet.id && other && touches(entry, id)))
      impossible('from card to card');
    const way = inWallet(entry, wallet.id) > 0 ? 'Payment' : 'Charge';
    const fromWealth = entry.category === (way === 'Charge' ? 'card_charge' : 'card_payment');
    const same = movementsOf(life, debt).find(
      (one) =>
        (fromWealth || !one.byAsset) &&
        String([one.way, one.amount - one.interest, one.date]) === String([way, entry.amount, entry.date]) &&
        life.entries.every(({ movement }) => movement !== one.id),
    );
    if (same) Object.assign(entry, { movement: same.id, fromWealth });
    else tie(life, entry, { debt: debt.id, interest: 0 }, way);
  }
}

type Step = { what: string; args: Row; effect: (life: Life, id: string) => void };

/** One thing that the person may try, with what it should do. */
function chooseStep(life: Life, categories: Record<string, string>, next: () => number): Step {
  const some = (odds: number) => next() < odds;
  const pick = <T>(rows: readonly T[]) => rows[Math.floor(next() * rows.length)];
  const pickId = (rows: readonly { id: string }[]) => pick(rows)?.id ?? null;
  const amountOf = (most = 0) => (most > 0 && some(0.3) ? most : pick([10, 50, 70, 100, 500, 1000])!);
  const date = () => daysAfter(life.today, pick([-9, -2, -1, 0, 0, 0, 1, 2])!);
  const debt = () => pick(life.debts.filter(({ open }) => open || some(0.1))) ?? life.debts[0]!;
  const wallet = (fits: (one: Wallet) => boolean) =>
    pick(life.wallets.filter((one) => fits(one) && (!one.archived || some(0.1)))) ?? life.wallets[0]!;

  function move(what: 'pay_debt' | 'charge_debt'): Step {
    const paid = what === 'pay_debt';
    const of = debt();
    const amount = amountOf(paid ? owed(life, of) : 0);
    const interest = paid && some(0.2) ? pick([10, amount])! : 0;
    const [on, byAsset] = [date(), some(0.4)];
    const isSpent = !paid && !byAsset && amount > 50;
    const wasOwed = paid && some(0.3);
    const args = {
      p_liability: of.id,
      p_amount: amount,
      p_date: on,
      p_asset: byAsset ? life.asset.id : null,
    };
    return {
      what,
      args: paid ? { ...args, p_interest: interest, p_was_owed: wasOwed } : { ...args, p_borrowed: isSpent },
      effect(then, id) {
        const way = paid ? 'Payment' : 'Charge';
        const moved = { way, amount, interest, date: on, at: then.clock } as const;
        const made = {
          id,
          debt: of.id,
          ...moved,
          byAsset,
          lent: !paid && (byAsset || isSpent),
          wasOwed,
        };
        add(then, made);
        mirror(then, made);
      },
    };
  }

  const own = () =>
    pickId(
      life.movements.filter(({ id }) => life.entries.every((one) => one.movement !== id || one.fromWealth)),
    );
  function corrected(): Step {
    const id = own();
    const old = life.movements.find((one) => one.id === id);
    const amount = amountOf();
    const interest = old?.way === 'Payment' && some(0.3) ? pick([10, amount])! : 0;
    const on = some(0.6) && old ? old.date : date();
    return {
      what: 'edit_debt_payment',
      args: { p_id: id, p_amount: amount, p_date: on, p_interest: interest },
      effect(then) {
        const movement = find(then.movements, id);
        const carriedNone = movement.amount === movement.interest;
        change(then, movement, { amount, interest, date: on });
        mirror(then, movement, carriedNone);
      },
    };
  }
  function deleted(): Step {
    const id = own();
    return {
      what: 'delete_debt_payment',
      args: { p_id: id },
      effect(then) {
        drop(then, find(then.movements, id));
        const gone = then.entries.filter(({ movement }) => movement === id);
        then.gone.push(...gone.map((entry) => ({ ...entry, goneAt: then.clock })));
        then.entries = then.entries.filter(({ movement }) => movement !== id);
      },
    };
  }

  function entry(): Step {
    const old = some(0.4)
      ? pick(life.entries.filter((one) => isShown(one) && (!one.fromWealth || some(0.1))))
      : undefined;
    const [kind, category] = old
      ? [old.kind, old.category]
      : pick([
          ['expense', 'debt_repay'],
          ['income', 'borrow'],
          ['expense', 'other_transfer'],
          ['expense', 'other_transfer'],
          ['income', 'refund'],
          ['transfer', null],
        ] as const)!;
    const tied = old && life.movements.find(({ id }) => id === old.movement);
    const shown = (id: string) => life.wallets.some((one) => one.debt === id);
    const isLoan = category === 'debt_repay' || category === 'borrow';
    const lender = isLoan && !old ? debt() : undefined;
    const from =
      old && some(0.6)
        ? old.from
        : wallet(({ card }) => (kind === 'transfer' || isLoan ? !card : card || some(0.3))).id;
    const to = kind !== 'transfer' ? null : old?.to && some(0.6) ? old.to : wallet(({ card }) => card).id;
    const amount = amountOf(lender && owed(life, lender));
    const on = old && some(0.6) ? old.date : date();
    const interest = lender && kind === 'expense' && some(0.3) ? 10 : 0;
    const wasOwed = some(0.3);
    return {
      what: 'hf_save_transaction',
      args: {
        p_id: old?.id ?? null,
        p_kind: kind,
        p_wallet_id: from,
        p_to_wallet_id: to,
        p_amount: amount,
        p_category_id: category && categories[category],
        p_note: null,
        p_tags: [],
        p_occurred_on: on,
        p_was_owed: wasOwed,
        ...(lender && { p_debt_link: true, p_debt_liability: lender.id, p_debt_interest: interest }),
      },
      effect(then, id) {
        if (old?.fromWealth) impossible('recorded in Wealth');
        if (from === to) impossible('one wallet');
        if (lender && (!lender.open || shown(lender.id))) impossible('no loan');
        const loan = lender ? { debt: lender.id, interest } : isLoan && tied ? tied : null;
        if (loan && loan.interest > amount) impossible('more interest than money');
        const before = then.entries.find((one) => one.id === old?.id);
        const now = { kind, category, amount, from, to, date: on };
        const entered = { id, at: then.clock, movement: null, fromWealth: false, ...before, ...now };
        const early = before !== undefined && entersEarly(then, before, on);
        if (before) entered.putOff = putOff(then, before, on);
        const again = before ? undefined : typedAnew(then, entered);
        if (again) entered.at = again.at;
        else if (!before || early) {
          entered.at = recordedAt(then, entered);
          entered.typed = then.clock;
          entered.typedOn = then.today;
        } else {
          entered.typed = Math.max(before.typed ?? 0, before.at);
          entered.at = correctedAt(then, entered, before, entered.typed);
        }
        if (before && entered.at !== before.at) putRight(then, { at: before.at }, () => (before.amount = 0));
        // On a linked card it is a movement like others, and an adjustment again when it comes back from there.
        const isBack = category?.startsWith('adjust_') && !find(then.wallets, from).debt;
        const adjusts = before && (isGap(before) || isBack) ? [before.date, on].toSorted()[0] : undefined;
        putRight(then, { at: entered.at, adjusts, entry: before }, () =>
          record(then, entered, before, { loan, wasOwed }),
        );
      },
    };
  }
  function entryGone(): Step {
    const id = pickId(life.entries.filter(isShown));
    return {
      what: 'hf_delete_transaction',
      args: { p_id: id },
      effect(then) {
        const gone = find(then.entries, id);
        if (gone.fromWealth) impossible('recorded in Wealth');
        then.gone.push({ ...gone, goneAt: then.clock });
        for (const { id: by, debt } of then.wallets)
          if (debt && !gone.movement && touches(gone, by) && countsIn(then, by, gone))
            then.dropped.push({ ...gone, debt, way: inWallet(gone, by) > 0 ? 'Payment' : 'Charge' });
        putRight(
          then,
          { at: gone.at, adjusts: isGap(gone) ? gone.date : undefined },
          () => (then.entries = then.entries.filter((one) => one !== gone)),
        );
        const movement = then.movements.find((one) => one.id === gone.movement);
        if (movement) drop(then, movement);
      },
    };
  }

  function said(): Step {
    const { id } = debt();
    const old = find(life.debts, id);
    const later = ahead(life, old);
    const amount = Math.max(pick([0, 100, 400, 950])!, -later);
    const first = amount === 400 && 2000;
    return {
      what: 'update liabilities',
      args: { id, current_balance: amount + later, ...(first && { original_amount: first }) },
      effect(then) {
        if (first && first !== borrowed(life, old)) {
          for (const one of movementsOf(then, old)) if (one.date <= then.today) one.lent = false;
          find(then.debts, id).first = first - lentSince(then, old);
        }
        if (amount + later === owed(life, old)) return;
        say(then, openDebt(then, id), amount);
      },
    };
  }
  function reconciled(): Step {
    const { id } = wallet(({ debt: shown }) => !shown || some(0.1));
    const [actual, on] = [pick([-200, 0, 300])!, daysAfter(life.today, pick([-9, -1, 0, 0])!)];
    const byOpening = some(0.2);
    return {
      what: 'hf_rebalance_wallet',
      args: { p_wallet: id, p_actual: actual, p_on: on, p_opening: byOpening },
      effect(then, made) {
        const { debt: shown, archived, ...of } = find(then.wallets, id);
        if (shown || archived) impossible('not reconciled here');
        const missing = actual - of.opening - entriesUntil(then, id, on);
        const isFirst = then.entries.every((one) => !isShown(one) || !touches(one, id) || one.date >= on);
        const opens = missing === 0 || isFirst || byOpening;
        const former = then.entries.filter(
          (one) => isOpening(one) && one.from === id && one.date <= on && (missing !== 0 || gapOf(one) === 0),
        );
        if (opens) then.entries = then.entries.filter((one) => !former.includes(one));
        const gap: Entry = {
          id: made,
          kind: missing > 0 ? 'income' : 'expense',
          category: opens ? 'adjust_opening' : missing > 0 ? 'adjust_in' : 'adjust_out',
          amount: opens ? 0 : Math.abs(missing),
          from: id,
          to: null,
          date: on,
          at: then.clock,
          typedOn: then.today,
          movement: null,
          fromWealth: false,
          madeUp: opens ? (byOpening ? 0 : missing + sum(former, gapOf)) : undefined,
          parted: opens && (byOpening || former.some(({ parted }) => parted)),
        };
        putRight(then, { at: then.clock, adjusts: on }, () => {
          if (opens) find(then.wallets, id).opening += missing;
          then.entries.push(gap);
        });
      },
    };
  }

  function closed(): Step {
    const settled = life.debts.filter((one) => !one.open || owed(life, one) === 0 || some(0.1));
    const { id, open } = pick(settled) ?? debt();
    return {
      what: 'set_liability_closed',
      args: { p_liability: id, p_closed: open },
      effect(then) {
        const of = find(then.debts, id);
        const need = () => (owed(then, of) === 0 && ahead(then, of) === 0) || impossible('something is owed');
        if (open) {
          need();
          const shows = then.wallets.find((one) => one.debt === id);
          if (shows) {
            unlink(then, shows);
            shows.archived = true;
          }
          need();
        }
        of.open = !open;
      },
    };
  }
  function linked(): Step {
    const { id } = wallet(({ card, debt: shown }) => card && (!shown || some(0.1)));
    const free = life.debts.filter(
      (one) => one.card && one.open && !life.wallets.some((by) => by.debt === one.id),
    );
    const old = pickId(free);
    const keep = pick(['wallet', 'wealth'] as const)!;
    return {
      what: 'hf_link_card_wallet',
      args: { p_wallet: id, p_mode: old ? 'existing' : 'new', p_keep: keep, p_liability: old },
      effect(then, made) {
        const by = find(then.wallets, id);
        if (!by.card || by.debt || by.archived) impossible('not to be linked');
        if (!old) {
          const none = { amount: 0, at: then.clock, on: then.today, byWallet: true };
          then.debts.push({ id: made, card: true, open: true, said: none, first: null });
        }
        link(then, by, find(then.debts, old ?? made), old ? keep : 'wallet');
      },
    };
  }
  function unlinked(): Step {
    const id = pickId(life.wallets.filter((one) => one.debt));
    return {
      what: 'hf_unlink_card_wallet',
      args: { p_wallet: id },
      effect: (then) => unlink(then, find(then.wallets, id)),
    };
  }
  function reopened(): Step {
    const id = pickId(life.wallets.filter(({ archived }) => archived));
    return {
      what: 'hf_archive_wallet',
      args: { p_id: id, p_archived: false },
      effect: (then) => (find(then.wallets, id).archived = false),
    };
  }

  const choices: [weight: number, step: () => Step][] = [
    [6, () => move('pay_debt')],
    [4, () => move('charge_debt')],
    [6, corrected],
    [3, deleted],
    [12, entry],
    [3, entryGone],
    [3, said],
    [1, reconciled],
    [3, closed],
    [3, linked],
    [1, unlinked],
    [1, reopened],
  ];
  let left = next() * sum(choices, ([weight]) => weight);
  return (choices.find(([weight]) => (left -= weight) < 0) ?? choices[0]!)[1]();
}

const daysAfter = (date: string, days: number) =>
  new Date(Date.parse(date) + days * 86_400_000).toISOString().slice(0, 10);

/** What the person has, as the model reckons it. */
const figuresOf = (life: Life) => ({
  asset: worth(life),
  debts: Object.fromEntries(life.debts.map((debt) => [debt.id, owed(life, debt)])),
  borrowed: Object.fromEntries(life.debts.map((debt) => [debt.id, borrowed(life, debt)])),
  wallets: Object.fromEntries(life.wallets.map((wallet) => [wallet.id, held(life, wallet)])),
});

function planned(life: Life, { effect }: Step): Life | null {
  const then = structuredClone(life);
  then.clock += 1;
  try {
    effect(then, 'new');
  } catch (error) {
    if (error instanceof Impossible) return null;
    throw error;
  }
  // What was lent and is taken back may be more than somebody says was borrowed.
  for (const debt of then.debts) if (debt.first !== null) debt.first -= Math.min(borrowed(then, debt)!, 0);
  const sound = worth(then) >= 0 && then.debts.every((debt) => owed(then, debt) >= 0);
  return sound ? then : null;
}

type Figures = ReturnType<typeof figuresOf>;
/** An entry with its movement, a wallet with its debt. */
type Tie = [string, string | null];

const readAll = `select
  json_build_object(
    'asset', (select sum(current_value) from assets),
    'debts', (select json_object_agg(id, current_balance) from liabilities),
    'borrowed', (select json_object_agg(id, original_amount) from liabilities),
    'wallets', (select json_object_agg(key, value -> 0) from json_each(hf_wallet_figures($1) -> 'wallets'))) as figures,
  (select json_agg(json_build_array(id, debt_payment_id)) from hf_transactions) as ties,
  (select json_agg(json_build_array(id, liability_id)) from hf_wallets) as links`;

/** Takes over the ids that the database gave to what is new. */
function named(life: Life, answer: unknown, { ties, links }: { ties: Tie[] | null; links: Tie[] }): Life {
  const { txn_id: made = answer } = Object(answer) as { txn_id?: unknown };
  for (const debt of life.debts) {
    if (debt.id !== 'new') continue;
    const by = life.wallets.find((wallet) => wallet.debt === 'new');
    by!.debt = debt.id = links.find(([id]) => id === by!.id)![1]!;
    for (const movement of life.movements) if (movement.debt === 'new') movement.debt = debt.id;
  }
  for (const movement of life.movements) if (movement.id === 'new') movement.id = String(made);
  for (const entry of life.entries) if (entry.id === 'new') entry.id = String(made);
  for (const entry of life.entries.filter(isShown)) {
    if (entry.movement === 'new') entry.movement = String(made);
    if (entry.id.startsWith('of ')) entry.id = ties!.find(([, movement]) => movement === entry.movement)![0];
    const movement = ties!.find(([id]) => id === entry.id)![1];
    assert.equal(movement === null, entry.movement === null, `the tie of entry ${entry.id}`);
    const own = life.movements.find(({ id }) => id === entry.movement);
    if (own?.id.startsWith('of ')) own.id = movement!;
    entry.movement = movement;
  }
  return life;
}

/** Lives so many steps, and stops at the first that leaves other figures than the model has. */
export async function live(
  { addPerson, admin, asPerson }: Access,
  seed: number,
  steps: number,
): Promise<void> {
  const next = mulberry32(seed);
  const person = await addPerson(`life${seed}@example.com`);
  // A day that goes by on the way, as far as a device may say which day it is.
  const lastToday = new Date(Date.now() + 14 * 3_600_000).toISOString().slice(0, 10);
  let today = daysAfter(lastToday, -1);
  const act = <T>(work: (ask: Ask) => Promise<T>) =>
    asPerson(person, async (ask) => {
      await ask(`select set_config('request.headers', $1, true)`, [JSON.stringify({ 'x-today': today })]);
      return work(ask);
    });
  const call = <T>(name: string, args: Row) => act((ask) => send(ask, name, args) as Promise<T>);

  const family = await call<string>('create_family', { family_name: 'Home', my_display_name: 'Me' });
  const asset = await call<string>('create_asset', {
    p_family: family,
    p_name: 'Savings',
    p_category: 'Savings',
    p_currency: 'VND',
    p_liquidity: 'High',
    p_start_date: today,
    p_owner_ids: [],
    p_initial_amount: 2000,
  });
  const life: Life = {
    today,
    madeOn: new Date(Date.now() + 7 * 3_600_000).toISOString().slice(0, 10), // in Vietnam, where the currency is at home
    clock: 0,
    asset: { id: asset, paidIn: 2000 },
    debts: [],
    movements: [],
    wallets: [],
    entries: [],
    gone: [],
    dropped: [],
  };
  for (const category of ['PersonalLoan', 'CreditCard']) {
    const debt = { family_id: family, name: category, category, current_balance: 900, original_amount: 1000 };
    const [{ id }] = await call<[{ id: string }]>('insert liabilities', debt);
    const said = { amount: 900, at: -9, on: today, byWallet: false }; // before the wallets
    life.debts.push({ id, card: category === 'CreditCard', open: true, said, first: 1000 });
  }
  for (const [name, opening] of [
    ['Bank', 1000],
    ['Visa', -300],
    ['Master', 0],
  ] as const) {
    const card = name !== 'Bank';
    const kind = card ? 'credit_card' : 'bank';
    const wallet = { p_id: null, p_name: name, p_kind: kind, p_opening_balance: opening };
    const { id } = await call<{ id: string }>('hf_save_wallet', wallet);
    life.wallets.push({ id, made: life.wallets.length - 3, card, opening, debt: null, archived: false });
  }
  const rows = await admin<{ key: string; id: string }>(
    'select system_key as key, id from hf_categories where system_key is not null',
  );
  const categories = Object.fromEntries(rows.map(({ key, id }) => [key, id]));

  let now = life;
  for (let count = 1; count <= steps; count++) {
    if (count === Math.ceil(steps / 2)) now.today = today = lastToday;
    const step = chooseStep(now, categories, next);
    const then = planned(now, step);
    const fail = (fault: string) =>
      assert.fail(`Seed ${seed}, step ${count}: ${step.what} ${JSON.stringify(step.args)}\n${fault}`);
    let answer: unknown;
    try {
      answer = await call(step.what, step.args);
      // What no adjustment stands for may become one later.
      if (step.what === 'hf_rebalance_wallet' && !(answer as { txn_id: unknown }).txn_id)
        [answer] = await admin(
          'select id as txn_id from private.explained_gaps order by created_at desc limit 1',
        );
    } catch (error) {
      const { code, hint, message } = error as Refusal;
      if (then || code !== 'P0001') fail(`refused: ${code} ${hint} ${message}`);
      continue;
    }
    if (!then) return fail('not refused');
    const [stored] = await act((ask) =>
      ask<{ figures: Figures; ties: Tie[]; links: Tie[] }>(readAll, [today]),
    );
    now = named(then, answer, stored!);
    try {
      assert.deepEqual(stored!.figures, figuresOf(now));
    } catch (error) {
      fail((error as Error).message);
    }
  }
}
