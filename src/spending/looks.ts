/*
 * Turns what is stored of an icon and a colour into something that can be drawn, and a look back
 * into a stored string. A prefix tells the kind of icon: g for a glyph, i for an illustration, l
 * for a logo, none for an older name. lookOf keeps what is stored and known and fills the rest
 * from a base that its callers pick for their kind of record. Art is read apart from the glyph, so
 * a look can have both.
 */
import { hashOf } from '@/core/hash';

import {
  type ColorKey,
  DEFAULT_CATEGORY_LOOK,
  DEFAULT_WALLET_LOOK,
  type GlyphKey,
  HF_COLOR_KEYS,
  HF_COLORS,
  HF_GLYPH_KEYS,
  LEGACY_ILLUS_TO_GLYPH,
  PLAIN_LOOK,
  type PlainLook,
} from './look-tables';

/** An illustration or the mark of an outside service; drawn in place of the glyph. */
export type LookArt = { kind: 'illus' | 'logo'; key: string };
export type Look = { glyph: GlyphKey; color: ColorKey; art?: LookArt | null };

type Stored = { icon?: string | null; color?: string | null };
type NamedCategory = Stored & {
  name?: string | null;
  default_key?: string | null;
  system_key?: string | null;
};

const HF_ART_KEY_RE = /^[a-z0-9][a-z0-9_]{0,35}$/;

const glyphKeys: ReadonlySet<unknown> = new Set(HF_GLYPH_KEYS);

function isHfGlyph(value: unknown): value is GlyphKey {
  return glyphKeys.has(value);
}

export function isHfColor(value: unknown): value is ColorKey {
  return typeof value === 'string' && Object.hasOwn(HF_COLORS, value);
}

export function glyphToStored(glyph: GlyphKey): string {
  return `g:${glyph}`;
}

export function lookToStored({ glyph, art }: Look): string {
  // Where there is art, the glyph isn't stored with it; on reading, the glyph comes from the base
  // again.
  if (!art) return glyphToStored(glyph);
  return `${art.kind === 'illus' ? 'i' : 'l'}:${art.key}`;
}

/** A table's own entry; a stored "constructor" is none. */
function entryOf<T>(table: Readonly<Partial<Record<string, T>>>, key: string | null | undefined): T | null {
  return (key && Object.hasOwn(table, key) && table[key]) || null;
}

export function glyphFromStored(icon: string | null | undefined): GlyphKey | null {
  // An icon without the prefix is looked up as an older name; "i:apple" finds nothing there and
  // leaves the glyph to the base.
  if (!icon?.startsWith('g:')) return entryOf(LEGACY_ILLUS_TO_GLYPH, icon);
  const glyph = icon.slice(2);
  return isHfGlyph(glyph) ? glyph : null;
}

export function artFromStored(icon: string | null | undefined): LookArt | null {
  // The key is tested before the prefix, and null becomes an empty key, which the pattern refuses.
  const key = icon?.slice(2) ?? '';
  if (!HF_ART_KEY_RE.test(key)) return null;
  if (icon?.startsWith('i:')) return { kind: 'illus', key };
  return icon?.startsWith('l:') ? { kind: 'logo', key } : null;
}

/** Always the same colour for the same name. */
export function colorForName(name: string): ColorKey {
  // Adding or moving colour keys changes the remainder or what it points to, and so the colour of
  // names without a stored one.
  return HF_COLOR_KEYS[hashOf(name) % HF_COLOR_KEYS.length] ?? PLAIN_LOOK.color;
}

function lookOf({ icon, color }: Stored, base: PlainLook): Look {
  return { glyph: glyphFromStored(icon) ?? base.glyph, color: isHfColor(color) ? color : base.color };
}

export function categoryLook(category: NamedCategory): Look {
  const { name, default_key: defaultKey, system_key: systemKey } = category;
  // An empty default key gives way to the system key; an unknown one doesn't, and the name then
  // decides the colour.
  const base = entryOf(DEFAULT_CATEGORY_LOOK, defaultKey || systemKey);
  return lookOf(
    category,
    base ?? { glyph: PLAIN_LOOK.glyph, color: name ? colorForName(name) : PLAIN_LOOK.color },
  );
}

export function walletLook(wallet: Stored & { kind: string }): Look {
  return lookOf(wallet, entryOf(DEFAULT_WALLET_LOOK, wallet.kind) ?? { glyph: 'wallet', color: 'stone' });
}

export function subscriptionLook(
  subscription: Stored & { name: string },
  category?: NamedCategory | null,
): Look {
  const base = category
    ? categoryLook(category)
    : { glyph: 'receipt' as const, color: colorForName(subscription.name) };
  return { ...lookOf(subscription, base), art: artFromStored(subscription.icon) };
}

/** For budgets and funds. */
export function budgetLook(budget: Stored, category?: NamedCategory | null): Look {
  const base = category ? categoryLook(category) : { glyph: 'wallet' as const, color: 'stone' as const };
  return { ...lookOf(budget, base), art: artFromStored(budget.icon) };
}
