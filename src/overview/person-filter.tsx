/*
 * Lets the user narrow the dashboard to one person, with a button to open the choice and a sheet
 * to make it. Neither keeps the choice: both are given `person`, and the sheet hands a new one to
 * `onChange`, so the caller has to store it and pass it back.
 */
import { useApp } from '@/core/app-state';
import { FILTER_ALL, OWNER_SHARED } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { FilterChips, FilterSheet } from '@/ui/filters';
import { GlassIconButton } from '@/ui/glass-icon-button';
import { Icon } from '@/ui/icon';
import { colors } from '@/ui/theme';

/** Whose wealth the dashboard shows: `FILTER_ALL`, `OWNER_SHARED` or a member's id. */
type PersonFilterProps = { person: string; onChange: (person: string) => void };

/**
 * The mark is a colour for a narrowed view and `false` for `FILTER_ALL`.
 */
export function PersonFilterButton({ person, onPress }: { person: string; onPress: () => void }) {
  const t = useText();
  return (
    <GlassIconButton
      accessibilityLabel={t('dashboard.filterByPerson')}
      onPress={onPress}
      mark={person !== FILTER_ALL && colors.brightGreen}
    >
      <Icon name="FunnelSimple" size={20} color={colors.forest} />
    </GlassIconButton>
  );
}

/**
 * One choice holds at a time, so the count is 0 or 1, and clearing means choosing `FILTER_ALL`.
 * Member ids share one key space with the two constants and must differ from both.
 */
export function PersonFilterSheet({
  person,
  onChange,
  visible,
  onClose,
}: PersonFilterProps & { visible: boolean; onClose: () => void }) {
  const t = useText();
  const { members } = useApp();
  return (
    <FilterSheet
      visible={visible}
      onClose={onClose}
      activeCount={person === FILTER_ALL ? 0 : 1}
      onClear={() => onChange(FILTER_ALL)}
    >
      <FilterChips
        label={t('dashboard.viewByPerson')}
        value={person}
        options={[
          { key: FILTER_ALL, label: t('common.all') },
          { key: OWNER_SHARED, label: t('dashboard.shared') },
          ...members.map(({ id, name }) => ({ key: id, label: name })),
        ]}
        onChange={onChange}
      />
    </FilterSheet>
  );
}
