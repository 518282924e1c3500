import { screen } from '@testing-library/react-native';

import { openTestScreen } from './jest-screen';
import { SignedOutWatcher } from './signed-out-watcher';

it('says why a start without the network ends at the way in', async () => {
  const app = { session: null, error: 'No connection' };
  const { change } = await openTestScreen(<SignedOutWatcher />, {
    path: '/waiting',
    app: { ...app, loading: true },
  });
  expect(screen.queryByText('No connection')).toBeNull();
  await change({ ...app, loading: false });
  expect(screen.getByText('No connection')).toBeOnTheScreen();
});
