import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { ClosingAssets } from '@/closings/closing-assets';
import { NO_CLOSING_FILTER, useShownAssets } from '@/closings/closing-filter';
import { dayToClose } from '@/closings/closing-prompt';
import { closeMonth, fetchPastRecords } from '@/closings/closing-requests';
import {
  blankValueIds,
  type CloseMode,
  closeMode,
  isFinalClose,
  isLockedReclose,
} from '@/closings/closing-rules';
import { correctedValues, valuesToSend, withLiveValues } from '@/closings/closing-values';
import { saidOn } from '@/closings/past-figures';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { isCalendarDate } from '@/core/dates';
import { useKeptState } from '@/core/kept-form';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import { isActive } from '@/core/records';
import { isFutureDate, today } from '@/core/today';
import { presentHolder } from '@/household/owner-selection';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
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

/** The value fields, which follow the records until somebody edits them. */
function useClosingValues() {
  const { assets, liveAssets, pending } = useApp();
  const decimals = useMoneyDecimals();
  const active = assets.filter(isActive);
  const [{ values, touched }, setTyped] = useKeptState('closing values', () => ({
    values: withLiveValues(null, active, pending, decimals),
    touched: [] as readonly string[],
  }));
  const [of, setOf] = useState<typeof liveAssets>();
  // These also change when an entry that was still to come is due on a new day.
  if (of !== liveAssets) {
    setOf(liveAssets);
    setTyped({ values: withLiveValues(values, active, pending, decimals), touched });
  }
  const setText = (id: string, typed: string) =>
    setTyped((state) => ({
      values: {
        prefilled: state.values?.prefilled ?? {},
        current: { ...state.values?.current, [id]: typed },
      },
      touched: [...new Set(state.touched).add(id)],
    }));
  return { active, values, touched: new Set(touched), setText };
}

/** What was typed, by asset, to put right what the date's former closing said; another date begins anew. */
function useCorrections(date: string, correctable: ReadonlySet<string>) {
  const [{ of, texts }, setCorrections] = useKeptState('closing corrections', () => ({
    of: date,
    texts: {} as Record<string, string>,
  }));
  const correct = (id: string, text: string) =>
    setCorrections((held) => ({ of: date, texts: { ...(held.of === date && held.texts), [id]: text } }));
  return [correctable.size > 0 && of === date ? texts : {}, correct] as const;
}

function ClosingForm({ familyId }: { familyId: string }) {
  const t = useText();
  const router = useRouter();
  const leave = useLeaveScreen();
  const confirm = useConfirm();
  const showToast = useToast();
  const { refuse, refusalOf } = useRefusal();
  const dateText = useDateFormat();
  const { assets, liabilities, snapshots, pending, members } = useApp();
  const { isLocked } = useLedgerLock();
  const { periodEnd } = useLocalSearchParams<{ periodEnd?: string }>();
  const closedDates = snapshots.map(({ as_of }) => as_of);
  const { active, values, touched, setText } = useClosingValues();
  const { busy, write } = useWrite();
  const [closeDate, setCloseDate] = useKeptState('closing date', () =>
    isCalendarDate(periodEnd) && !isFutureDate(periodEnd)
      ? periodEnd
      : dayToClose(today(), closedDates, assets.length > 0 ? assets : liabilities),
  );
  const [chosen, setFilter] = useState(NO_CLOSING_FILTER); // The columns of a wide window begin anew when it narrows.
  const filter = { ...chosen, holder: presentHolder(chosen.holder, members) };

  const now = useToday();
  const mode = closeMode(closeDate, now);
  const typing = mode !== 'past';
  const shown = useShownAssets(active, filter, typing);
  const locked = isLockedReclose(closeDate, now, closedDates);
  const date = dateText(closeDate);
  const year = closeDate.slice(0, 4);
  // A day that was closed before starts with what was said of it then, unless somebody types today's value.
  const confirmed = mode === 'recent' ? touched : undefined;
  const sent = typing ? valuesToSend(values, active, pending, confirmed) : [];
  const past = useRead(
    mode === 'today' ? null : closeDate,
    () => fetchPastRecords(closeDate, now, snapshots),
    undefined,
    now,
  );
  // Where no value of today is typed, what the date's former closing said can be put right.
  const correctable = mode !== 'today' && !locked ? saidOn(closeDate, past.data) : new Set<string>();
  const [corrections, correct] = useCorrections(closeDate, correctable);
  // Who goes on to type today's value means that one.
  const corrected = Object.fromEntries(Object.entries(corrections).filter(([id]) => !confirmed?.has(id)));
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
          {locked ? (
            <InfoBox tone="danger">
              <Text style={text.note}>{t('closeMonth.recloseLocked', { date, year })}</Text>
            </InfoBox>
          ) : closedDates.includes(closeDate) ? (
            <InfoBox tone="warning">
              <Text style={text.note}>{t('closeMonth.recloseWarn', { date })}</Text>
            </InfoBox>
          ) : (
            isFinalClose(closeDate, now) && (
              <InfoBox tone="warning">
                <Text style={text.note}>{t('closeMonth.finalNote', { date, year })}</Text>
              </InfoBox>
            )
          )}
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
              assets={active}
              values={values}
              typed={new Set(sent.map(({ asset_id }) => asset_id))}
              setText={setText}
              filter={filter}
              setFilter={setFilter}
              refusalOf={refusalOf}
              closeDate={closeDate}
              mode={mode}
              past={past}
              correctable={correctable}
              corrected={corrected}
              correct={correct}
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
