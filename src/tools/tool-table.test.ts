import { extraGap } from './tool-table';

// Three columns end at 30, 130 and 230; the figures of a fourth begin at 242.
const widths = [30, 100, 100, 100];

it.each([
  ['has room for the table', 330, 0],
  ['cuts figures in sight', 300, 0],
  ['would fall between two columns', 240, 11],
  ['would leave a digit or two under the fade', 270, 26],
  ['is not known yet', 0, 0],
])('moves columns apart only where the edge would hide that more follow: it %s', (_case, room, extra) =>
  expect(extraGap(widths, room)).toBe(extra),
);
