import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { Flag } from '@/ui/flag';
import { Icon, type IconName } from '@/ui/icon';
import { useLargeText, useRoomForWords } from '@/ui/large-text';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { colors, font, fontFamily, radius, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

type SettingsSectionProps = {
  title?: string;
  footer?: string;
  children: ReactNode;
  /** Of the box. */
  style?: StyleProp<ViewStyle>;
};

/** A titled group of rows in one box. */
export function SettingsSection({ title, footer, children, style }: SettingsSectionProps) {
  return (
    <View style={styles.section}>
      {title ? (
        <Text role="heading" aria-level={2} style={styles.sectionTitle}>
          {title}
        </Text>
      ) : null}
      <View style={[styles.box, style]}>
        <View style={styles.rows}>{children}</View>
      </View>
      {footer ? <Text style={styles.footer}>{footer}</Text> : null}
    </View>
  );
}

type SettingsRowProps = {
  left?: ReactNode;
  title: string;
  sub?: string;
  /** Before the line under the title. */
  flag?: string;
  /** Shown in the stacked form only. */
  value?: string;
  right?: ReactNode;
  /** Given, the row is one choice of its section, and the chosen one has a check mark. */
  checked?: boolean;
  /** Whether it is the choice that holds, which `right` marks. */
  selected?: boolean;
  onPress?: () => void;
  /** The line to the next row; the section cuts off that of its last one. */
  ruled?: boolean;
  /** The title as a small label over its value. */
  stacked?: boolean;
  disabled?: boolean;
  trailing?: string;
  style?: StyleProp<ViewStyle>;
};

export function SettingsRow({
  left,
  title,
  sub,
  flag,
  value,
  right,
  checked,
  selected,
  onPress,
  ruled = true,
  stacked = false,
  disabled = false,
  trailing,
  style,
}: SettingsRowProps) {
  const below = useLargeText() && trailing !== undefined; // Where there is no room beside the title.
  const room = useRoomForWords();
  const look = [
    styles.row,
    usePictureRow(),
    below && styles.wrapping,
    ruled && styles.ruled,
    disabled && styles.disabled,
    style,
  ];
  const content = (
    <>
      {left && <RowPicture>{left}</RowPicture>}
      {stacked ? (
        <View style={[styles.body, styles.stack]}>
          <Text style={styles.label}>{title}</Text>
          <Text style={[text.body, !value && styles.missing]}>{value ?? '—'}</Text>
          {sub ? <Text style={styles.sub}>{sub}</Text> : null}
        </View>
      ) : (
        <View style={[styles.body, below && room]}>
          <Text style={text.title}>{title}</Text>
          {sub ? (
            <View style={styles.line}>
              {flag && <Flag flag={flag} size={16} />}
              <Text style={styles.sub}>{sub}</Text>
            </View>
          ) : null}
        </View>
      )}
      {checked && <Icon name="Check" weight="bold" size={18} color={colors.forest} />}
      {checked === undefined &&
        (right ??
          (onPress && (
            <View style={styles.end}>
              {trailing ? <Text style={text.muted}>{trailing}</Text> : null}
              <Icon name="CaretRight" size={18} color={colors.slate} />
            </View>
          )))}
    </>
  );
  if (!onPress) return <View style={look}>{content}</View>;
  return (
    <Pressable
      role={checked === undefined ? 'button' : 'radio'}
      aria-checked={checked}
      {...(selected !== undefined && toggled(selected))}
      onPress={onPress}
      disabled={disabled}
      style={({ pressed }) => [look, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  );
}

/** For the left of a row. */
export function RowIcon({ name, color = colors.forest }: { name: IconName; color?: string }) {
  return (
    <View style={styles.icon}>
      <Icon name={name} size={20} color={color} />
    </View>
  );
}

/** How a row of a section looks whose content is its own. */
export const sectionRow = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    outlineOffset: -2, // The box cuts off what stands out of it.
  },
  pressed: { opacity: 0.6 },
});

const styles = StyleSheet.create({
  section: { gap: 8 },
  sectionTitle: {
    marginLeft: 4,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.slate,
  },
  box: {
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.lg,
    paddingHorizontal: 16,
    overflow: 'hidden',
  },
  // The box cuts off the divider of its last row, whichever that is.
  rows: { marginBottom: -StyleSheet.hairlineWidth },
  footer: { ...text.smallPrint, marginLeft: 4 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    minHeight: 56,
    paddingVertical: 14,
    outlineOffset: -2, // The box cuts off what stands out of it.
  },
  ruled: { borderBottomWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
  disabled: { opacity: 0.45 },
  pressed: { opacity: 0.6 },
  wrapping: { flexWrap: 'wrap', rowGap: 4 },
  body: { flex: 1, gap: 2 },
  stack: { gap: 4 },
  label: { fontSize: font.tiny, fontFamily: fontFamily.semibold, color: colors.tertiary },
  missing: { color: colors.tertiary },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  sub: { ...text.muted, flexShrink: 1, minWidth: 0, lineHeight: 18 },
  end: { flexDirection: 'row', alignItems: 'center', gap: 4, flexShrink: 0, marginLeft: 'auto' },
  icon: {
    width: 38,
    height: 38,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.mint,
  },
});
