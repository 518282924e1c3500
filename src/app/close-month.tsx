import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { ClosingAssetCard, Line } from '@/assets/closing-asset-card';
import {
  ClosingFilterSheet,
  closingFilterCount,
  NO_CLOSING_FILTER,
  useShownAssets,
} from '@/assets/closing-filter';
import { closeMonth, fetchLaterEntries } from '@/assets/closing-requests';
import {
  backDatedAssets,
  blankValueIds,
  closedAssetsAtDate,
  closeMode,
  inPeriod,
  isLockedReclose,
} from '@/assets/closing-rules';
import {
  type ClosingValues,
  editedAssetIds,
  valuesToSend,
  withLiveValues,
  withTypedValues,
} from '@/assets/closing-values';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { isCalendarDate } from '@/core/dates';
import { useErrorText } from '@/core/errors';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import { isFutureDate, today } from '@/core/today';
import { RightGate } from '@/household/record-gate';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { useAssetOwnerLabel } from '@/ledger/owner-label';
import { Button, Card, DateField, ErrorBanner, Field } from '@/ui';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { useLeaveScreen } from '@/ui/leave-screen';
import { ListTools } from '@/ui/list-tools';
import { type Refusal, useRefusal } from '@/ui/refusal';
import { DetailSplit } from '@/ui/split';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';
import { useWrite } from '@/ui/write';

export default function CloseMonth() {
  const { family } = useApp();
  return (
    <RightGate title="settings.closeMonth" need="manage" refusedTitle="closeMonth.noPermTitle">
      {family && (
        <TypedAmounts>
          <ClosingForm key={family.id} familyId={family.id} />
        </TypedAmounts>
      )}
    </RightGate>
  );
}

const startDate = (periodEnd: string | undefined) =>
  isCalendarDate(periodEnd) && !isFutureDate(periodEnd) ? periodEnd : today();

/** The value fields, which follow the records until somebody edits them. */
function useClosingValues() {
  const { assets, liveAssets, pending } = useApp();
  const decimals = useMoneyDecimals();
  const active = assets.filter(({ status }) => status === 'Active');
  const [{ values, of }, setState] = useState(() => ({
    values: withLiveValues(null, active, pending, decimals),
    of: liveAssets,
  }));
  // These also change when an entry that was still to come is due on a new day.
  if (of !== liveAssets)
    setState({ values: withLiveValues(values, active, pending, decimals), of: liveAssets });
  const setText = (id: string, typed: string) =>
    setState((state) => ({
      ...state,
      values: {
        prefilled: state.values?.prefilled ?? {},
        current: { ...state.values?.current, [id]: typed },
      },
    }));
  return { active, values, setText };
}

function ClosingForm({ familyId }: { familyId: string }) {
  const t = useText();
  const router = useRouter();
  const leave = useLeaveScreen();
  const confirm = useConfirm();
  const showToast = useToast();
  const { refuse, refusalOf } = useRefusal();
  const dateText = useDateFormat();
  const { snapshots, pending } = useApp();
  const { periodEnd } = useLocalSearchParams<{ periodEnd?: string }>();
  const { active, values, setText } = useClosingValues();
  const { busy, write } = useWrite();
  const [closeDate, setCloseDate] = useState(() => startDate(periodEnd));

  const now = useToday();
  const mode = closeMode(closeDate, now);
  const typing = mode !== 'past';
  const closedDates = snapshots.map(({ as_of }) => as_of);
  const locked = isLockedReclose(closeDate, now, closedDates);
  const date = dateText(closeDate);
  const year = closeDate.slice(0, 4);

  function refusal(): string | null {
    if (!isCalendarDate(closeDate)) return t('closeMonth.badDate');
    if (isFutureDate(closeDate)) return t('closeMonth.futureDateMsg');
    return locked ? t('closeMonth.recloseLocked', { date, year }) : null;
  }

  async function close() {
    const refused = refusal();
    if (refused !== null) return showToast(refused, 'error');
    const ids = active.map(({ id }) => id);
    const blank = typing ? blankValueIds(ids, values?.current ?? {}) : [];
    if (blank[0] !== undefined) return refuse(blank[0], t('closeMonth.blankValues', { count: blank.length }));
    const sent = typing ? valuesToSend(values, active, pending) : [];
    await write(() => closeMonth(familyId, closeDate, sent), { then: () => void askForReport() });
  }

  async function askForReport() {
    const report = await confirm({
      image: SYSTEM.success,
      title: t('closeMonth.doneTitle'),
      message: t('closeMonth.doneMsg', { date }),
      confirmLabel: t('closeMonth.viewReport'),
      cancelLabel: t('closeMonth.done'),
    });
    if (report) router.replace('/reports');
    else leave();
  }

  return (
    <DetailSplit
      contentContainerStyle={styles.column}
      left={
        <>
          <ModeNote mode={mode} date={date} onToday={() => setCloseDate(today())} />
          {locked ? (
            <InfoBox tone="danger">
              <Text style={styles.note}>{t('closeMonth.recloseLocked', { date, year })}</Text>
            </InfoBox>
          ) : (
            closedDates.includes(closeDate) && (
              <InfoBox tone="warning">
                <Text style={styles.note}>{t('closeMonth.recloseWarn', { date })}</Text>
              </InfoBox>
            )
          )}
          <Field label={t('closeMonth.asOfLabel')}>
            <DateField value={closeDate} onChange={setCloseDate} />
          </Field>
        </>
      }
      right={
        <>
          <AssetValues
            assets={active}
            values={values}
            setText={setText}
            refusalOf={refusalOf}
            closeDate={closeDate}
            mode={mode}
          />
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

type Mode = ReturnType<typeof closeMode>;

function ModeNote({ mode, date, onToday }: { mode: Mode; date: string; onToday: () => void }) {
  const t = useText();
  const { assets, pending } = useApp();
  const waiting = assets.filter(({ id, status }) => status === 'Active' && pending.value[id]).length;
  if (mode === 'recent')
    return (
      <InfoBox tone="mint">
        <Text style={styles.note}>{t('closeMonth.recentNote', { date })}</Text>
      </InfoBox>
    );
  if (mode === 'past')
    return (
      <InfoBox>
        <Text style={styles.note}>{t('closeMonth.pastNote', { date })}</Text>
        <Button variant="ghost" title={t('closeMonth.switchToday')} onPress={onToday} />
      </InfoBox>
    );
  return (
    <>
      <Card>
        <Text style={styles.note}>{t('closeMonth.intro')}</Text>
      </Card>
      {waiting > 0 && (
        <InfoBox>
          <Text style={styles.note}>{t('closeMonth.pendingNote', { count: waiting })}</Text>
        </InfoBox>
      )}
    </>
  );
}

type AssetValuesProps = Pick<ReturnType<typeof useClosingValues>, 'values' | 'setText'> & {
  assets: ReturnType<typeof useClosingValues>['active'];
  refusalOf: (assetId: string) => Refusal | undefined;
  closeDate: string;
  mode: Mode;
};

/** What the assets were worth on an earlier day, by the entries recorded since. */
function usePastFigures(closeDate: string, mode: Mode, values: ClosingValues) {
  const { assets, pending } = useApp();
  const later = useRead(mode === 'today' ? null : closeDate, () => fetchLaterEntries(closeDate));
  if (!later.data) return { later, figures: null, closed: [] };
  const active = assets.filter(({ status }) => status === 'Active');
  const base = mode === 'recent' ? withTypedValues(active, values, pending) : active;
  return {
    later,
    figures: new Map(backDatedAssets(base, later.data).map((asset) => [asset.id, asset])),
    closed: closedAssetsAtDate(assets, later.data, closeDate),
  };
}

function AssetValues({ assets, values, setText, refusalOf, closeDate, mode }: AssetValuesProps) {
  const t = useText();
  const dateText = useDateFormat();
  const errorText = useErrorText();
  const ownerLabel = useAssetOwnerLabel();
  const { money } = useApp();
  const [filter, setFilter] = useState(NO_CLOSING_FILTER);
  const [filtering, setFiltering] = useState(false);
  const { later, figures, closed } = usePastFigures(closeDate, mode, values);
  const typing = mode !== 'past';
  const edited = editedAssetIds(values);
  const shown = useShownAssets(assets, filter, typing ? edited : null);
  const pastLabel = t('closeMonth.pastValueLabel', { date: dateText(closeDate) });

  return (
    <>
      {later.error && (
        <ErrorBanner
          message={errorText(later.error, 'closeMonth.previewFail')}
          onRetry={() => void later.reload()}
        />
      )}
      {assets.length > 1 && (
        <View style={styles.tools}>
          <ListTools
            query={filter.query}
            onQuery={(query) => setFilter({ ...filter, query })}
            placeholder={t('closeMonth.search')}
            filterCount={closingFilterCount(filter, typing)}
            onOpenFilter={() => setFiltering(true)}
            shown={shown.length}
            total={assets.length}
            onReset={() => setFilter(NO_CLOSING_FILTER)}
            note={t('closeMonth.savesAll', { total: assets.length })}
          />
          {typing && edited.size > 0 && (
            <Text style={text.muted}>
              {t('closeMonth.editedCount', { count: edited.size, total: assets.length })}
            </Text>
          )}
        </View>
      )}
      {shown.length === 0 && (
        <Card>
          <Text style={text.muted}>
            {t(assets.length === 0 ? 'closeMonth.noAssets' : 'closeMonth.noMatch')}
          </Text>
        </Card>
      )}
      {shown.map((asset) => {
        const past = figures?.get(asset.id);
        return (
          <ClosingAssetCard
            key={asset.id}
            asset={asset}
            owner={ownerLabel(asset.id)}
            edited={typing && edited.has(asset.id)}
            principal={mode === 'today' ? asset.principal : figures && (past?.principal ?? asset.principal)}
            typed={
              typing
                ? {
                    text: values?.current[asset.id] ?? '',
                    onChange: (typed) => setText(asset.id, typed),
                    refusal: refusalOf(asset.id),
                  }
                : undefined
            }
            past={
              mode === 'today'
                ? undefined
                : {
                    label: pastLabel,
                    value: inPeriod(asset, closeDate) ? (past?.current_value ?? null) : 'absent',
                  }
            }
          />
        );
      })}
      {closed.length > 0 && (
        <InfoBox>
          <Text style={styles.note}>{t('closeMonth.closedIncluded', { count: closed.length })}</Text>
          {closed.map(({ id, name, current_value }) => (
            <Line key={id} label={name} value={money(current_value)} />
          ))}
        </InfoBox>
      )}
      <ClosingFilterSheet
        assets={assets}
        filter={filter}
        onChange={setFilter}
        typing={typing}
        visible={filtering}
        onClose={() => setFiltering(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.md },
  tools: { gap: spacing.sm },
  note: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.regular, color: colors.ink },
});
