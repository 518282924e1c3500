import { textIn } from '@/core/field-of';
import { type Outcome, succeeded } from '@/core/outcome';
import { ask, expected, order, send } from '@/core/server-functions';

/** What the wealth ledger notes of a card; `rate` is percent a year. */
export type CardTerms = { limit?: number | null; rate?: number | null; lender?: string | null };

function termArguments({ limit, rate, lender }: CardTerms = {}) {
  return {
    p_limit: limit && limit > 0 ? limit : undefined,
    p_rate: rate ?? undefined,
    p_lender: lender?.trim() || undefined,
  };
}

/** Gives the wallet's id. */
export async function createCardWallet(input: {
  name: string;
  /** Kept in the spending space only, with a new debt in the wealth ledger, or following the debt given. */
  mode: 'none' | 'new' | 'existing';
  liabilityId?: string | null;
  /** What is owed on the card, above 0. */
  balance?: number;
  icon?: string | null;
  color?: string | null;
  excludeFromTotal?: boolean;
  terms?: CardTerms;
}): Promise<Outcome<string>> {
  const answer = await send('hf_create_card_wallet', {
    p_name: input.name,
    p_mode: input.mode,
    p_liability: input.liabilityId ?? null,
    p_balance: input.balance ?? 0,
    p_icon: input.icon || null,
    p_color: input.color || null,
    p_exclude: input.excludeFromTotal ?? false,
    ...termArguments(input.terms),
  });
  return expected(answer, (wallet) => textIn(wallet, 'id'));
}

export async function linkCardWallet(input: {
  walletId: string;
  mode: 'new' | 'existing';
  liabilityId?: string;
  /** Whose amount holds when the two differ. */
  keep: 'wallet' | 'wealth';
  terms?: CardTerms;
}): Promise<Outcome> {
  return order('hf_link_card_wallet', {
    p_wallet: input.walletId,
    p_mode: input.mode,
    p_liability: input.liabilityId,
    p_keep: input.keep,
    ...termArguments(input.terms),
  });
}

export async function unlinkCardWallet(id: string): Promise<Outcome> {
  return order('hf_unlink_card_wallet', { p_wallet: id });
}

export async function setLiabilityClosed(id: string, closed: boolean): Promise<Outcome> {
  return order('set_liability_closed', { p_liability: id, p_closed: closed });
}

/** The card debts that any wallet of the household follows. */
export async function fetchLinkedCardLiabilities(): Promise<Outcome<ReadonlySet<string>>> {
  const answer = await ask('hf_linked_card_liabilities', {});
  return answer.error ? answer : succeeded(new Set(answer.data));
}
