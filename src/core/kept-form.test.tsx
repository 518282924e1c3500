import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';
import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';

import { standAt } from '@/shell/jest-router';

import { AppStandIn } from './app-stand-in';
import { formsSent, formsShown, formsStored, takeLeftForm, useKeptState } from './kept-form';
import { failed, succeeded } from './outcome';
import { useRecordForm } from './record-form';
import type { Family } from './records';
import { deviceKeys } from './storage';

const mockTapped = jest.fn(async (): Promise<unknown> => null);
jest.mock('./notices', () => ({ lastTappedNotice: () => mockTapped() }));
const mockAsk = jest.fn();
jest.mock('./server-functions', () => ({
  ...jest.requireActual('./server-functions'),
  ask: () => mockAsk(),
}));

const mockKeys = jest.fn((): string[] => []);
jest.mock('./write-keys', () => ({
  ...jest.requireActual('./write-keys'),
  unansweredKeys: () => mockKeys(),
}));

// It began to listen when it was loaded.
const listeners = jest.spyOn(AppState, 'addEventListener').mock.calls.map(([, listener]) => listener);
const moveTo = (state: AppStateStatus) => act(async () => listeners.forEach((tell) => tell(state)));

async function openForm(currency = 'VND') {
  const app = {
    session: { user: { id: 'lan' } } as Session,
    family: { id: 'f', base_currency: currency } as Family,
  };
  return renderHook(() => useKeptState('name', () => ''), {
    wrapper: ({ children }) => <AppStandIn {...app}>{children}</AppStandIn>,
  });
}

async function valueLater(currency?: string) {
  const { result, unmount } = await openForm(currency);
  const [value] = result.current;
  await unmount();
  return value;
}

/** What is done between typing and the end of the app. */
async function typeAndLeave(typed: string, meanwhile = async () => {}) {
  standAt({ path: '/asset/new' });
  const { result, unmount } = await openForm();
  await act(async () => result.current[1](typed));
  await meanwhile();
  await moveTo('background');
  return unmount;
}

it('brings back what was typed, once, in the page that is opened for it', async () => {
  await (
    await typeAndLeave('Gold')
  )();
  mockTapped.mockResolvedValueOnce({ title: 'Record it' }); // It leads elsewhere, and the form waits.
  expect(await takeLeftForm('lan')).toBeNull();
  expect(await takeLeftForm('lan')).toBe('/asset/new');
  expect(await valueLater()).toBe('');
  standAt({ path: '/asset/new', params: { returned: '1' } });
  expect(await valueLater('USD')).toBe('');
  expect(await valueLater()).toBe('Gold');
  expect(await takeLeftForm('lan')).toBeNull();
});

it('keeps a form that was refused, but none that may be stored', async () => {
  await (
    await typeAndLeave('Gold', async () => formsSent()())
  )();
  expect(await takeLeftForm('lan')).not.toBeNull();
  await (
    await typeAndLeave('Gold', async () => void formsSent())
  )();
  expect(await takeLeftForm('lan')).toBeNull();
});

it.each([
  ['got no answer', async () => formsSent()(['the try'])],
  [
    'goes on',
    async () => {
      formsSent();
      mockKeys.mockReturnValueOnce(['the try']);
    },
  ],
])('keeps a form whose saving %s until the server tells that it is not stored', async (_, save) => {
  for (const [answer, comesBack] of [
    [succeeded('its id'), false],
    [succeeded(), true],
  ] as const) {
    await (
      await typeAndLeave('Gold', save)
    )();
    mockAsk.mockResolvedValueOnce(failed({ message: 'No connection' })).mockResolvedValueOnce(answer);
    expect(await takeLeftForm('lan')).toBeNull();
    expect((await takeLeftForm('lan')) !== null).toBe(comesBack);
  }
});

describe('the correction of a record', () => {
  const gold = { name: 'Gold', issuer: 'SJC', note: '' };
  const openCorrection = (stored: typeof gold) =>
    renderHook(() => useRecordForm(stored, 'asset'), {
      wrapper: ({ children }) => (
        <AppStandIn session={{ user: { id: 'lan' } } as Session}>{children}</AppStandIn>
      ),
    });

  async function correctAndLeave(before: () => void, after = () => {}) {
    standAt({ path: '/asset/edit', params: { id: 'gold' } });
    const { result, unmount } = await openCorrection(gold);
    await act(async () => result.current[1]({ name: 'Ring', issuer: 'PNJ' }));
    before();
    await moveTo('background');
    after();
    await unmount();
  }

  it('comes back with its record, but for what others have changed there', async () => {
    await correctAndLeave(formsSent); // Nobody knows whether it is stored.
    expect(await takeLeftForm('lan')).toBe('/asset/edit?id=gold');
    standAt({ path: '/asset/edit', params: { id: 'gold', returned: '1' } });
    const { result, unmount } = await openCorrection({ name: 'Gold', issuer: 'DOJI', note: 'Sold' });
    expect(result.current[0]).toEqual({ name: 'Ring', issuer: 'DOJI', note: 'Sold' });
    await unmount();
  });

  it('comes back when only something beside it was saved', async () => {
    await correctAndLeave(() => {
      formsSent();
      formsStored();
      formsShown();
    });
    expect(await takeLeftForm('lan')).not.toBeNull();
  });

  it('does not come back once it is stored', async () => {
    await correctAndLeave(() => {
      formsSent();
      formsStored();
    });
    expect(await takeLeftForm('lan')).toBeNull();
    await correctAndLeave(formsSent, formsStored); // Its answer came after the app had left the front.
    expect(await takeLeftForm('lan')).toBeNull();
  });
});

it('holds up no start on a line that gives no answer', async () => {
  await (
    await typeAndLeave('Gold', async () => formsSent()(['the try']))
  )();
  mockAsk.mockReturnValueOnce(new Promise(() => {})).mockResolvedValueOnce(succeeded());
  jest.useFakeTimers();
  const taken = takeLeftForm('lan');
  await jest.advanceTimersByTimeAsync(5000);
  expect(await taken).toBeNull();
  jest.useRealTimers();
  expect(await takeLeftForm('lan')).toBe('/asset/new');
});

it('keeps none where nothing was typed, for somebody else, or once its owner is back', async () => {
  await (
    await typeAndLeave('')
  )();
  expect(await takeLeftForm('lan')).toBeNull();
  await (
    await typeAndLeave('Gold')
  )();
  expect(await takeLeftForm('minh')).toBeNull();
  const close = await typeAndLeave('Gold');
  await moveTo('active');
  await close();
  expect(await takeLeftForm('lan')).toBeNull();
});

it('starts without a form when the device holds a damaged one', async () => {
  for (const damaged of ['{"userId":"la', 'null', '{"userId":"lan"}']) {
    await AsyncStorage.setItem(deviceKeys.leftForm.key, damaged);
    expect(await takeLeftForm('lan')).toBeNull();
  }
});
