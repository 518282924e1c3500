// Writes src/ui/icon-paths.ts: the drawings of the icons that icon-names.json lists, each only in the weights listed.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';

const root = new URL('../', import.meta.url);
const set = new URL('node_modules/@phosphor-icons/core/assets/', root);
const names: Record<string, string[]> = JSON.parse(
  readFileSync(new URL('icon-names.json', import.meta.url), 'utf8'),
);

/** "ArrowUp" → "arrow-up" */
const fileNames = new Map(
  readdirSync(new URL('regular/', set)).map((file) => {
    const name = file.replace('.svg', '');
    return [name.replace(/(^|-)(.)/g, (_, _dash, letter: string) => letter.toUpperCase()), name];
  }),
);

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

const sets = Object.entries(names).map(([weight, icons]) => {
  const entries = [...new Set(icons)]
    .sort()
    .map((icon) => `    ${icon}: ${JSON.stringify(drawing(icon, weight))},`);
  return `  ${weight}: {\n${entries.join('\n')}\n  },\n`;
});
writeFileSync(
  new URL('src/ui/icon-paths.ts', root),
  `// Written by scripts/icons.ts from @phosphor-icons/core (MIT, © Phosphor Icons). Paths on a 256 grid.

export const iconPaths = {\n${sets.join('')}};\n`,
);
