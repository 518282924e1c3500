import { render, screen } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { debt } from '@/core/jest-rows';
import { makeDemo } from '@/demo/household';
import { FILTER_ALL, OWNER_SHARED } from '@/household/owner-selection';
import { ConfirmProvider } from '@/ui/confirm';
import { ToastProvider } from '@/ui/toast';

import { HoldingsFilterButton, HoldingsFilterSheet } from './holdings-filter-sheet';
import { type HoldingsView, NO_FILTER } from './holdings-lists';

it('names the type chosen though nothing of it is left', async () => {
  await render(
    <AppStandIn liveAssets={[]}>
      <ConfirmProvider>
        <ToastProvider>
          <HoldingsFilterSheet
            view="layer"
            filter={{ ...NO_FILTER, category: 'Gold' }}
            onChange={() => {}}
            onClose={() => {}}
          />
        </ToastProvider>
      </ConfirmProvider>
    </AppStandIn>,
  );
  expect(screen.getByRole('button', { name: 'By type: Gold' })).toBeOnTheScreen();
});

const { members } = makeDemo('2025-06-30').household;
const [first, second] = members;

it.each<[HoldingsView, (string | null)[], string, number]>([
  ['debt', [], FILTER_ALL, 0],
  ['debt', [first!.id, first!.id], FILTER_ALL, 0],
  ['debt', [first!.id, second!.id], FILTER_ALL, 1],
  ['debt', [first!.id, null], FILTER_ALL, 1],
  ['debt', [first!.id], OWNER_SHARED, 1],
  ['category', [first!.id, second!.id], FILTER_ALL, 0],
  ['layer', [], FILTER_ALL, 1],
])(
  'offers filters on the %s view of debts held by %j, with %s chosen: %i',
  async (view, owners, holder, count) => {
    const liveLiabilities = owners.map((owner_id, place) => debt(`${place}`, 1, { owner_id }));
    await render(
      <AppStandIn members={members} liveAssets={[]} liveLiabilities={liveLiabilities}>
        <HoldingsFilterButton view={view} filter={{ ...NO_FILTER, holder }} onPress={() => {}} />
      </AppStandIn>,
    );
    expect(screen.queryAllByRole('button')).toHaveLength(count);
  },
);
