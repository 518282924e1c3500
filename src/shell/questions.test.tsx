import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import Currency from '@/app/profile/currency';
import { AssetRemoval } from '@/assets/asset-removal';
import { asset, debt } from '@/core/jest-rows';
import type { Family, FamilyMember } from '@/core/records';
import { LiabilityRemoval } from '@/debts/liability-removal';
import { MemberRemoval } from '@/household/member-removal';
import { t } from '@/i18n/text';
import { SubscriptionActions } from '@/planning/subscriptions/subscription-actions';
import { useTxnRemoval } from '@/spending-ui/txn-removal';
import { subscription, txn } from '@/spending/jest-rows';
import { Button } from '@/ui/button';
import { useWrite } from '@/ui/write';

import { openTestScreen } from './jest-screen';

const mockWritten = jest.fn();
const mockWrite = async (name: string) => {
  mockWritten(name);
  return { data: null, error: null };
};
jest.mock('@/core/server-functions', () => ({
  ...jest.requireActual('@/core/server-functions'),
  ask: async () => ({ data: [], error: null }),
  order: (name: string) => mockWrite(name),
  send: (name: string) => mockWrite(name),
}));
jest.mock('@/core/table-writes', () => ({ deleteRow: (table: string) => mockWrite(table) }));
jest.mock('@/spending/wealth-requests', () => ({
  ...jest.requireActual('@/spending/wealth-requests'),
  fetchAssetFlowDirs: async () => ({ data: new Map(), error: null }),
}));
jest.mock('@/reminders/flow-reminders', () => ({ refreshFlowReminders: () => {} }));

const member = { id: 'm', name: 'Lan', user_id: 'lan', family_role: 'full' } as FamilyMember;
const nothing = () => {};

function EntryRemoval() {
  const { write } = useWrite();
  const remove = useTxnRemoval(write, nothing);
  const ties = { asset: null, debt: null };
  return <Button title="Remove" onPress={() => void remove(txn('2025-03-09', 5), ties)} />;
}

const actions = () => (
  <SubscriptionActions
    subscription={subscription('Music', 9, '2025-04-01')}
    today="2025-03-09"
    onLog={nothing}
    onEdit={nothing}
    onChanged={async () => {}}
    onDeleting={nothing}
    onDeleted={nothing}
  />
);

const [cancel, keep, remove] = [t('common.cancel'), t('common.keep'), t('common.delete')];

/** What is pressed first, the way back and the way on. */
const questions: [string, () => ReactElement, press: string, no: string, yes: string][] = [
  ['an entry', () => <EntryRemoval />, 'Remove', cancel, t('flow.edit.delete')],
  ['an asset', () => <AssetRemoval asset={asset('fund', 5)} />, t('assetForm.deleteAsset'), keep, remove],
  [
    'a debt',
    () => <LiabilityRemoval liability={debt('loan', 5)} />,
    t('liabilityForm.deleteDebt'),
    cancel,
    remove,
  ],
  [
    'an account',
    () => <MemberRemoval member={member} onDeleted={nothing} />,
    t('members.unlinkAccount'),
    keep,
    t('members.unlinkConfirm'),
  ],
  ['a subscription', actions, t('flow.subs.deleteBtn'), cancel, t('flow.edit.delete')],
  ['the currency', () => <Currency />, t('currency.applyBtn'), cancel, t('currency.confirmBtn')],
];

test.each(questions)('%s goes only after a yes', async (_what, draw, press, no, yes) => {
  mockWritten.mockClear();
  await openTestScreen(draw(), {
    app: {
      family: { id: 'home', base_currency: 'VND' } as Family,
      isOwner: true,
      myRole: 'owner',
      canManage: true,
      canWrite: true,
    },
  });
  const rate = screen.queryAllByLabelText(t('currency.rateLabel')).at(-1);
  if (rate) await fireEvent.changeText(rate, '25000');
  const tap = async (name: string) => {
    const buttons = await waitFor(() => screen.getAllByRole('button', { name }));
    await fireEvent.press(buttons.at(-1)!);
    await act(() => new Promise(setImmediate)); // What follows from the answer has begun.
  };
  await tap(press);
  await tap(no);
  expect(mockWritten).not.toHaveBeenCalled();
  await tap(press);
  await tap(yes);
  await waitFor(() => expect(mockWritten).toHaveBeenCalledTimes(1));
});
