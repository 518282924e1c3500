import { useContext } from 'react';
import { useWindowDimensions, type ScrollViewProps } from 'react-native';

import { PageColumnContext } from '@/ui/page-column';
import { pageColumn } from '@/ui/responsive';

type Styles = Pick<ScrollViewProps, 'style' | 'contentContainerStyle'>;

/** The scroll view of a narrow page is as wide as the window, so that the wheel works everywhere; its content is not. */
export function usePageSides({ style, contentContainerStyle }: Styles): Styles {
  const column = useContext(PageColumnContext);
  const { width } = useWindowDimensions();
  if (column === null || column >= width) return { style, contentContainerStyle };
  return {
    // Not by margins: what pulls the page down takes on the same style, and they would count twice.
    style: [style, { alignSelf: 'center', width }],
    contentContainerStyle: [pageColumn, { maxWidth: column }, contentContainerStyle],
  };
}
