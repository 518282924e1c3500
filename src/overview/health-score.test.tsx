/*
 * Tests how the shared health score is fetched, held and dropped. The backend is replaced by one
 * that records each request and leaves it open, so a test decides when, in which order and with
 * what each is answered. The hook runs twice in one component to stand for two screens, and
 * `shown` reads score, loading and error from both.
 */
import { act, renderHook } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import type { AppValue } from '@/core/app-value';
import { forgetPerson } from '@/core/departure';
import { makeDemo } from '@/demo/household';

import { useHealthScore } from './health-score';

type Answer = { data?: object; error?: object };
/**
 * Open requests in the order they were made; tests address them by place. Jest moves `jest.mock`
 * above the declarations and lets its factory refer to outer variables only if their names begin
 * with "mock".
 */
const mockAsked: { input: object; answer: (answer: Answer) => void }[] = [];
jest.mock('@/core/backend', () => ({
  supabase: {
    rpc: (_name: string, input: object) => ({
      setHeader: () =>
        new Promise<Answer>((answer) => {
          mockAsked.push({ input, answer });
        }),
    }),
  },
}));

const { household } = makeDemo('2025-06-30');
/**
 * The hook accepts any object with an `overall_score`, so this one field is enough for an answer.
 */
const scored = (overall_score: number) => ({ data: { overall_score } });
/**
 * `act` lets the hook take in the answer and render before the test goes on. A place without a
 * request is passed over silently, so tests count the requests too.
 */
const answer = (place: number, given: Answer) => act(async () => mockAsked[place]?.answer(given));

/** Two screens of one household. */
async function open(given: Partial<AppValue> = household) {
  let app = given;
  const view = await renderHook(() => [useHealthScore(), useHealthScore()] as const, {
    wrapper: ({ children }) => <AppStandIn {...app}>{children}</AppStandIn>,
  });
  return {
    shown: () =>
      view.result.current.map(({ score, loading, error }) => [score?.overall_score, loading, error]),
    // Changes add up: each is merged into the state left by the one before.
    async change(next: Partial<AppValue>) {
      app = { ...app, ...next };
      await view.rerender({});
    },
    close: () => view.unmount(),
  };
}

// The score lives in the module and outlasts a screen. `forgetPerson` empties it, or a test would
// start with the score of the last one.
beforeEach(() => {
  forgetPerson();
  mockAsked.length = 0;
});

it('asks once for all screens and shows the last score while it asks again', async () => {
  const first = await open();
  expect(first.shown()).toEqual(Array(2).fill([undefined, true, null]));
  expect(mockAsked).toHaveLength(1);
  await answer(0, scored(71));
  expect(first.shown()).toEqual(Array(2).fill([71, false, null]));
  await first.close();

  // The held 71 appears at once with loading false although a second request is under way. When
  // that fails, the error joins the old score and does not replace it.
  const later = await open();
  expect(later.shown()[0]).toEqual([71, false, null]);
  await answer(1, { error: { message: 'offline' } });
  expect(later.shown()[0]).toEqual([71, false, expect.stringContaining('Could not load')]);
});

it('drops an answer to older figures, and one for a person who has left', async () => {
  const screen = await open();
  // A new array of assets makes a new basis, so request 1 goes out while request 0 is still open.
  await screen.change({ assets: household.assets.slice(1) });
  expect(mockAsked).toHaveLength(2);
  // Answered in reverse: the newer request gives 60, and the late 71 must not overwrite it.
  await answer(1, scored(60));
  await answer(0, scored(71));
  expect(screen.shown()[0]).toEqual([60, false, null]);

  await screen.change({ assets: household.assets });
  // Request 2 is open when the person leaves, so its 80 is discarded. The household is still
  // given, which is why the hook goes on to report loading.
  await act(async () => forgetPerson());
  await answer(2, scored(80));
  expect(screen.shown()[0]).toEqual([undefined, true, null]);
});

it('tries a failed score again with the next refresh of the household', async () => {
  const screen = await open();
  await answer(0, { error: { message: 'offline' } });
  // The version is no part of the basis. It leads to a new request only while an error is held, so
  // version 3, after a success, asks nothing.
  await screen.change({ wealthVersion: 2 });
  expect(mockAsked).toHaveLength(2);
  await answer(1, scored(71));
  await screen.change({ wealthVersion: 3 });
  expect(mockAsked).toHaveLength(2);
  expect(screen.shown()[0]).toEqual([71, false, null]);
});

it('asks again when an entry dated ahead has come due', async () => {
  const screen = await open();
  // Only the `pending` object is replaced; as part of the basis that alone has to bring a new
  // request.
  await screen.change({ pending: { ...household.pending, any: true } });
  expect(mockAsked).toHaveLength(2);
});

it('computes the score of the demo on the device', async () => {
  const screen = await open({ ...household, demo: true });
  expect(screen.shown()[0]).toEqual([80, false, null]);
  expect(mockAsked).toHaveLength(0);
});

// Without a family there is nobody to ask for. Loading may be reported only while the household is
// unknown and no error has come, or the screen would wait for ever.
it.each([
  ['still to come', { householdKnown: false, error: null }, true],
  ['not to be had', { householdKnown: false, error: 'No connection' }, false],
  ['not there', { householdKnown: true, error: null }, false],
])('waits only for a household that is still to come: one %s', async (_, state, waits) => {
  const screen = await open({ family: null, ...state });
  expect(screen.shown()[0]).toEqual([undefined, waits, null]);
  expect(mockAsked).toHaveLength(0);
});
