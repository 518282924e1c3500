import type { IconName } from '@/ui/icon';
import { RowIcon, SettingsRow } from '@/ui/settings';
import { colors } from '@/ui/theme';

type ActionRowProps = { icon: IconName; title: string; sub: string; danger?: boolean; onPress: () => void };

/** Something to do, with what comes of it. */
export function ActionRow({ icon, danger = false, ...row }: ActionRowProps) {
  return (
    <SettingsRow left={<RowIcon name={icon} color={danger ? colors.danger : colors.forest} />} {...row} />
  );
}
