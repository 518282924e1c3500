/*
 * Puts up the sheet in which an entry is typed, said, photographed or edited. An opening first
 * decides whether an unsaved entry from before is taken up again, and a key then gives the open
 * sheet a state of its own. From the form, the sentence and the mode one page name is derived,
 * which picks both the page and its buttons. Two more sheets, for a new wallet and for an asset,
 * can stand in for this one, and `front` lets one show at a time.
 */
import { type Href, useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { CashflowSheet } from '@/assets/cashflow-sheet';
import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { useToday } from '@/core/present-day';
import { type TextKey, useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { NoWallet } from '@/spending-ui/wallets/no-wallet';
import { WalletEditSheet } from '@/spending-ui/wallets/wallet-edit-sheet';
import { useAfterSheet } from '@/ui/after-sheet';
import { useConfirm } from '@/ui/confirm';
import { ErrorBanner } from '@/ui/error-banner';
import { SYSTEM } from '@/ui/illustrations';
import { KeptSheet } from '@/ui/kept-sheet';
import { Pages } from '@/ui/pages';
import { Sheet } from '@/ui/sheet';
import { TabBar } from '@/ui/tabs';
import { TextLink } from '@/ui/text-link';
import { spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';
import { useNoteChange } from '@/ui/unsaved';

import { AmountHead } from './amount-head';
import { DetailsPage } from './details-page';
import { DetailsButtons, KeypadButtons, SentenceButtons } from './entry-buttons';
import { canSave, factsOf } from './entry-facts';
import { fromAsset, lacksWallet } from './entry-form';
import { type EntryMode, loadEntryMode } from './entry-mode';
import { filledBy, type Sentence, understand } from './entry-sentence';
import { type KeptEntry, keptEntries, keptFor } from './kept-entries';
import { KeypadPage } from './keypad-page';
import type { QuickAddSheetProps } from './quick-add-sheet';
import { SENTENCE_MAX } from './quick-sentence';
import { ReceiptPage } from './receipt-page';
import { SentencePage } from './sentence-page';
import { useEntry } from './use-entry';
import { useEntryMode } from './use-entry-mode';
import { useEntryWrites } from './use-entry-writes';

/** The sheet as the code that opens it knows it. */
export default function EntrySheet({ visible, ...opening }: QuickAddSheetProps) {
  const userId = useApp().session?.user.id;
  useEffect(() => {
    // The first opening finds it ready.
    if (userId) void loadEntryMode(userId);
  }, [userId]);
  return (
    <KeptSheet name={opening.editing && 'edited entry'} visible={visible} onClose={opening.onClose}>
      {(close) => <NextSheet {...opening} onClose={close} />}
    </KeptSheet>
  );
}

type NextSheetProps = Omit<QuickAddSheetProps, 'visible'>;

/** Goes on with what an earlier sheet left, unless the person has something else to record first. */
function NextSheet(opening: NextSheetProps) {
  const { editing, prefill, sentence } = opening;
  const day = useToday(); // A shortcut says the same every day.
  // A blank sentence gives an empty string here, so the next line falls back to the prefill. With
  // the day in front, the same words on two days count as two beginnings.
  const said = sentence?.trim() && `${day} ${sentence}`;
  const begun = said || (prefill ? JSON.stringify(prefill) : undefined);
  // Looked up once, when this mounts, so a later render with another prefill does not swap the
  // entry under the person's hands. An edited entry takes up nothing kept.
  const [kept, setKept] = useState(() => (editing ? undefined : keptFor(begun)));
  // Clearing `kept` changes the key from its name to undefined, so React mounts a new OpenSheet
  // with fresh state. A kept entry brings its own `begun`, since it may have begun with something
  // else than this opening.
  return (
    <OpenSheet
      key={editing?.id ?? kept?.name}
      {...opening}
      kept={kept}
      begun={kept ? kept.begun : begun}
      onAnother={() => setKept(undefined)}
    />
  );
}

type OpenSheetProps = NextSheetProps & {
  kept: KeptEntry | undefined;
  /** What its entry began with. */
  begun: string | undefined;
  onAnother: () => void;
};

function OpenSheet({
  onClose,
  editing,
  prefill,
  sentence: given,
  mode: asked,
  kept,
  begun,
  onAnother,
}: OpenSheetProps) {
  const said = !kept && given?.trim() ? given.slice(0, SENTENCE_MAX) : '';
  const t = useText();
  const router = useRouter();
  const showToast = useToast();
  const { loading } = useHf();
  // Taken out in an effect, not while rendering: React may render without showing the result, and
  // the entry would then be lost.
  useEffect(() => {
    // From now on it is this sheet's, to be saved or thrown away.
    if (kept) keptEntries().delete(kept);
  }, [kept]);
  const [sentence, setSentence] = useState<Sentence>({ text: said, heard: null, categoryId: null });
  const entry = useEntry(editing, prefill, sentence.text !== '', kept);
  const { form, books, stored } = entry;
  // A given sentence decides first, then a prefill or a kept entry, which open on the keypad;
  // `asked` counts when there is neither.
  const { aiOn, mode, choose, turnTo } = useEntryMode(said ? 'sentence' : prefill || kept ? 'keypad' : asked);
  // An edited or kept entry opens on its details, and so does a prefill with an amount: 50 goes
  // there, while 0 or none stops at the amount first.
  const [pastAmount, setPastAmount] = useState(Boolean(editing || kept) || (prefill?.amount ?? 0) > 0);
  // Why an amount may not be changed any more stands among the details.
  const detailed = pastAmount || entry.facts.readOnly;
  const [moreOpen, setMoreOpen] = useState(Boolean((editing ?? kept?.form)?.location));
  const afterSheet = useAfterSheet();
  /**
   * The form of a new wallet takes the place of this sheet, which then goes on with what was typed. What comes from an asset
   * goes on in the sheet of the wealth ledger instead.
   */
  const [front, setFront] = useState<'entry' | 'wallet' | 'asset' | null>('entry');

  // Editing has no tabs, so the way back from its details is the keypad, whatever mode is chosen.
  const onKeypad = editing !== undefined || mode === 'keypad';
  const page = detailed ? 'details' : onKeypad ? 'keypad' : mode;
  const understood = understand(t, sentence, entry);
  const isSaid = page === 'sentence' && sentence.text.trim() !== '';
  // While a sentence stands on its page, what it says is not in `form` yet, so it is filled in
  // here at the moment of asking. Elsewhere, and for a blank sentence, the form is taken as it is.
  const typed = () => (isSaid ? filledBy(understood(), sentence) : form);
  const { busy, save, remove, drop, putOff } = useEntryWrites(entry, typed, kept, begun, onClose);
  const showDetails = () => setPastAmount(true);

  function titleKey(): TextKey {
    if (editing) return 'flow.edit.title';
    return detailed || onKeypad ? `flow.add.${form.kind}` : 'flow.add.recordTitle';
  }

  // Hides the present sheet first and shows the next from the callback of `afterSheet`, so the two
  // do not change places in one render. This component stays mounted meanwhile, which keeps the
  // typed entry.
  function turnToSheet(next: 'entry' | 'wallet' | 'asset') {
    setFront(null);
    afterSheet(() => setFront(next));
  }

  /** The keypad goes on with what the sentence says, but begins empty: the amount is what is typed there. */
  function turnFromSentence(next: EntryMode) {
    if (isSaid) {
      const filled = typed();
      // With no amount in the form and 50 in the sentence, the keypad stays empty; with 20 there
      // already, it gets the 50.
      entry.change({ ...filled, amount: form.amount && filled.amount });
      setSentence({ ...sentence, heard: understood().said });
    }
    choose(next);
  }

  // What may be stored already leads nowhere, or the wallet would get it twice.
  const onFromAsset = editing || kept || books.unanswered ? undefined : () => turnToSheet('asset');

  // `putOff` must come first: `onAnother` changes the key, and this sheet's state goes with it.
  function addAnother() {
    putOff();
    setFront(null);
    afterSheet(onAnother);
  }

  function goTo(place: Href) {
    onClose();
    router.push(place);
  }

  // Keyed by page name like `pages`, but without the photo page, which has no buttons. Saving from
  // the sentence checks facts worked out from the filled-in entry, not from the form, and opens
  // the details when it cannot be saved.
  const buttons = {
    keypad: <KeypadButtons entry={entry} onNext={showDetails} onBack={editing ? showDetails : onClose} />,
    sentence: (
      <SentenceButtons
        entry={entry}
        sentence={sentence}
        understood={understood}
        onChange={setSentence}
        busy={busy}
        onDetails={showDetails}
        onSave={(filled) => (canSave(filled, factsOf(filled, books, stored)) ? save(filled) : showDetails())}
        onNoAmount={() => {
          turnTo('keypad');
          // A sum in a foreign currency leads here too, so the message then names the currency of
          // the books instead of saying that there is no amount.
          showToast(
            understood().read.foreign
              ? t('flow.quick.missAmountIn', { currency: books.currency })
              : t('flow.quick.noAmount'),
          );
        }}
      />
    ),
    details: (
      <DetailsButtons
        entry={entry}
        busy={busy}
        onBack={() => setPastAmount(false)}
        onSave={() => save(form)}
        onDelete={remove}
        onClose={onClose}
      />
    ),
  };
  const pages = {
    keypad: <KeypadPage entry={entry} />,
    sentence: (
      <SentencePage
        entry={entry}
        sentence={sentence}
        understood={understood}
        onChange={setSentence}
        onAi={aiOn ? () => goTo('/flow/ai-entry') : undefined}
        onFromAsset={onFromAsset}
      />
    ),
    photo: <ReceiptPage onPhoto={(photo) => goTo({ pathname: '/flow/ai-entry', params: { photo } })} />,
    details: (
      <DetailsPage
        entry={entry}
        moreOpen={moreOpen}
        onMore={() => setMoreOpen(!moreOpen)}
        onFromAsset={onFromAsset}
      />
    ),
  };

  // The entry sheet stays mounted while hidden, but the asset's is mounted when its turn comes, so
  // it begins with what is typed by then. Closing the wallet form leads back here; closing the
  // asset sheet ends it all. `Unready` waits until loading is over, as no wallet is known before.
  return (
    <>
      <Sheet
        visible={front === 'entry'}
        onClose={onClose}
        title={t(titleKey())}
        maxHeightRatio={0.95}
        below={page !== 'photo' && <Pages open={page} pages={buttons} next="details" />}
        page={page}
        busy={busy}
        endUnfolded={moreOpen}
      >
        {!editing && lacksWallet(form, books) && !loading && <Unready onAdd={() => turnToSheet('wallet')} />}
        {!detailed && !editing && (
          <TabBar
            tabs={MODES.flatMap(({ key, label }) =>
              key === 'photo' && !aiOn ? [] : { key, label: t(label) },
            )}
            active={mode}
            onChange={turnFromSentence}
          />
        )}
        {detailed && <AmountHead form={form} facts={entry.facts} onPress={() => setPastAmount(false)} />}
        {detailed && kept && <Unsaved busy={busy} onAnother={addAnother} onDelete={drop} />}
        <Pages open={page} pages={pages} next="details" />
      </Sheet>
      <WalletEditSheet
        inEntry
        wallet={front === 'wallet' ? 'new' : null}
        onClose={() => turnToSheet('entry')}
      />
      {front === 'asset' && (
        <CashflowSheet visible presetType="Out" begun={fromAsset(typed(), books)} onClose={onClose} />
      )}
    </>
  );
}

type UnsavedProps = { busy: boolean; onAnother: () => void; onDelete: () => void };

/** Says why the sheet opens filled in. What an earlier one left is not lost by a tap beside it either. */
function Unsaved({ busy, onAnother, onDelete }: UnsavedProps) {
  const t = useText();
  const confirm = useConfirm();
  const note = useNoteChange(false);
  // Having no dependency list, it runs after every render, so the sheet counts as changed while
  // this notice stands, even with nothing typed since.
  useEffect(() => note(true));

  async function erase() {
    const sure = await confirm({
      title: t('flow.edit.deleteTitle'),
      confirmLabel: t('common.delete'),
      image: SYSTEM.warning,
      danger: true,
    });
    if (sure) onDelete();
  }

  return (
    <View style={styles.unsaved}>
      <Text style={[text.fine, styles.reason]}>{t('flow.add.unsaved')}</Text>
      <TextLink title={t('flow.add.another')} disabled={busy} onPress={onAnother} />
      <TextLink danger title={t('common.delete')} disabled={busy} onPress={() => void erase()} />
    </View>
  );
}

const styles = StyleSheet.create({
  unsaved: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.md },
  reason: { flex: 1, minWidth: 100 },
});

/** There is nothing to record the entry in, or the wallets could not be read. */
function Unready({ onAdd }: { onAdd: () => void }) {
  const errorText = useErrorText();
  const { error, reload } = useHf();
  // A failed read comes first: without an answer nobody knows that wallets are missing, so a retry
  // is offered instead of a new wallet.
  if (error) return <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />;
  return <NoWallet onAdd={onAdd} />;
}

/**
 * The tabs stand in this order; the photo one is left out without AI.
 */
const MODES: readonly { key: EntryMode; label: TextKey }[] = [
  { key: 'keypad', label: 'flow.quick.modeKeypad' },
  { key: 'sentence', label: 'flow.quick.modeSentence' },
  { key: 'photo', label: 'flow.quick.modePhoto' },
];
