import { useNavigationContainerRef } from 'expo-router';
import { useEffect } from 'react';

import { askForPage } from '@/core/form-in-front';

const nameOf = (page?: { key: string }) => page?.key ?? '';

/** Tells which opening of which page is in front, to whom it matters where a write comes from. */
export function usePageInFront() {
  const pages = useNavigationContainerRef();
  useEffect(() => askForPage(() => nameOf(pages.isReady() ? pages.getCurrentRoute() : undefined)), [pages]);
}
