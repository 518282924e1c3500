import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { Session } from '@supabase/supabase-js';

import { AppStandIn } from '@/core/app-stand-in';
import { abortAllRequests, REQUEST_TIMEOUT_MS } from '@/core/requests';

import { SlowLoadNotice } from './slow-load-notice';

jest.mock('@/core/requests', () => ({
  ...jest.requireActual('@/core/requests'),
  abortAllRequests: jest.fn(),
}));

const session = { user: { id: 'an' } } as Session;
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const notice = () => screen.queryByRole('alert');

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('shows after ten seconds and starts over on request', async () => {
  const refresh = jest.fn(async () => {});
  const app = (dataLoading: boolean, wealthVersion = 0) => (
    <AppStandIn session={session} dataLoading={dataLoading} wealthVersion={wealthVersion} refresh={refresh}>
      <SlowLoadNotice />
    </AppStandIn>
  );
  const { rerender } = await render(app(true));
  await pass(9_999);
  expect(notice()).toBeNull();
  await pass(1);
  await fireEvent.press(screen.getByText('Retry'));
  expect(abortAllRequests).toHaveBeenCalled();
  expect(refresh).toHaveBeenCalled();
  // A server that needs twenty seconds answers before the next offer to begin anew.
  await rerender(app(false));
  await rerender(app(true));
  await pass(REQUEST_TIMEOUT_MS - 1);
  expect(notice()).toBeNull();
  await pass(1);
  expect(notice()).toBeTruthy();

  await rerender(app(false, 1));
  expect(notice()).toBeNull();
  await rerender(app(true, 1));
  await pass(10_000);
  expect(notice()).toBeTruthy();
});

it('stays away while nothing is on its way', async () => {
  await render(
    <AppStandIn session={session} dataLoading consentOk={false}>
      <SlowLoadNotice />
    </AppStandIn>,
  );
  await pass(20_000);
  expect(notice()).toBeNull();
});
