import type { Tag } from '@/spending/records';

import { sameTag, withoutHash } from './tag-names';

export type TagMerge = {
  /** Ticked to join the edited one. */
  ticked: ReadonlySet<string>;
  /** The tag whose name they take, or a new name. */
  target: { tag: string } | { newName: string };
};

/** The tags that become one, the edited one first, and what they are called then. */
export function tagMergeOf(edited: Tag, tags: readonly Tag[], { ticked, target }: TagMerge) {
  const merged = [edited, ...tags.filter(({ id }) => id !== edited.id && ticked.has(id))];
  const name =
    'newName' in target
      ? withoutHash(target.newName)
      : (merged.find(({ id }) => id === target.tag)?.name ?? '');
  const rest = tags.filter(({ id }) => !merged.some((tag) => tag.id === id));
  /** A tag that stays has this name. */
  const taken = name !== '' && rest.some((tag) => sameTag(tag.name, name));
  return { merged, name, taken };
}
