import { type ReactNode, useDeferredValue, useState } from 'react';
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import type { AssetCategory } from '@/core/records';
import { useText } from '@/i18n/text';
import { AvatarImage } from '@/ui/avatar-image';
import { CatIcon } from '@/ui/category-icons';
import { fieldStyles } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { buildRows, type ImageChoice, type TileRow } from '@/ui/image-choice';
import { usePhoto } from '@/ui/photo-upload';
import { Picture } from '@/ui/picture';
import { ASSET_SETS, type ImageSet } from '@/ui/picture-sets';
import { PAGE_MAX_WIDTH, POPUP_MARGIN, POPUP_MAX_WIDTH, useResponsive } from '@/ui/responsive';
import { Sheet } from '@/ui/sheet';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

type DrawDefault = (size: number, radius: number) => ReactNode;

type AssetImageFieldProps = {
  value: ImageChoice;
  onChange: (choice: ImageChoice) => void;
  /** Whose icon is the default picture, unless `renderDefault` draws another. */
  category?: AssetCategory;
  renderDefault?: DrawDefault;
  defaultLabel?: string;
  caption?: string;
  sheetTitle?: string;
  sets?: readonly ImageSet[];
  allowUpload?: boolean;
};

const TILE = 64;
const TILE_GAP = 24;

function columnsOf(width: number, wide: boolean): number {
  const room = wide ? Math.min(width - 2 * POPUP_MARGIN, POPUP_MAX_WIDTH) : Math.min(width, PAGE_MAX_WIDTH);
  return Math.max(3, Math.floor((room - 2 * spacing.md + TILE_GAP) / (TILE + TILE_GAP)));
}

/** A record's picture: its default icon, one of the app's own pictures or a photo. The form stores the choice. */
export function AssetImageField({
  value,
  onChange,
  category,
  renderDefault = (size, corner) => (
    <View style={[styles.ground, { width: size, height: size, borderRadius: corner }]}>
      {category && <CatIcon category={category} size={Math.round(size * 0.4)} />}
    </View>
  ),
  defaultLabel,
  caption,
  sheetTitle,
  sets = ASSET_SETS,
  allowUpload = true,
}: AssetImageFieldProps) {
  const t = useText();
  const [open, setOpen] = useState(false);
  const title = sheetTitle ?? t('assetImage.sheetTitle');

  const { preparing, upload, drop } = usePhoto((base64) => choose({ kind: 'upload', base64 }));

  function choose(choice: ImageChoice) {
    drop();
    onChange(choice);
    setOpen(false);
  }

  return (
    <View style={styles.field}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={title}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [styles.opener, pressed && styles.pressed]}
      >
        <View>
          <Preview value={value} renderDefault={renderDefault} />
          {preparing && (
            <View style={styles.preparing}>
              <ActivityIndicator color={colors.forest} accessibilityLabel={t('common.loading')} />
            </View>
          )}
          <View style={styles.badge}>
            <Icon name={allowUpload ? 'Camera' : 'PencilSimple'} size={16} color={colors.forest} />
          </View>
        </View>
        <Text style={styles.caption}>{caption ?? t('assetImage.caption')}</Text>
      </Pressable>
      <Sheet visible={open} onClose={() => setOpen(false)} title={title}>
        <ScrollView
          nestedScrollEnabled
          keyboardShouldPersistTaps="handled"
          style={styles.list}
          contentContainerStyle={styles.listContent}
        >
          <Pressable
            {...toggled(value.kind === 'default')}
            onPress={() => choose({ kind: 'default' })}
            style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          >
            {renderDefault(44, 14)}
            <Text style={styles.rowLabel}>{defaultLabel ?? t('assetImage.defaultLabel')}</Text>
            {value.kind === 'default' && <Icon name="Check" weight="bold" size={18} color={colors.forest} />}
          </Pressable>
          <Tiles
            sets={sets}
            chosen={value.kind === 'preset' ? value.id : null}
            onChoose={(id) => choose({ kind: 'preset', id })}
          />
        </ScrollView>
        {allowUpload && <UploadRow preparing={preparing} onPress={() => void upload()} />}
      </Sheet>
    </View>
  );
}

function Preview({ value, renderDefault }: { value: ImageChoice; renderDefault: DrawDefault }) {
  const size = 88;
  const corner = 28;
  const box = { width: size, height: size, borderRadius: corner };
  if (value.kind === 'default') return renderDefault(size, corner);
  if (value.kind === 'upload')
    return (
      <Picture source={{ uri: `data:image/jpeg;base64,${value.base64}` }} contentFit="cover" style={box} />
    );
  return (
    <AvatarImage
      avatarUrl={value.kind === 'preset' ? value.id : value.url}
      style={box}
      fallback={renderDefault(size, corner)}
    />
  );
}

type TilesProps = { sets: readonly ImageSet[]; chosen: string | null; onChoose: (id: string) => void };

const firstRows = 4;

function Tiles({ sets, chosen, onChoose }: TilesProps) {
  const { width, wide } = useResponsive();
  const rows = buildRows(sets, columnsOf(width, wide));
  // The rest follows right after, so that the sheet opens without a stutter.
  const shown = useDeferredValue(rows, rows.slice(0, firstRows));
  return shown.map((row) => <Row key={row.key} row={row} chosen={chosen} onChoose={onChoose} />);
}

type RowProps = Omit<TilesProps, 'sets'> & { row: TileRow };

function Row({ row, chosen, onChoose }: RowProps) {
  const t = useText();
  if ('heading' in row) return <Text style={[fieldStyles.label, styles.heading]}>{t(row.heading)}</Text>;
  return (
    <View style={styles.tiles}>
      {row.tiles.map((tile, place) =>
        tile ? (
          <Pressable
            key={tile.id}
            {...toggled(tile.id === chosen)}
            accessibilityLabel={`${t(row.set)}, ${tile.id.replace(/^.*:/, '').replaceAll('_', ' ')}`}
            onPress={() => onChoose(tile.id)}
            style={({ pressed }) => [
              styles.tile,
              tile.id === chosen && styles.chosen,
              pressed && styles.pressed,
            ]}
          >
            <Picture source={tile.source} style={styles.picture} />
            {tile.id === chosen && (
              <View style={styles.tick}>
                <Icon name="Check" weight="bold" size={12} color={colors.forest} />
              </View>
            )}
          </Pressable>
        ) : (
          <View key={`${row.key} ${place}`} style={styles.noTile} />
        ),
      )}
    </View>
  );
}

function UploadRow({ preparing, onPress }: { preparing: boolean; onPress: () => void }) {
  const t = useText();
  return (
    <Pressable
      accessibilityRole="button"
      disabled={preparing}
      onPress={onPress}
      style={({ pressed }) => [styles.row, styles.upload, pressed && styles.pressed]}
    >
      {preparing ? (
        <ActivityIndicator color={colors.forest} accessibilityLabel={t('common.loading')} />
      ) : (
        <Icon name="Camera" size={22} color={colors.forest} />
      )}
      <Text style={styles.rowLabel}>{t('assetImage.upload')}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  field: { alignItems: 'center' },
  opener: { alignItems: 'center', gap: spacing.sm, padding: spacing.sm, borderRadius: radius.md },
  ground: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.neutral },
  preparing: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 28,
    backgroundColor: 'rgba(255,255,255,0.7)',
  },
  badge: {
    position: 'absolute',
    right: -4,
    bottom: -4,
    width: 32,
    height: 32,
    borderRadius: 16,
    borderWidth: 2,
    borderColor: colors.white,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.brightGreen,
  },
  caption: {
    fontSize: font.tiny,
    fontFamily: fontFamily.regular,
    color: colors.tertiary,
    textAlign: 'center',
  },
  list: { maxHeight: 420 },
  // With this gap the list ends in the middle of a row, which tells that there is more.
  listContent: { gap: TILE_GAP },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  rowLabel: { flex: 1, fontSize: font.body, fontFamily: fontFamily.medium, color: colors.ink },
  upload: {
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
  },
  heading: { marginBottom: -spacing.sm },
  tiles: { flexDirection: 'row', justifyContent: 'space-between' },
  tile: {
    width: TILE,
    height: TILE,
    padding: 6,
    borderWidth: 2,
    borderColor: 'transparent',
    borderRadius: 18,
    backgroundColor: colors.cloud,
  },
  noTile: { width: TILE },
  chosen: { borderColor: colors.brightGreen },
  picture: { flex: 1 },
  tick: {
    position: 'absolute',
    right: -6,
    bottom: -6,
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.brightGreen,
  },
  pressed: { opacity: 0.7 },
});
