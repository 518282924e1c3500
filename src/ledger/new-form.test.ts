import { act, renderHook } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';
import { fixToday, today } from '@/core/today';

import { useNewForm } from './new-form';

jest.useFakeTimers();
afterEach(() => fixToday());

const dayTurnsTo = (date: string) =>
  act(async () => {
    fixToday(date);
    jest.advanceTimersByTime(60_000);
  });

it('proposes the new day in a form left open, until somebody has begun to fill it in', async () => {
  fixToday('2026-12-31');
  const { result } = await renderHook(() => useNewForm(() => ({ date: today(), amount: '' })), {
    wrapper: AppStandIn,
  });
  await dayTurnsTo('2027-01-01');
  expect(result.current[0]).toEqual({ date: '2027-01-01', amount: '' });

  await act(async () => result.current[1]((form) => ({ ...form, amount: '5' })));
  await dayTurnsTo('2027-01-02');
  await dayTurnsTo('2027-01-03');
  expect(result.current[0]).toEqual({ date: '2027-01-01', amount: '5' });
});
