import { addDays, type DateSpan, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { addTo, sumOf } from '@/core/money-sums';
import { compareCode } from '@/core/sorting';

import type { Txn } from './records';

type Ids = ReadonlySet<string>;

/** Who sells shares may wait so many days before buying others. */
export const RENEWAL_DAYS = 31;

/** A savings book may mature on a Friday or before a holiday, and be renewed in part so many days later. */
const PART_RENEWAL_DAYS = 7;

/** What is put aside every month is far less than the savings that pay for a car, and is no part of them. */
const SMALLEST_PART = 1 / 3;

/** Later, only about the same sum is taken for the same money. */
const ALIKE = 0.8;

export type InvestAsked = {
  wallets: Ids;
  range: DateSpan;
  invest: Ids;
  withdrawn: Ids;
  /** By cash flow, the asset behind it. */
  assets: ReadonlyMap<string, string> | undefined;
};

/** Tells of withdrawals whether an investment was made with their money. */
function renewalBy(put: Txn): (taken: Txn) => boolean {
  const end = put.occurred_on;
  const [start, partStart] = [addDays(end, -RENEWAL_DAYS), addDays(end, -PART_RENEWAL_DAYS)];
  return ({ occurred_on: day, amount }) => {
    if (day === end) return true;
    if (!isWithin({ start, end }, day)) return false;
    if (day >= partStart) return put.amount >= amount * SMALLEST_PART;
    return Math.min(put.amount, amount) >= Math.max(put.amount, amount) * ALIKE;
  };
}

/** Money as its last entry left it, and the investment that brought it in; none where that is older, or a gain. */
type Money = { amount: number; entry: Txn; source: Txn | undefined };

const totalOf = (money: readonly Money[]) => sumOf(money, ({ amount }) => amount);

/** Takes up to the amount of an entry out of this money, from the first on. */
function take(entry: Txn, money: readonly Money[]): Money[] {
  const parts: Money[] = [];
  let open = entry.amount;
  for (const from of money) {
    const amount = Math.min(open, from.amount);
    if (amount > 0) parts.push({ amount, entry, source: from.source });
    from.amount = exact(from.amount - amount);
    open = exact(open - amount);
  }
  return parts;
}

/**
 * The entries of the range less what was invested and has come back since, from the same asset or where neither entry names one,
 * and less what was invested with money withdrawn before. How much that is of an investment, the two maps tell by its id.
 *
 * Money is followed from day to day, into assets and out of them. What came back and was invested again has lasted since the
 * first time, not since the last.
 */
export function lastingInvestments(rows: readonly Txn[], asked: InvestAsked) {
  const { wallets, range, invest, withdrawn, assets } = asked;
  const isPut = ({ category_id: category }: Txn) => invest.has(category ?? '');
  const isTaken = ({ category_id: category }: Txn) => withdrawn.has(category ?? '');
  const assetOf = ({ asset_cashflow_id: flow }: Txn) => flow && (assets?.get(flow) ?? flow);
  const within = (span: DateSpan) =>
    rows.filter((row) => isWithin(span, row.occurred_on) && wallets.has(row.wallet_id));
  const [returned, renewed] = [new Map<string, number>(), new Map<string, number>()];

  /** Goes through the days with what had been withdrawn before, and gives what is withdrawn in the end. */
  function follow(span: DateSpan, before: readonly Money[]): Money[] {
    // The latest comes first in both.
    const [held, purse] = [[] as Money[], [...before]];
    const putInto = new Map<string | null, number>();
    const moves = within(span)
      .filter((row) => isPut(row) || isTaken(row))
      // What is withdrawn can be invested again on the same day.
      .sort((one, next) => compareCode(one.occurred_on, next.occurred_on) || +isPut(one) - +isPut(next));
    for (const row of moves) {
      const asset = assetOf(row);
      if (isPut(row)) {
        // Of several withdrawals the one of the closest sum was meant for it.
        const distance = ({ entry }: Money) => Math.abs(entry.amount - row.amount);
        const isRenewed = renewalBy(row);
        const fitting = purse
          .filter(({ entry }) => isRenewed(entry))
          .sort((one, next) => distance(one) - distance(next));
        const again = take(row, fitting);
        const anew = exact(row.amount - totalOf(again));
        held.unshift({ amount: anew, entry: row, source: row }, ...again);
        renewed.set(row.id, totalOf(again));
        addTo(putInto, asset, row.amount);
      } else {
        const isOlder = (putInto.get(asset) ?? 0) < row.amount * SMALLEST_PART;
        const known = isOlder ? [] : held.filter(({ entry }) => assetOf(entry) === asset);
        const back = take(row, known);
        const older = exact(row.amount - totalOf(back));
        // Interest that is paid out takes nothing from the capital that is renewed.
        purse.unshift(...back, { amount: older, entry: row, source: undefined });
      }
    }
    return purse;
  }

  // However much has been read, the same is said of a range.
  const reach = { start: addDays(range.start, -RENEWAL_DAYS), end: addDays(range.start, -1) };
  // What was bought and sold shortly before the range has paid for nothing within it.
  const before = follow(reach, []).filter(({ source }) => !source);
  for (const { source, amount } of follow(range, before)) if (source) addTo(returned, source.id, amount);
  const lasting = ({ id, amount }: Txn) => exact(amount - (returned.get(id) ?? 0) - (renewed.get(id) ?? 0));
  return {
    counted: within(range).map((row) => (isPut(row) ? { ...row, amount: lasting(row) } : row)),
    returned,
    renewed,
  };
}
