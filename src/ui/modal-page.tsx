import { type ReactNode, use, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { ConfirmHost } from '@/ui/confirm';
import { ModalHeader } from '@/ui/headers';
import { useHeld } from '@/ui/held';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useFormScreen } from '@/ui/open-forms';
import { SheetHold } from '@/ui/sheet-hold';
import { useFormBack } from '@/ui/system-back';
import { buttonGap, spacing } from '@/ui/theme';
import { ToastHost } from '@/ui/toast';
import { UnsavedContext } from '@/ui/unsaved';

type ModalPageProps = { title: string; onClose: () => void; children: ReactNode };

/** A form that lies above the screen it belongs to; messages and questions appear above it in turn. */
export function ModalPage({ title, onClose, children }: ModalPageProps) {
  const unsaved = useFormScreen(onClose);
  const [saving, setSaving] = useState(false);
  useFormBack(unsaved, saving, onClose);
  return (
    <View style={styles.screen}>
      <KeyboardScrollView contentContainerStyle={styles.page}>
        <ModalHeader title={title} onClose={onClose} />
        <UnsavedContext value={unsaved}>
          <View {...useHeld(saving)} style={styles.body}>
            <SheetHold value={setSaving}>{children}</SheetHold>
          </View>
        </UnsavedContext>
      </KeyboardScrollView>
      <ToastHost />
      <ConfirmHost />
    </View>
  );
}

type SaveButtonsProps = {
  title: string;
  busy: boolean;
  /** Something that the form needs is still missing. */
  disabled?: boolean;
  onSave: () => unknown;
  onCancel: () => void;
};

/** How such a form ends. */
export function SaveButtons({ title, busy, disabled = false, onSave, onCancel }: SaveButtonsProps) {
  const t = useText();
  const hold = use(SheetHold);
  useEffect(() => hold?.(busy), [hold, busy]); // The page's own save begins outside the form.
  return (
    <View style={styles.buttons}>
      <Button title={busy ? t('common.saving') : title} disabled={busy || disabled} onPress={onSave} />
      <Button variant="ghost" title={t('common.cancel')} disabled={busy} onPress={onCancel} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { padding: spacing.md, paddingBottom: spacing.xxl },
  body: { gap: spacing.lg },
  buttons: { gap: buttonGap },
});
