import { existsSync, readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';

export const LICENCES_FILE = 'licenses.txt';

const ROOT = '.';
/** What builds the app and does not go along with it, though packages that do name it among what they need. */
const TOOLS = [
  /^@babel\/(?!runtime$)|^babel-|^metro(?!-runtime$)|^@types\/|^@jest\//,
  /^@expo\/(cli|config|devcert|devtools|fingerprint|image-utils|json-file|local-build-cache-provider|log-box|metro$)/,
  /^@expo\/(metro-config|osascript|package-manager|plist|prebuild-config|require-utils|schema-utils|xcpretty)/,
  /^@react-native\/(babel|codegen|community-cli|debugger|dev-|gradle|metro)/,
  /^(expo-modules-(autolinking|cli)|hermes-compiler|react-devtools-core|yargs|commander)$/,
];

type Package = {
  name: string;
  version: string;
  license?: string;
  author?: string | { name: string };
  dependencies?: Record<string, string>;
};

const packageAt = (folder: string): Package =>
  JSON.parse(readFileSync(path.join(folder, 'package.json'), 'utf8'));

/** A package's folder as Node finds it from another one: the nearest on the way up. */
function folderOf(name: string, from: string): string | null {
  const folder = path.join(from, 'node_modules', name);
  if (existsSync(path.join(folder, 'package.json'))) return folder;
  return from === ROOT ? null : folderOf(name, path.dirname(from));
}

function shippedPackages(): Map<string, Package> {
  const found = new Map<string, Package>();
  const waiting = Object.keys(packageAt(ROOT).dependencies ?? {}).map((name) => ({ name, from: ROOT }));
  for (const { name, from } of waiting) {
    const folder = TOOLS.some((tools) => tools.test(name)) ? null : folderOf(name, from);
    if (!folder || found.has(folder)) continue;
    const known = packageAt(folder);
    found.set(folder, known);
    waiting.push(...Object.keys(known.dependencies ?? {}).map((next) => ({ name: next, from: folder })));
  }
  return found;
}

const authorOf = ({ author, name }: Package) =>
  (typeof author === 'string' ? author : author?.name) ?? `the authors of ${name}`;

function licenceOf(folder: string, known: Package): string {
  const files = readdirSync(folder, { withFileTypes: true }).filter(
    (file) => file.isFile() && /^(licen[cs]e|copying|notice)/i.test(file.name),
  );
  const texts = files.map(({ name }) => readFileSync(path.join(folder, name), 'utf8').trim());
  return texts.join('\n\n') || `${known.license ?? 'MIT'} licence, © ${authorOf(known)}`;
}

/** The notices that have to go along with every build: those of fonts, pictures and packages. */
export function licences(): string {
  const read = (file: string) => readFileSync(path.join(ROOT, file), 'utf8').trim();
  const packages = new Map<string, string[]>();
  for (const [folder, known] of shippedPackages()) {
    const text = licenceOf(folder, known);
    packages.set(text, [...(packages.get(text) ?? []), `${known.name} ${known.version}`]);
  }
  const parts = [
    ['Be Vietnam Pro', read('assets/fonts/LICENSE-BeVietnamPro.txt')],
    ['Noto Serif Display', read('assets/fonts/LICENSE-NotoSerifDisplay.txt')],
    ['Pictures and icons', read('src/pictures/LICENSES.md')],
    ...[...packages].map(([text, names]) => [names.sort().join(', '), text]),
  ];
  return parts.map(([title, text]) => `${title}\n\n${text}\n`).join(`\n${'—'.repeat(60)}\n\n`);
}
