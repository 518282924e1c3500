import { useDeferredValue, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { PLAIN_LOOK } from '@/spending/look-tables';
import type { Look, LookArt } from '@/spending/looks';
import { Chip } from '@/ui/badge';
import { fieldStyles, Input } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

import { HfGlyph } from './look-glyph';
import { type GroupLabel, initialLogoQuery, logoSections } from './logo-search';
import { HF_LOGO_GROUPS, HF_LOGO_KEYS, HF_LOGOS, type LogoGroup, type LogoKey } from './service-logos';

const entries = HF_LOGO_KEYS.map((key) => ({ key, ...HF_LOGOS[key] }));

function useGroupLabel(): GroupLabel {
  const t = useText();
  return (group) => t(`flow.logoGroup.${group}`);
}

/** The search outlives the logo tab, so it belongs to the whole picker. */
export function useLogoSearch(suggested: string) {
  const groupLabel = useGroupLabel();
  const [query, setQuery] = useState(() => initialLogoQuery(entries, suggested, groupLabel));
  const [group, setGroup] = useState<LogoGroup | null>(null);
  return { query, setQuery, group, setGroup };
}

type LogoPickerProps = {
  value: Look;
  search: ReturnType<typeof useLogoSearch>;
  onChange: (art: LookArt) => void;
};

export function LogoPicker({ value, search, onChange }: LogoPickerProps) {
  const t = useText();
  const groupLabel = useGroupLabel();
  const { query, setQuery, group, setGroup } = search;
  const found = logoSections(entries, HF_LOGO_GROUPS, { q: query, group, groupLabel });
  const sections = useDeferredValue(found, found.slice(0, 1));

  return (
    <View style={styles.picker}>
      <Input
        value={query}
        onChangeText={setQuery}
        placeholder={t('flow.look.logoSearch')}
        accessibilityLabel={t('flow.look.logoSearch')}
        autoCorrect={false}
        returnKeyType="search"
      />
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.chips}
      >
        <Chip label={t('common.all')} active={!group} onPress={() => setGroup(null)} />
        {HF_LOGO_GROUPS.map((key) => (
          <Chip
            key={key}
            label={groupLabel(key)}
            active={key === group}
            onPress={() => setGroup(key === group ? null : key)}
          />
        ))}
      </ScrollView>
      {found.length === 0 && <Text style={text.muted}>{t('flow.look.logoNone')}</Text>}
      {sections.map((section) => (
        <View key={section.group} style={styles.section}>
          {section.group !== '' && <Text style={fieldStyles.label}>{groupLabel(section.group)}</Text>}
          {section.keys.map((key) => (
            <LogoRow
              key={key}
              logo={key}
              groupLabel={section.group === '' ? groupLabel(HF_LOGOS[key].group) : undefined}
              selected={value.art?.kind === 'logo' && value.art.key === key}
              onPress={() => onChange({ kind: 'logo', key })}
            />
          ))}
        </View>
      ))}
    </View>
  );
}

type LogoRowProps = { logo: LogoKey; groupLabel?: string; selected: boolean; onPress: () => void };

function LogoRow({ logo, groupLabel, selected, onPress }: LogoRowProps) {
  const { label } = HF_LOGOS[logo];
  return (
    <Pressable
      {...toggled(selected)}
      accessibilityLabel={label}
      onPress={onPress}
      style={({ pressed }) => [styles.row, selected && styles.selected, pressed && styles.pressed]}
    >
      <HfGlyph look={{ ...PLAIN_LOOK, art: { kind: 'logo', key: logo } }} size={40} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
        {groupLabel ? <Text style={text.muted}>{groupLabel}</Text> : null}
      </View>
      {selected && <Icon name="Check" weight="bold" size={18} color={colors.forest} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  picker: { gap: spacing.md },
  chips: { gap: spacing.sm, paddingVertical: spacing.xs },
  section: { gap: spacing.xs },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 56,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.sm,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: radius.md,
  },
  selected: { borderColor: colors.green, backgroundColor: colors.mint },
  pressed: { opacity: 0.8 },
  texts: { flex: 1 },
  label: { fontSize: font.body, fontFamily: fontFamily.medium, color: colors.ink },
});
