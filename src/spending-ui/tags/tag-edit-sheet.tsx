/*
 * Lets a person create, rename, recolour, merge or delete a tag in one sheet. The outer component
 * mounts the form only while a tag is given, and the form keeps the typed name and colour in its
 * own state. Saving, deleting and merging share the same ending, which closes the sheet and reads
 * tags and counts anew. An error saying that the server is outdated is also passed on to the
 * parent.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { changedFields } from '@/core/changed-fields';
import { classifyDbError } from '@/core/errors';
import { useNumberFormat } from '@/core/number-format';
import type { BackendError } from '@/core/outcome';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { latestOf } from '@/spending/latest-record';
import { colorForName } from '@/spending/looks';
import type { Tag } from '@/spending/records';
import { deleteTag, fetchTagCounts, fetchTags, saveTag } from '@/spending/tag-requests';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { useFailedWrite } from '@/ui/failed-write';
import { Field, Input } from '@/ui/field';
import { SYSTEM } from '@/ui/illustrations';
import { Sheet } from '@/ui/sheet';
import { TextLink } from '@/ui/text-link';
import { buttonGap, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { HfColorRow } from '../looks/look-choices';
import { TagChip } from './tag-chip';
import { type TagCounts, usesOf } from './tag-counts';
import { TagMergePage } from './tag-merge-page';
import { TAG_NAME_MAX, tagColor, withoutHash } from './tag-names';

type TagEditSheetProps = {
  /** The pressed tag, "new" for one to be made, null while the sheet is closed. */
  tag: Tag | 'new' | null;
  /** What a new tag is called at first. */
  suggestion: string;
  /**
   * Null while unknown; deleting then fetches the counts itself before it asks.
   */
  counts: TagCounts | null;
  onClose: () => void;
  /** Reads the counts anew. */
  onChanged: () => Promise<void>;
  /** The server cannot keep tags yet. */
  onOutdated: () => void;
};

/**
 * The key gives each tag a form of its own, so a name typed for one cannot turn up in another.
 * Closing unmounts the form and drops what was not saved.
 */
export function TagEditSheet({ tag, ...props }: TagEditSheetProps) {
  return tag && <OpenSheet key={tag === 'new' ? tag : tag.id} tag={tag} {...props} />;
}

type OpenSheetProps = Omit<TagEditSheetProps, 'tag'> & { tag: Tag | 'new' };

function OpenSheet({ tag, suggestion, counts, onClose, onChanged, onOutdated }: OpenSheetProps) {
  const t = useText();
  const confirm = useConfirm();
  const failedWrite = useFailedWrite();
  const { num } = useNumberFormat();
  const { tags, reload } = useHf();
  const { busy, write } = useWrite();
  // Prefers the record in the current list over the one that was pressed, which may have aged
  // since. Null means a new tag, and titles, buttons and saving all follow from that.
  const stored = tag === 'new' ? null : (tags.find(({ id }) => id === tag.id) ?? tag);
  // Kept in state so that it stays what the form showed at first, even when the tags are reloaded;
  // save compares against it. A new tag without a suggestion takes its colour from the current
  // time, as there is no name to derive it from.
  const [opened] = useState(() =>
    stored
      ? { name: stored.name, color: tagColor(stored.name, tags) }
      : {
          name: withoutHash(suggestion),
          color: colorForName(suggestion.trim() || String(new Date().getTime())),
        },
  );
  const [name, setName] = useState(opened.name);
  const [color, setColor] = useState(opened.color);
  const [merging, setMerging] = useState(false);
  const ending = {
    then: onClose,
    atOnce: true,
    // Both are needed: counts are kept by name, so a renamed tag would not be found in the old
    // ones.
    refresh: () => Promise.all([reload(), onChanged()]),
  };

  // Adds to the usual handling of a failed write and does not replace it: the callers still return
  // the result to write. Not every classified error has a key, hence the check.
  function noteOutdated(error: BackendError | null) {
    const reason = error && classifyDbError(error);
    if (reason && 'key' in reason && reason.key === 'errors.serverOutdated') onOutdated();
  }

  async function save() {
    const typed = { name: name.trim(), color };
    await write(
      async () => {
        // The stored tag is read again just before saving, and only the fields changed in this
        // form are laid over it. Someone who picks another colour thus does not undo a new name
        // given elsewhere in the meantime.
        const latest = await latestOf(stored, fetchTags);
        if (latest.error) return latest;
        const saved = await saveTag(
          latest.data ? { ...latest.data, ...changedFields(opened, typed) } : { id: null, ...typed },
        );
        noteOutdated(saved.error);
        return saved;
      },
      { done: t(stored ? 'flow.tags.saved' : 'flow.tags.created'), ...ending },
    );
  }

  /** For the question that names it, which must not say 0 because nobody knows. */
  async function countOf(counted: Tag) {
    // Null passes through as unknown, whereas a tag without uses gives 0.
    const known = counts ?? (await freshCounts());
    return known && usesOf(counted, known);
  }

  // Reports its own failure, so a caller that gets null can stop without a message.
  async function freshCounts() {
    const { data, error } = await fetchTagCounts();
    if (error) failedWrite(error);
    return data;
  }

  async function erase(erased: Tag) {
    const count = await countOf(erased);
    // Compared with null because 0 is a valid answer, which leads to the question for an unused
    // tag.
    if (count === null) return;
    const agreed = await confirm({
      image: SYSTEM.warning,
      title: t('flow.tags.deleteTitle'),
      message:
        count > 0
          ? t('flow.tags.deleteMsg', { name: erased.name, count: num(count, 0) })
          : t('flow.tags.deleteUnused', { name: erased.name }),
      confirmLabel: t('flow.tags.delete'),
      danger: true,
    });
    if (!agreed) return;
    await write(
      async () => {
        const gone = await deleteTag(erased.id);
        noteOutdated(gone.error);
        return gone;
      },
      { done: t('flow.tags.deleted'), ...ending },
    );
  }

  // The merge page replaces the form inside the same sheet. Name and colour live above both, so
  // going back finds them as they were typed.
  return (
    <Sheet
      visible
      onClose={onClose}
      title={t(stored ? 'flow.tags.edit' : 'flow.tags.create')}
      maxHeightRatio={merging ? 0.9 : undefined}
      sub={merging ? { title: t('flow.tags.mergeTitle'), onClose: () => setMerging(false) } : undefined}
      busy={busy}
    >
      {merging && stored ? (
        <TagMergePage edited={stored} counts={counts} ending={ending} onRefused={noteOutdated} />
      ) : (
        <>
          <View style={styles.preview}>
            <TagChip name={name.trim() || '…'} color={color} />
          </View>
          <Field label={t('flow.tags.name')}>
            <Input
              value={name}
              onChangeText={setName}
              placeholder={t('flow.tags.namePh')}
              maxLength={TAG_NAME_MAX}
            />
          </Field>
          <Field label={t('flow.look.color')}>
            <HfColorRow value={color} onChange={setColor} />
          </Field>
          {stored && <Text style={text.fine}>{t('flow.tags.renameNote')}</Text>}
          <View style={styles.buttons}>
            <Button
              title={t(busy ? 'common.saving' : 'flow.add.save')}
              disabled={busy || name.trim() === ''}
              onPress={save}
            />
            {stored ? (
              <>
                <Button
                  variant="ghost"
                  title={t('flow.tags.merge')}
                  disabled={busy || tags.length < 2}
                  onPress={() => setMerging(true)}
                />
                <TextLink
                  danger
                  title={t('flow.tags.delete')}
                  disabled={busy}
                  onPress={() => void erase(stored)}
                />
              </>
            ) : (
              <Button variant="ghost" title={t('common.cancel')} onPress={onClose} />
            )}
          </View>
        </>
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  preview: { flexDirection: 'row', justifyContent: 'center' },
  buttons: { gap: buttonGap },
});
