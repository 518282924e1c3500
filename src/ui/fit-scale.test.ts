import { nextFitScale } from './fit-scale';

test.each([
  ['unmeasured', { box: 0, drawn: 50, scale: 1, min: 0.5 }, null],
  ['too wide', { box: 100, drawn: 150, scale: 1, min: 0.5 }, 100 / 153],
  ['far too wide', { box: 100, drawn: 300, scale: 1, min: 0.5 }, 0.5],
  ['over by a hair', { box: 10, drawn: 10.4, scale: 1, min: 0.5 }, null],
  ['room again', { box: 200, drawn: 50, scale: 0.5, min: 0.5 }, 1],
  ['at its lowest', { box: 100, drawn: 150, scale: 0.5, min: 0.5 }, null],
])('a text that is %s', (_case, fit, scale) => {
  const next = nextFitScale(fit);
  if (scale === null) expect(next).toBeNull();
  else expect(next).toBeCloseTo(scale, 4);
});
