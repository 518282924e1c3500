import type { Page } from '@playwright/test';

export const FIRST_LOAD_LIMIT = 700_000;

/**
 * The bytes of all files that came with a page. Pictures for later screens come when nothing else is to do, so they do not
 * count, and neither do the headers, which differ from host to host.
 */
export async function firstLoadOf(page: Page): Promise<number> {
  await page.waitForLoadState('networkidle');
  return page.evaluate(async () => {
    const images = Array.from(document.images).filter(
      (image) => image.getBoundingClientRect().left < innerWidth,
    );
    await Promise.all(images.map((image) => image.decode()));
    const shown = images.map((image) => image.currentSrc);
    const isLater = (address: string) => address.endsWith('.webp') && !shown.includes(address);
    return [...performance.getEntriesByType('navigation'), ...performance.getEntriesByType('resource')]
      .filter(({ name }) => !isLater(name))
      .reduce((sum, entry) => sum + (entry as PerformanceResourceTiming).encodedBodySize, 0);
  });
}
