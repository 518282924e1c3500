import { addDays, dayNum } from '@/core/calendar';
import { calendarDayOf } from '@/core/dates';
import { exact } from '@/core/exact';
import type { Asset, AssetCategory, Liability } from '@/core/records';
import { today } from '@/core/today';

/** In the base currency; what an asset's value may be off by before it counts as below zero, or as not zero. */
export const ASSET_VALUE_EPS = 0.005;

/** Assets whose value is money: a part is taken out, and it was never worth more than it says. */
export const ACCOUNTS: readonly AssetCategory[] = ['Cash', 'Savings', 'EmergencyFund'];

/** Accounts hardly ever pay more than this part of their balance in a year. Friends often pay 1 % a month, and up to 3. */
const MOST_INTEREST = 1 / 10;
const MOST_OF_LOANS = 1 / 3;

/** Whether an asset's value is money of the household's own currency, which does not gain by itself but for interest. */
export const isAccount = ({ category, currency }: Pick<Asset, 'category' | 'currency'>, base: string) =>
  ACCOUNTS.includes(category) && currency === base;

/**
 * Whether an asset's new value may come from money that moved, and not from its price: that of an account, of money lent, of a
 * policy with its premiums, and of what came or went as a whole, like a car that is sold.
 */
export function mayBeMoved(asset: Asset, newValue: number, base: string): boolean {
  const { category, current_value: value, principal } = asset;
  if (isAccount(asset, base) || category === 'B2BLending') return true;
  if (newValue > value) return category === 'Insurance' || (value === 0 && principal === 0);
  return newValue === 0 && value > 0;
}

/**
 * Whether a new value that may be moved money seems to be that, like savings from a salary that nobody recorded, and not
 * interest. What lies in a purse or a current account earns next to nothing, and a policy less than its premiums.
 */
export function seemsMoved(
  { category, current_value: value, revalued_on, created_at, start_date }: Asset,
  newValue: number,
  day: string,
): boolean {
  // Where it is what was known, others may have recorded money since that is in it.
  if (category === 'Cash' || category === 'Insurance' || newValue <= value) return true;
  // A deposit is often recorded with what was put in at its start, an emergency fund with what it holds on the day itself.
  const recorded = category === 'EmergencyFund' ? calendarDayOf(created_at) : start_date;
  const since = revalued_on ?? (recorded || day);
  const most = category === 'B2BLending' ? MOST_OF_LOANS : MOST_INTEREST;
  return newValue - value > (value * most * (dayNum(day) - dayNum(since))) / 365;
}

export function overdrawsAsset(value: number, amount: number): boolean {
  return value - amount < -ASSET_VALUE_EPS;
}

/** Money lent comes back in parts, too. */
const GIVE_PARTS: readonly AssetCategory[] = [...ACCOUNTS, 'B2BLending'];

/** Gold and flats go for somewhat less than is on file. Whoever keeps more than this part of an asset has sold a part. */
const DOUBTFUL_PART = 1 / 5;

/**
 * What is left of an asset after money came out of it, where that may have been everything, for less than the value on file;
 * else 0. A deposit that is ended early gives back what was paid in, but not all of the interest that was expected.
 */
export function restInDoubt(
  { category, current_value: value, principal }: Pick<Asset, 'category' | 'current_value' | 'principal'>,
  price: number,
): number {
  const rest = exact(value - price);
  const mayBeAll = category !== 'Cash' && (price >= principal || !GIVE_PARTS.includes(category));
  return mayBeAll && rest > ASSET_VALUE_EPS && rest <= value * DOUBTFUL_PART ? rest : 0;
}

type Held = { id: string; current_value: number };

/**
 * An asset with the most that can be taken from it, for forms that correct an entry: where only scheduled entries stand in
 * the way, the server refuses the change and says so.
 */
export function mostHeld<Row extends Held>(id: string | null, stored: readonly Row[], live: readonly Row[]) {
  const [later, now] = [stored, live].map((rows) => rows.find((row) => row.id === id));
  return later && now && now.current_value > later.current_value ? now : later;
}

export type Said = { revalued_at: string | null; revalued_on: string | null };

type Recorded = { created_at: string; date: string; happened?: boolean; put_off_at?: string | null };

/**
 * Whether somebody has said a figure since an entry was recorded, for its day or a later one: then the entry is in it. On the
 * day that it is moved to it may be, unless it lay ahead when the figure was said, which then cannot have had it. The database
 * decides by the same rules, in `private.known` and `private.comes_early` of asset_triggers.sql and debt_triggers.sql.
 */
export function isKnown(
  { created_at, date, happened, put_off_at }: Recorded,
  { revalued_at, revalued_on }: Said,
  movedTo = date,
): boolean {
  const said = revalued_at ?? '';
  const comesEarly = date > today() && !happened && movedTo <= today() && (put_off_at ?? created_at) < said;
  return !comesEarly && created_at < said && movedTo <= (revalued_on ?? '');
}

/**
 * Whether somebody has said on a day or since what an asset is worth or what is owed: then that may have the day's entries in it
 * already. Most purchases on a card come after it. A debt begins with what is owed then, an asset with its first entry.
 */
export function toldSince(record: Asset | Liability, date: string): boolean {
  const { revalued_at, revalued_on, category, created_at } = record;
  const told = revalued_on ?? ('current_balance' in record ? calendarDayOf(created_at) : null) ?? '';
  const saidAgain = revalued_at !== created_at;
  return told > date || (category !== 'CreditCard' && saidAgain && date === revalued_on);
}

/**
 * Whether the value of an asset may have a payment in it: who buys something often adds it with the whole price and pays later,
 * for land or a flat in parts over years. Of a value said since, forms tell something else.
 */
export function mayIncludePayment(asset: Asset, date: string): boolean {
  const isNew = !asset.revalued_at && (asset.start_date ?? '') > addDays(date, -30);
  return asset.current_value > 0 && (isNew || (asset.category === 'RealEstate' && !toldSince(asset, date)));
}

/** The value once an entry has been replaced; an effect is positive for money in, negative for money out. */
export function assetValueAfter(value: number, oldEffect: number, newEffect: number): number {
  return value - oldEffect + newEffect;
}

/** Entries still to come may bring an empty asset back to life, so both values count. */
export function canCloseAsset(storedValue: number, liveValue: number): boolean {
  return Math.abs(storedValue) <= ASSET_VALUE_EPS && Math.abs(liveValue) <= ASSET_VALUE_EPS;
}

/** Who owns what several assets become together; nobody named means the whole household. */
export function mergedOwnerIds(owners: readonly (readonly string[])[]): string[] {
  return [...new Set(owners.flat())];
}
