import { asset } from '@/core/jest-rows';

import { mergeCandidates, mergePreview } from './merge';

test('open assets of the same currency can be merged, and become what they are together', () => {
  const target = asset('target', 0.1, { principal: 100, currency: 'VND' });
  const assets = [
    target,
    asset('bar', 0.2, { principal: 50, currency: 'VND' }),
    asset('dollars', 70, { currency: 'USD' }),
    asset('sold', 0, { currency: 'VND', status: 'Closed' }),
  ];
  const sources = mergeCandidates(assets, target);
  expect(sources.map(({ id }) => id)).toEqual(['bar']);
  const owners: Record<string, string[]> = { target: ['lan'], bar: ['minh', 'lan'] };
  expect(mergePreview(target, sources, (id) => owners[id] ?? [])).toEqual({
    value: 0.3,
    principal: 150,
    ownerIds: ['lan', 'minh'],
  });
});
