import { act, render } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import type { FamilyMember } from '@/core/records';
import { fixToday } from '@/core/today';
import { HfStandIn } from '@/spending/hf-stand-in';
import { txn, wallet } from '@/spending/jest-rows';

import { DayGroups } from './day-groups';

afterEach(() => {
  jest.useRealTimers();
  fixToday();
});

test('an entry is scheduled until its day has come, also on a screen left open over night', async () => {
  jest.useFakeTimers();
  fixToday('2025-03-09');
  const screen = await render(
    <AppStandIn>
      <HfStandIn>
        <DayGroups rows={[txn('2025-03-10', 5)]} />
      </HfStandIn>
    </AppStandIn>,
  );
  expect(screen.getByText('Scheduled')).toBeTruthy();
  fixToday('2025-03-10');
  await act(async () => jest.advanceTimersByTime(60_000));
  expect(screen.queryByText('Scheduled')).toBeNull();
});

test('an entry of somebody else names them, and of a transfer the wallet that the person can see', async () => {
  const transfer = { kind: 'transfer', wallet_id: 'theirs', to_wallet_id: 'Ours', note: 'Share' } as const;
  const rows = [
    txn('2025-03-09', 5, { ...transfer, owner_id: 'minh' }),
    txn('2025-03-09', 5, { wallet_id: 'Ours', owner_id: 'minh' }),
    txn('2025-03-09', 5, { wallet_id: 'Ours', owner_id: 'minh', inherited: true }),
  ];
  const screen = await render(
    <AppStandIn members={[{ id: 'm', name: 'Minh', user_id: 'minh' } as FamilyMember]}>
      <HfStandIn wallets={[wallet('Ours')]}>
        <DayGroups rows={rows} />
      </HfStandIn>
    </AppStandIn>,
  );
  for (const line of ['Transfer · Ours · Minh', 'Ours · Minh', 'Ours'])
    expect(screen.getByText(line)).toBeTruthy();
});

test('the button for older entries groups the digits of a long ledger', async () => {
  const days = [...Array<string>(60).fill('2025-03-09'), ...Array<string>(1200).fill('2025-03-08')];
  const screen = await render(
    <AppStandIn>
      <HfStandIn>
        <DayGroups rows={days.map((day) => txn(day, 5))} />
      </HfStandIn>
    </AppStandIn>,
  );
  expect(screen.getByText('Show 1,200 older transactions')).toBeTruthy();
});
