import { usualCurrency } from './usual-currency';

test.each([
  ['en', 'Asia/Ho_Chi_Minh', 'VND'],
  ['en', 'Asia/Saigon', 'VND'],
  ['en', 'Europe/London', 'GBP'],
  ['en', 'Europe/Dublin', 'EUR'],
  ['en', 'America/Chicago', 'USD'],
  ['en', 'America/Toronto', 'CAD'],
  ['vi', 'America/Los_Angeles', 'USD'],
  ['vi', 'Etc/UTC', 'VND'],
  ['ja', 'Asia/Ho_Chi_Minh', 'JPY'],
] as const)('whoever reads %s in %s starts with %s', (language, zone, currency) => {
  expect(usualCurrency(language, zone)).toBe(currency);
});
