/*
 * Turns a filled-in form into the request for the server, and settles two questions around it:
 * which message explains a refusal by closed books, and whether the wealth ledger is affected.
 * `txnInputOf` has to run before `touchesWealth`, which reads the finished request beside the
 * stored entry. `invest` and `debt` stay `undefined` unless the wallet is one's own and the stored
 * tie is known, and `touchesWealth` takes any other `invest` as a change.
 */
import { ASSET_CATEGORIES } from '@/core/categories';
import type { AssetCategory, Level } from '@/core/records';
import type { Tag } from '@/spending/records';
import { debtRpcArgs, investLinkFor } from '@/spending/txn-links';
import type { TxnInput } from '@/spending/txn-requests';
import type { TextKey } from '@/i18n/text';

import type { EntryFacts } from './entry-facts';
import { type EntryForm, isKnown, otherEnd, type StoredEntry } from './entry-form';
import { newHashtags, withoutPhrases } from './hashtags';
import { locationArg } from './locations';

/** Why closed books refuse the entry, or null. */
export function closedBooksText({ closedAsset, closedDebt, route }: EntryFacts): TextKey | null {
  // Checked first, so a closed asset hides the message of a closed debt when both apply.
  if (closedAsset) return 'flow.invest.assetLockedShort';
  if (!closedDebt) return null;
  return route.kind === 'card' ? 'flow.debtLink.closedCardShort' : 'flow.debtLink.closedLoanShort';
}

function liquidityOf(category: AssetCategory): Level {
  // An older app may not know what a newer one offers.
  return Object.hasOwn(ASSET_CATEGORIES, category) ? ASSET_CATEGORIES[category].defaultLiquidity : 'Medium';
}

/** What is sent to the server; the form must hold everything that `canSave` asks for. `ownTags` are the person's. */
export function txnInputOf(
  form: EntryForm & { walletId: string },
  facts: EntryFacts,
  stored: StoredEntry | null,
  ownTags: readonly Tag[],
): TxnInput {
  const { kind, walletId, invest, date, note, tags, location } = form;
  const { amount, isInvest, ownWallet, route, interest, debtId } = facts;
  const txn = stored?.txn;
  const asset = otherEnd(stored?.ties.asset);
  const transfer = kind === 'transfer';
  const tagNames = ownTags.map(({ name }) => name);
  // One list serves two uses below: its phrases are cut from the note and its names join the tags,
  // where the `Set` drops a tag that was also picked by hand.
  const noted = newHashtags(note, txn?.note, tagNames);
  return {
    id: txn?.id ?? null,
    kind,
    walletId,
    toWalletId: transfer ? form.toWalletId : null,
    amount,
    categoryId: transfer ? null : form.categoryId,
    note: withoutPhrases(note, noted).trim(),
    tags: [...new Set([...tags, ...noted])],
    occurredOn: date,
    inWealth: transfer ? undefined : form.inWealth,
    invest:
      ownWallet && isKnown(stored?.ties.asset)
        ? investLinkFor({ isInvest, choice: invest, linkedAssetId: asset?.assetId, liquidityOf })
        : undefined,
    debt:
      ownWallet && isKnown(stored?.ties.debt)
        ? debtRpcArgs({
            route,
            chosen: debtId,
            interest,
            wasLinked: otherEnd(stored?.ties.debt) !== null,
          })
        : undefined,
    location: locationArg(location, txn?.location),
    pays: form.pays?.(date),
  };
}

/** Whether a save or a deletion changes figures of the wealth ledger. */
export function touchesWealth(input: TxnInput, facts: EntryFacts, stored: StoredEntry | null): boolean {
  // The stored links count even if the new input has none, because removing a link or deleting the
  // entry changes figures too.
  return (
    input.invest !== undefined ||
    input.debt?.p_debt_link === true ||
    facts.route.kind === 'card' ||
    Boolean(stored?.txn.asset_cashflow_id ?? stored?.txn.debt_payment_id)
  );
}
