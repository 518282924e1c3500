import { fireEvent, render, screen } from '@testing-library/react-native';

import Dashboard from '@/app/(tabs)/dashboard';
import { AppStandIn } from '@/core/app-stand-in';
import type { AppValue } from '@/core/app-value';
import { t } from '@/i18n/text';
import { ToastProvider } from '@/ui/toast';

jest.mock('expo-router', () => ({
  useFocusEffect: () => {},
  useNavigation: () => ({}),
  useRouter: () => ({}),
}));
jest.mock('@/core/notices', () => ({ NOTIF_SUPPORTED: false }));
jest.mock('./data', () => ({ fetchLastUnlink: async () => ({ data: null, error: null }) }));

it('keeps what was typed while a failed load takes the form away', async () => {
  const page = (app: Partial<AppValue>) => (
    <AppStandIn {...app}>
      <ToastProvider>
        <Dashboard />
      </ToastProvider>
    </AppStandIn>
  );
  const name = () => screen.queryByLabelText(t('onboarding.familyName'));
  await render(page({}));
  await fireEvent.press(screen.getByText(t('onboarding.start')));
  await fireEvent.changeText(name()!, 'Lan');
  await screen.rerender(page({ error: 'No connection', householdKnown: false }));
  expect(name()).toBeNull();
  await screen.rerender(page({}));
  expect(name()).toHaveDisplayValue('Lan');
});
