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

type TagSheetProps = Pick<TagFieldProps, 'value' | 'onChange'> & { onClose: () => void };

function TagSheet({ value, onChange, onClose }: TagSheetProps) {
  const t = useText();
  const { tags } = useHf();
  const stillOpen = useStillOpen();
  const [chosen, setChosen] = useState<readonly string[]>(value);
  const [query, setQuery] = useState('');
  /** A new tag that is still being stored; whoever is done before that means it too. */
  const [coming, setComing] = useState<Promise<string | null> | null>(null);
  const known = uniqueTags([...tags.map(({ name }) => name), ...value, ...chosen]);
  const typed = query.trim();
  const named = withoutHash(query);

  const toggle = (name: string) =>
    setChosen(hasTag(chosen, name) ? chosen.filter((held) => !sameTag(held, name)) : [...chosen, name]);

  async function make(tag: Promise<string | null>) {
    setComing(tag);
    const name = await tag;
    setComing(null);
    if (name === null) return;
    setChosen((held) => withTag(held, name));
    setQuery((held) => (held === query ? '' : held));
  }

  async function finish() {
    const made = await coming;
    // It was refused, and the sheet says why; or the person has closed the sheet meanwhile.
    if ((coming && made === null) || !stillOpen()) return;
    onChange([...(made === null ? chosen : withTag(chosen, made))]);
    onClose();
  }

  return (
    <Sheet
      visible
      onClose={onClose}
      title={t('flow.tags.title')}
      headerRight={<TextLink title={t('flow.tags.done')} onPress={() => void finish()} />}
      above={<SearchField value={query} onChange={setQuery} placeholder={t('flow.tags.search')} />}
    >
      <View style={styles.rows}>
        {named !== '' && !hasTag(known, named) && <NewTag key={typed} typed={typed} onMake={make} />}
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

/** Offers what was typed as a new tag, then its colour. */
function NewTag({ typed, onMake }: { typed: string; onMake: (tag: Promise<string | null>) => unknown }) {
  const t = useText();
  const { reload } = useHf();
  const failedWrite = useFailedWrite();
  const [color, setColor] = useState<ColorKey | null>(null);
  const [formName] = useState(randomId);
  const name = withoutHash(typed);

  /** Gives its name as it is stored, or null when it was refused. */
  async function create(chosen: ColorKey): Promise<string | null> {
    const { data, error } = await saveTag({ id: null, name, color: chosen, formName });
    if (!error) {
      void reload();
      return data.name;
    }
    const reason = classifyDbError(error);
    // Entries carry the name alone.
    if ('key' in reason && reason.key === 'errors.serverOutdated') return name;
    failedWrite(error);
    return null;
  }

  if (!color)
    return (
      <OptionRow
        accessibilityRole="button"
        onPress={() => setColor(colorForName(typed))}
        style={[tagRow.row, styles.dashed]}
      >
        <View style={styles.plus}>
          <Icon name="Plus" size={16} color={colors.forest} />
        </View>
        <Text style={styles.createNamed}>{t('flow.tags.createNamed', { name: typed })}</Text>
      </OptionRow>
    );
  return (
    <Card style={styles.create}>
      <TagChip name={name} color={color} />
      <HfColorRow value={color} onChange={setColor} />
      <Button size="sm" title={t('flow.tags.create')} onPress={() => onMake(create(color))} />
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
