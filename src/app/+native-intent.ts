import { closeUntouchedForms } from '@/ui/open-forms';

/** Every link that another app or the system hands over passes here. */
export function redirectSystemPath({ path, initial }: { path: string; initial: boolean }): string {
  if (!initial) closeUntouchedForms();
  return path;
}
