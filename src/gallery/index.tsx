/*
 * Gathers the kit's pages in one place: links to the single pages, then six of them in columns,
 * then framed windows on the web. The columns receive their own width through context, so that
 * what reads it can lay itself out for a column and not for the window. Frames load pages by
 * address, each with a window of its own.
 */
import { Link } from 'expo-router';
import type { ReactNode } from 'react';
import { Platform, ScrollView, Text, View } from 'react-native';

import { ContainerWidthContext, useResponsive } from '@/ui/responsive';
import { colors, spacing, text } from '@/ui/theme';

import Brand from './brand';
import Charts from './charts';
import Controls from './controls';
import Icons from './icons';
import Keypad from './keypad';
import Lists from './lists';

/**
 * Each name is also the route: the link puts a slash before it. A new page needs its name here to
 * be reachable from this list.
 */
const PAGES = [
  ...['controls', 'lists', 'keypad', 'charts', 'chrome', 'overlays', 'brand', 'icons', 'pictures'],
  ...['lock', 'household', 'pickers', 'wealth', 'health', 'goals', 'spending'],
];

/** What fills a window stands in one of its own; on a wide page `whole` takes all of it and shows its wide form. */
const WINDOWS = [
  { address: '/chrome', height: 2240, whole: true },
  { address: '/overlays?open=form', height: 760, whole: true },
  ...['toast', 'question', 'primer'].map((open) => ({
    address: `/overlays?open=${open}`,
    height: 760,
    whole: false,
  })),
];

/** The whole kit on one page, a column wide on a phone. */
export default function Gallery() {
  // Read above the provider below, so this is the width outside the columns.
  const { width, wide } = useResponsive();
  // Rounded down so that three columns fit on one line: a width of 1000 gives 333 each, 999 in
  // all, whereas 334 would need 1002 and wrap the third.
  const column = wide ? Math.floor(width / 3) : width;
  // The frames are limited to the web because `iframe` is a browser element with no native
  // counterpart.
  return (
    <ScrollView style={{ backgroundColor: colors.white }}>
      <Wrap>
        {PAGES.map((page) => (
          <Link key={page} href={`/${page}` as '/'} style={[text.body, { padding: spacing.sm }]}>
            {page}
          </Link>
        ))}
      </Wrap>
      <ContainerWidthContext value={column}>
        <Wrap>
          <View style={{ width: column }}>
            <Controls />
          </View>
          <View style={{ width: column }}>
            <Charts />
            <Brand />
          </View>
          <View style={{ width: column }}>
            <Lists />
            <Keypad />
            <Icons />
          </View>
        </Wrap>
      </ContainerWidthContext>
      {Platform.OS === 'web' && (
        <Wrap>
          {WINDOWS.map(({ address, height, whole }) => (
            <View key={address} style={{ width: whole ? width : column }}>
              <Text style={[text.muted, { padding: spacing.md }]}>{address}</Text>
              <iframe title={address} src={address} style={{ height, border: 0 }} />
            </View>
          ))}
        </Wrap>
      )}
    </ScrollView>
  );
}

/**
 * Has no gap on purpose of the sum above: any space between the columns would push the third onto
 * the next line.
 */
function Wrap({ children }: { children: ReactNode }) {
  return <View style={{ flexDirection: 'row', flexWrap: 'wrap' }}>{children}</View>;
}
