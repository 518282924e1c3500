import { useLocalSearchParams, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { AssetFormFields } from '@/assets/asset-form-fields';
import {
  assetChangesOf,
  assetFormOf,
  assetFormProblem,
  ownersIn,
  type RefusableField,
  sameOwners,
} from '@/assets/asset-form';
import { AssetRemoval } from '@/assets/asset-removal';
import { saveAsset } from '@/assets/asset-requests';
import { useApp } from '@/core/app-state';
import { useForeignMoney } from '@/core/foreign-money';
import { useRecordForm } from '@/core/record-form';
import type { Asset } from '@/core/records';
import { RecordGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Field, Input } from '@/ui/field';
import { photoIn, photoSaid } from '@/ui/image-choice';
import { useLeaveScreen } from '@/ui/leave-screen';
import { ModalPage, SaveButtons } from '@/ui/modal-page';
import { useRefusal } from '@/ui/refusal';
import { buttonGap } from '@/ui/theme';
import { useWrite } from '@/ui/write';

export default function AssetEdit() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { assets } = useApp();
  return (
    <RecordGate
      modal
      title="assetForm.editTitle"
      need="write"
      record={assets.find((asset) => asset.id === id)}
      missing="assetDetail.notFound"
    >
      {(asset) => <AssetEditForm asset={asset} />}
    </RecordGate>
  );
}

function AssetEditForm({ asset }: { asset: Asset }) {
  const t = useText();
  const leave = useLeaveScreen();
  const router = useRouter();
  const { refuse, refusalOf } = useRefusal<RefusableField>();
  const { busy, write } = useWrite();
  const { members, ownersOf, baseCurrency, canManage } = useApp();
  const stored = assetFormOf(asset, ownersOf(asset.id), baseCurrency);
  const [form, change] = useRecordForm(stored, 'edited asset');

  function save() {
    const ownerIds = ownersIn(form, members);
    const problem = assetFormProblem(form, ownerIds);
    if (problem) return refuse(problem[0], t(problem[1]));
    const edit = {
      changes: assetChangesOf(form, stored, asset, baseCurrency),
      ownerIds: sameOwners(form, stored) ? undefined : ownerIds,
      photo: photoIn(form.image),
    };
    return write(() => saveAsset(asset, edit), {
      done: photoSaid(t, 'common.saved'),
      then: leave,
    });
  }

  return (
    <ModalPage title={t('assetForm.editTitle')} onClose={leave}>
      <AssetFormFields
        form={form}
        onChange={change}
        refusalOf={refusalOf}
        foreign={<ForeignAmountHeld amount={asset.foreign_amount} currency={form.fxCurrency} />}
      />
      <SaveButtons title={t('assetForm.saveEdits')} busy={busy} onSave={save} onCancel={leave} />
      {canManage && (
        <View style={styles.buttons}>
          {asset.status !== 'Closed' && (
            <Button
              variant="secondary"
              title={t('mergeAssets.entry')}
              onPress={() => router.push({ pathname: '/asset/merge', params: { id: asset.id } })}
            />
          )}
          <AssetRemoval asset={asset} />
        </View>
      )}
    </ModalPage>
  );
}

function ForeignAmountHeld({ amount, currency }: { amount: number | null; currency: string }) {
  const t = useText();
  const foreignMoney = useForeignMoney();
  const held = amount === null ? '—' : foreignMoney(amount, currency);
  return (
    <Field label={t('assetForm.fxHeld')} hint={t('assetForm.fxHeldHint')}>
      <Input value={held} editable={false} />
    </Field>
  );
}

const styles = StyleSheet.create({ buttons: { gap: buttonGap } });
