import { supabase } from '@/core/backend';
import { fieldOf, textIn } from '@/core/field-of';
import { addTo } from '@/core/money-sums';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { ask, expected, order, send } from '@/core/server-functions';

import { nameKey } from './name-key';
import type { Tag } from './records';

const starterColors = ['peach', 'sky', 'mint', 'lilac', 'lemon', 'rose'] as const;

export async function fetchTags(): Promise<Outcome<Tag[]>> {
  const { data, error } = await supabase.from('hf_tags').select('id, name, color').order('name').order('id');
  return error ? failed(error) : succeeded(data);
}

/** How often the person has used each tag, by the key of its name. */
export async function fetchTagCounts(): Promise<Outcome<ReadonlyMap<string, number>>> {
  const { data, error } = await ask('hf_tag_counts', {});
  if (error) return failed(error);
  const counts = new Map<string, number>();
  for (const { name, n } of data) addTo(counts, nameKey(name), Number(n));
  return succeeded(counts);
}

const tagIn = (answer: unknown): Tag | null => {
  const [id, name, color] = [textIn(answer, 'id'), textIn(answer, 'name'), textIn(answer, 'color')];
  // One that was made by an entry has an empty colour.
  return id && name && color !== null ? { id, name, color } : null;
};

export async function saveTag(tag: {
  /** Null for a new tag. */
  id: string | null;
  name: string;
  color: string;
  /** See `send`. */
  formName?: string;
}): Promise<Outcome<Tag>> {
  const args = { p_id: tag.id, p_name: tag.name, p_color: tag.color };
  return expected(await send('hf_save_tag', args, tag.formName), tagIn);
}

/** Stops at the first failure; the tags made before it stay. */
export async function seedStarterTags(names: readonly string[]): Promise<void> {
  for (const [index, name] of names.entries()) {
    const color = starterColors[index % starterColors.length] ?? starterColors[0];
    const { error } = await saveTag({ id: null, name, color });
    if (error) return;
  }
}

export async function deleteTag(id: string): Promise<Outcome> {
  return order('hf_delete_tag', { p_id: id });
}

/** Makes one tag of several and gives how many entries changed. */
export async function mergeTags(input: {
  ids: readonly string[];
  name: string;
  color: string;
}): Promise<Outcome<number>> {
  const answer = await send('hf_merge_tags', {
    p_ids: [...input.ids],
    p_name: input.name,
    p_color: input.color,
  });
  return answer.error ? answer : succeeded(Number(fieldOf(answer.data, 'moved') ?? 0));
}
