import { useEffect, useRef, type ReactNode } from 'react';
import { Modal, ScrollView, StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import { sheetOpened } from '@/core/form-in-front';
import { Backdrop } from '@/ui/backdrop';
import { CloseButton } from '@/ui/close-button';
import { ConfirmHost } from '@/ui/confirm';
import { useCoveredHeight } from '@/ui/covered-height';
import { FieldContext, NO_FIELD } from '@/ui/field';
import { KeyboardAvoidingView } from '@/ui/keyboard';
import { usePageScroll } from '@/ui/page-scroll';
import { usePanelFocus } from '@/ui/panel-focus';
import { PullArea, PullDown } from '@/ui/pull-down';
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
import { colors, fontFamily, radius, spacing } from '@/ui/theme';
import { ToastHost } from '@/ui/toast';

/** As fast as it gets without overshooting, which would bare what lies below the sheet. */
const RISE = { damping: 28, stiffness: 240, mass: 0.8 };

type SheetHeaderProps = { title: string; onClose: () => void; right?: ReactNode };

export function SheetHeader({ title, onClose, right }: SheetHeaderProps) {
  return (
    <View style={styles.header}>
      <Text role="heading" style={styles.title}>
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
  /** Stays in place while the rest scrolls, like a search box. */
  above?: ReactNode;
  /** The same at the lower end: the buttons of a long form, which are then always in reach. */
  below?: ReactNode;
  children: ReactNode;
  /** Of the window height, on phones only. */
  maxHeightRatio?: number;
  /**
   * A page inside the sheet, told apart by its title; its heading and the back gesture lead back through its own
   * `onClose`. It begins at its top; the first page stays where it was.
   */
  sub?: { title: string; onClose: () => void };
  /** Turned on when something unfolds at the lower end, which may lie below the edge: the sheet scrolls there. */
  endUnfolded?: boolean;
};

/** A bottom sheet on phones, a centred popup when the window is wide. While it is hidden it costs nothing. */
export function Sheet({ visible, ...props }: SheetProps) {
  return visible ? (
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
  below,
  children,
  maxHeightRatio = 0.8,
  sub,
  endUnfolded = false,
}: Omit<SheetProps, 'visible'>) {
  const { height, wide } = useResponsive();
  const covered = useCoveredHeight();
  const { bottom } = useSafeAreaInsets();
  const offset = useSharedValue(height);
  const fade = useSharedValue(0);
  const hiddenOffset = wide ? 24 : height;
  const latestHidden = useRef(hiddenOffset);
  const closing = useRef(false);

  useEffect(sheetOpened, []);

  useEffect(() => {
    latestHidden.current = hiddenOffset;
  });

  // Not on a change of the height alone: a browser's keyboard changes it, and the sheet would rise anew at every input.
  useEffect(() => {
    closing.current = false;
    offset.set(latestHidden.current);
    offset.set(withSpring(0, RISE));
    fade.set(withTiming(1, { duration: 180 }));
  }, [wide, offset, fade]);

  function requestClose() {
    if (!closing.current) slideAway();
  }

  function slideAway() {
    closing.current = true;
    fade.set(withTiming(0, { duration: 160 }));
    offset.set(
      withTiming(hiddenOffset, { duration: 200 }, (finished) => {
        if (finished) scheduleOnRN(onClose);
      }),
    );
  }

  const rise = useAnimatedStyle(() => ({
    transform: [{ translateY: offset.get() }],
    opacity: wide ? fade.get() : 1,
  }));

  // A finger that catches the leaving sheet only delays it.
  function release(pulledDown: boolean) {
    if (pulledDown || closing.current) slideAway();
    else offset.set(withSpring(0, RISE));
  }

  const goBack = sub ? sub.onClose : requestClose;
  const heading = sub?.title ?? title;
  const { panel, focusFirst } = usePanelFocus(heading, sub !== undefined);
  const pageScroll = usePageScroll(sub?.title);
  const wasUnfolded = useRef(endUnfolded);
  const { ref: scrollView } = pageScroll;
  useEffect(() => {
    if (endUnfolded && !wasUnfolded.current) scrollView.current?.scrollToEnd();
    wasUnfolded.current = endUnfolded;
  }, [endUnfolded, scrollView]);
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
          onPress={requestClose}
        />
        <KeyboardAvoidingView
          pointerEvents="box-none"
          style={[styles.fill, wide ? styles.centred : styles.bottom, { marginBottom: covered }]}
        >
          <Animated.View
            ref={panel}
            accessibilityViewIsModal
            onAccessibilityEscape={goBack}
            style={[
              styles.panel,
              wide ? styles.popup : styles.sheet,
              { maxHeight: wide ? 0.9 * (height - 2 * POPUP_MARGIN) : height * maxHeightRatio },
              rise,
            ]}
          >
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
            {above && <View style={styles.above}>{above}</View>}
            <ScrollView
              {...pageScroll}
              showsVerticalScrollIndicator={false}
              keyboardShouldPersistTaps="handled"
              style={styles.scroll}
              contentContainerStyle={[
                styles.body,
                below
                  ? styles.bodyAbove
                  : !wide && { paddingBottom: Math.max(spacing.xl, bottom + spacing.sm) },
              ]}
            >
              {children}
            </ScrollView>
            {below && (
              <View style={[styles.below, !wide && { paddingBottom: spacing.md + bottom }]}>{below}</View>
            )}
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
  panel: { width: '100%', flexShrink: 1, backgroundColor: colors.white },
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
  title: { flex: 1, fontSize: 24, lineHeight: 30, fontFamily: fontFamily.displaySemibold, color: colors.ink },
  above: { gap: spacing.md, paddingHorizontal: spacing.md, paddingTop: spacing.sm },
  scroll: { flexGrow: 0, flexShrink: 1 },
  body: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xl },
  bodyAbove: { paddingBottom: spacing.md },
  below: { padding: spacing.md, paddingTop: 12, borderTopWidth: 1, borderColor: colors.border },
});
