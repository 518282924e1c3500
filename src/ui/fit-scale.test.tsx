import { render, renderHook, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';

import { nextFitScale, useSizeOfAll } from './fit-scale';
import { ToolResultHero } from './hero';
import { FontScaleContext } from './large-text';
import { ContainerWidthContext } from './responsive';
import { font } from './theme';

test.each([
  ['unmeasured', { box: 0, drawn: 50, scale: 1, min: 0.5 }, null],
  ['too wide', { box: 100, drawn: 150, scale: 1, min: 0.5 }, 100 / 153],
  ['far too wide', { box: 100, drawn: 300, scale: 1, min: 0.5 }, 0.5],
  [
    'too wide by a quarter of a pixel',
    { box: 154, drawn: 154.25, scale: 1, min: 0.5 },
    154 / (154.25 * 1.02),
  ],
  ['as wide as its box', { box: 125.44, drawn: 125.45, scale: 1, min: 0.5 }, null],
  ['room again', { box: 200, drawn: 50, scale: 0.5, min: 0.5 }, 1],
  ['at its lowest', { box: 100, drawn: 150, scale: 0.5, min: 0.5 }, null],
])('a text that is %s', (_case, fit, scale) => {
  const next = nextFitScale(fit);
  if (scale === null) expect(next).toBeNull();
  else expect(next).toBeCloseTo(scale, 4);
});

it('finds one size for neighbours, in which the longest fits also where the system enlarges it', async () => {
  const drawn = async (room: number, scale: number) => {
    const { result } = await renderHook(() => useSizeOfAll(['4.426.700.000 ₫', '72.678.571 ₫'], room, 18), {
      wrapper: ({ children }) => <FontScaleContext value={scale}>{children}</FontScaleContext>,
    });
    return result.current * scale;
  };
  expect(await drawn(300, 1)).toBe(18);
  expect(await drawn(140, 1)).toBeLessThan(18);
  expect(await drawn(140, 1.35)).toBeCloseTo(await drawn(140, 1));
});

it("draws the figures below a calculator's result in one size, that of the longest", async () => {
  const values = ['3.354.483.764 ₫', '20.265.455 ₫'];
  const stats = values.map((value) => ({ key: value, label: 'Net worth', value }));
  await render(
    <ContainerWidthContext value={390}>
      <ToolResultHero eyebrow="After 10 years" value="377.097.942 ₫" stats={stats} />
    </ContainerWidthContext>,
  );
  const [longest, short] = values.map(
    (value) => StyleSheet.flatten(screen.getByText(value).props.style).fontSize,
  );
  expect(longest).toBeLessThan(font.body);
  expect(short).toBe(longest);
});
