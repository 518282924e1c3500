import { EMPTY_PENDING } from '@/core/pending';
import { makeDemo } from '@/demo/household';

import { editedAssetIds, valuesToSend, withLiveValues, withTypedValues } from './closing-values';

const [sample] = makeDemo('2025-06-30').household.assets;
const asset = (id: string, current_value: number) => ({ ...sample!, id, current_value, principal: 700 });
// 200 leaves the bank next week: it holds 1,000 today.
const pending = { ...EMPTY_PENDING, value: { bank: -200 } };
const assets = [asset('bank', 800), asset('gold', 500)];
const opened = withLiveValues(null, assets, pending, 0);
const typed = (texts: Record<string, string>, values = opened) =>
  values && { ...values, current: { ...values.current, ...texts } };

it("starts with today's values and sends only what was typed, as it is stored", () => {
  expect(opened?.current).toEqual({ bank: '1000', gold: '500' });
  expect(valuesToSend(opened, assets, pending)).toEqual([]);
  expect(valuesToSend(typed({ bank: '1100', gold: '500.0' }), assets, pending)).toEqual([
    { asset_id: 'bank', value: 900 },
  ]);
  // Somebody typed the value that was there.
  expect(valuesToSend(opened, assets, pending, new Set(['gold']))).toEqual([
    { asset_id: 'gold', value: 500 },
  ]);
});

it("follows another member's entries, but never a typed value", () => {
  const later = [asset('bank', 900), asset('gold', 450), asset('fund', 70)];
  const values = withLiveValues(typed({ gold: '520' }), later, pending, 0);
  expect(values?.current).toEqual({ bank: '1100', gold: '520' });
  expect(valuesToSend(typed({ fund: '70' }, values), later, pending)).toEqual([
    { asset_id: 'gold', value: 520 },
    { asset_id: 'fund', value: 70 },
  ]);
});

it('shows what the typed values mean on an earlier day', () => {
  const [bank, ...others] = withTypedValues(assets, typed({ gold: ' ' }), pending);
  expect([bank?.current_value, bank?.value_adjustment, others]).toEqual([800, 100, []]);
});

it('counts a value as edited when its number changed', () => {
  const prefilled = { same: '1000', cleared: '0', typed: '', changed: '5' };
  const current = { same: '1000.', cleared: '', typed: '5', changed: '5.01', other: '3' };
  expect([...editedAssetIds({ prefilled, current })]).toEqual(['typed', 'changed']);
});
