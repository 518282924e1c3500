import { setLanguage } from '@/core/language';
import { type Language, t } from '@/i18n/text';
import { useToast } from '@/ui/toast';

/** Puts a language in force; false when its texts, which a browser fetches, could not be loaded. */
export function useLanguageChoice() {
  const showToast = useToast();
  return async (language: Language): Promise<boolean> => {
    try {
      if (!(await setLanguage(language))) showToast(t('settings.notKept'), 'error');
      return true;
    } catch {
      showToast(t('errors.offline'), 'error');
      return false;
    }
  };
}
