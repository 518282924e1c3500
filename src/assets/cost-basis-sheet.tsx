import { useState } from 'react';
import { Text } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { exact } from '@/core/exact';
import type { Asset } from '@/core/records';
import { moneyInputFromNumber, moneyInputToNumber } from '@/core/typed-numbers';
import { TypedAmounts } from '@/household/typed-amounts';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Field } from '@/ui/field';
import { MoneyInput } from '@/ui/money-input';
import { useRefusal } from '@/ui/refusal';
import { Sheet } from '@/ui/sheet';
import { text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { resetCostBasis } from './asset-requests';

type CostBasisSheetProps = { asset: Asset; visible: boolean; onClose: () => void };

/** Corrects what counts as put into an asset; its value stays. */
export function CostBasisSheet({ visible, ...form }: CostBasisSheetProps) {
  const t = useText();
  return (
    <Sheet visible={visible} onClose={form.onClose} title={t('assetDetail.resetBasisTitle')}>
      <TypedAmounts>
        <CostBasisForm {...form} />
      </TypedAmounts>
    </Sheet>
  );
}

function CostBasisForm({ asset, onClose }: Omit<CostBasisSheetProps, 'visible'>) {
  const t = useText();
  const { refuse, refusalOf } = useRefusal<'principal'>();
  const { busy, write } = useWrite();
  const { assets, money } = useApp();
  const decimals = useMoneyDecimals();
  const [shown] = useState(() => moneyInputFromNumber(asset.principal, decimals));
  const [typed, setTyped] = useState(shown);

  function save() {
    // A field has no sign: saved unchanged, a principal below 0 would turn into one above.
    if (typed === shown) return onClose();
    if (typed.trim() === '') return refuse('principal', t('revalue.invalidValue'));
    // The person types today's principal; the stored one contains the entries still to come.
    const stored = assets.find(({ id }) => id === asset.id)?.principal ?? asset.principal;
    const principal = exact(moneyInputToNumber(typed) + stored - asset.principal);
    return write(() => resetCostBasis(asset.id, principal), {
      done: t('common.saved'),
      then: onClose,
      atOnce: true,
    });
  }

  return (
    <>
      <Text style={text.muted}>{t('assetDetail.resetBasisHint')}</Text>
      <Field
        label={t('assetDetail.principal')}
        hint={t('assetDetail.resetBasisKeepValue', { value: money(asset.current_value) })}
        refusal={refusalOf('principal')}
      >
        <MoneyInput value={typed} onChangeText={setTyped} placeholder="0" />
      </Field>
      <Button title={t(busy ? 'common.saving' : 'common.save')} disabled={busy} onPress={save} />
      <Button variant="ghost" title={t('common.cancel')} onPress={onClose} />
    </>
  );
}
