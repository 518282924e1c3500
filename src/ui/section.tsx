import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { useRoomForWords } from '@/ui/large-text';
import { UnderlineTabs, type TabItem } from '@/ui/tabs';
import { cardFrame, colors, spacing, text } from '@/ui/theme';

export function ScreenBackground({
  children,
  style,
}: {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}) {
  return <View style={[styles.screen, style]}>{children}</View>;
}

/** A titled card of a page. */
export function Section({
  title,
  right,
  children,
}: {
  title?: string;
  right?: ReactNode;
  children?: ReactNode;
}) {
  return (
    <View style={styles.card}>
      {(title || right) && (
        <View style={styles.head}>
          {title ? <SectionTitle beside>{title}</SectionTitle> : <View />}
          {right}
        </View>
      )}
      {children}
    </View>
  );
}

type TabCardProps<Key extends string> = {
  tabs: readonly TabItem<Key>[];
  active: Key;
  onChange: (key: Key) => void;
  title?: string;
  children?: ReactNode;
};

/** The same card, opened by a strip of tabs along its top edge. */
export function TabCard<Key extends string>({ title, children, ...tabs }: TabCardProps<Key>) {
  return (
    <View style={[styles.card, styles.clipped]}>
      <UnderlineTabs {...tabs} bleed={spacing.md} />
      {title ? <SectionTitle>{title}</SectionTitle> : null}
      {children}
    </View>
  );
}

function SectionTitle({ children, beside }: { children?: string; beside?: boolean }) {
  const room = useRoomForWords();
  return (
    <Text role="heading" aria-level={2} style={[text.h4, beside && [styles.title, room]]}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.white },
  card: {
    gap: spacing.md,
    padding: spacing.md,
    ...cardFrame,
  },
  clipped: { overflow: 'hidden' },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
  },
  title: { minWidth: 0 },
});
