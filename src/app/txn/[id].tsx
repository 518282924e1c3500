/*
 * Shows one cash flow entry with its facts, the actions open to the user, and notes that explain
 * where it belongs or why it cannot be changed. The route's id goes through useEntry to
 * RecordGate, which hands the found record to the page. Actions and Notes each work out the
 * entry's standing from the ledger rights, and entryRights turns that standing into what may be
 * edited or removed. Deleting runs from a confirmation through the write to leaving the screen.
 * The notes lead on to the linked flow transaction, the liability or the closed asset.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';

import { type CashflowDetail, deleteCashflow, fetchCashflowDetail } from '@/assets/cashflow-requests';
import {
  entryRights,
  isChangedHere,
  isPlain,
  kindLabel,
  linkNote,
  noteOf,
  removalNote,
  standingOf,
} from '@/assets/txn-rights';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoCashflowById } from '@/core/demo-source';
import { useForeignMoney } from '@/core/foreign-money';
import { RecordGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import {
  ClosedNote,
  EntryActions,
  EntryHead,
  EntryNote,
  EntryNotes,
  EntryPage,
  NotYoursNote,
  useEntry,
} from '@/ledger/entry-page';
import { useLedgerRights } from '@/ledger/entry-rights';
import { Card } from '@/ui/card';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import { InfoRows } from '@/ui/info-rows';
import { useLeaveScreen } from '@/ui/leave-screen';
import { useWrite } from '@/ui/write';

export default function TxnDetail() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // fetchCashflowDetail and demoDetail both give a CashflowDetail, so the page below does not need
  // to know which of them supplied the entry.
  const entry = useEntry(id, fetchCashflowDetail, demoDetail);
  return (
    <RecordGate title="txn.title" need="read" record={entry} missing="txn.notFound">
      {(found) => <TxnPage entry={found} />}
    </RecordGate>
  );
}

/**
 * A null entry passes straight through the && as null. Otherwise link and counterpartId are filled
 * with null, since the detail type requires them, and a demo entry therefore shows neither a link
 * note nor a row for the other asset.
 */
function demoDetail(id: string): CashflowDetail | null {
  const entry = demoCashflowById(id);
  return entry && { ...entry, link: null, counterpartId: null };
}

function TxnPage({ entry }: { entry: CashflowDetail }) {
  const t = useText();
  return (
    <EntryPage title={t('txn.detailTitle')}>
      <EntryHead entry={entry} label={t(kindLabel(entry))} />
      <Actions entry={entry} />
      <Card>
        <Facts entry={entry} />
      </Card>
      <Notes entry={entry} />
    </EntryPage>
  );
}

function Facts({ entry }: { entry: CashflowDetail }) {
  const t = useText();
  const dateText = useDateFormat();
  const foreignMoney = useForeignMoney();
  const { assets, members } = useApp();
  // A null id matches no asset and gives undefined, as does an id that is not in the list; the
  // callers turn both into a dash.
  const assetOf = (id: string | null) => assets.find((asset) => asset.id === id);
  const asset = assetOf(entry.asset_id);
  // A row that does not apply becomes false in its place, which keeps the order of the others
  // fixed. The counterpart's label depends on the direction: an entry of type Out reads as a
  // transfer to the other asset, anything else as a transfer from it. The foreign amount also
  // needs the asset, because its currency comes from there, and an amount of zero leaves the row
  // out.
  return (
    <InfoRows
      rows={[
        { label: t('liabilityDetail.date'), value: dateText(entry.date) },
        { label: t('txn.asset'), value: asset?.name ?? '—' },
        entry.counterpartId !== null && {
          label: t(entry.type === 'Out' ? 'cashflowSheet.transferTo' : 'cashflowSheet.transferFrom'),
          value: assetOf(entry.counterpartId)?.name ?? '—',
        },
        !!entry.foreign_amount &&
          asset !== undefined && {
            label: t('txn.foreignAmount'),
            value: foreignMoney(entry.foreign_amount, asset.currency),
            figure: true,
          },
        {
          label: t('txn.performedBy'),
          value: members.find(({ id }) => id === entry.contributor_id)?.name ?? '—',
        },
        { label: t('liabilityDetail.type'), value: t(kindLabel(entry)) },
        { label: t('assetDetail.notes'), value: noteOf(entry, t) ?? '—' },
      ]}
    />
  );
}

function Actions({ entry }: { entry: CashflowDetail }) {
  const t = useText();
  const router = useRouter();
  const leave = useLeaveScreen();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const household = useLedgerRights();
  // The same standing decides both buttons, so a change in the ledger rights affects editing and
  // deleting together.
  const { edit, remove } = entryRights(entry, standingOf(entry, household));

  // Gathers what the removal touches, so that the question can describe the consequences before
  // anything is deleted.
  async function ask() {
    // Without a liability_id nothing matches and debt is undefined, which removalNote has to
    // accept.
    const debt = household.liabilities.find(({ id }) => id === entry.liability_id);
    // Holds the entry's own asset and, for a transfer, the other one as well. With asset_id 'a'
    // and counterpartId 'b' both are kept, in the order of the household's list; with
    // counterpartId null just 'a' is.
    const assets = household.assets.filter(({ id }) => [entry.asset_id, entry.counterpartId].includes(id));
    const agreed = await confirm({
      image: SYSTEM.warning,
      danger: true,
      title: t('txn.deleteTitle'),
      message: t('txn.deleteBase', { extra: removalNote(t, entry, entry.link, debt, assets) }),
      confirmLabel: t('common.delete'),
      cancelLabel: t('common.keep'),
    });
    // Nothing is written unless the user agreed. Leaving is handed to write as its follow-up and
    // not called here, because the page shows the entry that is being deleted.
    if (agreed) await write(() => deleteCashflow(entry.id), { then: leave });
  }

  const openForm = () => router.push({ pathname: '/txn/edit', params: { id: entry.id } });
  // An undefined handler stands for an action that the user does not have, so both rights must be
  // turned into handlers here.
  return (
    <EntryActions
      busy={busy}
      onEdit={edit ? openForm : undefined}
      onDelete={remove ? () => void ask() : undefined}
    />
  );
}

function Notes({ entry }: { entry: CashflowDetail }) {
  const t = useText();
  const router = useRouter();
  // The whole standing is kept beside its parts, because the last note asks entryRights again with
  // one value replaced.
  const standing = standingOf(entry, useLedgerRights());
  const { link, allowed, stranded, locked } = standing;
  // Taken into constants, debtId and txnId keep their narrowed type inside the onPress callbacks,
  // which run later.
  const { liability_id: debtId } = entry;
  const txnId = link?.txnId;
  // The entry could be changed on this page, but not by this user. It hides the link note and
  // calls for the note about ownership instead.
  const barred = isChangedHere(link) && !allowed;
  // The conditions keep the notes from contradicting each other: a locked entry shows the closed
  // note in place of the one about ownership, and a debt note takes the place of FixedNote.
  // FixedNote is tested with ended set to false, so that this value alone does not suppress the
  // explanation that a closed asset needs.
  return (
    <EntryNotes>
      {link && !stranded && !barred && (
        <EntryNote
          text={t(linkNote(link))}
          onPress={
            txnId ? () => router.push({ pathname: '/flow/txn/[id]', params: { id: txnId } }) : undefined
          }
        />
      )}
      {barred && !locked && <NotYoursNote />}
      {locked && <ClosedNote text={t('ledgerLock.deleteNote')} date={entry.date} />}
      {debtId ? (
        <EntryNote
          text={t('txn.debtLinkedNote')}
          onPress={() => router.push({ pathname: '/liability/[id]', params: { id: debtId } })}
        />
      ) : (
        entryRights(entry, { ...standing, ended: false }).remove && <FixedNote entry={entry} />
      )}
    </EntryNotes>
  );
}

/** A closed asset keeps its entries. What is made of several records can only be deleted and recorded anew. */
function FixedNote({ entry }: { entry: CashflowDetail }) {
  const t = useText();
  const router = useRouter();
  const { assets } = useApp();
  // Either side of a transfer counts: an open asset_id with a closed counterpartId still finds the
  // closed one.
  const closed = assets.find(
    ({ id, status }) => status === 'Closed' && [entry.asset_id, entry.counterpartId].includes(id),
  );
  // A plain entry on open assets needs no explanation. The closed case has to be tested along with
  // it, since a plain entry in a closed asset does get a note.
  if (!closed && isPlain(entry)) return null;
  // The kind's label is put inside a sentence, hence the lower case.
  if (!closed)
    return <EntryNote text={t('txn.compoundNote', { kind: t(kindLabel(entry)).toLocaleLowerCase() })} />;
  // From here on closed is set, so the note can name the asset and lead to its page.
  return (
    <EntryNote
      text={t('txn.assetClosedNote', { name: closed.name })}
      onPress={() => router.push({ pathname: '/asset/[id]', params: { id: closed.id } })}
    />
  );
}
