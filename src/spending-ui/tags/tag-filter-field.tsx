import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { matchesSearch } from '@/core/search';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { Field, fieldStyles } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { OptionRow } from '@/ui/option-row';
import { Said } from '@/ui/said';
import { SearchField } from '@/ui/search-field';
import { SelectBox } from '@/ui/select-box';
import { Sheet } from '@/ui/sheet';
import { colors, spacing, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

import { TagChip } from './tag-chip';
import { tagColor } from './tag-names';
import { ChoiceMark, tagRow, TagRows } from './tag-rows';

type TagFilterFieldProps = {
  label: string;
  names: readonly string[];
  value: string;
  /** The value that stands for every tag. */
  allValue: string;
  onChange: (name: string) => void;
};

/** Narrows a list down to one tag. */
export function TagFilterField(props: TagFilterFieldProps) {
  const { label, value, allValue } = props;
  const t = useText();
  const { tags } = useHf();
  const [open, setOpen] = useState(false);
  const all = value === allValue;
  return (
    <Field label={label}>
      <SelectBox chosen={all ? t('flow.txn.allTags') : value} onPress={() => setOpen(true)}>
        {all ? (
          <>
            <Icon name="Tag" size={20} color={colors.tertiary} />
            <Text style={fieldStyles.hint}>{t('flow.txn.allTags')}</Text>
          </>
        ) : (
          <View style={tagRow.name}>
            <TagChip name={value} color={tagColor(value, tags)} />
          </View>
        )}
      </SelectBox>
      {open && <TagFilterSheet {...props} onClose={() => setOpen(false)} />}
    </Field>
  );
}

function TagFilterSheet(props: TagFilterFieldProps & { onClose: () => void }) {
  const { label, names, value, allValue, onChange, onClose } = props;
  const t = useText();
  const [query, setQuery] = useState('');
  const found = names.filter((name) => matchesSearch([name], query));
  const all = value === allValue;

  function choose(name: string) {
    onChange(name);
    onClose();
  }

  return (
    <Sheet
      visible
      onClose={onClose}
      title={label}
      above={<SearchField value={query} onChange={setQuery} placeholder={t('flow.txn.tagSearch')} />}
    >
      <View style={styles.rows}>
        {query.trim() === '' && (
          <OptionRow {...toggled(all)} onPress={() => choose(allValue)} style={tagRow.row}>
            <Text style={[text.title, tagRow.name]}>{t('flow.txn.allTags')}</Text>
            <ChoiceMark selected={all} />
          </OptionRow>
        )}
        <TagRows names={found} chosen={all ? [] : [value]} onPress={choose} />
        {found.length === 0 && <Said style={styles.nothing}>{t('common.noMatch')}</Said>}
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  rows: { gap: spacing.sm },
  nothing: { ...text.muted, paddingVertical: spacing.md, textAlign: 'center' },
});
