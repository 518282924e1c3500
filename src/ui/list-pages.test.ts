import { groupByDay, listIdentity, takeDayPages, takeMonthPages } from './list-pages';

const groups = (...sizes: number[]) =>
  sizes.map((size) => ({ items: Array.from({ length: size }, () => ({})) }));

test.each([
  ['nothing', [], 1, 0, 0, 0],
  ['whole days past the limit', [30, 25, 10, 5], 1, 3, 1, 5],
  ['the next page', [30, 25, 10, 5], 2, 4, 0, 0],
  ['a long first day', [100, 1], 1, 1, 1, 1],
  ['a day that ends at the limit', [60, 1], 1, 1, 1, 1],
  ['a page below 1', [60, 1], -3, 1, 1, 1],
])('pages of days: %s', (_case, sizes, page, visible, hiddenDays, hiddenItems) => {
  const shown = takeDayPages(groups(...sizes), page);
  expect(shown.visible).toHaveLength(visible);
  expect(shown).toMatchObject({ hiddenDays, hiddenItems });
});

test.each([
  [1, 6, 7, 14],
  [2, 12, 1, 2],
  [3, 13, 0, 0],
])('page %p of thirteen months', (page, visible, hiddenMonths, hiddenItems) => {
  const shown = takeMonthPages(groups(...Array<number>(13).fill(2)), page);
  expect(shown.visible).toHaveLength(visible);
  expect(shown).toMatchObject({ hiddenMonths, hiddenItems });
});

test('rows of one day join its first group', () => {
  const rows = ['2025-03-02', '2025-03-01', '2025-03-02'].map((occurred_on, i) => ({
    id: `${i}`,
    occurred_on,
  }));
  expect(groupByDay(rows)).toEqual([
    { day: '2025-03-02', items: [rows[0], rows[2]] },
    { day: '2025-03-01', items: [rows[1]] },
  ]);
});

test('a list is another one when its ends or its length change', () => {
  const of = (...ids: string[]) => listIdentity(ids.map((id) => ({ id })));
  expect([of(), of('a', 'b', 'c'), of('a', 'x', 'c')]).toEqual(['0', '3:a:c', '3:a:c']);
});
