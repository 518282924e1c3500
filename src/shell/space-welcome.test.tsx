import { act, render, screen } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { HfStandIn } from '@/spending/hf-stand-in';
import { useReduceMotion } from '@/ui/reduce-motion';

import { endSpaceWelcome, peekSpaceWelcome, startSpaceWelcome } from './space-welcome';
import { SpaceWelcomeHost } from './space-welcome-host';

jest.mock('@/ui/reduce-motion');

const overlay = () => screen.queryByRole('progressbar');

/** In short steps, as each timer is set once the last one's effects have been drawn. */
async function pass(ms: number) {
  for (let left = ms; left > 0; left -= 10)
    await act(() => jest.advanceTimersByTimeAsync(Math.min(10, left)));
}

async function host(dataLoading: boolean, still = false) {
  jest.mocked(useReduceMotion).mockReturnValue(still);
  const app = (loading: boolean) => (
    <AppStandIn dataLoading={loading}>
      <HfStandIn>
        <SpaceWelcomeHost />
      </HfStandIn>
    </AppStandIn>
  );
  const { rerender } = await render(app(dataLoading));
  return { loaded: () => rerender(app(false)) };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('changes the route once it covers the screen, and stays a moment', async () => {
  const go = jest.fn();
  await host(false);
  await act(() => startSpaceWelcome('assets', go));
  expect(overlay()).toHaveAccessibleName('Welcome to Wealth');
  await pass(350);
  expect(go).not.toHaveBeenCalled();
  await pass(10);
  expect(go).toHaveBeenCalledTimes(1);
  await pass(1200 + 280);
  expect(overlay()).toBeTruthy();
  await pass(40);
  expect(overlay()).toBeNull();
});

it('waits for the figures of the new space', async () => {
  const { loaded } = await host(true);
  await act(() => startSpaceWelcome('assets', () => {}));
  await pass(360 + 2000);
  await loaded();
  await pass(340);
  expect(overlay()).toBeNull();
});

it('does not wait for them for ever', async () => {
  await host(true);
  await act(() => startSpaceWelcome('assets', () => {}));
  await pass(360 + 3500 + 280);
  expect(overlay()).toBeTruthy();
  await pass(60);
  expect(overlay()).toBeNull();
});

it('neither fades nor moves with reduced motion', async () => {
  const go = jest.fn();
  await host(false, true);
  await act(() => startSpaceWelcome('assets', go));
  await pass(10);
  expect(go).toHaveBeenCalled();
  await pass(600);
  expect(overlay()).toBeNull();
});

it('a late end does not close the next welcome', () => {
  startSpaceWelcome('assets', () => {});
  const first = peekSpaceWelcome()!;
  startSpaceWelcome('flow', () => {});
  endSpaceWelcome(first.key);
  expect(peekSpaceWelcome()).toMatchObject({ space: 'flow', key: first.key + 1 });
});
