import { changedFields } from '@/core/changed-fields';
import type { saveCategory } from '@/spending/category-requests';
import { categoryLook, colorForName, glyphToStored, type Look } from '@/spending/looks';
import type { Category, CategoryKind } from '@/spending/records';

import type { WalletLimit } from './category-scope';

export type CategoryForm = {
  kind: CategoryKind;
  name: string;
  look: Look;
  /** The category above it. */
  parent: string | null;
  /** The wallets, once somebody touched them here: else they may change elsewhere. */
  limit: WalletLimit | null;
};

export const CATEGORY_NAME_MAX = 40;

export function newCategoryForm(kind: CategoryKind, parent: string | null): CategoryForm {
  // New ones differ from each other.
  const look = { glyph: 'tag', color: colorForName(String(Date.now())) } as const;
  return { kind, name: '', look, parent, limit: null };
}

export function categoryFormOf(category: Category): CategoryForm {
  const { kind, name, parent_id: parent } = category;
  return { kind, name: name ?? '', look: categoryLook(category), parent, limit: null };
}

/** What to write: of a stored category, which has an id, only what the person changed. */
export function categoryInputOf(
  id: string | null,
  form: CategoryForm,
  opened: CategoryForm,
): Parameters<typeof saveCategory>[0] {
  const { name = '', look, parent } = id === null ? form : changedFields(opened, form);
  return {
    id,
    kind: form.kind,
    name: name.trim(),
    icon: look && glyphToStored(look.glyph),
    color: look?.color,
    parentId: id === null ? (parent ?? undefined) : parent,
  };
}
