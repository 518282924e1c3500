import { render, screen, userEvent } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { failed, succeeded } from '@/core/outcome';
import type { FamilyMember, Snapshot } from '@/core/records';
import { fixToday } from '@/core/today';
import { t } from '@/i18n/text';
import { ConfirmProvider } from '@/ui/confirm';
import { ToastProvider } from '@/ui/toast';

import { fetchFirstClosedEntry } from './data';
import { MemberRemoval } from './member-removal';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));
jest.mock('./data', () => ({ fetchFirstClosedEntry: jest.fn() }));

const child = { id: 'm2', name: 'Na', user_id: null, family_role: null } as FamilyMember;
const closing = { id: 's1', as_of: '2026-02-28' } as Snapshot;

const show = () =>
  render(
    <AppStandIn snapshots={[closing]}>
      <ToastProvider>
        <ConfirmProvider>
          <MemberRemoval member={child} onDeleted={() => {}} />
        </ConfirmProvider>
      </ToastProvider>
    </AppStandIn>,
  );

afterEach(() => fixToday());

it('offers no delete while it is not known whether closed books need the profile', async () => {
  jest.mocked(fetchFirstClosedEntry).mockResolvedValueOnce(failed({ message: 'Failed to fetch' }));
  jest.mocked(fetchFirstClosedEntry).mockResolvedValueOnce(succeeded(null));
  await show();
  expect(fetchFirstClosedEntry).toHaveBeenCalledWith('m2', '2026-02-28');
  expect(screen.queryByText(t('members.deleteMember'))).toBeNull();
  await userEvent.press(screen.getByText(t('common.retry')));
  expect(screen.getByText(t('members.deleteMember'))).toBeOnTheScreen();
});

it.each([
  ['2026-12-31', t('members.deleteLockedWayOut', { date: '5 Jan 2026' })],
  // December may still be closed, and its closings deleted.
  ['2027-01-03', t('members.deleteLockedWayOut', { date: '5 Jan 2026' })],
  ['2027-01-04', t('members.deleteLockedForever')],
])('says on %s how long the profile is kept', async (day, wayOut) => {
  fixToday(day);
  jest.mocked(fetchFirstClosedEntry).mockResolvedValue(succeeded('2026-01-05'));
  await show();
  expect(screen.getByText(`${t('members.deleteLocked', { name: 'Na' })} ${wayOut}`)).toBeOnTheScreen();
  expect(screen.queryByText(t('members.deleteMember'))).toBeNull();
});
