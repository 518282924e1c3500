import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import type { BackendError } from '@/core/outcome';
import type { TextKey } from '@/i18n/text';
import { useToast } from '@/ui/toast';

/** Tells why a write to the household failed. Without an answer it may have been stored, and the lists then show it. */
export function useFailedWrite(): (error: BackendError, fallback?: TextKey) => void {
  const { refresh } = useApp();
  const errorText = useErrorText();
  const showToast = useToast();
  return (error, fallback) => {
    if (!error.code) void refresh({ quiet: true });
    showToast(errorText(error, fallback), 'error');
  };
}
