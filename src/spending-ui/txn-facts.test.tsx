/*
 * Checks that an entry names the member who recorded it, but not when it was inherited, as its
 * owner then did not write it down.
 */
import { render } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import type { FamilyMember } from '@/core/records';
import { HfStandIn } from '@/spending/hf-stand-in';
import { txn } from '@/spending/jest-rows';

import { TxnFacts } from './txn-facts';

const ties = { waiting: false, asset: undefined, debt: undefined };

// The last value is how often the name must be shown; a count can also prove that it is missing.
test.each([
  ['names who recorded it', false, 1],
  ['does not pass for its owner’s when somebody else left it to them', true, 0],
])('an entry in a shared wallet %s', async (_, inherited, names) => {
  const screen = await render(
    <AppStandIn members={[{ id: 'm', name: 'Minh', user_id: 'minh' } as FamilyMember]}>
      <HfStandIn>
        <TxnFacts txn={txn('2025-03-09', 5, { owner_id: 'minh', inherited })} ties={ties} />
      </HfStandIn>
    </AppStandIn>,
  );
  expect(screen.queryAllByText('Minh')).toHaveLength(names);
});
