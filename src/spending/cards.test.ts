/*
 * Pins which wallet names mean that spending is owed later, across several scripts, with and
 * without accents or emoji.
 */
import { isPayLater } from './cards';

test.each([
  ['Ví trả sau MoMo', true],
  ['vi tra sau', true],
  ['SPayLater', true],
  ['Klarna 🛍️', true],
  ['京东白条', true],
  ['네이버 후불결제', true],
  ['Ví MoMo', false],
  ['PayPal', false],
])('whether what is spent from "%s" is owed: %p', (name, isOwed) => {
  expect(isPayLater(name)).toBe(isOwed);
});
