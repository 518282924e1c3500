import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AssetFormFields } from '@/assets/asset-form-fields';
import {
  assetChangesOf,
  assetFormOf,
  assetFormProblem,
  ownersIn,
  photoIn,
  type RefusableField,
  sameOwners,
} from '@/assets/asset-form';
import { AssetRemoval } from '@/assets/asset-removal';
import { saveAsset } from '@/assets/asset-requests';
import { useApp } from '@/core/app-state';
import { formatForeign, useNumberFormat } from '@/core/number-format';
import type { Asset } from '@/core/records';
import { RecordGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { Button, Field, ModalHeader } from '@/ui';
import { ConfirmHost } from '@/ui/confirm';
import { Input } from '@/ui/field';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useLeaveScreen } from '@/ui/leave-screen';
import { useRefusal } from '@/ui/refusal';
import { buttonGap, spacing } from '@/ui/theme';
import { ToastHost } from '@/ui/toast';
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
  const [opened] = useState(() => assetFormOf(asset, ownersOf(asset.id), baseCurrency));
  const [form, setForm] = useState(opened);

  function save() {
    const ownerIds = ownersIn(form, members);
    const problem = assetFormProblem(form, ownerIds);
    if (problem) return refuse(problem[0], t(problem[1]));
    const edit = {
      changes: assetChangesOf(form, opened, asset, baseCurrency),
      ownerIds: sameOwners(form, opened) ? undefined : ownerIds,
      photo: photoIn(form),
    };
    return write(() => saveAsset(asset, edit), {
      done: ({ photoLost }) => (photoLost ? { problem: t('members.avatarSaveErr') } : t('common.saved')),
      then: leave,
    });
  }

  return (
    <View style={styles.screen}>
      <KeyboardScrollView contentContainerStyle={styles.page}>
        <ModalHeader title={t('assetForm.editTitle')} onClose={leave} />
        <AssetFormFields
          form={form}
          onChange={setForm}
          refusalOf={refusalOf}
          foreign={<ForeignAmountHeld amount={asset.foreign_amount} currency={form.fxCurrency} />}
        />
        <View style={styles.buttons}>
          <Button title={t(busy ? 'common.saving' : 'assetForm.saveEdits')} disabled={busy} onPress={save} />
          <Button variant="ghost" title={t('common.cancel')} onPress={leave} />
        </View>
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
      </KeyboardScrollView>
      <ToastHost />
      <ConfirmHost />
    </View>
  );
}

function ForeignAmountHeld({ amount, currency }: { amount: number | null; currency: string }) {
  const t = useText();
  const { locale } = useNumberFormat();
  const { hideBalances, money } = useApp();
  const held = amount === null ? '—' : hideBalances ? money(amount) : formatForeign(amount, currency, locale);
  return (
    <Field label={t('assetForm.fxHeld')} hint={t('assetForm.fxHeldHint')}>
      <Input value={held} editable={false} />
    </Field>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  buttons: { gap: buttonGap },
});
