import { type ComponentProps, useContext } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { PageColumnContext } from '@/ui/page-column';
import { usePageEnd } from '@/ui/page-end';
import { usePageSides } from '@/ui/page-sides';
import { useResponsive, WIDE_GUTTER, widePageColumn } from '@/ui/responsive';

/**
 * What a pushed screen scrolls; a tap on a control counts while the keyboard is up. On a screen that has the whole window
 * it is as wide as the columns of a record.
 */
export function PageScrollView({
  style,
  contentContainerStyle,
  ...props
}: ComponentProps<typeof ScrollView>) {
  const { wide } = useResponsive();
  const isFull = useContext(PageColumnContext) === null;
  const content = usePageEnd(contentContainerStyle);
  const sides = usePageSides({
    style,
    contentContainerStyle: isFull ? [content, wide && styles.wide, widePageColumn] : content,
  });
  return <ScrollView keyboardShouldPersistTaps="handled" {...props} {...sides} />;
}

const styles = StyleSheet.create({ wide: { paddingHorizontal: WIDE_GUTTER } });
