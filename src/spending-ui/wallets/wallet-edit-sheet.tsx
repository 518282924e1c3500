/*
 * Shows the sheet that makes or changes a wallet. `WalletEditSheet` settles which record is meant
 * and provides the frame; `OpenSheet` holds the form, the page open in place of it, and the
 * saving. Its `stored` state decides the mode: null while the wallet has yet to be made, otherwise
 * the id together with the form that edits start from. A creation that gets only part of the way
 * fills `stored`, so the next save carries on with that wallet instead of making a second one.
 */
import { useState } from 'react';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useLeftRecord, useSheetForm } from '@/core/kept-form';
import { useRead } from '@/core/read';
import { CardLinkStep } from '@/debts/card-link';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { nameKey } from '@/spending/name-key';
import type { Wallet } from '@/spending/records';
import { fetchWalletTxnCount } from '@/spending/wallet-requests';
import { Button } from '@/ui/button';
import { KeptSheet } from '@/ui/kept-sheet';
import { usePhoto } from '@/ui/photo-upload';
import { Sheet } from '@/ui/sheet';
import { SkeletonScreen } from '@/ui/skeleton';
import { useWrite } from '@/ui/write';

import { HfLookPicker } from '../looks/look-picker';
import { useFreeCards } from './free-cards';
import { LinkedCardBox, NewCardFields, useNewCard } from './wallet-card-fields';
import { useWalletEnding } from './wallet-ending';
import { KindField, NameField, OpeningField, PhotoRow, WalletLookField } from './wallet-fields';
import { NEW_WALLET, shownLook, type WalletForm, walletFormOf } from './wallet-form';
import { walletHasTxns } from './wallet-kinds';
import { WalletMemberRoles } from './wallet-member-roles';
import { WalletRebalance } from './wallet-rebalance';
import { BelowZero, WalletSwitches, WalletTools } from './wallet-rows';
import { type StoredWallet, storeWallet } from './wallet-saving';

/**
 * Serves both as the name of the sheet and as the key for the record left behind, so the two uses
 * have to share one string.
 */
const EDITED_WALLET = 'edited wallet';

type WalletEditSheetProps = {
  /** The pressed record itself, which the sheet keeps to; "new" makes one, null hides the sheet. */
  wallet: Wallet | 'new' | null;
  /** For an entry, which comes back by itself when the phone ended the app. */
  inEntry?: boolean;
  onClose: () => void;
};

/** Makes a wallet, or changes one of the person's own. */
export function WalletEditSheet({ wallet, inEntry = false, onClose }: WalletEditSheetProps) {
  const { currencyPending, wallets } = useHf();
  const left = useLeftRecord(EDITED_WALLET, wallets);
  // A new wallet never picks up a left record. Otherwise the pressed wallet goes first, and the
  // left one counts only when none is pressed.
  const edited = wallet === 'new' ? null : (wallet ?? left ?? null);
  // After a change of the currency its amounts have to be read anew.
  const known = edited === null || currencyPending !== undefined;
  // Inside an entry the sheet goes without a name, since the entry brings it back. The `key`
  // mounts `OpenSheet` afresh for another wallet, which it needs because its state is taken from
  // the prop only once, at mounting.
  return (
    <KeptSheet
      name={inEntry ? undefined : edited ? EDITED_WALLET : 'new wallet'}
      visible={wallet !== null}
      onClose={onClose}
    >
      {(close) => (
        <TypedAmounts>
          {known && <OpenSheet key={edited?.id} wallet={edited ?? 'new'} onClose={close} />}
        </TypedAmounts>
      )}
    </KeptSheet>
  );
}

type Page = 'look' | 'rebalance' | 'link';

const PAGE_TITLES = {
  look: 'flow.look.label',
  rebalance: 'flow.rebalance.title',
  link: 'flow.card.mode',
} as const;

type OpenSheetProps = { wallet: Wallet | 'new'; onClose: () => void };

function OpenSheet({ wallet, onClose }: OpenSheetProps) {
  const t = useText();
  const { refresh } = useApp();
  const { walletById, myWallets, reload } = useHf();
  const decimals = useMoneyDecimals();
  // Prefers the row in the ledger to the pressed record, which may be older. It is read once at
  // mounting: `storeWallet` gets this form beside the edited one, and a later reload does not
  // replace it.
  const [stored, setStored] = useState<StoredWallet | null>(() =>
    wallet === 'new'
      ? null
      : { id: wallet.id, form: walletFormOf(walletById.get(wallet.id) ?? wallet, decimals) },
  );
  const [form, setForm] = useSheetForm<WalletForm>(
    () => stored?.form ?? NEW_WALLET,
    wallet === 'new' ? undefined : { ...stored?.form, id: wallet.id },
  );
  const [page, setPage] = useState<Page | null>(null);
  /** What was last sent to be saved. It may be among the wallets before, or without, a clear answer. */
  const [sent, setSent] = useState<WalletForm | null>(null);
  const { busy, write } = useWrite();
  // Merges into the form as held at that moment rather than the one of this render, so a photo
  // that is ready late does not undo what was typed meanwhile.
  const change = (changed: Partial<WalletForm>) => setForm((held) => ({ ...held, ...changed }));
  const photo = usePhoto((base64) => change({ image: { kind: 'upload', base64 } }));

  // Undefined for a new wallet, and after its creation until a reload brings the row in. An
  // existing wallet falls back to the pressed record when the ledger lacks it.
  const row = stored ? (walletById.get(stored.id) ?? (wallet === 'new' ? undefined : wallet)) : undefined;
  const txns = useRead(
    stored && `entries of wallet ${stored.id}`,
    () => fetchWalletTxnCount(stored?.id ?? ''),
    undefined,
    row?.balance,
  );
  // A number once read, null when reading failed, undefined while it is unknown. The difference
  // matters to `walletHasTxns`: for a stored wallet, undefined counts as used and null as not
  // used, so a failed read does not keep the fields locked.
  const txnCount = txns.data ?? (txns.error ? null : undefined);
  const used = walletHasTxns(stored === null, txnCount);
  const isNewCard = stored === null && form.kind === 'credit_card';
  const freeCards = useFreeCards(isNewCard || row?.kind === 'credit_card');
  const newCard = useNewCard(freeCards, form.name);
  const ending = useWalletEnding(row, onClose);

  const name = nameKey(form.name);
  // The sent form is told apart by identity, not by content. `change` builds a new object, so the
  // first edit after sending turns the check on again. The wallet's own id is left out, or an
  // unchanged name would count as taken.
  const nameTaken =
    form !== sent && myWallets.some((other) => other.id !== stored?.id && nameKey(other.name) === name);

  async function save() {
    // A new card that is tied to a debt also changes what the app state holds, so reloading the
    // ledger alone would not do.
    const touchesWealth = isNewCard && newCard.choice.mode !== 'none';
    const refreshAll = () => Promise.all([reload(), touchesWealth && refresh()]);
    const made: StoredWallet[] = [];
    // Has to come before the write: a reload may list the new wallet while its answer is still
    // open, and the form would then report its own name as taken.
    setSent(form);
    const saved = await write(
      () => storeWallet(stored, form, newCard.choice, (created) => void made.push(created)),
      {
        done: t(stored ? 'flow.wallet.updated' : 'flow.wallet.saved'),
        then: onClose,
        atOnce: true,
        refresh: refreshAll,
      },
    );
    // After a full success `then` has the sheet closed, and with nothing created the form simply
    // stays in its mode. Only a wallet reported through `made` without a full success goes on
    // below.
    if (saved || !made[0]) return;
    // The wallet is there, its photo or sharing is not: from now on the form edits it.
    setStored(made[0]);
    // Brings in the row of the new wallet, on which member roles, tools and archiving in this
    // sheet depend.
    await refreshAll();
  }

  // Kept as functions so that only the open page is built. The form's state lives above them, so a
  // look chosen on its page is already in the form when the person goes back.
  const pages = {
    look: () => <HfLookPicker value={shownLook(form)} onChange={(look) => change({ look })} />,
    rebalance: () =>
      row && (
        <WalletRebalance wallet={row} txnCount={txnCount} onDone={onClose} onBack={() => setPage(null)} />
      ),
    link: () =>
      row &&
      (freeCards.linked.waiting ? (
        <SkeletonScreen parts={['list']} />
      ) : (
        <CardLinkStep
          wallet={row}
          freeCards={freeCards.cards}
          onDone={() => {
            // Closes without waiting for the reload, which goes on by itself.
            onClose();
            void reload();
          }}
          onBack={() => setPage(null)}
        />
      )),
  };
  // An open page takes the place of the fields and of the save button, so saving is possible only
  // from the form itself. The opening amount is asked neither for a card linked to a debt nor for
  // a new card that takes over an existing one.
  return (
    <Sheet
      visible
      onClose={onClose}
      title={t(stored ? 'flow.wallet.edit' : 'flow.wallet.add')}
      maxHeightRatio={0.95}
      sub={page ? { title: t(PAGE_TITLES[page]), onClose: () => setPage(null) } : undefined}
      busy={busy}
      below={
        !page && (
          <Button
            title={t(busy ? 'common.saving' : stored ? 'flow.wallet.saveChanges' : 'flow.wallet.save')}
            disabled={busy || name === '' || nameTaken || (isNewCard && newCard.incomplete)}
            onPress={save}
          />
        )
      }
    >
      {page ? (
        pages[page]()
      ) : (
        <>
          {row && <BelowZero wallet={row} onReconcile={() => setPage('rebalance')} />}
          <PhotoRow form={form} photo={photo} onRemove={() => change({ image: { kind: 'default' } })} />
          <NameField form={form} taken={name !== '' && nameTaken} onChange={change} />
          {row?.liability_id ? (
            <LinkedCardBox
              liabilityId={row.liability_id}
              onLeave={onClose}
              onUnlink={() => void ending.unlink()}
            />
          ) : (
            <KindField form={form} saved={row?.kind} used={used} count={txnCount} onChange={setForm} />
          )}
          {isNewCard && <NewCardFields card={newCard} free={freeCards} />}
          {!row?.liability_id && !(isNewCard && newCard.choice.mode === 'existing') && (
            <OpeningField form={form} locked={stored !== null && used} count={txnCount} onChange={change} />
          )}
          <WalletLookField form={form} onOpen={() => setPage('look')} />
          <WalletSwitches form={form} wasShared={row?.shared} onChange={change} />
          {row && form.shared && <WalletMemberRoles wallet={row} />}
          {row && !row.liability_id && <WalletTools form={form} wallet={row} onOpen={setPage} />}
          {row && (
            <Button
              variant="ghost"
              title={t('flow.wallet.archive')}
              disabled={busy || ending.busy}
              onPress={ending.archive}
            />
          )}
        </>
      )}
    </Sheet>
  );
}
