/*
 * Checks how stored icons, colours and names turn into what is drawn, and that unknown values fall
 * back to a default instead of failing. The expected values also pin the tables, so a changed
 * table entry can fail a test here.
 */
import { DEFAULT_CATEGORY_LOOK, HF_COLOR_KEYS, HF_GLYPH_KEYS, LEGACY_ILLUS_TO_GLYPH } from './look-tables';
import {
  artFromStored,
  budgetLook,
  categoryLook,
  colorForName,
  glyphFromStored,
  lookToStored,
  subscriptionLook,
  walletLook,
} from './looks';

test('the stored vocabulary is complete', () => {
  expect([HF_GLYPH_KEYS.length, HF_COLOR_KEYS.length]).toEqual([83, 15]);
  expect(Object.keys(DEFAULT_CATEGORY_LOOK)).toHaveLength(43);
  expect(Object.keys(LEGACY_ILLUS_TO_GLYPH)).toHaveLength(63);
});

// Glyph and colour fall back separately. "g:rocket" and "purple" are in no table, so food keeps
// fork_knife on peach; "constructor" and "toString" are names that plain objects inherit and must
// not count as entries.
test.each([
  [{ default_key: 'food' }, 'fork_knife', 'peach'],
  [{ default_key: 'food', icon: 'g:coffee', color: 'mint' }, 'coffee', 'mint'],
  [{ default_key: 'food', icon: 'g:rocket', color: 'purple' }, 'fork_knife', 'peach'],
  [{ default_key: 'food', icon: 'i:apple' }, 'fork_knife', 'peach'],
  [{ system_key: 'card_charge' }, 'credit_card', 'rose'],
  [{ name: 'Cafés', icon: 'coffee_cup', color: 'sky' }, 'coffee', 'sky'],
  [{ name: 'abc' }, 'dots', 'lilac'],
  [{ name: '', icon: 'constructor', default_key: 'toString' }, 'dots', 'stone'],
])('category %j is drawn %s on %s', (category, glyph, color) => {
  expect(categoryLook(category)).toEqual({ glyph, color });
});

test('a name keeps its colour, also when the hash passes 32 bits', () => {
  // By the sum below, "abc" comes to 96354, which leaves 9 when divided by 15; the empty name
  // stays at 0.
  expect([colorForName(''), colorForName('abc')]).toEqual(['peach', 'lilac']);
  const long = 'Đám cưới của em gái tháng mười hai';
  // BigInt doesn't round, so this is the true value modulo 2^32 to hold the result against.
  const exact = Array.from(long).reduce(
    (hash, sign) => (hash * 31n + BigInt(sign.charCodeAt(0))) % 2n ** 32n,
    0n,
  );
  expect(colorForName(long)).toBe(HF_COLOR_KEYS[Number(exact % 15n)]);
});

test('art is stored with its kind and read back only from a fitting key', () => {
  const look = { glyph: 'gift', color: 'mint' } as const;
  expect(lookToStored(look)).toBe('g:gift');
  expect(lookToStored({ ...look, art: { kind: 'logo', key: 'abc_1' } })).toBe('l:abc_1');
  expect(artFromStored(`i:${'a'.repeat(36)}`)).toEqual({ kind: 'illus', key: 'a'.repeat(36) });
  // A capital, a leading underscore, one sign too many, a glyph's prefix or an empty key each make
  // it no art.
  for (const unfit of ['i:Apple', 'i:_apple', `i:${'a'.repeat(37)}`, 'g:gift', 'i:', '', null]) {
    expect(artFromStored(unfit)).toBeNull();
  }
  expect(glyphFromStored('i:apple')).toBeNull();
});

test('art lies over the look of the category, which stays for places that draw glyphs only', () => {
  const food = { default_key: 'food' };
  expect(subscriptionLook({ name: 'Netflix', icon: 'l:netflix' }, food)).toEqual({
    glyph: 'fork_knife',
    color: 'peach',
    art: { kind: 'logo', key: 'netflix' },
  });
  expect(budgetLook({ icon: 'i:suitcase' })).toMatchObject({ glyph: 'wallet', color: 'stone' });
  expect(subscriptionLook({ name: 'abc' })).toEqual({ glyph: 'receipt', color: 'lilac', art: null });
  expect(walletLook({ kind: 'ewallet' })).toEqual({ glyph: 'phone_wallet', color: 'pink' });
  expect(walletLook({ kind: 'new kind' })).toEqual({ glyph: 'wallet', color: 'stone' });
});
