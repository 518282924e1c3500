// Writes src/ui/icon-paths.ts: the drawings of the icons that the code names. Run it after naming a new one.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';

const root = new URL('../', import.meta.url);
const set = new URL('node_modules/@phosphor-icons/core/assets/', root);

// Every icon that the code names is drawn in light; these also in heavier weights.
const categories =
  'ArrowDown ArrowUp ArrowsLeftRight Bank Buildings Car ChartBar ChartLineUp ChartPieSlice Coins CreditCard CurrencyBtc CurrencyDollar Diamond FirstAid GraduationCap Handshake HouseLine Money Receipt Scroll ShieldCheck Storefront UsersThree Wallet';
const tabs = 'ChartPieSlice Coins House PiggyBank Receipt Target';
const heavier: Record<string, string> = {
  bold: `${categories} CaretDown CaretUpDown Check Plus`,
  fill: `${categories} ${tabs}`,
  duotone: `${categories} ${tabs}`,
};

/** "ArrowUp" → "arrow-up" */
const fileNames = new Map(
  readdirSync(new URL('regular/', set)).map((file) => {
    const name = file.replace('.svg', '');
    return [name.replace(/(^|-)(.)/g, (_, _dash, letter: string) => letter.toUpperCase()), name];
  }),
);

function namedInCode(): string[] {
  const files = readdirSync(new URL('src/', root), { recursive: true, encoding: 'utf8' });
  return files
    .filter((file) => /\.tsx?$/.test(file) && !file.endsWith('icon-paths.ts'))
    .flatMap(
      (file) => readFileSync(new URL(`src/${file}`, root), 'utf8').match(/(?<=['"])[A-Z]\w*(?=['"])/g) ?? [],
    )
    .filter((word) => fileNames.has(word));
}

function drawing(icon: string, weight: string): string | string[] {
  const name = fileNames.get(icon);
  if (!name) throw new Error(`The set has no icon named ${icon}`);
  const svg = readFileSync(new URL(`${weight}/${name}-${weight}.svg`, set), 'utf8');
  const paths = (svg.match(/<(?!svg|\/)[^>]+>/g) ?? []).map((shape) => {
    const path = /^<path d="([^"]+)"( opacity="0\.2")?\/>$/.exec(shape)?.[1];
    if (!path) throw new Error(`${name} holds more than plain paths: ${shape}`);
    return path;
  });
  if (weight !== 'duotone') return paths.join('');
  // The ground, drawn at 20 % opacity, then the lines.
  return paths.length === 2 ? paths : ['', ...paths];
}

const heavierNames = Object.entries(heavier).map(([weight, names]) => [weight, names.split(' ')] as const);
const light = [...namedInCode(), ...heavierNames.flatMap(([, names]) => names)];
const weights = [['light', light] as const, ...heavierNames].map(([weight, names]) => {
  const entries = [...new Set(names)]
    .sort()
    .map((icon) => `    ${icon}: ${JSON.stringify(drawing(icon, weight))},`);
  return `  ${weight}: {\n${entries.join('\n')}\n  },\n`;
});
writeFileSync(
  new URL('src/ui/icon-paths.ts', root),
  `// Written by scripts/icons.ts from @phosphor-icons/core (MIT, © Phosphor Icons). Paths on a 256 grid.

export const iconPaths = {\n${weights.join('')}};\n`,
);
