import { rankImage } from './illustrations';
import { ASSET_SETS, GOAL_IMAGES, GOAL_SETS, MEMBER_AVATAR_SETS, presetImageSource } from './picture-sets';

test('every stored id has its picture and stands in its own set', () => {
  const sets = [...ASSET_SETS, ...MEMBER_AVATAR_SETS];
  expect(sets.map(({ key, items }) => [key, items.length])).toEqual([
    ['type', 17],
    ['goal', 35],
    ['personal', 22],
    ['utility', 9],
    ['flag', 25],
    ['member', 11],
    ['animal', 13],
  ]);
  for (const { key, items } of sets) {
    for (const { id, source } of items) {
      expect(id.split(':')[0]).toBe(key);
      expect(presetImageSource(id)).toBe(source);
    }
  }
  expect(ASSET_SETS[1]?.items[0]?.id).toBe('goal:01');
  for (const { id, source } of GOAL_SETS.flatMap(({ items }) => items)) expect(GOAL_IMAGES[id]).toBe(source);
});

test('what is no id has no picture', () => {
  expect(presetImageSource('goal:emergency')).toEqual(presetImageSource('type:emergency'));
  for (const id of ['member:12', 'avatar_humans:01', 'constructor', '', null]) {
    expect(presetImageSource(id)).toBeNull();
  }
});

test('a rank outside the scale shows the nearest house', () => {
  expect([-1, 7].map(rankImage)).toEqual([rankImage(0), rankImage(4)]);
  expect(rankImage(0)).not.toEqual(rankImage(4));
});
