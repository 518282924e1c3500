import { changedFields } from '@/core/changed-fields';
import { moneyInputFromNumber, signedInputToNumber } from '@/core/typed-numbers';
import { cardDebtFromOpening, cardOpeningFromDebt } from '@/spending/cards';
import { glyphToStored, type Look, walletLook } from '@/spending/looks';
import type { Wallet, WalletKind } from '@/spending/records';
import type { WalletAsStored, WalletInput } from '@/spending/wallet-requests';
import { avatarUrlToValue, type ImageChoice } from '@/ui/image-choice';

import { crossesCard } from './wallet-kinds';

export type WalletForm = {
  name: string;
  kind: WalletKind;
  /** Canonical money text: what is in the wallet, with a minus when it is overdrawn, or what is owed on a card. */
  opening: string;
  /** Null: the look of its kind. */
  look: Look | null;
  image: ImageChoice;
  excludeFromTotal: boolean;
  shared: boolean;
};

export const NEW_WALLET: WalletForm = {
  name: '',
  kind: 'cash',
  opening: '',
  look: null,
  image: { kind: 'default' },
  excludeFromTotal: false,
  shared: false,
};

export function walletFormOf(wallet: Wallet, decimals: number): WalletForm {
  const { opening_balance: opening } = wallet;
  const shown = wallet.kind === 'credit_card' ? cardDebtFromOpening(opening) : opening;
  return {
    name: wallet.name,
    kind: wallet.kind,
    opening: shown === 0 ? '' : moneyInputFromNumber(shown, decimals),
    look: wallet.icon || wallet.color ? walletLook(wallet) : null,
    image: avatarUrlToValue(wallet.avatar_url),
    excludeFromTotal: wallet.exclude_from_total,
    shared: wallet.shared,
  };
}

/** With the look of its kind until one is chosen. */
export function shownLook({ look, kind }: WalletForm): Look {
  return look ?? walletLook({ kind });
}

function openingOf({ kind, opening }: WalletForm): number {
  const amount = signedInputToNumber(opening) ?? 0;
  return kind === 'credit_card' ? cardOpeningFromDebt(amount) : amount;
}

export function withKind(form: WalletForm, kind: WalletKind): WalletForm {
  return { ...form, kind, opening: crossesCard(form.kind, kind) ? '' : form.opening };
}

/** The form once `createWallet` has stored it: photo and sharing of a card are still to come. */
export function asCreated(form: WalletForm): WalletForm {
  return {
    ...form,
    image: { kind: 'default' },
    shared: form.kind === 'credit_card' ? false : form.shared,
  };
}

export type WalletDetails = Required<Pick<WalletInput, 'name' | 'kind' | 'openingBalance' | 'shared'>> &
  Pick<WalletInput, 'icon' | 'color' | 'excludeFromTotal'>;

export function newWalletDetails(form: WalletForm): WalletDetails {
  return {
    name: form.name.trim(),
    kind: form.kind,
    openingBalance: openingOf(form),
    shared: form.shared,
    icon: form.look ? glyphToStored(form.look.glyph) : '',
    color: form.look?.color ?? '',
    excludeFromTotal: form.excludeFromTotal,
  };
}

/**
 * What to write of a stored wallet. The server takes all of a wallet at once, so whatever the person left alone is sent
 * as it is stored by now.
 */
export function walletDetails(opened: WalletForm, form: WalletForm, stored: WalletAsStored): WalletDetails {
  const typed = newWalletDetails(form);
  const changed = changedFields(opened, form);
  const crossed = crossesCard(opened.kind, form.kind);
  // What is owed on a card has no sign: one in credit would turn round.
  const keepsOpening = changed.opening === undefined && !crossed;
  return {
    name: changed.name === undefined ? stored.name : typed.name,
    kind: changed.kind ?? stored.kind,
    openingBalance: keepsOpening ? stored.opening_balance : typed.openingBalance,
    shared: changed.shared ?? stored.shared,
    // Left out, these three stay as they are.
    icon: changed.look ? typed.icon : undefined,
    color: changed.look ? typed.color : undefined,
    excludeFromTotal: changed.excludeFromTotal,
  };
}
