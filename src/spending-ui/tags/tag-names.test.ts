import { tagColor, uniqueTags } from './tag-names';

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
