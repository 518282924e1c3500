import { globSync } from 'node:fs';

/** What a screen has to be told: a record with much to show. `:name` stands for its id. */
const EXAMPLES: Readonly<Record<string, readonly string[]>> = {
  '/asset/[id]': ['/asset/:stocks', '/asset/:checking'],
  '/asset/edit': ['/asset/edit?id=:savings'],
  '/asset/merge': ['/asset/merge?id=:savings'],
  '/asset/revalue': ['/asset/revalue?assetId=:stocks'],
  '/category/[cat]': ['/category/Savings'],
  '/debt-payment/[id]': ['/debt-payment/:payment'],
  '/debt-payment/edit': ['/debt-payment/edit?id=:payment'],
  '/flow/budget/[id]': ['/flow/budget/:budget'],
  '/flow/recurring': ['/flow/recurring?key=internet'],
  '/flow/subscription/[id]': ['/flow/subscription/:subscription'],
  '/flow/txn/[id]': ['/flow/txn/:expense'],
  '/goal/[id]': ['/goal/:trip', '/goal/:retirement'],
  '/goal/allocate': ['/goal/allocate?id=:trip'],
  '/goal/edit': ['/goal/edit?id=:trip', '/goal/edit?id=:retirement'],
  '/join/[token]': ['/join/unknown'],
  '/liability/[id]': ['/liability/:mortgage'],
  '/liability/edit': ['/liability/edit?id=:mortgage'],
  '/member/[id]': ['/member/:partner'],
  '/report/[id]': ['/report/:closing'],
  '/tools/market-history': ['/tools/market-history?key=asset%3Agold'],
  '/txn/[id]': ['/txn/:sale'],
  '/txn/edit': ['/txn/edit?id=:sale'],
};

/** Every screen of the route tree, so that none is forgotten. */
export const SCREENS: readonly string[] = globSync('src/app/**/*.tsx')
  .map((file) => file.replaceAll('\\', '/').replace(/^src\/app|\/\([a-z]+\)|(\/index)?\.tsx$/g, ''))
  .filter((path) => path !== '' && !/[+_]/.test(path))
  .sort()
  .flatMap((path) => {
    const shown = EXAMPLES[path] ?? [path];
    if (shown.some((address) => address.includes('[')))
      throw new Error(`e2e/screens.ts names no record for ${path}.`);
    return shown;
  });
