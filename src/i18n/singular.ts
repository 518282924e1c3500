/** What follows a number in the English texts, and how it reads after a one; the other languages have one form. */
const AFTER_ONE: Record<string, string> = {
  'active subscriptions': 'active subscription',
  'archived wallets': 'archived wallet',
  assets: 'asset',
  'assets were created': 'asset was created',
  categories: 'category',
  'closed periods': 'closed period',
  'co-owners': 'co-owner',
  days: 'day',
  'debts have no interest rate entered, so they’re counted at 0%/yr — if they do charge':
    'debt has no interest rate entered, so it’s counted at 0%/yr — if it does charge',
  'earlier periods are not on this line: joining them': 'earlier period is not on this line: joining it',
  entries: 'entry',
  'entries were already there and were skipped': 'entry was already there and was skipped',
  'entries were saved': 'entry was saved',
  files: 'file',
  funds: 'fund',
  goals: 'goal',
  holders: 'holder',
  insights: 'insight',
  'linked Spending entries stay in their wallet (wallet balance unchanged) and are simply unlinked':
    'linked Spending entry stays in its wallet (wallet balance unchanged) and is simply unlinked',
  members: 'member',
  'members also lose': 'member also loses',
  months: 'month',
  'new categories': 'new category',
  "of your debts haven't been marked secured or unsecured, so Halcyra is guessing from debt type. Open each one":
    "of your debts hasn't been marked secured or unsecured, so Halcyra is guessing from debt type. Open it",
  'older transactions': 'older transaction',
  'other people lose': 'other person loses',
  'paired transfers': 'paired transfer',
  periods: 'period',
  'recurring items': 'recurring item',
  rows: 'row',
  "rows couldn't be read": "row couldn't be read",
  'scheduled entries': 'scheduled entry',
  'selected entries still need': 'selected entry still needs',
  'set-aside wallets': 'set-aside wallet',
  'spending categories': 'spending category',
  subcategories: 'subcategory',
  times: 'time',
  transactions: 'transaction',
  'transactions move': 'transaction moves',
  transfers: 'transfer',
  types: 'type',
  wallets: 'wallet',
  years: 'year',
};

// Longer ones first, so that "entries were saved" is not read as "entries".
const phrases = Object.keys(AFTER_ONE).sort((a, b) => b.length - a.length);
const counted = new RegExp(
  `(\\{\\{(\\w+)\\}\\} )(${phrases.map((phrase) => phrase.replace(/[().]/g, '\\$&')).join('|')})(?!\\w)`,
  'g',
);

/** The text, still with its variables, in the singular where a counted value is one. */
export function singular(text: string, isOne: (variable: string) => boolean): string {
  return text.replace(counted, (all, number: string, variable: string, phrase: string) =>
    isOne(variable) ? number + (AFTER_ONE[phrase] ?? phrase) : all,
  );
}
