import en from './en.json';
import { speakWith, t } from './text';

beforeAll(() => speakWith('en', en));

it.each([
  [t('flow.cats.txnCount', { count: 2 }), '2 transactions'],
  [t('flow.cats.txnCount', { count: 1 }), '1 transaction'],
  [t('flow.cats.txnCount', { count: '1' }), '1 transaction'],
  [t('flow.cats.txnCount', { count: 21 }), '21 transactions'],
  [t('goals.inYearsMonths', { y: 1, m: 2 }), 'in 1 year 2 months'],
  [t('ai.notReady', { count: 1 }), '1 selected entry still needs a wallet or category.'],
  [t('tools.rentVsBuy.noBreakEven', { years: '1' }), 'Over 1 year, buying never pulls ahead for good.'],
  [
    t('tools.rentVsBuy.noBreakEven', { years: 20 }),
    'Over these 20 years, buying never pulls ahead for good.',
  ],
  [t('flow.cats.unhidden', { name: '1 months' }), '1 months is back'],
])('counts in the singular where there is one: %s', (text, expected) => expect(text).toBe(expected));

it('inserts values as they come, and keeps signs on one line with what they belong to', () => {
  expect(t('flow.cats.unhidden', { name: '$& {{name}}' })).toBe('$& {{name}} is back');
  expect(t('flow.budget.rowLeft', { left: '+$5' })).toBe('+\u2060$5 left');
  expect(t('tools.compound.rate')).toBe('Interest rate (%\u00a0per year)');
  expect(t('flow.cats.unhidden', { name: '10か月' })).toBe('10か\u2060月 is back');
});
