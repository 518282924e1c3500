import { fireEvent, render, screen } from '@testing-library/react-native';

import { BarColumns, type BarColumn } from './bar-columns';
import { barLayout, defaultFocusIndex } from './bar-columns-layout';

const column = (key: string, ...values: number[]): BarColumn => ({
  key,
  label: key,
  tip: `Week ${key}`,
  up: values.map((value, i) => ({ key: `${i}`, value, color: '#000', label: `Part ${i}` })),
});
const columns = (count: number) => Array.from({ length: count }, (_, i) => column(`${i}`, 1_000_000));
const compact = (value: number) => (value === 0 ? '0' : value === 1_000_000 ? '1 tr' : `${value / 1000}k`);

test.each([
  [12, 576, 48],
  [6, 269, 269 / 6],
])('%p columns on a small phone are laid %p wide', (count, contentWidth, columnWidth) => {
  expect(barLayout(columns(count), 320, compact)).toMatchObject({
    gutter: 51,
    visibleWidth: 269,
    contentWidth,
    columnWidth,
  });
});

test('money out draws below zero and widens the axis', () => {
  const cols = [{ ...column('a', 2000), down: [{ key: 'd', value: 500, color: '#000' }] }];
  expect(barLayout(cols, 320, String)).toMatchObject({
    ticks: [-500, 0, 2000],
    axis: { lo: -500, hi: 2000 },
  });
});

test.each([
  [[0, 5, 0], 1],
  [[0, 0], 1],
  [[], 0],
])('of %p column %p is focused first', (totals, index) => {
  expect(defaultFocusIndex(totals)).toBe(index);
});

test('a tap holds only for the columns it was made on', async () => {
  const props = { width: 320, format: String, formatAxis: String };
  const onFocus = jest.fn();
  const { rerender } = await render(
    <BarColumns {...props} cols={[column('a', 1), column('b', 2), column('c', 3)]} onFocus={onFocus} />,
  );
  expect(screen.getByRole('button', { name: /^Week c/ })).toBeSelected();

  await fireEvent.press(screen.getByRole('button', { name: /^Week a/ }));
  expect(screen.getByRole('button', { name: /^Week a/ })).toBeSelected();
  expect(onFocus).toHaveBeenCalledWith(0);

  await rerender(<BarColumns {...props} cols={[column('x', 1), column('y', 2), column('z', 0)]} />);
  expect(screen.getByRole('button', { name: /^Week y/ })).toBeSelected();
});

test('a long list leaves out what is zero, a short one keeps it', async () => {
  const props = { width: 320, format: String, formatAxis: String };
  const { rerender } = await render(<BarColumns {...props} cols={[column('a', 5, 0, 7, 0)]} />);
  expect(screen.getAllByText(/^Part/)).toHaveLength(2);
  await rerender(<BarColumns {...props} cols={[column('a', 5, 0, -7)]} />);
  expect(screen.getAllByText(/^Part/)).toHaveLength(3);
  expect(screen.getByText('-7')).toBeTruthy();
});

test('no group of pieces is transparent as a whole, which costs Android the memory of another drawing', async () => {
  const props = { width: 320, format: String, formatAxis: String };
  await render(<BarColumns {...props} cols={columns(12)} />);
  const groups = screen.container.queryAll(({ type }) => type === 'RNSVGGroup');
  expect(groups.filter(({ props: { fillOpacity } }) => fillOpacity < 1)).toHaveLength(11);
  expect(groups.filter(({ props: { opacity = 1 } }) => opacity < 1)).toHaveLength(0);
});
