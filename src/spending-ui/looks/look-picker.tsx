import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import type { Look, LookArt } from '@/spending/looks';
import { fieldStyles } from '@/ui/field';
import { TabBar } from '@/ui/tabs';
import { spacing } from '@/ui/theme';

import { HF_ICON_KEYS } from './illustration-art';
import { CellGrid, HfColorRow, HfGlyphGrid, RoundCell, useAfterOpening } from './look-choices';
import { HfGlyph } from './look-glyph';
import { LogoPicker, useLogoSearch } from './logo-picker';

type ArtKind = LookArt['kind'];

type HfLookPickerProps = {
  value: Look;
  onChange: (look: Look) => void;
  /** The kinds of art that the record may carry. */
  arts?: readonly ArtKind[];
  /** What the search for a logo starts with. */
  logoQuery?: string;
};

const noArts: readonly ArtKind[] = [];

export function HfLookPicker({ value, onChange, arts = noArts, logoQuery = '' }: HfLookPickerProps) {
  const t = useText();
  const [tab, setTab] = useState<'icon' | ArtKind>(
    value.art && arts.includes(value.art.kind) ? value.art.kind : 'icon',
  );
  const search = useLogoSearch(logoQuery);
  const tabLabels = { icon: t('flow.look.icon'), illus: t('flow.look.illus'), logo: t('flow.look.logo') };
  const tabs = (['icon', ...arts] as const).map((key) => ({ key, label: tabLabels[key] }));
  const choose = (change: Partial<Look>) => onChange({ ...value, ...change });

  return (
    <View style={styles.picker}>
      <View style={styles.preview}>
        <HfGlyph look={value} size={72} />
      </View>
      {arts.length > 0 && <TabBar tabs={tabs} active={tab} onChange={setTab} />}
      {tab !== 'logo' && (
        <View style={styles.section}>
          <Text style={fieldStyles.label}>{t('flow.look.color')}</Text>
          <HfColorRow value={value.color} onChange={(color) => choose({ color })} />
        </View>
      )}
      {tab === 'icon' && (
        <View style={styles.section}>
          <Text style={fieldStyles.label}>{t('flow.look.icon')}</Text>
          <HfGlyphGrid
            value={value.art ? null : value.glyph}
            color={value.color}
            onChange={(glyph) => choose({ glyph, art: null })}
          />
        </View>
      )}
      {tab === 'illus' && <IllustrationGrid value={value} onChange={(art) => choose({ art })} />}
      {tab === 'logo' && <LogoPicker value={value} search={search} onChange={(art) => choose({ art })} />}
    </View>
  );
}

const illustrationCell = 60;

function IllustrationGrid({ value, onChange }: { value: Look; onChange: (art: LookArt) => void }) {
  const shown = useAfterOpening(HF_ICON_KEYS);
  return (
    <CellGrid size={illustrationCell}>
      {shown.map((key) => (
        <RoundCell
          key={key}
          size={illustrationCell}
          label={key.replaceAll('_', ' ')}
          selected={value.art?.kind === 'illus' && value.art.key === key}
          color={value.color}
          onPress={() => onChange({ kind: 'illus', key })}
        >
          <HfGlyph look={{ ...value, art: { kind: 'illus', key } }} size={52} />
        </RoundCell>
      ))}
    </CellGrid>
  );
}

const styles = StyleSheet.create({
  picker: { gap: spacing.md },
  preview: { alignItems: 'center' },
  section: { gap: spacing.sm },
});
