import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useNumberFormat } from '@/core/number-format';
import type { BackendError } from '@/core/outcome';
import { matchesSearch } from '@/core/search';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import type { Tag } from '@/spending/records';
import { mergeTags } from '@/spending/tag-requests';
import { Button } from '@/ui/button';
import { Checkbox, Radio } from '@/ui/choice';
import { goesOnWithEnter } from '@/ui/enter-saves';
import { Field, Input } from '@/ui/field';
import { RadioGroup } from '@/ui/radio-group';
import { Said } from '@/ui/said';
import { SearchField } from '@/ui/search-field';
import { sectionRow, SettingsSection } from '@/ui/settings';
import { text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { FieldWarning } from '../field-warning';
import { HfColorRow } from '../looks/look-choices';
import { CountedTag } from './counted-tag';
import { TagChip } from './tag-chip';
import { byUse, type TagCounts } from './tag-counts';
import { type TagMerge, tagMergeOf } from './tag-merge';
import { TAG_NAME_MAX, tagColor, withoutHash } from './tag-names';

/** More tags than fit on a phone get a search. */
const SHORT_LIST = 6;

type TagMergePageProps = {
  edited: Tag;
  counts: TagCounts | null;
  /** What follows a merge. */
  ending: { then: () => void; atOnce: boolean; refresh: () => Promise<unknown> };
  onRefused: (error: BackendError | null) => void;
};

/** Makes one tag of several. */
export function TagMergePage({ edited, counts, ending, onRefused }: TagMergePageProps) {
  const t = useText();
  const { num } = useNumberFormat();
  const { tags } = useHf();
  const { busy, write } = useWrite();
  const [query, setQuery] = useState('');
  const [merge, setMerge] = useState<TagMerge>({ ticked: new Set(), target: { tag: edited.id } });
  const [color, setColor] = useState(() => tagColor(edited.name, tags));
  const { merged, name, taken } = tagMergeOf(edited, tags, merge);
  const isNewName = 'newName' in merge.target;
  const candidates = byUse(
    tags.filter((tag) => tag.id !== edited.id && matchesSearch([tag.name], withoutHash(query))),
    counts,
  );

  function take(tag: Tag, ticked = merge.ticked) {
    setMerge({ ticked, target: { tag: tag.id } });
    setColor(tagColor(tag.name, tags));
  }

  function toggle({ id }: Tag) {
    const ticked = new Set(merge.ticked);
    if (!ticked.delete(id)) ticked.add(id);
    // The name goes with its tag.
    if ('tag' in merge.target && merge.target.tag === id) take(edited, ticked);
    else setMerge({ ...merge, ticked });
  }

  const send = () =>
    write(
      async () => {
        const answer = await mergeTags({ ids: merged.map(({ id }) => id), name, color });
        onRefused(answer.error);
        return answer;
      },
      { done: (moved: number) => t('flow.tags.merged', { name, count: num(moved, 0) }), ...ending },
    );

  return (
    <>
      <Text style={text.muted}>{t('flow.tags.mergePick', { name: edited.name })}</Text>
      {tags.length > SHORT_LIST && (
        <View style={styles.search}>
          <SearchField value={query} onChange={setQuery} placeholder={t('flow.tags.mergeSearch')} />
        </View>
      )}
      {candidates.length === 0 ? (
        <Said answers={query !== ''} style={text.muted}>
          {t(query.trim() ? 'common.noMatch' : 'flow.tags.empty')}
        </Said>
      ) : (
        <SettingsSection>
          {candidates.map((tag) => (
            <Pressable
              key={tag.id}
              role="checkbox"
              aria-checked={merge.ticked.has(tag.id)}
              aria-label={tag.name}
              onPress={() => toggle(tag)}
              style={({ pressed }) => [sectionRow.row, styles.row, pressed && sectionRow.pressed]}
            >
              <Checkbox checked={merge.ticked.has(tag.id)} />
              <CountedTag tag={tag} counts={counts} />
            </Pressable>
          ))}
        </SettingsSection>
      )}
      {merged.length > 1 && (
        <>
          <Field label={t('flow.tags.mergeName')}>
            <RadioGroup>
              <SettingsSection>
                {merged.map((tag) => {
                  const chosen = 'tag' in merge.target && merge.target.tag === tag.id;
                  return (
                    <Pressable
                      key={tag.id}
                      role="radio"
                      aria-checked={chosen}
                      aria-label={tag.name}
                      onPress={() => take(tag)}
                      style={({ pressed }) => [sectionRow.row, styles.row, pressed && sectionRow.pressed]}
                    >
                      <Radio checked={chosen} />
                      <CountedTag tag={tag} />
                    </Pressable>
                  );
                })}
                <Pressable
                  role="radio"
                  aria-checked={isNewName}
                  aria-label={t('flow.tags.mergeNewName')}
                  onPress={() => !isNewName && setMerge({ ...merge, target: { newName: '' } })}
                  style={({ pressed }) => [sectionRow.row, styles.row, pressed && sectionRow.pressed]}
                >
                  <Radio checked={isNewName} />
                  <Text style={text.body}>{t('flow.tags.mergeNewName')}</Text>
                </Pressable>
              </SettingsSection>
            </RadioGroup>
            {'newName' in merge.target && (
              <Input
                autoFocus
                value={merge.target.newName}
                onChangeText={(newName) => setMerge({ ...merge, target: { newName } })}
                accessibilityLabel={t('flow.tags.mergeNewName')}
                placeholder={t('flow.tags.mergeNewNamePh')}
                maxLength={TAG_NAME_MAX}
                {...goesOnWithEnter}
              />
            )}
          </Field>
          <Field label={t('flow.look.color')}>
            <HfColorRow value={color} onChange={setColor} />
          </Field>
          {taken ? (
            <FieldWarning>{t('flow.tags.mergeTaken', { name })}</FieldWarning>
          ) : (
            name !== '' && (
              <View style={styles.result}>
                <Text style={text.muted}>{t('flow.tags.mergeNote', { count: merged.length })}</Text>
                <TagChip name={name} color={color} />
              </View>
            )
          )}
        </>
      )}
      <Button
        title={t(busy ? 'common.saving' : 'flow.tags.mergeBtn', { count: merged.length })}
        disabled={busy || merged.length < 2 || name === '' || taken}
        onPress={send}
      />
    </>
  );
}

const styles = StyleSheet.create({
  search: { flexDirection: 'row' },
  row: { minHeight: 52 },
  result: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});
