import type { BackendError } from '@/core/outcome';
import { useText } from '@/i18n/text';
import { useToast } from '@/ui/toast';

import { authErrorMessage, refusedField } from './auth-rules';

/** Tells why the authentication service refused: at the field that it is about, else in a notice. */
export function useAuthFailure(refuse: (field: 'email' | 'password', reason: string) => void) {
  const t = useText();
  const showToast = useToast();
  return ({ message }: BackendError) => {
    const reason = authErrorMessage(message, t);
    const field = refusedField(message);
    if (field) refuse(field, reason);
    else showToast(reason, 'error');
  };
}
