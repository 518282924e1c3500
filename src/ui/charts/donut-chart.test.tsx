import { render, screen } from '@testing-library/react-native';

import { DonutChart } from './donut-chart';

test('each share begins where the one before it ends, which iPhones draw only from an offset of 0 or more', async () => {
  const data = [1, 2, 5].map((value) => ({ value, color: '#000' }));
  await render(<DonutChart data={data} size={2 / Math.PI + 1} stroke={1} />); // Its ring is 2 long.
  const arcs = screen.container.queryAll(({ props }) => props.strokeDasharray);
  const places = arcs.map(({ props: { strokeDasharray, strokeDashoffset } }) => {
    const [length, gap] = strokeDasharray as [number, number];
    expect(strokeDashoffset).toBeGreaterThanOrEqual(0);
    return [(length + gap - strokeDashoffset) / 2, length / 2].map((share) => Number(share.toFixed(6)));
  });
  expect(places).toEqual([
    [0, 0.125],
    [0.125, 0.25],
    [0.375, 0.625],
  ]);
});
