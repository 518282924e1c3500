import { fireEvent, screen } from '@testing-library/react-native';

import Dashboard from '@/app/(tabs)/dashboard';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';

jest.mock('@/core/notices', () => ({ NOTIF_SUPPORTED: false }));
const mockKept = jest.fn<string | null, []>(() => null);
jest.mock('./data', () => ({
  fetchLastUnlink: async () => ({ data: null, error: null }),
  fetchSpendingCurrency: async () => ({ data: mockKept(), error: null }),
}));

it('keeps what was typed while a failed load takes the form away', async () => {
  const name = () => screen.queryByLabelText(t('onboarding.familyName'));
  const { change } = await openTestScreen(<Dashboard />);
  await fireEvent.press(screen.getByText(t('onboarding.start')));
  await fireEvent.changeText(name()!, 'Lan');
  await change({ error: 'No connection', householdKnown: false });
  expect(name()).toBeNull();
  await change({});
  expect(name()).toHaveDisplayValue('Lan');
});

it('begins with the currency that the wallets of somebody who left a household are kept in', async () => {
  mockKept.mockReturnValueOnce('USD');
  const createFamily = jest.fn(async () => ({ data: null, error: null }));
  await openTestScreen(<Dashboard />, { app: { createFamily } });
  await fireEvent.press(screen.getByText(t('onboarding.start')));
  await fireEvent.changeText(screen.getByLabelText(t('onboarding.familyName')), 'Lan');
  await fireEvent.changeText(screen.getByLabelText(t('onboarding.yourName')), 'Lan');
  await fireEvent.press(screen.getByText(t('onboarding.start')));
  expect(createFamily).toHaveBeenCalledWith('Lan', 'Lan', 'USD');
});
