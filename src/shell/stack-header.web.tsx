import { BackButton } from '@/ui/headers';
import { spacing } from '@/ui/theme';

import type { ScreenOptions } from './screens';

/** A browser opens any screen by its address: the kit's button leads home where there is nothing to go back to. */
export const stackHeader: ScreenOptions = {
  headerTitleAlign: 'center',
  headerLeft: () => <BackButton style={{ marginLeft: spacing.sm }} />,
};
