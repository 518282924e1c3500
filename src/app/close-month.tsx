import { useLocalSearchParams, useRouter } from 'expo-router';
import { use } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { ClosingAssets } from '@/closings/closing-assets';
import { useClosingDraft } from '@/closings/closing-draft';
import { NO_CLOSING_FILTER, useShownAssets } from '@/closings/closing-filter';
import { dayToClose } from '@/closings/closing-prompt';
import { closeMonth } from '@/closings/closing-requests';
import { blankValueIds, type CloseMode, isFinalClose } from '@/closings/closing-rules';
import { correctedValues } from '@/closings/closing-values';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { isCalendarDate } from '@/core/dates';
import { useKeptState } from '@/core/kept-form';
import { useToday } from '@/core/present-day';
import { isFutureDate, today } from '@/core/today';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { useChosenFilter } from '@/ledger/asset-filter';
import { useLedgerLock } from '@/ledger/ledger-lock';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { useConfirm } from '@/ui/confirm';
import { DateField } from '@/ui/date-field';
import { EmptyState } from '@/ui/empty-state';
import { Field } from '@/ui/field';
import { useHeld } from '@/ui/held';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { useLeaveScreen } from '@/ui/leave-screen';
import { PageForm } from '@/ui/page-form';
import { useRefusal } from '@/ui/refusal';
import { DetailSplit } from '@/ui/split';
import { spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';
import { UnsavedContext } from '@/ui/unsaved';
import { useWrite } from '@/ui/write';

export default function CloseMonth() {
  const { family, assets, liabilities } = useApp();
  const isEmpty = assets.length === 0 && liabilities.length === 0;
  return (
    <RightGate title="settings.closeMonth" need="manage" refusedTitle="closeMonth.noPermTitle">
      {family && (
        <TypedAmounts>
          <PageForm>
            {isEmpty ? <NothingToClose /> : <ClosingForm key={family.id} familyId={family.id} />}
          </PageForm>
        </TypedAmounts>
      )}
    </RightGate>
  );
}

/** Closed empty, the books would only keep out what somebody is about to enter. */
function NothingToClose() {
  const t = useText();
  const router = useRouter();
  return (
    <EmptyState
      image={SYSTEM.folderEmpty}
      title={t('closeMonth.noAssets')}
      sub={t('reports.emptySub')}
      action={<Button title={t('health.addFirstAsset')} onPress={() => router.push('/asset/new')} />}
    />
  );
}

function ClosingForm({ familyId }: { familyId: string }) {
  const t = useText();
  const router = useRouter();
  const leave = useLeaveScreen();
  const confirm = useConfirm();
  const showToast = useToast();
  const { refuse, refusalOf } = useRefusal();
  const dateText = useDateFormat();
  const { assets, liabilities, snapshots } = useApp();
  const { isLocked } = useLedgerLock();
  const { periodEnd } = useLocalSearchParams<{ periodEnd?: string }>();
  const closedDates = snapshots.map(({ as_of }) => as_of);
  const { busy, write } = useWrite();
  const unsaved = use(UnsavedContext);
  const [closeDate, setCloseDate] = useKeptState('closing date', () =>
    isCalendarDate(periodEnd) && !isFutureDate(periodEnd)
      ? periodEnd
      : dayToClose(today(), closedDates, assets.length > 0 ? assets : liabilities),
  );
  const draft = useClosingDraft(closeDate);
  const { mode, typing, locked, assets: active, values, sent, correctable, corrected } = draft;
  const [filter, setFilter] = useChosenFilter(NO_CLOSING_FILTER); // The columns of a wide window begin anew when it narrows.
  const shown = useShownAssets(active, filter, typing);
  const date = dateText(closeDate);
  const year = closeDate.slice(0, 4);
  const locksMore = isCalendarDate(closeDate) && !isLocked(closeDate);

  function refusal(): string | null {
    if (!isCalendarDate(closeDate)) return t('closeMonth.badDate');
    if (isFutureDate(closeDate)) return t('closeMonth.futureDateMsg');
    return locked ? t('closeMonth.recloseLocked', { date, year }) : null;
  }

  function refuseValue(id: string, reason: string) {
    if (!shown.some((asset) => asset.id === id)) setFilter(NO_CLOSING_FILTER);
    return refuse(id, reason);
  }

  async function close() {
    const refused = refusal();
    if (refused !== null) return showToast(refused, 'error');
    const ids = [...(typing ? active.map(({ id }) => id) : []), ...Object.keys(corrected)];
    const blank = blankValueIds(ids, { ...values?.current, ...corrected });
    if (blank[0] !== undefined)
      return refuseValue(blank[0], t('closeMonth.blankValues', { count: blank.length }));
    const tooLow = sent.find(({ value }) => value < 0);
    if (tooLow) return refuseValue(tooLow.asset_id, t('errors.db.assetScheduled'));
    await write(() => closeMonth(familyId, closeDate, sent, correctedValues(corrected)), {
      then: () => void askForReport(),
    });
  }

  async function askForReport() {
    unsaved?.clear();
    const report = await confirm({
      image: SYSTEM.success,
      title: t('closeMonth.doneTitle'),
      message: t('closeMonth.doneMsg', { date }),
      confirmLabel: t('closeMonth.viewReport'),
      cancelLabel: t('closeMonth.done'),
    });
    // Reports may lie below already.
    if (report) router.dismissTo('/reports');
    else leave();
  }

  return (
    <DetailSplit
      contentContainerStyle={styles.column}
      left={
        <>
          <ModeNote
            mode={mode}
            date={date}
            closedBefore={correctable.size > 0}
            onToday={() => setCloseDate(today())}
          />
          <DateNote closeDate={closeDate} locked={locked} />
          <Field
            label={t('closeMonth.asOfLabel')}
            hint={locksMore ? t('closeMonth.lockNote', { date }) : undefined}
          >
            <DateField value={closeDate} onChange={setCloseDate} />
          </Field>
        </>
      }
      right={
        <>
          <View {...useHeld(busy)} style={styles.column}>
            <ClosingAssets
              draft={draft}
              shown={shown}
              filter={filter}
              setFilter={setFilter}
              refusalOf={refusalOf}
            />
          </View>
          <Button
            title={t(busy ? 'closeMonth.closing' : 'closeMonth.close')}
            disabled={busy || locked}
            onPress={() => void close()}
          />
        </>
      }
    />
  );
}

/** What to know of a date that was closed before, or whose closing can never be taken back. */
function DateNote({ closeDate, locked }: { closeDate: string; locked: boolean }) {
  const t = useText();
  const dateText = useDateFormat();
  const { snapshots } = useApp();
  const isFinal = isFinalClose(closeDate, useToday());
  const isClosed = snapshots.some(({ as_of }) => as_of === closeDate);
  if (!isClosed && !isFinal) return null;
  const recloseNote = locked ? 'closeMonth.recloseLocked' : 'closeMonth.recloseWarn';
  return (
    <InfoBox tone={locked ? 'danger' : 'warning'}>
      <Text style={text.note}>
        {t(isClosed ? recloseNote : 'closeMonth.finalNote', {
          date: dateText(closeDate),
          year: closeDate.slice(0, 4),
        })}
      </Text>
    </InfoBox>
  );
}

type ModeNoteProps = { mode: CloseMode; date: string; closedBefore: boolean; onToday: () => void };

function ModeNote({ mode, date, closedBefore, onToday }: ModeNoteProps) {
  const t = useText();
  const { assets, snapshots, pending } = useApp();
  const waiting = assets.filter(({ id, status }) => status === 'Active' && pending.value[id]).length;
  if (mode === 'recent')
    return (
      <InfoBox tone="mint">
        <Text style={text.note}>{t('closeMonth.recentNote', { date })}</Text>
      </InfoBox>
    );
  if (mode === 'past')
    return (
      <InfoBox>
        <Text style={text.note}>
          {t(closedBefore ? 'closeMonth.correctNote' : 'closeMonth.pastNote', { date })}
        </Text>
        <Button variant="ghost" title={t('closeMonth.switchToday')} onPress={onToday} />
      </InfoBox>
    );
  return (
    <>
      <Card>
        <Text style={text.note}>{t('closeMonth.intro')}</Text>
      </Card>
      {snapshots.length === 0 && (
        <InfoBox tone="warning">
          <Text style={text.note}>{t('closeMonth.firstNote')}</Text>
        </InfoBox>
      )}
      {waiting > 0 && (
        <InfoBox>
          <Text style={text.note}>{t('closeMonth.pendingNote', { count: waiting })}</Text>
        </InfoBox>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.md },
});
