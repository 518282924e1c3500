import { useEffect, useRef, useState } from 'react';
import {
  Pressable,
  ScrollView,
  type ScrollViewInstance,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from 'react-native';

import { useText } from '@/i18n/text';
import { INTRO_IMAGES } from '@/ui/illustrations';
import { Picture } from '@/ui/picture';
import { useReduceMotion } from '@/ui/reduce-motion';
import { colors, fontFamily, spacing } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';

import type { introPages } from './intro';
import { SPLASH_HOLD_MS } from './splash-times';

type PagesProps = {
  pages: ReturnType<typeof introPages>;
  page: number;
  onPage: (page: number) => void;
};

/** Without a scroll event for so long, in milliseconds, the pages have come to rest, or the device is busy. */
const restMs = 90;

/** A page as low as that, as of a phone held sideways, has no room for its picture above the slogan. */
const LOW = 200;
/** A page less wide is that of a zoomed window. */
const NARROW = 300;

/** Never breaks, so that no line holds a single word. */
const lastSpace = / (?=\S+$)/;

export function IntroPager({ pages, page, onPage }: PagesProps) {
  const t = useText();
  const window = useWindowDimensions();
  const reduced = useReduceMotion();
  const [measured, setMeasured] = useState<{ width: number; height: number }>();
  const width = measured?.width ?? window.width;
  const height = measured?.height ?? window.height;
  const beside = height < LOW && width > 3 * height;
  const scroll = useRef<ScrollViewInstance>(null);
  const offset = useRef(0);
  /** Chosen by its dot and on its way into view. */
  const coming = useRef<number>(undefined);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  const started = useStarted();
  useEffect(() => () => clearTimeout(rest.current), []);

  useEffect(() => {
    if (Math.round(offset.current / width) === page) return;
    coming.current = page;
    scroll.current?.scrollTo({ x: page * width, animated: !reduced });
  }, [page, width, reduced]);

  function settle() {
    const place = Math.round(offset.current / width);
    const chosen = coming.current ?? place;
    if (place !== chosen) return scroll.current?.scrollTo({ x: chosen * width, animated: !reduced });
    coming.current = undefined;
    onPage(place);
  }

  return (
    <ScrollView
      ref={scroll}
      horizontal
      pagingEnabled
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      onLayout={({ nativeEvent: { layout } }) => {
        if (layout.width > 0) setMeasured(layout); // Under another screen a browser gives it no room.
      }}
      onTouchStart={() => {
        coming.current = undefined;
      }}
      onScroll={({ nativeEvent }) => {
        offset.current = nativeEvent.contentOffset.x;
        clearTimeout(rest.current);
        rest.current = setTimeout(settle, restMs);
      }}
      style={styles.pager}
    >
      {pages.map(({ key, slogan }, place) => (
        <View
          key={key}
          aria-hidden={place !== page}
          style={[styles.page, { width, height: measured?.height }, beside && styles.low]}
        >
          <View style={[styles.picture, beside && { width: height, height }]}>
            {(started || place <= page) && (
              <Picture source={INTRO_IMAGES[key]} style={StyleSheet.absoluteFill} />
            )}
          </View>
          {/* Large already: enlarged further, it would leave the picture no room. */}
          <Text
            role="heading"
            allowFontScaling={false}
            style={[
              styles.slogan,
              beside && styles.besidePicture,
              width < NARROW && styles.small,
              titleFace(t(slogan)),
            ]}
          >
            {t(slogan).replace(lastSpace, '\u00a0')}
          </Text>
        </View>
      ))}
    </ScrollView>
  );
}

/** Until the launch splash goes, the pictures of later pages would only keep the first one waiting. */
function useStarted(): boolean {
  const [started, setStarted] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setStarted(true), SPLASH_HOLD_MS);
    return () => clearTimeout(timer);
  }, []);
  return started;
}

export function PageDots({ pages, page, onPage }: PagesProps) {
  const t = useText();
  return (
    <View style={styles.dots}>
      {pages.map(({ key, slogan }, place) => (
        <Pressable
          key={key}
          accessibilityRole="button"
          accessibilityLabel={t(slogan)}
          aria-current={place === page ? 'step' : undefined}
          onPress={() => onPage(place)}
          style={styles.dotArea}
        >
          <View style={[styles.dot, place === page && styles.current]} />
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  pager: { flex: 1 },
  page: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.lg,
    paddingHorizontal: spacing.lg,
  },
  low: { flexDirection: 'row' },
  picture: { width: 300, height: 300, maxWidth: '100%', flexShrink: 1 },
  slogan: {
    minHeight: 80, // One line takes the room of two, so that all pictures stand at one height.
    fontSize: 32,
    lineHeight: 40,
    fontFamily: fontFamily.displaySemibold,
    color: colors.ink,
    textAlign: 'center',
    flexShrink: 0, // The picture gives way.
  },
  besidePicture: { minHeight: 0, flexShrink: 1 },
  small: { fontSize: 24, lineHeight: 30 },
  dots: { flexDirection: 'row', justifyContent: 'center' },
  dotArea: { minWidth: 24, height: 44, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 4 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.grey200 },
  current: { width: 22, backgroundColor: colors.brightGreen },
});
