import { act, renderHook } from '@testing-library/react-native';

import { AppStandIn } from './app-stand-in';
import { useRecordForm } from './record-form';

it('follows the record in all that the person has not edited', async () => {
  const { result, rerender } = await renderHook(
    useRecordForm<{ name: string; note: string; tags: string[] }>,
    {
      initialProps: { name: 'Gold', note: '', tags: ['safe'] },
      wrapper: AppStandIn,
    },
  );
  // Fields hand over the whole form, or only what was edited.
  await act(() => result.current[1]({ ...result.current[0], note: 'At home' }));
  await rerender({ name: 'Gold ring', note: 'Sold', tags: [] });
  expect(result.current[0]).toEqual({ name: 'Gold ring', note: 'At home', tags: [] });
  await act(() => result.current[1]({ name: 'Ring' }));
  await rerender({ name: 'Gold', note: '', tags: ['bank'] });
  expect(result.current[0]).toEqual({ name: 'Ring', note: 'At home', tags: ['bank'] });
});
