import type { Asset, AssetCategory } from '@/core/records';
import { today } from '@/core/today';
import type { TextKey } from '@/i18n/text';
import { avatarUrlOf, avatarUrlToValue, type ImageChoice } from '@/ui/image-choice';

import type { AssetOwnersChoice } from './asset-fields';
import type { AssetChanges } from './asset-requests';

/** What people say of an asset, new or not; figures come from its entries. */
export type AssetForm = AssetOwnersChoice & {
  name: string;
  brand: string;
  note: string;
  category: AssetCategory;
  /** Counts only while the type is foreign currency. */
  fxCurrency: string;
  startDate: string;
  doNotSell: boolean;
  image: ImageChoice;
};

/** The foreign currency offered first; a household's own one would turn euros into as many dollars. */
const usualForeign = (baseCurrency: string) => (baseCurrency === 'USD' ? 'EUR' : 'USD');

export const newAssetForm = (baseCurrency: string): AssetForm => ({
  name: '',
  brand: '',
  note: '',
  category: 'Savings',
  shared: true,
  ownerIds: [],
  fxCurrency: usualForeign(baseCurrency),
  startDate: today(),
  doNotSell: false,
  image: { kind: 'default' },
});

export function assetFormOf(asset: Asset, ownerIds: readonly string[], baseCurrency: string): AssetForm {
  const ownCurrency = asset.category === 'ForeignCurrency' || asset.currency !== baseCurrency;
  return {
    name: asset.name,
    brand: asset.brand ?? '',
    note: asset.notes ?? '',
    category: asset.category,
    shared: ownerIds.length === 0,
    ownerIds,
    fxCurrency: ownCurrency ? asset.currency : usualForeign(baseCurrency),
    startDate: asset.start_date?.slice(0, 10) ?? today(),
    doNotSell: asset.do_not_sell,
    image: avatarUrlToValue(asset.avatar_url),
  };
}

export const isForeign = ({ category }: Pick<AssetForm, 'category'>) => category === 'ForeignCurrency';

/** An asset is counted in the household's currency unless it is one of its own. */
export function currencyOf(form: AssetForm, baseCurrency: string): string {
  return isForeign(form) ? form.fxCurrency : baseCurrency;
}

/** The owners to store; none stands for the whole household. Members who are gone own nothing. */
export function ownersIn({ shared, ownerIds }: AssetOwnersChoice, members: readonly { id: string }[]) {
  return shared ? [] : ownerIds.filter((owner) => members.some(({ id }) => id === owner));
}

export function sameOwners(a: AssetOwnersChoice, b: AssetOwnersChoice): boolean {
  return a.shared === b.shared && a.ownerIds.join() === b.ownerIds.join();
}

const columnsOf = (form: AssetForm) => ({
  name: form.name.trim(),
  brand: form.brand.trim() || null,
  notes: form.note.trim() || null,
  avatar_url: avatarUrlOf(form.image),
});

const ifChanged = <T>(now: T, before: T) => (now === before ? undefined : now);

/** Only what differs from the record, which the form shows wherever the person has changed nothing. */
export function assetChangesOf(
  form: AssetForm,
  stored: AssetForm,
  asset: Pick<Asset, 'start_date'>,
  baseCurrency: string,
): AssetChanges {
  const [now, before] = [columnsOf(form), columnsOf(stored)];
  const retyped = form.category !== stored.category;
  const otherCurrency = isForeign(form) && form.fxCurrency !== stored.fxCurrency;
  return {
    name: ifChanged(now.name, before.name),
    brand: ifChanged(now.brand, before.brand),
    notes: ifChanged(now.notes, before.notes),
    avatar_url: ifChanged(now.avatar_url, before.avatar_url),
    do_not_sell: ifChanged(form.doNotSell, stored.doNotSell),
    start_date: asset.start_date ? ifChanged(form.startDate, stored.startDate) : form.startDate,
    category: retyped ? form.category : undefined,
    // No asset may keep the currency of the type that it had.
    currency: retyped || otherCurrency ? currencyOf(form, baseCurrency) : undefined,
  };
}

export type RefusableField = 'name' | 'owners';

/** The field because of which a form cannot be saved yet, with the reason. */
export function assetFormProblem(
  form: AssetForm,
  ownerIds: readonly string[],
): [field: RefusableField, reason: TextKey] | null {
  if (form.name.trim() === '') return ['name', 'assetForm.noNameTitle'];
  return form.shared || ownerIds.length > 0 ? null : ['owners', 'assetForm.noOwnerMsg'];
}
