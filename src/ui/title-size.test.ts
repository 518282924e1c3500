import { titleSizeFor } from './title-size';

// Widths as the display face draws them at font size 1.
test.each([
  ['Hạn mức', 4.34],
  ['Dòng tiền', 4.56],
  ['Expense', 3.98],
  ['Cashflow', 4.36],
  ['Goals', 2.61],
])(
  '"%s" fits beside the buttons of a small phone, and is as large as it may where there is room',
  (title, width) => {
    for (const room of [120, 138, 150])
      expect(titleSizeFor(title, room, 1.3) * width).toBeLessThanOrEqual(room);
    expect(titleSizeFor(title, 200, 1)).toBe(32);
  },
);
