import type { Household } from './household';
import type { AssetSnapshot, Cashflow, DebtPayment } from './records';

/** A sample household, with the entries that screens read from the database for a real one. */
export type Demo = {
  household: Household;
  /** Newest first, as are the debt payments. */
  cashflows: readonly Cashflow[];
  debtPayments: readonly DebtPayment[];
  assetSnapshots: readonly AssetSnapshot[];
};

let makeDemo: (() => Demo) | undefined;
let held: Demo | undefined;

/** The demo is built from rules of several features; it names itself here once. */
export function provideDemo(make: () => Demo) {
  makeDemo = make;
  held = undefined;
}

/** Built when first asked for; its dates then stay those of that day. */
function demo(): Demo {
  if (!makeDemo) throw new Error('No demo household was provided.');
  held ??= makeDemo();
  return held;
}

export function demoHousehold(): Household {
  return demo().household;
}

/** An end that is missing or empty is open. */
type Range = { from?: string | null; to?: string | null };

const within = (date: string, { from, to }: Range) => (!from || date >= from) && (!to || date <= to);

// In the demo, screens ask these instead of the database.

export function demoCashflows(assetIds: readonly string[], range: Range = {}): Cashflow[] {
  return demo().cashflows.filter((row) => assetIds.includes(row.asset_id) && within(row.date, range));
}

export function demoDebtPayments(liabilityId: string, range: Range = {}): DebtPayment[] {
  return demo().debtPayments.filter((row) => row.liability_id === liabilityId && within(row.date, range));
}

export function demoAssetSnapshots(snapshotIds: readonly string[]): AssetSnapshot[] {
  return demo().assetSnapshots.filter((row) => snapshotIds.includes(row.snapshot_id));
}

export function demoCashflowById(id: string): Cashflow | null {
  return demo().cashflows.find((row) => row.id === id) ?? null;
}

export function demoDebtPaymentById(id: string): DebtPayment | null {
  return demo().debtPayments.find((row) => row.id === id) ?? null;
}
