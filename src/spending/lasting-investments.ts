import { addDays, type DateSpan, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { addTo } from '@/core/money-sums';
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

/** So much of an investment that a withdrawal makes up for. */
type Offset = { put: Txn; taken: Txn; part: number };

/**
 * Finds what fitting withdrawals make up for, of the oldest or the newest investments first. What one rule has used is gone for
 * the next.
 */
function offsetting(puts: readonly Txn[], takings: readonly Txn[], left: Map<string, number>) {
  return (order: 'oldest' | 'newest', fits: (put: Txn, taken: Txn) => boolean): Offset[] => {
    const offsets: Offset[] = [];
    for (const put of order === 'oldest' ? puts : [...puts].reverse())
      for (const taken of takings) {
        if (!fits(put, taken)) continue;
        const part = Math.min(left.get(put.id) ?? 0, left.get(taken.id) ?? 0);
        for (const { id } of [put, taken]) addTo(left, id, -part);
        offsets.push({ put, taken, part });
      }
    return offsets;
  };
}

/** Whether an investment was made with the money of a withdrawal. */
function isRenewal(put: Txn, taken: Txn): boolean {
  const [end, day] = [put.occurred_on, taken.occurred_on];
  if (day === end) return true;
  if (!isWithin({ start: addDays(end, -RENEWAL_DAYS), end }, day)) return false;
  if (day >= addDays(end, -PART_RENEWAL_DAYS)) return put.amount >= taken.amount * SMALLEST_PART;
  return Math.min(put.amount, taken.amount) >= Math.max(put.amount, taken.amount) * ALIKE;
}

/**
 * The entries of the range less what was invested and has come back since, from the same asset or where neither entry names one,
 * and less what was invested with money withdrawn before. How much that is of an investment, the two maps tell by its id.
 */
export function lastingInvestments(rows: readonly Txn[], asked: InvestAsked) {
  const { wallets, range, invest, withdrawn, assets } = asked;
  const inside = (row: Txn) => isWithin(range, row.occurred_on) && wallets.has(row.wallet_id);
  const assetOf = ({ asset_cashflow_id: flow }: Txn) => flow && (assets?.get(flow) ?? flow);
  // However much has been read, the same is said of a range.
  const reach = { start: addDays(range.start, -RENEWAL_DAYS), end: range.end };
  const known = rows.filter((row) => isWithin(reach, row.occurred_on));
  const inOrder = (ids: Ids) =>
    known
      .filter((row) => ids.has(row.category_id ?? '') && wallets.has(row.wallet_id))
      .sort((one, next) => compareCode(one.occurred_on, next.occurred_on));
  const [puts, takings] = [inOrder(invest), inOrder(withdrawn)];
  // What was bought and sold shortly before the range has paid for nothing within it.
  const placeOf = (row: Txn) => [assetOf(row), inside(row)].join();
  const putInto = new Map<string, number>();
  for (const row of known) if (invest.has(row.category_id ?? '')) addTo(putInto, placeOf(row), row.amount);
  const left = new Map([...puts, ...takings].map(({ id, amount }) => [id, amount]));
  const offset = offsetting(puts, takings, left);
  const back = offset('newest', (put, taken) => {
    const place = placeOf(put);
    const isOlder = (putInto.get(place) ?? 0) < taken.amount * SMALLEST_PART;
    return place === placeOf(taken) && put.occurred_on < taken.occurred_on && !isOlder;
  });
  const [returned, renewed] = [new Map<string, number>(), new Map<string, number>()];
  for (const { put, part } of back) addTo(returned, put.id, part);
  const renew = () => {
    for (const { put, part } of offset('oldest', isRenewal)) addTo(renewed, put.id, part);
  };
  renew();
  // What came back and was invested again has lasted since the first time, not since the last.
  const latest = back
    .filter(({ put, part }) => part > 0 && inside(put))
    .sort((one, next) => compareCode(next.taken.occurred_on, one.taken.occurred_on));
  for (const put of [...puts].reverse())
    for (const first of latest) {
      if (!isRenewal(put, first.taken)) continue;
      const part = Math.min(left.get(put.id) ?? 0, first.part);
      addTo(left, put.id, -part);
      addTo(renewed, put.id, part);
      addTo(left, first.put.id, part);
      addTo(returned, first.put.id, -part);
      first.part -= part;
    }
  renew(); // That first time may have been a renewal, too, of what is older than the range.
  return {
    counted: rows
      .filter(inside)
      .map((row) =>
        invest.has(row.category_id ?? '') ? { ...row, amount: exact(left.get(row.id) ?? 0) } : row,
      ),
    returned,
    renewed,
  };
}
