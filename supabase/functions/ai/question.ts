import { isRecord } from '../_shared/serving.ts';

// Which lists the model sees are numbered here: it gets names, never the ids behind them.

type Category = { id: string; label: string; kind: string };
type Wallet = { id: string; name: string };
export type Question = {
  action: 'txns' | 'receipt' | 'assets';
  text: string;
  image: string | null;
  categories: Category[];
  wallets: Wallet[];
  today: string;
  lang: string;
  /** The household's. */
  currency: string;
  /** The version of the privacy terms that the asking app shows. */
  policy: string;
};

const isShort = (value: unknown, length: number): value is string =>
  typeof value === 'string' && value.length <= length;

const isCategory = (value: unknown): value is Category =>
  isRecord(value) && isShort(value.id, 50) && isShort(value.label, 200) && isShort(value.kind, 20);

const isWallet = (value: unknown): value is Wallet =>
  isRecord(value) && isShort(value.id, 50) && isShort(value.name, 200);

function listOf<T>(value: unknown, fits: (entry: unknown) => entry is T, most: number): T[] | null {
  const list: unknown = value ?? [];
  return Array.isArray(list) && list.length <= most && list.every(fits) ? list : null;
}

/** A calendar date as "YYYY-MM-DD". */
function isDate(value: unknown): value is string {
  if (typeof value !== 'string' || !/^\d{4}-\d\d-\d\d$/.test(value)) return false;
  const time = Date.parse(value);
  return !Number.isNaN(time) && new Date(time).toISOString().startsWith(value);
}

/** A day that is over, and not so far back that only the century can be missing: "0025-12-24". */
export function pastDateOf(value: unknown, today: string): string | null {
  const earliest = String(Number(today.slice(0, 4)) - 100) + today.slice(4);
  return isDate(value) && value <= today && value >= earliest ? value : null;
}

/** The app's request, or null when something in it cannot be right. */
export function questionOf(body: Record<string, unknown>): Question | null {
  const { action, text, today, lang, currency, policy, image = null } = body;
  const categories = listOf(body.categories, isCategory, 300);
  const wallets = listOf(body.wallets, isWallet, 100);
  if (action !== 'txns' && action !== 'receipt' && action !== 'assets') return null;
  if (!isShort(text, 4000) || !isDate(today) || !isShort(lang, 10) || !isShort(policy, 40)) return null;
  if (!categories || !wallets || typeof currency !== 'string' || !/^[A-Z]{3}$/.test(currency)) return null;
  // Every JPEG begins with these letters in base64.
  const photo = typeof image === 'string' && image.startsWith('/9j/') ? image : null;
  if (action === 'receipt' ? !photo : text.trim() === '') return null;
  return {
    action,
    text,
    image: action === 'receipt' ? photo : null,
    categories,
    wallets,
    today,
    lang,
    currency,
    policy,
  };
}
