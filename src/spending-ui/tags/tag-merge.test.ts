import { tagMergeOf } from './tag-merge';

const tag = (name: string) => ({ id: name, name, color: 'mint' });
const tags = ['Cafe', 'Coffee', 'tea'].map(tag);

test.each([
  ['takes one of their names', ['Coffee'], { tag: 'Coffee' }, ['Cafe', 'Coffee'], 'Coffee', false],
  [
    'may be called like one of them',
    ['Coffee'],
    { newName: '# coffee' },
    ['Cafe', 'Coffee'],
    'coffee',
    false,
  ],
  ['not like another tag', ['Coffee'], { newName: 'Tea' }, ['Cafe', 'Coffee'], 'Tea', true],
  ['unless that one joins', ['Coffee', 'tea'], { newName: 'Tea' }, ['Cafe', 'Coffee', 'tea'], 'Tea', false],
  ['needs a name', ['Coffee'], { newName: ' # ' }, ['Cafe', 'Coffee'], '', false],
] as const)('a merged tag %s', (_, ticked, target, merged, name, taken) => {
  const merge = tagMergeOf(tags[0]!, tags, { ticked: new Set(ticked), target });
  expect({ ...merge, merged: merge.merged.map(({ id }) => id) }).toEqual({ merged, name, taken });
});
