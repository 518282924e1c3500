import { useErrorText } from '@/core/errors';
import type { BackendError } from '@/core/outcome';
import type { TextKey } from '@/i18n/text';
import { useToast } from '@/ui/toast';

/** Tells why a write failed. */
export function useFailedWrite(): (error: BackendError, fallback?: TextKey) => void {
  const errorText = useErrorText();
  const showToast = useToast();
  return (error, fallback) => showToast(errorText(error, fallback), 'error');
}
