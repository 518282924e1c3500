/*
 * Lets the user pick what a goal is for, as the first of two steps. The entries come from
 * GOAL_TEMPLATES, their words from translation keys built on the template's id, and a press hands
 * the whole template to onPick. One flag, `wide`, switches the page between a column of rows and a
 * wrapping grid, whose card width useCardWidth works out from the window.
 */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { KeyboardScrollView } from '@/ui/keyboard';
import { PressScale } from '@/ui/press-scale';
import { formColumn, useResponsive, WIDE_GUTTER, WIDE_PAGE_MAX_WIDTH, widePageColumn } from '@/ui/responsive';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { cardFrame, colors, spacing, text } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';

import { GOAL_TEMPLATES } from '../templates';
import { StepLabel } from './step-label';

type Template = (typeof GOAL_TEMPLATES)[number];
type TemplatePickerProps = { hasRetirement: boolean; onPick: (template: Template) => void };

/** What the goal is for: rows on a phone, cards on a wide window. */
export function TemplatePicker({ hasRetirement, onPick }: TemplatePickerProps) {
  const t = useText();
  const { wide } = useResponsive();
  // Runs on a phone as well, where its result goes unused, because hooks must be called in the
  // same order on every render.
  const cardWidth = useCardWidth();
  const pictureRow = usePictureRow();
  const question = t('goals.pickTemplate');
  return (
    <KeyboardScrollView contentContainerStyle={[styles.page, wide ? styles.widePage : formColumn]}>
      <View style={styles.head}>
        <StepLabel step={1} />
        <Text role="heading" aria-level={2} style={[text.pageTitle, titleFace(question)]}>
          {question}
        </Text>
      </View>
      <View style={wide ? styles.grid : styles.rows}>
        {GOAL_TEMPLATES.map((template) => {
          const title = t(`goals.tpl.${template.id}.title`);
          const sub = t(`goals.tpl.${template.id}.sub`);
          // An existing retirement goal changes just the line under the title; the entry can still
          // be pressed and hands over its template.
          const exists = hasRetirement && template.goalType === 'Retirement';
          return (
            <PressScale
              key={template.id}
              accessibilityRole="button"
              accessibilityLabel={`${title}. ${sub}`}
              onPress={() => onPick(template)}
              style={[styles.entry, wide ? [styles.card, { width: cardWidth }] : [styles.row, pictureRow]]}
            >
              <RowPicture>
                <View style={[styles.circle, wide && styles.largeCircle]}>
                  <Icon name={template.icon} size={wide ? 30 : 22} color={colors.forest} />
                </View>
              </RowPicture>
              <View style={!wide && styles.texts}>
                <Text style={[text.title, wide && styles.centred]}>{title}</Text>
                <Text style={[text.fine, wide && styles.centred]}>
                  {exists ? t('goals.alreadyExists') : sub}
                </Text>
              </View>
              {!wide && <Icon name="CaretRight" size={18} color={colors.slate} />}
            </PressScale>
          );
        })}
      </View>
    </KeyboardScrollView>
  );
}

const GAP = 16;
const MIN_CARD = 230;

function useCardWidth(): number {
  const { width } = useWindowDimensions();
  // The gutters are those of styles.widePage; if one changes without the other, the cards wrap or
  // leave a strip empty.
  const room = Math.min(width, WIDE_PAGE_MAX_WIDTH) - 2 * WIDE_GUTTER;
  // The last card needs no gap after it, hence `room + GAP`: a room of 1000 gives 1016 / 246, so 4
  // columns. Below a room of 476 there are still two, narrower than MIN_CARD.
  const columns = Math.max(2, Math.floor((room + GAP) / (MIN_CARD + GAP)));
  // Four columns in 1000 share 1000 - 48 = 952, so 238 each. Rounded down, since a row slightly
  // too wide would wrap its last card.
  return Math.floor((room - GAP * (columns - 1)) / columns);
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  widePage: { ...widePageColumn, paddingHorizontal: WIDE_GUTTER },
  head: { gap: spacing.xs },
  rows: { gap: 12 },
  // A zoomed browser's window is up to half a point narrower than it says; the last card must not wrap for that.
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP, marginRight: -1 },
  entry: {
    alignItems: 'center',
    gap: 12,
    padding: spacing.md,
    ...cardFrame,
  },
  row: { flexDirection: 'row' },
  card: { justifyContent: 'center', minHeight: 176 },
  circle: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 32,
    backgroundColor: colors.mint,
  },
  largeCircle: { width: 64, height: 64 },
  texts: { flex: 1, gap: 2 },
  centred: { textAlign: 'center' },
});
