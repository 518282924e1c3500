import { act, renderHook } from '@testing-library/react-native';

import { AppStandIn } from '@/core/app-stand-in';

import { useConvertedAmount } from './converted-amount';

test('the field follows the rate until the person types an own amount', async () => {
  const { result, rerender } = await renderHook(
    (converted: string | null) => useConvertedAmount(converted, '2'),
    {
      initialProps: '25000' as string | null,
      wrapper: AppStandIn,
    },
  );
  expect(result.current).toMatchObject({ amount: '25000', differs: false });
  await rerender('50000');
  expect(result.current.amount).toBe('50000');

  await act(() => result.current.type('48000'));
  await rerender('75000');
  expect(result.current).toMatchObject({ amount: '48000', differs: true });
  await rerender(null);
  expect(result.current).toMatchObject({ amount: '48000', differs: false });

  await rerender('75000');
  await act(() => result.current.apply());
  await rerender(null);
  expect(result.current.amount).toBe('');
});

test('the foreign number, typed as the value before its currency was chosen, is no own amount', async () => {
  const { result, rerender } = await renderHook(
    ([converted, foreign]: [string | null, string]) => useConvertedAmount(converted, foreign),
    { initialProps: [null, '0'], wrapper: AppStandIn },
  );
  await act(() => result.current.type('12000'));
  await rerender(['40000000', '1200']);
  expect(result.current.amount).toBe('12000');
  await rerender(['400000000', '12000']);
  expect(result.current.amount).toBe('400000000');
});
