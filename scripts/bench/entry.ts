import './app-modules.ts';
import { medianTime } from './median.ts';

const LINES = 20_000;

const sentences = [
  'Cà phê 45k bằng MoMo hôm qua #bạnbè',
  'Chuyển 2tr5 từ Tiền mặt sang MoMo',
  'lunch with the team 12.50 from Visa 1234 12/3',
  `${'Ăn trưa với mọi người ở quán mới mở gần công ty '.repeat(6)}350.000đ`,
];
const wallets = ['MoMo', 'Tiền mặt', 'Visa 1234', ...Array.from({ length: 17 }, (_, n) => `Ví ${n}`)].map(
  (name) => ({ id: name, name }),
);
const categories = Array.from({ length: 80 }, (_, n) => ({
  id: `category-${n}`,
  kind: n % 5 === 0 ? ('income' as const) : ('expense' as const),
  label: `Danh mục ${n}`,
  default_key: ['coffee', 'food', null][n % 3] ?? null,
  system_key: null,
}));

const file = [
  'ID;Ngày;Nhóm;Số tiền;Đơn vị tiền tệ;Ghi chú;Ví',
  ...Array.from({ length: LINES }, (_, n) => {
    const category = ['Ăn uống', 'Salary', 'Incoming Transfer', 'Outgoing Transfer', 'Di chuyển'][n % 5];
    const amount = `${n % 5 === 1 || n % 5 === 2 ? '' : '-'}${1 + (n % 900)}.000`;
    const day = `${1 + (n % 28)}/${1 + (n % 12)}/${2015 + (n % 10)}`;
    return `${n};${day};${category};${amount};VND;"Ghi chú; số ${n} #tag${n % 7}";Ví ${n % 12}`;
  }),
].join('\r\n');

/** How long reading a sentence, a long file and its plan takes, in milliseconds. */
export async function benchEntry(): Promise<void> {
  const [{ parseQuickEntry }, { parseMoneyLoverFile }, { buildMoneyLoverPlan }] = await Promise.all([
    import('../../src/entry/sentence.ts'),
    import('../../src/entry/import/money-lover-file.ts'),
    import('../../src/entry/import/import-plan.ts'),
  ]);
  const bytes = new TextEncoder().encode(file);
  const { rows } = parseMoneyLoverFile(bytes);
  const figures = {
    'four sentences, one of 300 characters': () =>
      sentences.map((text) => parseQuickEntry(text, '2026-03-17', { wallets, categories })),
    'the file': () => parseMoneyLoverFile(bytes),
    'its plan': () => buildMoneyLoverPlan(rows, 'Outside wallet', new Set(['salary'])),
  };
  console.log(
    `Entry, ${wallets.length} wallets, ${categories.length} categories, a file of ${rows.length} lines`,
  );
  for (const [name, run] of Object.entries(figures))
    console.log(`  ${medianTime(run).toFixed(2).padStart(6)} ms  ${name}`);
}
