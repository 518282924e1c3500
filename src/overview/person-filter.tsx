import { useApp } from '@/core/app-state';
import { FILTER_ALL, OWNER_SHARED } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { Chip } from '@/ui';
import { FilterGroup, FilterSheet } from '@/ui/filters';
import { GlassIconButton } from '@/ui/glass-icon-button';
import { Icon } from '@/ui/icon';
import { colors } from '@/ui/theme';

/** Whose wealth the dashboard shows: `FILTER_ALL`, `OWNER_SHARED` or a member's id. */
type PersonFilterProps = { person: string; onChange: (person: string) => void };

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

export function PersonFilterSheet({
  person,
  onChange,
  visible,
  onClose,
}: PersonFilterProps & { visible: boolean; onClose: () => void }) {
  const t = useText();
  const { members } = useApp();
  const choices = [
    { id: FILTER_ALL, name: t('common.all') },
    { id: OWNER_SHARED, name: t('dashboard.shared') },
    ...members,
  ];
  return (
    <FilterSheet
      visible={visible}
      onClose={onClose}
      activeCount={person === FILTER_ALL ? 0 : 1}
      onClear={() => onChange(FILTER_ALL)}
    >
      <FilterGroup label={t('dashboard.viewByPerson')}>
        {choices.map(({ id, name }) => (
          <Chip key={id} label={name} active={id === person} onPress={() => onChange(id)} />
        ))}
      </FilterGroup>
    </FilterSheet>
  );
}
