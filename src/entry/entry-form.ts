import type { AppValue } from '@/core/app-value';
import type { DateOrder } from '@/core/dates';
import { isOwed } from '@/debts/payments';
import { isLedgerLocked } from '@/ledger/ledger-lock';
import type { HfValue } from '@/spending/ledger-value';
import type { Txn, TxnKind, Wallet } from '@/spending/records';
import { INVEST_NONE, type InvestChoice } from '@/spending/txn-links';
import { inWallet } from '@/spending/wallets';

// What the entry sheet holds, how it begins, and what one choice changes in the others.

export const HF_NOTE_MAX = 500;

export type EntryForm = {
  kind: TxnKind;
  /** As it stands on the keypad. */
  amount: string;
  walletId: string | null;
  /** Of a transfer. */
  toWalletId: string | null;
  categoryId: string | null;
  date: string;
  note: string;
  tags: readonly string[];
  location: string;
  inWealth: boolean;
  invest: InvestChoice;
  /** The loan that the entry pays off or adds to. */
  debtId: string | null;
  /** Canonical money text. */
  interest: string;
  /** Names what it pays on a date, see `TxnInput`. */
  pays?: (date: string) => string;
};

/** What the sheet knows of both ledgers. */
export type Books = Pick<
  HfValue,
  | 'wallets'
  | 'writableWallets'
  | 'walletById'
  | 'categories'
  | 'myCategories'
  | 'categoryScopes'
  | 'tags'
  | 'txnWindow'
  | 'pickedWallet'
  | 'includeInWealth'
> &
  Pick<AppValue, 'assets' | 'liabilities' | 'liveLiabilities' | 'canWrite'> & {
    /** The person's user id. */
    me: string;
    today: string;
    lastClosed: string | null;
    /** The household's. */
    currency: string;
    decimals: number;
    dateOrder: DateOrder;
    /** Debts that card wallets follow, also those of others. */
    cardDebts: ReadonlySet<string>;
    /** The entry may be in these books already: then they say nothing against it. */
    unanswered: boolean;
  };

/** The loans that an entry of the person may pay off. */
export const openLoans = ({ canWrite, liabilities }: Pick<Books, 'canWrite' | 'liabilities'>) =>
  liabilities.filter((debt) => canWrite && debt.category !== 'CreditCard' && isOwed(debt));

/** What other screens open the sheet with for a new entry. */
export type QuickAddPrefill = {
  kind?: TxnKind;
  /** 0 leaves it open. */
  amount: number;
  /** Without one it is today. */
  date?: string;
  categoryId: string | null;
  note: string;
  walletId?: string | null;
  toWalletId?: string | null;
  /** Names what it pays on a date, see `TxnInput`. */
  pays?: (date: string) => string;
};

type WalletBooks = Pick<Books, 'wallets' | 'writableWallets' | 'me' | 'canWrite' | 'lastClosed'>;

const amountText = (amount: number) => (amount > 0 ? String(amount) : '');

export function newEntry(
  { writableWallets, pickedWallet, today }: Pick<Books, 'writableWallets' | 'pickedWallet' | 'today'>,
  prefill?: QuickAddPrefill | null,
): EntryForm {
  const ids = writableWallets.map(({ id }) => id);
  const writable = (id: string | null | undefined) => ids.find((wallet) => wallet === id) ?? null;
  const usual = pickedWallet ? writable(pickedWallet) : ids.length === 1 ? (ids[0] ?? null) : null;
  const into = prefill?.toWalletId ?? null;
  const walletId = writable(prefill?.walletId) ?? (usual === into ? null : usual);
  return {
    kind: prefill?.kind ?? 'expense',
    amount: amountText(prefill?.amount ?? 0),
    walletId,
    // Nobody sends money to a wallet that they did not choose.
    toWalletId: writable(into),
    categoryId: prefill?.categoryId ?? null,
    date: prefill?.date ?? today,
    note: prefill?.note ?? '',
    tags: [],
    location: '',
    inWealth: true,
    invest: INVEST_NONE,
    debtId: null,
    interest: '',
    pays: prefill?.pays,
  };
}

/**
 * The wallets that can be chosen for an entry. Somebody else's stays where they are known to record, too; one on a card whose
 * debt contains it stays while that may not change.
 */
export function walletChoices(
  { wallets, writableWallets, me, canWrite, lastClosed }: WalletBooks,
  stored: StoredEntry | null,
) {
  const txn = stored?.txn;
  const isIts = ({ id }: Wallet) => id === txn?.wallet_id || id === txn?.to_wallet_id;
  const fixed = txn && (!canWrite || isLedgerLocked(txn.occurred_on, lastClosed));
  if (fixed && wallets.some((wallet) => isIts(wallet) && wallet.liability_id)) return wallets.filter(isIts);
  return wallets.filter(
    (wallet) =>
      // It may stay in a wallet that takes no others from the person any more.
      isIts(wallet) ||
      (writableWallets.includes(wallet) &&
        (!txn || [me, wallet.owner_id, ...wallet.recorders].includes(txn.owner_id))),
  );
}

/** A wallet that was archived, or that may only be looked at by now, is no choice for a new entry any more. */
export function withoutLostWallets(form: EntryForm, { writableWallets }: Pick<Books, 'writableWallets'>) {
  const still = (id: string | null) => (writableWallets.some((wallet) => wallet.id === id) ? id : null);
  return { ...form, walletId: still(form.walletId), toWalletId: still(form.toWalletId) };
}

/** A category that was chosen here and deleted since is no choice any more. */
export function withoutLostCategory(form: EntryForm, { categories }: Pick<Books, 'categories'>): EntryForm {
  return categories.some(({ id }) => id === form.categoryId) ? form : { ...form, categoryId: null };
}

/** Nor is an asset or a loan that somebody has deleted meanwhile, or any once the person may only look at them. */
export function withoutLostTies(
  form: EntryForm,
  { assets, liabilities, canWrite }: Pick<Books, 'assets' | 'liabilities' | 'canWrite'>,
): EntryForm {
  if (!canWrite) return { ...form, invest: INVEST_NONE, debtId: null };
  const { invest, debtId } = form;
  const lostAsset = invest.mode === 'existing' && !assets.some(({ id }) => id === invest.assetId);
  return {
    ...form,
    invest: lostAsset ? INVEST_NONE : invest,
    debtId: liabilities.some(({ id }) => id === debtId) ? debtId : null,
  };
}

/** A stored tie to the wealth ledger: there is none, its other end is still being read, or could not be. */
export type Tie<Known> = 'none' | 'reading' | 'unknown' | Known;

/** A tie whose other end is not known can neither be shown nor changed. */
export function isKnown(tie: Tie<object> | undefined): boolean {
  return tie !== 'reading' && tie !== 'unknown';
}

export function otherEnd<Known extends object>(tie: Tie<Known> | undefined): Known | null {
  return typeof tie === 'object' ? tie : null;
}

export type EntryTies = {
  /** `foreign`: how much of the asset's currency somebody has said that the money bought. */
  asset: Tie<{ assetId: string; foreign?: number | null }>;
  /** `interest` is canonical money text; `principal` is what the entry has paid off the loan. */
  debt: Tie<{ debtId: string; interest: string; principal: number }>;
};

/** An entry being edited, as it is stored. */
export type StoredEntry = { txn: Txn; ties: EntryTies };

export function storedForm({ txn, ties }: StoredEntry): EntryForm {
  const [asset, debt] = [otherEnd(ties.asset), otherEnd(ties.debt)];
  return {
    kind: txn.kind,
    amount: amountText(txn.amount),
    walletId: txn.wallet_id,
    toWalletId: txn.to_wallet_id,
    categoryId: txn.category_id,
    date: txn.occurred_on,
    note: txn.note ?? '',
    tags: txn.tags,
    location: txn.location ?? '',
    inWealth: txn.in_wealth,
    invest: asset ? { mode: 'existing', assetId: asset.assetId } : INVEST_NONE,
    debtId: debt?.debtId ?? null,
    interest: debt?.interest ?? '',
  };
}

/** There is no wallet to record the entry in; a transfer takes two. */
export function lacksWallet({ kind }: EntryForm, { writableWallets }: Pick<Books, 'writableWallets'>) {
  return writableWallets.length < (kind === 'transfer' ? 2 : 1);
}

/** What a choice changes in the form. */
export type EntryChange = Partial<EntryForm>;

/** The other wallet of a transfer: the one chosen, else the only one there is. */
function targetFrom(source: string | null, form: EntryForm, wallets: Books['writableWallets']) {
  if (form.toWalletId && form.toWalletId !== source) return form.toWalletId;
  const others = wallets.filter(({ id }) => id !== source);
  return others.length === 1 ? (others[0]?.id ?? null) : null;
}

export function withKind(form: EntryForm, kind: TxnKind, { writableWallets }: Books): EntryChange {
  if (kind === form.kind) return {};
  if (kind !== 'transfer') return { kind, categoryId: null };
  return { kind, categoryId: null, toWalletId: targetFrom(form.walletId, form, writableWallets) };
}

/** A new entry loses a category that the wallet does not have; a stored one keeps it. */
export function withWallet(form: EntryForm, id: string, books: Books, stored: boolean): EntryChange {
  const category = books.myCategories.find((own) => own.id === form.categoryId);
  const loses = !stored && category && !inWallet(category, id, books.categoryScopes);
  return {
    walletId: id,
    ...(loses && { categoryId: null }),
    ...(form.kind === 'transfer' && { toWalletId: targetFrom(id, form, books.writableWallets) }),
  };
}

/** An income category makes an income of an expense. */
export function withCategory(id: string, { categories }: Books): EntryChange {
  const kind = categories.find((category) => category.id === id)?.kind;
  return kind ? { categoryId: id, kind } : { categoryId: id };
}

/** A card with a wallet of its own is paid by a transfer to it. */
export function payingCard(walletId: string): EntryChange {
  return { kind: 'transfer', categoryId: null, debtId: null, toWalletId: walletId };
}

/** Money sent to savings or another asset of the household is invested. */
export function invested({ categories }: Books): EntryChange {
  const categoryId = categories.find(({ system_key }) => system_key === 'invest')?.id ?? null;
  return { kind: 'expense', categoryId };
}

/** Money from savings or another asset of the household is recorded there, and goes on to the wallet from there. */
export function fromAsset({ kind, amount, walletId, toWalletId, date, note }: EntryForm, books: Books) {
  const takers = books.wallets.filter(
    ({ owner_id, kind }) => owner_id === books.me && kind !== 'credit_card',
  );
  const into = takers.find(({ id }) => id === (kind === 'transfer' ? toWalletId : walletId));
  return { expr: amount, walletId: into?.id ?? (takers.length > 0 ? '' : null), date, note };
}
