import { cashflowLayout, type MonthFlowBar } from './cashflow-layout';

const months = (count: number, flow: Partial<MonthFlowBar> = {}) =>
  Array.from({ length: count }, () => ({
    label: 'Jan',
    tip: 'January',
    inSum: 2e6,
    outSum: 1e6,
    net: 1e6,
    ...flow,
  }));
const compact = (value: number) => `${value / 1000} `; // Four digits and a space: a gutter of 56

test.each([
  [6, false, 304, 49],
  [7, true, 346, 48],
])('%p months on a phone', (count, scrolls, contentWidth, groupWidth) => {
  expect(cashflowLayout(months(count), 360, compact)).toMatchObject({
    gutter: 56,
    scrolls,
    contentWidth,
    groupWidth,
    barWidth: 13,
  });
});

test('months without any money keep a scale', () => {
  const { ticks, axis } = cashflowLayout(months(3, { inSum: 0, outSum: 0, net: 0 }), 360, String);
  expect(ticks).toEqual([0]);
  expect(axis).toEqual({ lo: 0, hi: 1, span: 1 });
});

test('a net loss reaches below zero', () => {
  const { ticks, axis } = cashflowLayout(months(3, { inSum: 1000, outSum: 1400, net: -400 }), 360, String);
  expect(ticks).toEqual([-250, 0, 1000]);
  expect(axis).toMatchObject({ lo: -400, hi: 1400 });
});
