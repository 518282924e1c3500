import { useEffect, useState, type ReactNode } from 'react';
import { Modal, ScrollView, StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { sheetOpened } from '@/core/form-in-front';
import { Backdrop } from '@/ui/backdrop';
import { CloseButton } from '@/ui/close-button';
import { ConfirmHost } from '@/ui/confirm';
import { useOpening } from '@/ui/covered';
import { useCoveredHeight } from '@/ui/covered-height';
import { FieldContext, NO_FIELD } from '@/ui/field';
import { useHeld } from '@/ui/held';
import { dragHidesKeyboard, KeyboardAvoidingView } from '@/ui/keyboard';
import { useTurningTap } from '@/ui/later-press';
import { popupMaxHeight, useMeasures } from '@/ui/low-window';
import { useOpenForm } from '@/ui/open-forms';
import { usePageScroll } from '@/ui/page-scroll';
import { usePanelFocus } from '@/ui/panel-focus';
import { PullArea, PullDown } from '@/ui/pull-down';
import { useRise } from '@/ui/rise';
import { useWholePages } from '@/ui/scrolls-whole';
import {
  PAGE_MAX_WIDTH,
  POPUP_BLUR,
  POPUP_DIM,
  POPUP_MARGIN,
  POPUP_MAX_WIDTH,
  SHEET_BLUR,
  SHEET_DIM,
  useResponsive,
} from '@/ui/responsive';
import { SheetBelowContext } from '@/ui/sheet-below';
import { SheetHold } from '@/ui/sheet-hold';
import { useFrame, useTallest, useUnfoldedEnd } from '@/ui/sheet-room';
import { useSlideAway } from '@/ui/slide-away';
import { colors, radius, spacing } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';
import { ToastHost } from '@/ui/toast';
import { UnsavedContext } from '@/ui/unsaved';

/** Of a title that is large already: twice the size, one long word would leave the closing button no room. */
const TITLE_MAX_PERCENT = 140;

type SheetHeaderProps = { title: string; onClose: () => void; right?: ReactNode };

function SheetHeader({ title, onClose, right }: SheetHeaderProps) {
  const fit = useMeasures();
  return (
    <View style={styles.header}>
      <Text
        role="heading"
        maxFontSizeMultiplier={fit(TITLE_MAX_PERCENT, 100) / 100}
        style={[styles.title, titleFace(title)]}
      >
        {title}
      </Text>
      {right ?? <CloseButton onPress={onClose} hitSlop={10} />}
    </View>
  );
}

type SheetProps = {
  visible: boolean;
  /** Called once the sheet has closed itself; the caller then clears `visible`. */
  onClose: () => void;
  title?: string;
  /** In place of the close button. */
  headerRight?: ReactNode;
  /** Stays in place while the rest scrolls or gets shorter, like a search box. */
  above?: ReactNode;
  /** The same at the lower end: the buttons of a long form, which are then always in reach. See also `SheetBelow`. */
  below?: ReactNode;
  children: ReactNode;
  /** Of the window height, on phones only. */
  maxHeightRatio?: number;
  /**
   * A page inside the sheet, told apart by its title; its heading and the back gesture lead back through its own
   * `onClose`. It begins at its top; the first page stays where it was.
   */
  sub?: { title: string; onClose: () => void };
  /** Tells pages apart that have the same title, so that each opens ready for the keyboard. */
  page?: string;
  /** While its owner saves, nothing in the sheet can be changed: it would be lost. A save from inside holds it by itself. */
  busy?: boolean;
  /** Turned on when something unfolds at the lower end, which may lie below the edge: the sheet scrolls there. */
  endUnfolded?: boolean;
};

/** A bottom sheet on phones, a centred popup when the window is wide. While it is hidden it costs nothing. */
export function Sheet({ visible, ...props }: SheetProps) {
  const opening = useOpening(visible);
  return opening ? (
    <FieldContext value={NO_FIELD}>
      <OpenSheet {...props} />
    </FieldContext>
  ) : null;
}

function OpenSheet({
  onClose,
  title,
  headerRight,
  above,
  below: given,
  children,
  maxHeightRatio = 0.8,
  sub,
  page,
  busy = false,
  endUnfolded = false,
}: Omit<SheetProps, 'visible'>) {
  const { height, wide } = useResponsive();
  const covered = useCoveredHeight();
  const { top, bottom } = useSafeAreaInsets();
  const fit = useMeasures();
  const gap = fit(spacing.md, spacing.sm);
  const maxHeight = wide ? popupMaxHeight(height) : height * maxHeightRatio;
  const hiddenOffset = wide ? 24 : height;

  const heading = sub?.title ?? title;
  const onTop = sub !== undefined;
  const shown = `${heading} ${page} ${onTop}`;
  const [placed, placeBelow] = useState<ReactNode>(null);
  const below = given || placed;
  const { panel, focusFirst } = usePanelFocus(`${heading} ${page}`, onTop);
  const { whole, measured } = useFrame({ above: !!above, below: !!below, gap, maxHeight });
  const { tallest, noteHeight } = useTallest(shown, !!above);
  const pageScroll = usePageScroll(sub?.title, wide || below ? 0 : bottom);
  useWholePages(panel, `${sub?.title} ${page}`, onTop);
  useUnfoldedEnd(pageScroll.ref, endUnfolded);

  // The panel rises like a curtain over content that stands still: what is tapped is what was seen.
  const { curtain, fade } = useRise({ content: panel, hiddenOffset, wide });
  const { offset, close, release } = useSlideAway({ hiddenOffset, wide, fade, onClosed: onClose });
  const rise = useAnimatedStyle(() => ({
    transform: [{ translateY: offset.get() + curtain.get() }],
    opacity: wide ? fade.get() : 1,
  }));
  const still = useAnimatedStyle(() => ({ transform: [{ translateY: -curtain.get() }] }));
  const goBack = sub ? sub.onClose : close;

  useEffect(sheetOpened, []);
  const unsaved = useOpenForm(onClose);
  const [saving, setSaving] = useState(false);
  const held = useHeld(busy || saving);
  const isTurningTap = useTurningTap(shown);
  return (
    <Modal
      transparent
      animationType="none"
      statusBarTranslucent
      navigationBarTranslucent
      onShow={focusFirst}
      onRequestClose={goBack}
      aria-label={heading}
    >
      <PullArea style={styles.fill}>
        <Backdrop
          dim={wide ? POPUP_DIM : SHEET_DIM}
          blur={wide ? POPUP_BLUR : SHEET_BLUR}
          fade={fade}
          page={shown}
          onPress={() => !unsaved.any() && close()}
        />
        <KeyboardAvoidingView
          pointerEvents="box-none"
          keyboardVerticalOffset={wide ? 0 : -bottom} // It may cover what keeps clear of the system's own bar.
          style={[
            styles.fill,
            wide ? styles.centred : [styles.bottom, { paddingTop: top }],
            { marginBottom: covered },
          ]}
        >
          <Animated.View
            accessibilityViewIsModal
            onAccessibilityEscape={goBack}
            style={[styles.panel, wide ? styles.popup : styles.sheet, { maxHeight }, whole, rise]}
          >
            <Animated.View ref={panel} style={[whole ? styles.whole : styles.content, still]}>
              <PullDown
                enabled={!wide}
                offset={offset}
                onRelease={release}
                style={wide ? styles.popupHead : styles.sheetHead}
              >
                {!wide && <View style={styles.handle} />}
                {heading ? (
                  <SheetHeader title={heading} onClose={goBack} right={sub ? undefined : headerRight} />
                ) : null}
              </PullDown>
              <View
                {...held}
                onStartShouldSetResponderCapture={isTurningTap}
                onLayout={({ nativeEvent }) => measured('head', nativeEvent.layout.y)}
                style={whole ? styles.whole : styles.content}
              >
                <UnsavedContext value={unsaved}>
                  {above && (
                    <View
                      onLayout={({ nativeEvent }) => measured('above', nativeEvent.layout.height)}
                      style={styles.above}
                    >
                      {above}
                    </View>
                  )}
                  <ScrollView
                    {...pageScroll}
                    {...(above && dragHidesKeyboard)}
                    showsVerticalScrollIndicator={false}
                    keyboardShouldPersistTaps="handled"
                    onContentSizeChange={noteHeight}
                    style={[
                      whole ? styles.whole : styles.content,
                      !whole && tallest > 0 && { height: tallest },
                    ]}
                    contentContainerStyle={[
                      { gap, paddingVertical: gap, paddingHorizontal: spacing.md },
                      !below && {
                        paddingBottom: Math.max(fit(spacing.xl, spacing.md), wide ? 0 : bottom + spacing.sm),
                      },
                    ]}
                  >
                    <SheetBelowContext value={placeBelow}>
                      <SheetHold value={setSaving}>{children}</SheetHold>
                    </SheetBelowContext>
                  </ScrollView>
                  {below && (
                    <View
                      onLayout={({ nativeEvent }) => measured('below', nativeEvent.layout.height)}
                      style={[
                        styles.below,
                        { paddingTop: fit(12, 8), paddingBottom: wide ? gap : gap + bottom },
                      ]}
                    >
                      {below}
                    </View>
                  )}
                </UnsavedContext>
              </View>
            </Animated.View>
          </Animated.View>
        </KeyboardAvoidingView>
        <ToastHost />
        <ConfirmHost />
      </PullArea>
    </Modal>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  bottom: { justifyContent: 'flex-end', alignItems: 'center' },
  centred: { justifyContent: 'center', alignItems: 'center', padding: POPUP_MARGIN },
  panel: { width: '100%', flexShrink: 1, overflow: 'hidden', backgroundColor: colors.white },
  content: { flexGrow: 0, flexShrink: 1 },
  whole: { flexGrow: 0, flexShrink: 0 },
  sheet: {
    maxWidth: PAGE_MAX_WIDTH,
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
    borderWidth: 1,
    borderBottomWidth: 0,
    borderColor: 'rgba(255,255,255,0.8)',
    boxShadow: '0px -6px 24px rgba(22,51,0,0.18)',
  },
  popup: {
    maxWidth: POPUP_MAX_WIDTH,
    borderRadius: radius.xl,
    boxShadow: '0px 12px 32px rgba(22,51,0,0.22)',
  },
  sheetHead: { paddingTop: 10, gap: 10 },
  popupHead: { paddingTop: spacing.md },
  handle: { width: 40, height: 5, borderRadius: 3, alignSelf: 'center', backgroundColor: colors.border },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingBottom: spacing.sm,
  },
  title: {
    flex: 1,
    minWidth: 0,
    fontSize: 24,
    lineHeight: 30,
    color: colors.ink,
  },
  above: { gap: spacing.md, paddingHorizontal: spacing.md, paddingTop: spacing.sm },
  below: { paddingHorizontal: spacing.md, borderTopWidth: 1, borderColor: colors.border },
});
