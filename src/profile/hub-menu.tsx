import { type Href, useRouter } from 'expo-router';

import { type TextKey, useText } from '@/i18n/text';
import { Icon, type IconName } from '@/ui/icon';
import { colors } from '@/ui/theme';

import { MenuRow, MenuSection } from './menu';

/** Opens a screen or does something else; without either it only informs. */
type HubRow = readonly [
  icon: IconName,
  title: TextKey,
  sub: string,
  opens?: Href | (() => void),
  flag?: string,
];

/** Leaves out the rows that are false. */
export function HubMenu({ title, rows }: { title: TextKey; rows: readonly (HubRow | false)[] }) {
  const t = useText();
  const router = useRouter();
  const shown = rows.filter((row) => row !== false);
  return (
    <MenuSection title={t(title)}>
      {shown.map(([icon, name, sub, opens, flag]) => (
        <MenuRow
          key={name}
          icon={<Icon name={icon} size={22} color={colors.forest} />}
          title={t(name)}
          sub={sub}
          flag={flag}
          onPress={typeof opens === 'function' ? opens : opens && (() => router.push(opens))}
        />
      ))}
    </MenuSection>
  );
}
