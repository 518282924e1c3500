import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { Checkbox } from '@/ui/choice';
import { useLargeText } from '@/ui/large-text';
import { sectionRow, SettingsRow, SettingsSection } from '@/ui/settings';
import { Switch } from '@/ui/switch';
import { text } from '@/ui/theme';

import { FieldWarning } from '../field-warning';
import type { WalletLimit } from './category-scope';

type CategoryWalletsFieldProps = WalletLimit & {
  onChange: (changed: Partial<WalletLimit>) => void;
  /** Nothing is ticked that could be. */
  refused: boolean;
};

/** Where a category is offered: in every wallet or in some. */
export function CategoryWalletsField({ everywhere, ticked, onChange, refused }: CategoryWalletsFieldProps) {
  const t = useText();
  const { writableWallets } = useHf();
  const large = useLargeText();

  function toggle(id: string) {
    onChange({ ticked: ticked.includes(id) ? ticked.filter((one) => one !== id) : [...ticked, id] });
  }

  return (
    <SettingsSection>
      <SettingsRow
        title={t('flow.cats.scopeLabel')}
        sub={everywhere ? t('flow.cats.scopeAllSub') : undefined}
        right={
          <View style={[styles.switch, large && styles.stacked]}>
            <Text style={text.muted}>{t('flow.cats.scopeAll')}</Text>
            <Switch
              label={`${t('flow.cats.scopeLabel')}: ${t('flow.cats.scopeAll')}`}
              value={everywhere}
              onChange={(on) => onChange({ everywhere: on })}
            />
          </View>
        }
      />
      {!everywhere &&
        writableWallets.map(({ id, name }) => (
          <Pressable
            key={id}
            role="checkbox"
            aria-checked={ticked.includes(id)}
            aria-label={name}
            onPress={() => toggle(id)}
            style={({ pressed }) => [sectionRow.row, styles.wallet, pressed && sectionRow.pressed]}
          >
            <Checkbox checked={ticked.includes(id)} />
            <Text style={[text.body, styles.name]}>{name}</Text>
          </Pressable>
        ))}
      {refused && (
        <View style={styles.warning}>
          <FieldWarning>{t('flow.cats.scopeNeedOne')}</FieldWarning>
        </View>
      )}
    </SettingsSection>
  );
}

const styles = StyleSheet.create({
  switch: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  stacked: { flexDirection: 'column', alignItems: 'flex-end', maxWidth: '40%' },
  wallet: { minHeight: 48 },
  name: { flex: 1 },
  warning: { paddingVertical: 12 },
});
