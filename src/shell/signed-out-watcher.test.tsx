import { render, screen } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { ToastProvider } from '@/ui/toast';

import { SignedOutWatcher } from './signed-out-watcher';

jest.mock('expo-router', () => ({ usePathname: () => '/waiting', useRouter: () => ({}) }));

it('says why a start without the network ends at the way in', async () => {
  const watch = (loading: boolean) => (
    <AppStandIn session={null} loading={loading} error="No connection">
      <ToastProvider>
        <SignedOutWatcher />
      </ToastProvider>
    </AppStandIn>
  );
  const { rerender } = await render(watch(true));
  expect(screen.queryByText('No connection')).toBeNull();
  await rerender(watch(false));
  expect(screen.getByText('No connection')).toBeOnTheScreen();
});
