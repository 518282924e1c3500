/*
 * Supplies the controls with which asset forms choose a category and owners, and a card that
 * combines both with a name for an asset made inside another form. The fields are controlled: the
 * value comes from the parent and changes go back through onChange. The owner field opens a sheet
 * that works on its own draft and reports it once, on confirmation. An owners choice is either
 * shared or a list of member ids, and an empty list without shared means that nobody has been
 * chosen yet.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { assetCategoryList, assetCatLabel } from '@/core/categories';
import type { AssetCategory } from '@/core/records';
import { matchesSearch } from '@/core/search';
import { relationLabel } from '@/household/roles';
import { listed } from '@/i18n/listed';
import { useText } from '@/i18n/text';
import { Avatar } from '@/ui/avatar';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { CategoryBadge } from '@/ui/category-icons';
import { Checkbox } from '@/ui/choice';
import { Field, Input, useField } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { OptionRow } from '@/ui/option-row';
import { Picker } from '@/ui/picker';
import type { Refusal } from '@/ui/refusal';
import { RowPicture } from '@/ui/row-picture';
import { SearchField } from '@/ui/search-field';
import { SelectBox } from '@/ui/select-box';
import { Sheet } from '@/ui/sheet';
import { SwitchPicture } from '@/ui/switch';
import { TextLink } from '@/ui/text-link';
import { colors, spacing, text } from '@/ui/theme';

// The fields that the forms of assets share.

type AssetCategoryFieldProps = { value: AssetCategory; onChange: (category: AssetCategory) => void };

export function AssetCategoryField({ value, onChange }: AssetCategoryFieldProps) {
  const t = useText();
  // The category appears twice: as the id by which the picker tells items apart, and under its own
  // name for the badge in thumbOf.
  const items = assetCategoryList.map((category) => ({
    id: category,
    title: assetCatLabel(t, category),
    category,
  }));
  return (
    <Picker
      items={items}
      selectedId={value}
      onSelect={(id) => {
        // Looking the id up in the list turns it back into an AssetCategory without a cast; an id
        // that is not in the list changes nothing.
        const chosen = assetCategoryList.find((category) => category === id);
        if (chosen) onChange(chosen);
      }}
      placeholder={t('pickers.pickAssetType')}
      title={t('pickers.pickAssetType')}
      searchPlaceholder={t('pickers.searchAssetType')}
      noMatchText={t('pickers.noAssetType')}
      thumbOf={({ category }) => <CategoryBadge category={category} size={40} />}
    />
  );
}

/** Who owns an asset: the whole household, or these members; none of both while nobody has been chosen. */
export type AssetOwnersChoice = { shared: boolean; ownerIds: readonly string[] };

type AssetOwnerFieldProps = AssetOwnersChoice & { onChange: (choice: AssetOwnersChoice) => void };

export function AssetOwnerField({ shared, ownerIds, onChange }: AssetOwnerFieldProps) {
  const t = useText();
  // Inside a Field the label comes from there, so that the box is announced like its field; the
  // default covers use without one.
  const { label = t('pickers.pickOwner') } = useField();
  const { members } = useApp();
  const [open, setOpen] = useState(false);
  // Somebody who was removed meanwhile owns nothing any more.
  const owners = members.filter(({ id }) => ownerIds.includes(id));
  // The first owner, or undefined if there is none. It stands for a sole owner only together with
  // the length check below.
  const [only] = owners;
  // Judged by the owners still found, so a choice made up entirely of removed members also reads
  // as nobody.
  const nobody = !shared && owners.length === 0;
  // Shared wins over any ids. Otherwise no owner gives the prompt, and owners give their names as
  // a list, so two owners appear as both names in the order of the members, not of the ticks.
  const title = shared
    ? t('dashboard.shared')
    : nobody
      ? t('pickers.pickOwnerFull')
      : listed(
          t,
          owners.map(({ name }) => name),
        );
  // Follows the same cases as the title, but tells one owner from several: one gets the text for a
  // single member, three get the co-owner text with a count of 3.
  const sub = shared
    ? t('pickers.allFamily')
    : nobody
      ? t('pickers.noneChosen')
      : owners.length === 1
        ? t('ownerSelect.memberSub')
        : t('pickers.coOwners', { count: owners.length });
  // The sheet is mounted only while open, so each opening starts its draft anew from the current
  // choice. It gets the ids of the owners found, so confirming also drops those of removed
  // members. The group picture serves for shared, for several owners and for nobody.
  return (
    <>
      <SelectBox label={label} chosen={`${title}, ${sub}`} onPress={() => setOpen(true)}>
        <RowPicture>
          {!shared && only && owners.length === 1 ? (
            <Avatar size={36} name={only.name} uri={only.avatar_url} />
          ) : (
            <Everybody />
          )}
        </RowPicture>
        <View style={styles.texts}>
          <Text numberOfLines={2} style={[text.title, nobody && styles.nobody]}>
            {title}
          </Text>
          <Text style={text.fine}>{sub}</Text>
        </View>
      </SelectBox>
      {open && (
        <OwnerSheet
          start={{ shared, ownerIds: owners.map(({ id }) => id) }}
          onChange={onChange}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  );
}

type OwnerSheetProps = {
  /**
   * Read once, as the first value of the sheet's state; later changes to it do not reach an open
   * sheet.
   */
  start: AssetOwnersChoice;
  onChange: (choice: AssetOwnersChoice) => void;
  onClose: () => void;
};

/**
 * The switch and the ticks change local state only. Closing without confirming discards them, and
 * the form keeps its former choice.
 */
function OwnerSheet({ start, onChange, onClose }: OwnerSheetProps) {
  const t = useText();
  const { members } = useApp();
  const [query, setQuery] = useState('');
  const [shared, setShared] = useState(start.shared);
  const [ownerIds, setOwnerIds] = useState(start.ownerIds);
  // Ticking 'b' on ['a'] gives ['a', 'b'], and ticking 'a' then gives ['b']. A new array is made
  // each time, because React skips an update that passes the same one.
  const toggle = (id: string) =>
    setOwnerIds(ownerIds.includes(id) ? ownerIds.filter((owner) => owner !== id) : [...ownerIds, id]);

  // Keeps shared and single owners from being reported together: if shared is on, the list goes
  // out empty. The ticks stay in the sheet until then, so switching shared on and off again brings
  // them back. Confirming with neither is possible and means nobody.
  function confirm() {
    onChange({ shared, ownerIds: shared ? [] : ownerIds });
    onClose();
  }

  // The search narrows only the members; the switch for shared stays in view. A ticked member
  // hidden by the search remains ticked and is included on confirmation. While shared is on, the
  // member rows are disabled and dimmed, since their ticks would not count.
  return (
    <Sheet
      visible
      onClose={onClose}
      title={t('pickers.pickOwner')}
      above={<SearchField value={query} onChange={setQuery} placeholder={t('pickers.searchOwner')} />}
    >
      <View style={styles.rows}>
        <OptionRow
          role="switch"
          aria-checked={shared}
          aria-label={t('ownerSelect.sharedLabel')}
          onPress={() => setShared(!shared)}
        >
          <RowPicture>
            <Everybody />
          </RowPicture>
          <Text style={[text.title, styles.texts]}>{t('ownerSelect.sharedLabel')}</Text>
          <SwitchPicture on={shared} />
        </OptionRow>
        {members
          .filter(({ name }) => matchesSearch([name], query))
          .map(({ id, name, avatar_url, relationship }) => {
            // May be empty, in which case the row says just that this is a member.
            const rel = relationLabel(relationship, t);
            return (
              <OptionRow
                key={id}
                role="checkbox"
                aria-checked={ownerIds.includes(id)}
                aria-label={name}
                disabled={shared}
                onPress={() => toggle(id)}
                style={shared && styles.disabled}
              >
                <RowPicture>
                  <Avatar size={36} name={name} uri={avatar_url} />
                </RowPicture>
                <View style={styles.texts}>
                  <Text style={text.title}>{name}</Text>
                  <Text style={text.fine}>
                    {rel ? t('pickers.personalWithRel', { rel }) : t('members.member')}
                  </Text>
                </View>
                <Checkbox checked={ownerIds.includes(id)} />
              </OptionRow>
            );
          })}
      </View>
      <Text style={text.fine}>{t('pickers.multiOwnerNote')}</Text>
      <Button title={t('common.confirm')} onPress={confirm} />
    </Sheet>
  );
}

const Everybody = () => (
  <View style={styles.everybody}>
    <Icon name="UsersThree" size={20} color={colors.forest} />
  </View>
);

/**
 * One flat value for name, category and owners, so the form around the card can keep it as a
 * single piece of state.
 */
export type NewAssetValue = AssetOwnersChoice & { name: string; category: AssetCategory };

type NewAssetCardProps = {
  title: string;
  value: NewAssetValue;
  onChange: (value: NewAssetValue) => void;
  onCancel: () => void;
  namePlaceholder: string;
  /** Why the name was refused. */
  refusal?: Refusal;
};

/** Makes an asset on the way, inside another form; that form checks the value and creates the asset. */
export function NewAssetCard({
  title,
  value,
  onChange,
  onCancel,
  namePlaceholder,
  refusal,
}: NewAssetCardProps) {
  // Each field sends the whole value with its own part replaced. The owner field's choice is
  // spread in, so shared and ownerIds change together and cannot drift apart. The refusal is shown
  // at the name alone.
  const t = useText();
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Text style={[text.title, styles.texts]}>{title}</Text>
        <TextLink title={t('common.cancel')} onPress={onCancel} />
      </View>
      <Field label={t('flow.invest.newAssetName')} refusal={refusal}>
        <Input
          value={value.name}
          onChangeText={(name) => onChange({ ...value, name })}
          placeholder={namePlaceholder}
        />
      </Field>
      <Field label={t('assetDetail.assetType')}>
        <AssetCategoryField
          value={value.category}
          onChange={(category) => onChange({ ...value, category })}
        />
      </Field>
      <Field label={t('assetForm.owner')}>
        <AssetOwnerField
          shared={value.shared}
          ownerIds={value.ownerIds}
          onChange={(owners) => onChange({ ...value, ...owners })}
        />
      </Field>
    </Card>
  );
}

/**
 * The texts style is used both for columns and for single titles: flex 1 takes up the free width,
 * which pushes a switch, checkbox or link to the end of its row, and minWidth 0 allows long text
 * to wrap instead of widening the row.
 */
const styles = StyleSheet.create({
  nobody: { color: colors.tertiary },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  everybody: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
  rows: { gap: spacing.sm },
  disabled: { opacity: 0.4 },
  card: { gap: spacing.md },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
});
