import { followedTags, tagColor, uniqueTags, withoutHash } from './tag-names';

test('a tag has the colour of its record, else one of its name', () => {
  const tags = [
    { id: '1', name: 'Work', color: 'rose' },
    { id: '2', name: 'food', color: 'neon' },
  ];
  expect([tagColor('WORK', tags), tagColor('food', tags), tagColor('Food', [])]).toEqual([
    'rose',
    'mint',
    'lemon',
  ]);
});

test('names that differ in capitals are one tag', () => {
  expect(uniqueTags(['Work', 'trip', 'work', 'Trip'])).toEqual(['Work', 'trip']);
});

test('a hash sign before a name is no part of it', () => {
  expect(['#Trip', ' ## Trip ', 'C#'].map(withoutHash)).toEqual(['Trip', 'Trip', 'C#']);
});

test('chosen tags follow what happens to their records', () => {
  const tag = (id: string, name: string) => ({ id, name, color: 'rose' });
  const before = [tag('1', 'Work'), tag('2', 'trip'), tag('3', 'gift')];
  const now = [tag('1', 'Office'), tag('3', 'gift'), tag('4', 'new')];
  expect(followedTags(['work', 'trip', 'gift', 'typed'], before, now)).toEqual(['Office', 'gift', 'typed']);
});
