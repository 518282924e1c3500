/*
 * Lets the person say which asset invested money goes into: an existing one, a new one or none.
 * The parent holds the choice, and each action here reports a whole new choice through onChange.
 * From that choice, the live assets and what the entry is already tied to, the component derives
 * the currency, the amount in it and the hints on each render. Someone without the right to write
 * sees only a note.
 */
import { StyleSheet, Text, View } from 'react-native';

import { NewAssetCard } from '@/assets/asset-fields';
import { useApp } from '@/core/app-state';
import { assetCategoryList, assetCatLabel } from '@/core/categories';
import { useDateFormat } from '@/core/date-pattern';
import { useNumberFormat } from '@/core/number-format';
import type { Asset } from '@/core/records';
import { foldForSearch } from '@/core/search';
import { formatMoneyTyping, moneyInputFromNumber } from '@/core/typed-numbers';
import { type Translate, useText } from '@/i18n/text';
import { AssetSelectField } from '@/ledger/entity-pickers';
import { mayIncludePayment } from '@/ledger/value-rules';
import { INVEST_NONE, type InvestChoice } from '@/spending/txn-links';
import { Field, Input } from '@/ui/field';
import { TextLink } from '@/ui/text-link';
import { colors, spacing, text } from '@/ui/theme';

import { isHomeBought } from './sentence-meaning';

type InvestAssetFieldProps = {
  value: InvestChoice;
  onChange: (choice: InvestChoice) => void;
  /** When the money was paid. */
  date: string;
  /** The closing that keeps the money out of any asset on the entry's date. */
  closedOn: string | null;
  /** For a new asset. */
  suggestedName: string;
  /** What the entry is tied to so far. */
  held: { assetId: string; foreign?: number | null } | null;
  /** The chosen asset, if the value that was said of it may have the money in it. */
  told: Asset | null;
};

/** "Mở sổ tiết kiệm" names savings. A label of one letter, like 金, stands in many words. */
function categoryNamedIn(t: Translate, name: string) {
  // Both sides are folded, so case and accents do not stand in the way, and the label may sit
  // anywhere in the name.
  const isNamed = (label: string) => label.length > 1 && foldForSearch(name).includes(foldForSearch(label));
  // The order of the list decides when a name holds several labels: the first match wins. Without
  // a match the caller gets undefined and falls back to a guess of its own.
  return assetCategoryList.find((category) => isNamed(assetCatLabel(t, category)));
}

/** Which asset the invested money goes into: one that there is, a new one, or none. */
export function InvestAssetField({
  value,
  onChange,
  date,
  closedOn,
  suggestedName,
  held,
  told,
}: InvestAssetFieldProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const { liveAssets, me, canWrite, baseCurrency } = useApp();
  const { locale } = useNumberFormat();
  if (!canWrite)
    return (
      <Field label={t('flow.invest.assetLabel')}>
        <Text style={text.muted}>{t('flow.invest.assetNoWrite')}</Text>
      </Field>
    );

  // Null for a new asset as well as for none.
  const assetId = value.mode === 'existing' ? value.assetId : null;
  // No asset, or one that is not among the live ones, counts as being in the base currency, and
  // then the field for a foreign amount stays hidden.
  const currencyOf = (asset: string | null) =>
    liveAssets.find(({ id }) => id === asset)?.currency ?? baseCurrency;
  const cur = currencyOf(assetId);
  // The amount saved with the entry belongs to the asset it was tied to, so it is offered for that
  // one alone and any other starts empty. Without a tie the comparison is undefined against null
  // or an id, which fails, too.
  const bought = held?.assetId === assetId ? moneyInputFromNumber(held.foreign, 8) : '';
  const typed = value.mode === 'existing' ? value.foreign : undefined;
  // Undefined means that nothing was typed yet, and the saved amount shows. An emptied field is ''
  // and has to stay empty, which || would undo by bringing the saved amount back.
  const foreign = typed ?? formatMoneyTyping(bought, locale);
  // Dollars stay as many in another account for dollars.
  const withAsset = (id: string): InvestChoice => ({
    mode: 'existing',
    assetId: id,
    foreign: (currencyOf(id) === cur && foreign) || undefined,
  });
  // The category is taken from a label in the suggested name first, then from whether it tells of
  // a home, and is a mutual fund otherwise. The person becomes the only owner, or there is none
  // while me is missing.
  const makeNew = () =>
    onChange({
      mode: 'new',
      name: suggestedName.trim(),
      category:
        categoryNamedIn(t, suggestedName) ?? (isHomeBought(suggestedName) ? 'RealEstate' : 'MutualFund'),
      shared: false,
      ownerIds: me ? [me.id] : [],
    });
  // Only needed for the hint below; with no asset chosen it is undefined.
  const category =
    value.mode === 'new' ? value.category : liveAssets.find(({ id }) => id === assetId)?.category;
  // Warns that the asset's value may already contain this payment. The asset the entry is tied to
  // is left out, and so is any date locked by a closing, where the warning about the lock shows
  // instead.
  const mayInclude =
    closedOn === null &&
    liveAssets.some(
      (asset) => asset.id === assetId && assetId !== held?.assetId && mayIncludePayment(asset, date),
    );
  // The card for a new asset replaces the picker, and cancelling it leads to none, not back to the
  // asset chosen before. The card's own value is given its mode again on each change, or the
  // choice could no longer be told apart.
  return (
    <View style={styles.field}>
      {value.mode === 'new' ? (
        <NewAssetCard
          title={t('flow.invest.newAssetTitle')}
          namePlaceholder={t('flow.invest.newAssetNamePh')}
          value={value}
          onChange={(asset) => onChange({ ...asset, mode: 'new' })}
          onCancel={() => onChange(INVEST_NONE)}
        />
      ) : (
        <Field label={t('flow.invest.assetLabel')}>
          <AssetSelectField
            // One closed since still holds the money of its entry.
            assets={liveAssets.filter(({ id, status }) => status === 'Active' || id === assetId)}
            selectedId={assetId}
            onSelect={(id) => onChange(withAsset(id))}
            placeholder={t('flow.invest.assetPh')}
            createLabel={t('flow.invest.newAsset')}
            onCreate={makeNew}
          />
          {mayInclude && <Text style={text.note}>{t('flow.invest.assetIncludes')}</Text>}
          {told && <Text style={text.note}>{t('txn.toldSince', { name: told.name })}</Text>}
          {assetId !== null && (
            <TextLink title={t('flow.invest.assetClear')} onPress={() => onChange(INVEST_NONE)} />
          )}
        </Field>
      )}
      {value.mode === 'existing' && cur !== baseCurrency && (
        <Field label={t('cashflowSheet.foreignAmount', { cur })}>
          <Input
            value={foreign}
            onChangeText={(next) => onChange({ ...value, foreign: next })}
            keyboardType="decimal-pad"
            placeholder={t('assetForm.fxAmountPh', { cur })}
          />
        </Field>
      )}
      {closedOn === null ? (
        <Text style={text.fine}>{t(hintOf(value, category))}</Text>
      ) : (
        <Text style={[text.fine, styles.warning]}>
          {t('flow.invest.assetLocked', { date: formatDate(closedOn) })}
        </Text>
      )}
    </View>
  );
}

/**
 * None is answered before the category is looked at. Insurance has a hint of its own, whether the
 * policy exists or is being made.
 */
function hintOf({ mode }: InvestChoice, category?: Asset['category']) {
  if (mode === 'none') return 'flow.invest.assetHintNone';
  return category === 'Insurance' ? 'assetForm.policyValueHint' : 'flow.invest.assetHint';
}

const styles = StyleSheet.create({
  field: { gap: spacing.sm },
  warning: { color: colors.warning },
});
