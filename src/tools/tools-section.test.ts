import { toolCardWidth } from './tools-section';

it.each([
  [300, 142],
  [512, 160],
  [600, 189],
  [1000, 187],
])('fills a column %i wide with cards %i wide', (column, card) => expect(toolCardWidth(column)).toBe(card));
