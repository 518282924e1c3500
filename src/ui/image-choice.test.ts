import { avatarUrlOf, avatarUrlToValue, buildRows } from './image-choice';
import { MEMBER_AVATAR_SETS } from './picture-sets';

it.each([
  [null, { kind: 'default' }],
  ['', { kind: 'default' }],
  ['type:gold', { kind: 'preset', id: 'type:gold' }],
  ['m1.jpg', { kind: 'url', url: 'm1.jpg' }],
])('reads the stored picture %j and writes it back unchanged', (stored, choice) => {
  expect(avatarUrlToValue(stored)).toEqual(choice);
  expect(avatarUrlOf(avatarUrlToValue(stored))).toBe(stored || null);
});

it('lays every picture into full rows under the heading of its set', () => {
  const rows = buildRows(MEMBER_AVATAR_SETS, 4);
  const tiles = rows.flatMap((row) => ('tiles' in row ? [row.tiles] : []));
  expect(rows.length - tiles.length).toBe(MEMBER_AVATAR_SETS.length);
  expect(tiles.every((row) => row.length === 4 && row[0] !== null)).toBe(true);
  expect(tiles.flat().filter(Boolean)).toEqual(MEMBER_AVATAR_SETS.flatMap(({ items }) => items));
});
