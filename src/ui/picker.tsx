import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { matchesSearch } from '@/core/search';
import { useText } from '@/i18n/text';
import { useAfterSheet } from '@/ui/after-sheet';
import { pressedByEnter } from '@/ui/enter-saves';
import { Field, fieldStyles, useField } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { useGradualRows } from '@/ui/gradual-rows';
import { Icon } from '@/ui/icon';
import { useMostLines, useRoomForName } from '@/ui/large-text';
import { OptionRow } from '@/ui/option-row';
import type { Refusal } from '@/ui/refusal';
import { RowPicture } from '@/ui/row-picture';
import { Said } from '@/ui/said';
import { SearchField } from '@/ui/search-field';
import { SelectBox } from '@/ui/select-box';
import { SelectedMark } from '@/ui/selected-mark';
import { Sheet } from '@/ui/sheet';
import { TabBar } from '@/ui/tabs';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';
import { useNoteChange } from '@/ui/unsaved';

export type PickerItem = {
  id: string;
  title: string;
  sub?: string;
  /** Searched, never shown. */
  keywords?: string;
  /** The tab it stands on. */
  group?: string;
  /** The heading over the first of several with the same one. */
  section?: string;
  /** A child of the row above. */
  indent?: boolean;
  /** A short value at the right, such as a balance. */
  right?: string;
};

type PickerGroup = { key: string; label: string };

/** It is told which tab was open. */
type Extra = { label: string; sub?: string; onPress: (group?: string) => void };

type PickerProps<Item extends PickerItem> = {
  label?: string;
  /** Why a save was refused because of this choice; beside a label. */
  refusal?: Refusal;
  /** In the field while nothing is chosen. */
  placeholder: string;
  items: readonly Item[];
  /** One that is not among the items counts as none. */
  selectedId: string | null | undefined;
  onSelect: (id: string) => void;
  title: string;
  /** Short lists do without a search. */
  searchPlaceholder?: string;
  /** Where there is nothing to choose from. */
  emptyText?: string;
  /** Where a search leaves nothing. */
  noMatchText?: string;
  /** Finds items by more than their texts, the likeliest first. */
  search?: (query: string) => readonly Item[];
  thumbOf?: (item: Item) => ReactNode;
  /** Without a search, the rows are split over these tabs. */
  groups?: readonly PickerGroup[];
  initialGroup?: string;
  /** A first row for choosing nothing. */
  none?: Extra;
  /** A last row for something new. */
  add?: Extra;
  /** The closed field shows the chosen item's value too. */
  showRight?: boolean;
  disabled?: boolean;
  /** In place of the field; the list belongs to a choice that stands in a text. */
  opener?: (open: () => void) => ReactNode;
};

/** Whether an item is in the list: on its tab, or anywhere while something is searched for. */
function isListed(item: PickerItem, query: string, group: string | undefined): boolean {
  const onTab = group === undefined || query.trim() !== '' || item.group === group;
  return onTab && matchesSearch([item.title, item.sub, item.keywords], query);
}

/** A field that chooses one thing out of a list that can be long. */
export function Picker<Item extends PickerItem>({ label, refusal, ...props }: PickerProps<Item>) {
  return label === undefined ? (
    <PickerBox {...props} />
  ) : (
    <Field label={label} refusal={refusal}>
      <PickerBox {...props} />
    </Field>
  );
}

function PickerBox<Item extends PickerItem>(props: Omit<PickerProps<Item>, 'label' | 'refusal'>) {
  const { placeholder, items, selectedId, title, none, add, showRight = false, disabled, opener } = props;
  const { label = title } = useField();
  const afterSheet = useAfterSheet();
  const [open, setOpen] = useState(false);
  const noteChange = useNoteChange(selectedId);
  const chosen = items.find(({ id }) => id === selectedId);
  const lines = useMostLines(2);
  const thumb = chosen && props.thumbOf?.(chosen);
  const shown = chosen?.title ?? none?.label ?? placeholder;
  return (
    <>
      {opener ? (
        opener(() => setOpen(true))
      ) : (
        <SelectBox
          label={label}
          chosen={shown}
          empty={!chosen && !none}
          disabled={disabled}
          onPress={() => setOpen(true)}
        >
          {chosen ? (
            <>
              <RowPicture>{thumb}</RowPicture>
              <Texts
                title={chosen.title}
                sub={chosen.sub}
                right={showRight ? chosen.right : undefined}
                style={!thumb && styles.inset}
              />
            </>
          ) : (
            <Text numberOfLines={lines} style={[fieldStyles.hint, styles.inset, none && styles.none]}>
              {shown}
            </Text>
          )}
        </SelectBox>
      )}
      {open && (
        <PickerSheet
          {...props}
          onSelect={(id) => {
            noteChange(id);
            props.onSelect(id);
          }}
          add={add && { ...add, onPress: (group) => afterSheet(() => add.onPress(group)) }}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  );
}

type PickerSheetProps<Item extends PickerItem> = Omit<PickerProps<Item>, 'label' | 'refusal'> & {
  onClose: () => void;
};

function PickerSheet<Item extends PickerItem>(props: PickerSheetProps<Item>) {
  const { items, selectedId, onSelect, title, searchPlaceholder, groups, none, add, onClose } = props;
  const t = useText();
  const [query, setQuery] = useState('');
  const [group, setGroup] = useState(
    () => items.find(({ id }) => id === selectedId)?.group ?? props.initialGroup ?? groups?.[0]?.key,
  );
  const searching = query.trim() !== '';
  const listed =
    searching && props.search
      ? props.search(query)
      : items.filter((item) => isListed(item, query, groups && group));

  function choose(act: () => void) {
    act();
    onClose();
  }

  return (
    <Sheet
      visible
      onClose={onClose}
      title={title}
      above={
        <>
          {searchPlaceholder !== undefined && (
            <SearchField chooses value={query} onChange={setQuery} placeholder={searchPlaceholder} />
          )}
          {groups && group !== undefined && !searching && (
            <TabBar tabs={groups} active={group} onChange={setGroup} />
          )}
        </>
      }
    >
      <View style={styles.rows}>
        {none && !searching && (
          <OptionRow {...toggled(!selectedId)} onPress={() => choose(none.onPress)}>
            <RowPicture>
              <View style={styles.noThumb} />
            </RowPicture>
            <Texts title={none.label} sub={none.sub} />
            {!selectedId && <SelectedMark />}
          </OptionRow>
        )}
        <Rows
          // Another list begins at its top.
          key={`${group} ${searching}`}
          items={listed}
          selectedId={selectedId}
          flat={searching}
          thumbOf={props.thumbOf}
          onChoose={(id) => choose(() => onSelect(id))}
        />
        {listed.length === 0 && (
          <Said answers={searching} style={styles.empty}>
            {searching
              ? (props.noMatchText ?? t('common.noMatch'))
              : (props.emptyText ?? t('common.noMatch'))}
          </Said>
        )}
        {add && (
          <OptionRow
            accessibilityRole="button"
            onPress={() => choose(() => add.onPress(group))}
            style={styles.add}
          >
            <RowPicture>
              <View style={styles.plus}>
                <Icon name="Plus" size={18} color={colors.forest} />
              </View>
            </RowPicture>
            <Text style={styles.addLabel}>{add.label}</Text>
          </OptionRow>
        )}
      </View>
    </Sheet>
  );
}

type RowsProps<Item extends PickerItem> = Pick<PickerProps<Item>, 'items' | 'selectedId' | 'thumbOf'> & {
  /** Found by a search: children stand in line with their parents, and Enter chooses the first. */
  flat: boolean;
  onChoose: (id: string) => void;
};

function Rows<Item extends PickerItem>({ items, selectedId, thumbOf, flat, onChoose }: RowsProps<Item>) {
  return useGradualRows(items).map((item, place) => (
    <View key={item.id} style={styles.entry}>
      {item.section && item.section !== items[place - 1]?.section ? (
        <Text role="heading" aria-level={2} style={[styles.section, place > 0 && styles.nextSection]}>
          {item.section}
        </Text>
      ) : null}
      <OptionRow
        {...(flat && place === 0 && pressedByEnter)}
        {...toggled(item.id === selectedId)}
        selected={item.id === selectedId}
        onPress={() => onChoose(item.id)}
        style={item.indent && !flat && styles.indented}
      >
        <RowPicture>{thumbOf?.(item)}</RowPicture>
        <Texts title={item.title} sub={item.sub} right={item.right} />
        {item.id === selectedId && <SelectedMark />}
      </OptionRow>
    </View>
  ));
}

type TextsProps = Pick<PickerItem, 'title' | 'sub' | 'right'> & { style?: StyleProp<ViewStyle> };

/**
 * The value stands beside the title alone, so that the second line has the whole width, or below it where the title would
 * be cut off.
 */
function Texts({ title, sub, right, style }: TextsProps) {
  const titleLines = useMostLines(2);
  const subLines = useMostLines(4); // Some explain the choice in a sentence.
  return (
    <View style={[styles.texts, style]}>
      <View style={styles.top}>
        <Text numberOfLines={titleLines} style={[text.title, useRoomForName(title)]}>
          {title}
        </Text>
        {right ? (
          <View style={styles.figureBox}>
            <FitText style={styles.figure}>{right}</FitText>
          </View>
        ) : null}
      </View>
      {sub ? (
        <Text numberOfLines={subLines} style={text.fine}>
          {sub}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  /** Words without a picture, in a box that is made for one: they begin where those of other fields do. */
  inset: { paddingLeft: spacing.xs },
  none: { color: colors.ink },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: spacing.sm, rowGap: 2 },
  figureBox: { maxWidth: '100%' },
  figure: { ...text.num, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.ink },
  rows: { gap: spacing.sm },
  entry: { gap: spacing.sm },
  section: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.slate },
  nextSection: { marginTop: spacing.md },
  indented: { marginLeft: spacing.xl },
  noThumb: {
    width: 40,
    height: 40,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: colors.inputBorder,
    borderRadius: 12,
  },
  empty: { ...text.muted, paddingVertical: spacing.md, textAlign: 'center' },
  add: { borderStyle: 'dashed', borderColor: colors.inputBorder },
  plus: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.mint,
  },
  addLabel: { flex: 1, fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.forest },
});
