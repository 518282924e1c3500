/*
 * Shows the sheet in which a fund is made, edited or deleted. The outer component settles which
 * fund or draft is shown, and the inner one keeps the form and a snapshot of how it was opened.
 * Fields do not store anything themselves: they hand their changes up to the form, and the wallet
 * choice, the switch and the outlook are worked out from it on each render. Saving sends the form
 * through useFundSaving, while deleting goes straight to its request after a confirmation; both
 * run inside the same `write`.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useLeftRecord, useSheetForm } from '@/core/kept-form';
import { today } from '@/core/today';
import { AmountRow } from '@/entry/amount-panel';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useWalletItems } from '@/spending/labels';
import { budgetLook } from '@/spending/looks';
import { deleteFund } from '@/spending/planning-requests';
import type { Fund } from '@/spending/records';
import { HfLookRow } from '@/spending-ui/looks/look-choices';
import { SearchPicker, type SearchPickerItem } from '@/spending-ui/search-picker';
import { useConfirm } from '@/ui/confirm';
import { DateField } from '@/ui/date-field';
import { Field, Input } from '@/ui/field';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { KeptSheet } from '@/ui/kept-sheet';
import { SettingsRow, SettingsSection } from '@/ui/settings';
import { Switch } from '@/ui/switch';
import { TextLink } from '@/ui/text-link';
import { text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { PlanSheet } from '../plan-sheet';
import { fundStatus } from './fund-card';
import {
  canSaveFund,
  FUND_NAME_MAX,
  type FundDraft,
  type FundForm,
  fundFormOf,
  isExcluded,
  newFundForm,
  walletsForFund,
  withWallet,
} from './fund-form';
import { useFundProgress } from './use-fund-progress';
import { useFundSaving } from './use-fund-saving';

/**
 * These name the kept sheet, one for new funds and one for edited ones. EDITED_FUND is also what
 * useLeftRecord is asked for, so both places must keep using the same constant.
 */
export const NEW_FUND = 'new fund';
export const EDITED_FUND = 'edited fund';

/**
 * Without an illustration the form's look stays null, and the sheet shows the default one until
 * another is picked.
 */
export const EMPTY_FUND: FundDraft = { name: '', art: null };

/**
 * Only a Fund has an `id`, and the sheet tells the two apart by that key alone, so a draft must
 * never be given one.
 */
type FundSheetProps = {
  /** The one to edit, or what a new one begins with; null hides the sheet. */
  of: Fund | FundDraft | null;
  onClose: () => void;
};

/** Sets money aside for a cost to come, or changes how. */
export function FundSheet({ of, onClose }: FundSheetProps) {
  const left = useLeftRecord(EDITED_FUND, useHf().funds);
  // The caller's choice comes first, then the left record, then an empty draft. The sheet is
  // rendered even while `of` is null, so there has to be something to show.
  const shown = of ?? left ?? EMPTY_FUND;
  return (
    <KeptSheet name={'id' in shown ? EDITED_FUND : NEW_FUND} visible={of !== null} onClose={onClose}>
      {(close) => (
        <TypedAmounts>
          <OpenSheet of={shown} onClose={close} />
        </TypedAmounts>
      )}
    </KeptSheet>
  );
}

function OpenSheet({ of, onClose }: { of: Fund | FundDraft; onClose: () => void }) {
  const t = useText();
  const { baseCurrency } = useApp();
  const { reload } = useHf();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  // Null for a draft. The title, the hint under the target and the delete link all depend on this.
  const fund = 'id' in of ? of : null;
  // Made once and kept over later renders, because changes are measured against it. Were it
  // rebuilt after a reload that renamed Trip to Japan, the untouched "Trip" in the form would look
  // like an edit and undo the new name.
  const [opened] = useState(() => ('id' in of ? fundFormOf(of, today()) : newFundForm(of, today())));
  const [form, setForm] = useSheetForm(() => opened, fund ? { ...opened, id: fund.id } : undefined);
  // Merges into the latest form, not the one this render saw, so two changes made before the next
  // render are both kept.
  const change = (part: Partial<FundForm>) => setForm((latest) => ({ ...latest, ...part }));
  const { stored, send } = useFundSaving(fund, opened, change);
  // Worked out for display only and not put into the form. A look that stays null there tells
  // fundInputOf to keep the stored icon and colour.
  const look = form.look ?? budgetLook(fund ?? {});

  // Closing and reloading are handed to `write` instead of being called here, since the outcome of
  // the request is known there.
  const save = () =>
    write(() => send(form), { done: t('flow.fund.saved'), then: onClose, refresh: reload, atOnce: true });

  // Takes the fund as an argument because the one above may be null; the link that calls this is
  // shown only for an existing fund.
  async function remove({ id, name }: Fund) {
    const sure = await confirm({
      title: t('flow.fund.deleteTitle', { name }),
      message: t('flow.fund.deleteMsg'),
      confirmLabel: t('flow.edit.delete'),
      image: SYSTEM.warning,
      danger: true,
    });
    // A refusal ends here, before anything is sent, and the sheet stays open with its form.
    if (!sure) return;
    // Sharing `write` with saving means one `busy` flag for both, so the delete link is disabled
    // during a save too.
    await write(() => deleteFund(id), {
      done: t('flow.fund.deleted'),
      then: onClose,
      refresh: reload,
      atOnce: true,
    });
  }

  // The look and the amount are picked in panels of PlanSheet, which the rows below open by name.
  // Both panels write through `change`, so the form remains the one place that holds the values.
  // Saving is ready once the name is more than spaces and the target fits the limits.
  return (
    <PlanSheet
      title={t(fund ? 'flow.fund.edit' : 'flow.fund.add')}
      maxHeightRatio={0.92}
      onClose={onClose}
      save={{ busy, ready: canSaveFund(form), onPress: save }}
      look={{
        title: t('flow.budget.icon'),
        value: look,
        // From the first pick on, the icon and colour sent come from the form and no longer from
        // the stored fund.
        onChange: (picked) => change({ look: picked }),
        arts: ['illus'],
      }}
      amount={{ title: t('flow.fund.target'), value: form.target, onChange: (target) => change({ target }) }}
    >
      {(open) => (
        <>
          <Field label={t('flow.fund.name')}>
            <Input
              value={form.name}
              onChangeText={(name) => change({ name })}
              maxLength={FUND_NAME_MAX}
              placeholder={t('flow.fund.namePh')}
            />
          </Field>
          <Field label={t('flow.budget.icon')}>
            <HfLookRow look={look} onPress={() => open('look')} />
          </Field>
          <Field label={t('flow.fund.target')} hint={fund ? t('flow.fund.partPaid') : undefined}>
            <AmountRow value={form.target} currency={baseCurrency} onPress={() => open('amount')} />
          </Field>
          <DueField form={form} onChange={change} />
          <WalletField form={form} stored={stored} onChange={setForm} />
          <Outlook form={form} />
          <Text style={text.fine}>{t('flow.fund.howNote')}</Text>
          {fund && (
            <TextLink
              danger
              title={t('flow.edit.delete')}
              disabled={busy}
              onPress={() => void remove(fund)}
            />
          )}
        </>
      )}
    </PlanSheet>
  );
}

/**
 * A part of the form is enough here, unlike for the wallet, where one choice changes two fields
 * together.
 */
type DueFieldProps = { form: FundForm; onChange: (part: Partial<FundForm>) => void };

/**
 * Switching the date off hides the field but leaves `due` in the form, so switching it on again
 * brings the same day back. Until then the fund is saved with no date.
 */
function DueField({ form: { hasDue, due }, onChange }: DueFieldProps) {
  const t = useText();
  return (
    <View style={styles.group}>
      <SwitchRow
        title={t('flow.fund.hasDue')}
        sub={t('flow.fund.hasDueSub')}
        on={hasDue}
        onChange={(on) => onChange({ hasDue: on })}
      />
      {hasDue && (
        <Field label={t('flow.fund.due')}>
          <DateField value={due} onChange={(date) => onChange({ due: date })} />
        </Field>
      )}
    </View>
  );
}

/**
 * The picker needs a string id for each row, while the form marks a new wallet with null. This
 * value is swapped for null on selection and back for display, so it never reaches the form.
 */
const NEW = '__new__';

type WalletFieldProps = { form: FundForm; stored: Fund | null; onChange: (form: FundForm) => void };

/** The wallet that holds the money, and whether totals count it. */
function WalletField({ form, stored, onChange }: WalletFieldProps) {
  const t = useText();
  const { funds, myWallets, walletById } = useHf();
  const walletItems = useWalletItems();
  // Looks up the wallet of the stored fund, not the one chosen in the form. That way the fund's
  // own wallet stays on offer after another has been picked, though its id counts as taken.
  const offered = walletsForFund(myWallets, funds, walletById.get(stored?.wallet_id ?? ''));
  const items: SearchPickerItem[] = [
    {
      id: NEW,
      title: t('flow.fund.newWallet'),
      sub: t('flow.fund.newWalletSub'),
      look: { glyph: 'wallet', color: 'mint' },
    },
    ...walletItems(offered),
  ];
  // A pick goes through withWallet, which clears `excluded` so that the switch follows the chosen
  // wallet. Moving the switch sets it outright, and that holds until another existing wallet is
  // picked.
  return (
    <View style={styles.group}>
      <SearchPicker
        label={t('flow.fund.wallet')}
        title={t('flow.fund.wallet')}
        placeholder={t(stored ? 'flow.fund.walletGone' : 'flow.fund.newWallet')}
        searchPlaceholder={t('flow.add.walletSearch')}
        items={items}
        selectedId={form.walletId ?? NEW}
        onSelect={(id) => onChange(withWallet(form, id === NEW ? null : id, walletById))}
      />
      <SwitchRow
        title={t('flow.wallet.excludeTotal')}
        sub={t('flow.fund.excludeSub')}
        on={isExcluded(form, walletById)}
        onChange={(excluded) => onChange({ ...form, excluded })}
      />
    </View>
  );
}

/** What the fund would come to as it stands in the form. */
function Outlook({ form: { target, hasDue, due, walletId } }: { form: FundForm }) {
  const t = useText();
  const { money } = useApp();
  const progressOf = useFundProgress();
  // A target of 0 would be told as reached, so nothing is shown until there is an amount. The
  // return stands after the hooks, which must run in the same order on every render.
  if (target <= 0) return null;
  // Uses the typed values before they are saved: a target of 900 with 300 in the wallet, nothing
  // spent and three whole months left comes to 200 a month.
  const progress = progressOf({ wallet_id: walletId, target_amount: target, due_on: hasDue ? due : null });
  return (
    <InfoBox tone="mint">
      <Text style={text.body}>{fundStatus(t, money, progress)}</Text>
    </InfoBox>
  );
}

type SwitchRowProps = { title: string; sub: string; on: boolean; onChange: (on: boolean) => void };

/**
 * Keeps no value of its own: the switch moves only when `onChange` leads to a new `on` from the
 * form. The title also labels the switch itself.
 */
function SwitchRow({ title, sub, on, onChange }: SwitchRowProps) {
  return (
    <SettingsSection>
      <SettingsRow title={title} sub={sub} right={<Switch label={title} value={on} onChange={onChange} />} />
    </SettingsSection>
  );
}

/**
 * Sets a switch apart from the date field or wallet picker it belongs to.
 */
const styles = StyleSheet.create({ group: { gap: 16 } });
