import { changedFields } from '@/core/changed-fields';
import { type Look, lookToStored } from '@/spending/looks';
import { freeName, nameKey } from '@/spending/name-key';
import type { saveFund } from '@/spending/planning-requests';
import type { Fund, Wallet } from '@/spending/records';
import type { WalletInput } from '@/spending/wallet-requests';
import { amountFits } from '@/ui/amount-limits';

export type FundForm = {
  name: string;
  /** Null: a new one is made for the fund. */
  walletId: string | null;
  target: number;
  hasDue: boolean;
  /** Also held while the fund has no date. */
  due: string;
  /** Null until one is chosen. */
  look: Look | null;
  /** Whether totals leave the wallet out; null until that is chosen for a wallet that is there. */
  excluded: boolean | null;
};

/** What a new fund begins with. */
export type FundDraft = { name: string; art: string | null };

export const FUND_NAME_MAX = 60;

/** Of an illustration that stands for a fund. */
export function fundArtLook(art: string): Look {
  return { glyph: 'wallet', color: 'stone', art: { kind: 'illus', key: art } };
}

export function newFundForm({ name, art }: FundDraft, today: string): FundForm {
  return {
    name,
    walletId: null,
    target: 0,
    hasDue: false,
    due: today,
    look: art === null ? null : fundArtLook(art),
    excluded: true,
  };
}

export function fundFormOf(fund: Fund, today: string): FundForm {
  return {
    name: fund.name,
    walletId: fund.wallet_id,
    target: fund.target_amount,
    hasDue: fund.due_on !== null,
    due: fund.due_on ?? today,
    look: null,
    excluded: null,
  };
}

type Wallets = ReadonlyMap<string, Wallet>;

/** The switch as it stands: what was chosen, else how the wallet is. */
export function isExcluded({ excluded, walletId }: FundForm, wallets: Wallets): boolean {
  return excluded ?? wallets.get(walletId ?? '')?.exclude_from_total ?? false;
}

export function withWallet(form: FundForm, walletId: string | null, wallets: Wallets): FundForm {
  return { ...form, walletId, excluded: walletId === null ? isExcluded(form, wallets) : null };
}

/** The person's own wallets that can hold a fund; a wallet holds one at most, and the edited fund keeps its own. */
export function walletsForFund(
  myWallets: readonly Wallet[],
  funds: readonly Fund[],
  own: Wallet | undefined,
): Wallet[] {
  const taken = new Set(funds.map((fund) => fund.wallet_id));
  const free = myWallets.filter(
    (wallet) => wallet === own || (wallet.kind !== 'credit_card' && !taken.has(wallet.id)),
  );
  return own && !free.includes(own) ? [...free, own] : free;
}

export function canSaveFund({ name, target }: FundForm): boolean {
  return name.trim() !== '' && amountFits(target);
}

/** A wallet for the fund, with its name or "Trip 2", "Trip 3" …: no two wallets of a person are named alike. */
export function newWalletOf(form: FundForm, myWallets: readonly Wallet[]): WalletInput {
  const taken = new Set(myWallets.map(({ name }) => nameKey(name)));
  return {
    id: null,
    name: freeName(form.name.trim(), taken, FUND_NAME_MAX, (attempt) => ` ${attempt + 1}`),
    kind: 'bank',
    openingBalance: 0,
    excludeFromTotal: form.excluded ?? true,
  };
}

function valuesOf({ name, target, hasDue, due, look }: FundForm, walletId: string) {
  return { name: name.trim(), walletId, target, dueOn: hasDue ? due : null, look };
}

/** Of an edited fund only what was changed since its form `opened`; the rest as it is stored by now. */
export function fundInputOf(
  form: FundForm,
  walletId: string,
  stored: Fund | null,
  opened: FundForm | null,
): Parameters<typeof saveFund>[0] {
  const typed = valuesOf(form, walletId);
  const { look, ...values } =
    stored && opened
      ? {
          ...valuesOf(fundFormOf(stored, form.due), stored.wallet_id),
          ...changedFields(valuesOf(opened, opened.walletId ?? ''), typed),
        }
      : typed;
  return {
    id: stored?.id ?? null,
    ...values,
    icon: look ? lookToStored(look) : (stored?.icon ?? null),
    color: look ? look.color : (stored?.color ?? null),
    excludeFromTotal: form.excluded ?? undefined,
  };
}
