import {
  createContext,
  useCallback,
  useContext,
  useEffect,
  useId,
  useMemo,
  useRef,
  useState,
  type ReactNode,
} from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { DialogCard } from '@/ui/dialog-card';
import { SYSTEM } from '@/ui/illustrations';
import { useLargeText, useRoomForTexts } from '@/ui/large-text';
import { useActiveHost, useNoHost, useOverlayHosts, type OverlayHosts } from '@/ui/overlay-hosts';
import { Picture, type PictureSource } from '@/ui/picture';
import { buttonGap, colors, font, fontFamily, spacing } from '@/ui/theme';

export type ConfirmOptions = {
  title: string;
  message?: string;
  /** The question illustration without it. */
  image?: PictureSource;
  confirmLabel?: string;
  cancelLabel?: string;
  danger?: boolean;
  /** A notice with a single button. */
  dismissOnly?: boolean;
};

/** Null: the question was left without an answer, as by the phone's Back. */
type Answer = boolean | null;
export type Confirm = (options: ConfirmOptions) => Promise<Answer>;

type ConfirmStage = {
  hosts: OverlayHosts;
  opts: ConfirmOptions | null;
  visible: boolean;
  close: (answer: Answer) => void;
};

const ConfirmContext = createContext<Confirm | null>(null);
const StageContext = createContext<ConfirmStage | null>(null);

function inside<T>(value: T | null): T {
  if (value === null) throw new Error('useConfirm phải nằm trong <ConfirmProvider>');
  return value;
}

/** Asks one question; true only when the person confirms it. */
export function useConfirm(): Confirm {
  return inside(useContext(ConfirmContext));
}

/** Takes the open question away without an answer. */
export function useWithdrawQuestion(): () => void {
  const { close } = inside(useContext(StageContext));
  return () => close(null);
}

export function ConfirmProvider({ children }: { children: ReactNode }) {
  const [opts, setOpts] = useState<ConfirmOptions | null>(null);
  const [visible, setVisible] = useState(false);
  const pending = useRef<((answer: Answer) => void) | null>(null);
  const hosts = useOverlayHosts();

  const confirm = useCallback<Confirm>((options) => {
    pending.current?.(null);
    setOpts(options);
    setVisible(true);
    return new Promise((resolve) => {
      pending.current = resolve;
    });
  }, []);

  const close = useCallback((answer: Answer) => {
    pending.current?.(answer);
    pending.current = null;
    setVisible(false);
  }, []);

  const stage = useMemo(() => ({ opts, visible, close, hosts }), [opts, visible, close, hosts]);
  return (
    <ConfirmContext value={confirm}>
      <StageContext value={stage}>
        {children}
        <RootQuestion />
      </StageContext>
    </ConfirmContext>
  );
}

/** Takes an open question away when the person changes: it may name what the next one must not see. */
export function QuestionWatcher() {
  const { close } = inside(useContext(StageContext));
  const { session, demo } = useApp();
  const person = session?.user.id ?? demo;
  useEffect(() => () => close(null), [person, close]);
  return null;
}

function RootQuestion() {
  return useNoHost(inside(useContext(StageContext)).hosts) ? <ConfirmDialogUI /> : null;
}

/** Stands in every overlay that lies above the app's root, so that a question is asked above it. */
export function ConfirmHost() {
  return useActiveHost(inside(useContext(StageContext)).hosts) ? <ConfirmDialogUI /> : null;
}

/** Of the room for texts: in less, a question does without its picture. */
const LEAST_HEIGHT = 500;

function ConfirmDialogUI() {
  const t = useText();
  const { opts, visible, close } = inside(useContext(StageContext));
  const messageId = useId();
  const { height } = useRoomForTexts();
  const pictured = !useLargeText() && height > LEAST_HEIGHT; // Else the words and buttons need the room.
  if (!opts) return null;
  return (
    <DialogCard
      visible={visible}
      onCancel={() => close(null)}
      label={opts.title}
      describedBy={opts.message ? messageId : undefined}
      below={
        <View style={styles.buttons}>
          {!opts.dismissOnly && (
            <Button
              variant="secondary"
              title={opts.cancelLabel ?? t('common.cancel')}
              onPress={() => close(false)}
              style={styles.button}
            />
          )}
          <Button
            variant={opts.danger ? 'negative' : 'primary'}
            title={opts.confirmLabel ?? t('common.confirm')}
            onPress={() => close(true)}
            style={styles.button}
          />
        </View>
      }
    >
      {pictured && <Picture source={opts.image ?? SYSTEM.question} style={styles.image} />}
      <Text role="heading" maxFontSizeMultiplier={1.6} style={styles.title}>
        {opts.title}
      </Text>
      {opts.message ? (
        <Text id={messageId} maxFontSizeMultiplier={1.7} style={styles.message}>
          {opts.message}
        </Text>
      ) : null}
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  image: { width: 132, height: 132, marginBottom: spacing.xs },
  title: {
    alignSelf: 'stretch',
    fontSize: font.h3,
    fontFamily: fontFamily.bold,
    color: colors.ink,
    textAlign: 'center',
  },
  message: {
    alignSelf: 'stretch',
    fontSize: font.body,
    lineHeight: 21,
    fontFamily: fontFamily.regular,
    color: colors.slate,
    textAlign: 'center',
  },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap', // Where a title is long, each has a line of its own.
    gap: buttonGap,
  },
  button: { flexGrow: 1, flexShrink: 1 },
});
