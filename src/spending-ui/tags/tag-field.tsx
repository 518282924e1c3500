import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { classifyDbError } from '@/core/errors';
import { randomId } from '@/core/random-id';
import { matchesSearch } from '@/core/search';
import { listed } from '@/i18n/listed';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import type { ColorKey } from '@/spending/look-tables';
import { colorForName } from '@/spending/looks';
import { saveTag } from '@/spending/tag-requests';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { useFailedWrite } from '@/ui/failed-write';
import { fieldStyles } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { OptionRow } from '@/ui/option-row';
import { SearchField } from '@/ui/search-field';
import { Sheet } from '@/ui/sheet';
import { useStillOpen } from '@/ui/still-open';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { HfColorRow } from '../looks/look-choices';
import { TagChip } from './tag-chip';
import { hasTag, sameTag, tagColor, uniqueTags, withoutHash } from './tag-names';
import { tagRow, TagRows } from './tag-rows';

type TagFieldProps = {
  value: readonly string[];
  onChange: (names: string[]) => void;
  disabled?: boolean;
};

/** Chooses the tags of an entry, and makes new ones on the way. */
export function TagField({ value, onChange, disabled = false }: TagFieldProps) {
  const t = useText();
  const { tags } = useHf();
  const [open, setOpen] = useState(false);
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={[t('flow.tags.label'), listed(t, value)].filter(Boolean).join(': ')}
        disabled={disabled}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [
          fieldStyles.box,
          styles.field,
          pressed && styles.pressed,
          disabled && styles.disabled,
        ]}
      >
        {value.length === 0 ? (
          <>
            <Icon name="Tag" size={20} color={colors.tertiary} />
            <Text style={fieldStyles.hint}>{t('flow.tags.add')}</Text>
          </>
        ) : (
          value.map((name) => <TagChip key={name} name={name} color={tagColor(name, tags)} />)
        )}
      </Pressable>
      {open && <TagSheet value={value} onChange={onChange} onClose={() => setOpen(false)} />}
    </>
  );
}

/** A tag that is about to be made. */
type NewTag = { name: string; color: ColorKey; formName: string };

type TagSheetProps = Pick<TagFieldProps, 'value' | 'onChange'> & { onClose: () => void };

function TagSheet({ value, onChange, onClose }: TagSheetProps) {
  const t = useText();
  const { tags, reload } = useHf();
  const failedWrite = useFailedWrite();
  const stillOpen = useStillOpen();
  const [chosen, setChosen] = useState<readonly string[]>(value);
  const [query, setQuery] = useState('');
  // Whoever is done while a new tag is being made or stored means it too.
  const [making, setMaking] = useState<NewTag | null>(null);
  const [coming, setComing] = useState<Promise<string | null> | null>(null);
  const known = uniqueTags([...tags.map(({ name }) => name), ...value, ...chosen]);
  const typed = query.trim();
  const named = withoutHash(query);
  const isNew = named !== '' && !hasTag(known, named);

  const toggle = (name: string) =>
    setChosen(hasTag(chosen, name) ? chosen.filter((held) => !sameTag(held, name)) : [...chosen, name]);

  function search(text: string) {
    setQuery(text);
    setMaking(null);
  }

  /** Gives its name as it is stored, or null when it was refused. */
  async function store(tag: NewTag): Promise<string | null> {
    const { data, error } = await saveTag({ id: null, ...tag });
    if (!error) {
      void reload();
      return data.name;
    }
    const reason = classifyDbError(error);
    // Entries carry the name alone.
    if ('key' in reason && reason.key === 'errors.serverOutdated') return tag.name;
    failedWrite(error);
    return null;
  }

  async function make(tag: NewTag): Promise<string | null> {
    const stored = store(tag);
    setComing(stored);
    const name = await stored;
    setComing(null);
    if (name === null) return null;
    setChosen((held) => withTag(held, name));
    setQuery((held) => (held === query ? '' : held));
    return name;
  }

  async function finish() {
    const last = coming ?? (isNew && making ? make(making) : null);
    const made = await last;
    // It was refused, and the sheet says why; or the person has closed the sheet meanwhile.
    if ((last && made === null) || !stillOpen()) return;
    onChange([...(made === null ? chosen : withTag(chosen, made))]);
    onClose();
  }

  return (
    <Sheet
      visible
      onClose={onClose}
      title={t('flow.tags.title')}
      headerRight={<TextLink title={t('flow.tags.done')} onPress={() => void finish()} />}
      above={<SearchField value={query} onChange={search} placeholder={t('flow.tags.search')} />}
    >
      <View style={styles.rows}>
        {isNew &&
          (making ? (
            <NewTagCard tag={making} onChange={setMaking} onMake={make} />
          ) : (
            <OptionRow
              accessibilityRole="button"
              onPress={() => setMaking({ name: named, color: colorForName(typed), formName: randomId() })}
              style={[tagRow.row, styles.dashed]}
            >
              <View style={styles.plus}>
                <Icon name="Plus" size={16} color={colors.forest} />
              </View>
              <Text style={styles.createNamed}>{t('flow.tags.createNamed', { name: typed })}</Text>
            </OptionRow>
          ))}
        <TagRows
          names={known.filter((name) => matchesSearch([name], named))}
          chosen={chosen}
          onPress={toggle}
        />
        {known.length === 0 && typed === '' && <Text style={text.muted}>{t('flow.tags.empty')}</Text>}
      </View>
    </Sheet>
  );
}

const withTag = (names: readonly string[], name: string) => (hasTag(names, name) ? names : [...names, name]);

type NewTagCardProps = {
  tag: NewTag;
  onChange: (tag: NewTag) => void;
  onMake: (tag: NewTag) => Promise<unknown>;
};

/** The colour of a new tag. */
function NewTagCard({ tag, onChange, onMake }: NewTagCardProps) {
  const t = useText();
  return (
    <Card style={styles.create}>
      <TagChip name={tag.name} color={tag.color} />
      <HfColorRow value={tag.color} onChange={(color) => onChange({ ...tag, color })} />
      <Button size="sm" title={t('flow.tags.create')} onPress={() => onMake(tag)} />
    </Card>
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 52,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    gap: spacing.sm,
    paddingVertical: spacing.sm,
    paddingHorizontal: 12,
  },
  pressed: { backgroundColor: colors.cloud },
  disabled: { opacity: 0.5 },
  rows: { gap: spacing.sm },
  dashed: { borderStyle: 'dashed', borderColor: colors.inputBorder },
  plus: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.mint,
  },
  createNamed: { flex: 1, fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.forest },
  create: { alignItems: 'flex-start', gap: spacing.md, borderRadius: radius.md },
});
