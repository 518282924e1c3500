import { createHash } from 'node:crypto';
import { copyFileSync, globSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { HALCYRA_EMBLEM, HALCYRA_WORDMARK } from '../src/ui/brand-art.ts';
import { HALCYRA_TAGLINE } from '../src/ui/brand-tagline.ts';
import { PROJECT } from './checked-settings.ts';

/** What everybody's first screen needs. */
const FIRST = ['./_layout.tsx', './index.tsx', './(auth)/waiting.tsx'];

/** As the bundler writes it into the page. */
const SCRIPT = /<script src="([^"]+)" defer><\/script>/g;

/** The screens that a signed-in start may open, by their address. */
const TABS = {
  '(tabs)': ['dashboard', 'holdings', 'cashflow', 'goals'],
  '(flow)': ['overview', 'transactions', 'invest', 'budget'],
};

/** Gives the script files of some routes, as the bundler noted them in the entry for its own loader. */
function scriptsIn(entry: string): (routes: readonly string[]) => string[] {
  const table = entry.split('\n').find((line) => line.includes(`"${FIRST[0]}":`)) ?? '';
  const places = /,(\{"0":.*\})\);?$/.exec(table)?.[1];
  if (!places) throw new Error('The entry of the browser app names no routes.');
  const { paths, ...modules }: { paths: Record<string, string[]>; [place: string]: unknown } =
    JSON.parse(places);
  return (routes) => {
    const files = routes.flatMap((route) => {
      const place = table.slice(table.indexOf(`"${route}":`)).match(/\(d\[(\d+)\],d\.paths\)/)?.[1];
      return paths[String(modules[place ?? ''])] ?? [];
    });
    return [...new Set(files)];
  };
}

function writeScript(folder: string, name: string, code: string): string {
  const file = `/_expo/static/js/web/${name}-${createHash('md5').update(code).digest('hex')}.js`;
  writeFileSync(path.join(folder, file), code);
  return file;
}

/** Tells the bundler's loader that these files have come, so that it asks for none of them. */
const tell = (files: readonly string[]) =>
  `for(const f of ${JSON.stringify(files)})(globalThis.__expo_chunk_completion__??=new Set).add(new URL(f,document.baseURI).href);`;

/** A hundred small files take a phone far longer than one, which also packs tighter. */
function joined(folder: string, name: string, files: readonly string[]): string {
  const code = files.map((file) => readFileSync(path.join(folder, file), 'utf8'));
  return writeScript(folder, name, [...code, tell(files)].join('\n'));
}

/**
 * Runs in the browser before the app is there, and fetches it: who has been here needs their language, and who is signed in
 * a screen's code, beside the app's, and not after it. It is a file of its own since pages may forbid scripts within them.
 */
function askAhead(app: string[], tabs: Record<string, string>, dictionaries: Record<string, string>) {
  const page = document.documentElement;
  // Browsers offer a translation from the language that the page names when it is read, which is before the app speaks.
  page.lang = /^(vi|zh|yue|ja|ko)\b/.test(navigator.language) ? navigator.language : 'en';
  const add = (tag: string, its: object) =>
    document.head.append(Object.assign(document.createElement(tag), its));
  try {
    const language = localStorage.getItem('lorimel.lang');
    if (language) page.lang = language;
    const dictionary = dictionaries[language ?? ''];
    if (dictionary) add('link', { rel: 'preload', as: 'script', href: dictionary });
    const { user } = JSON.parse(localStorage.getItem('lorimel.session') ?? 'null');
    const isFlow = localStorage.getItem(`lorimel.space.v1.${user.id}`) === 'flow';
    const path = location.pathname === '/' ? (isFlow ? '/overview' : '/dashboard') : location.pathname;
    const tab = tabs[path];
    if (tab) app.splice(-1, 0, tab);
  } catch {
    // Nobody is signed in.
  }
  // They run in this order, the entry last.
  for (const src of app) add('script', { src, async: false });
}

/** The launch splash, which the app takes away; `--k` is one unit of its drawing. */
const splash = `<div id="splash" aria-hidden="true"><div>${HALCYRA_EMBLEM}${HALCYRA_WORDMARK}${HALCYRA_TAGLINE}</div></div>`;
const style = `<style>
body{margin:0}
#splash{position:fixed;inset:0;z-index:100;pointer-events:none;display:grid;place-items:center;background:#163300}
#splash div{--k:calc(min(100vw,420px)/402*.7);display:grid;justify-items:center;margin-bottom:calc(160*var(--k))}
#splash svg:nth-child(1){width:calc(120*var(--k))}
#splash svg:nth-child(2){height:calc(34*var(--k));margin-top:calc(8*var(--k))}
#splash svg:nth-child(3){height:max(8px,calc(11*var(--k)));margin-top:calc(20*var(--k))}
</style>
<noscript><style>#splash{display:none}</style></noscript>`;

const backend = PROJECT.origin;

/**
 * The page runs no code but the app's, and sends nothing to anybody but the backend. Only who may frame it has to be said
 * by the host.
 */
const CONTENT_POLICY = [
  `default-src 'self'`,
  `connect-src 'self' blob: data: ${backend} ${backend.replace(/^http/, 'ws')}`,
  `img-src 'self' blob: data: ${backend}`,
  `style-src 'self' 'unsafe-inline'`, // Components write their styles into the page.
  `object-src 'none'`,
  `base-uri 'self'`, // The copy of the page that shared pictures are drawn from names it.
  `form-action 'self'`,
].join('; ');

/** The first request then finds the way open to a backend on another host than the page. */
const connect = `<link rel="preconnect" crossorigin href="${backend}">`;

/** What a phone's home screen shows of the page: without them a letter, and the name of the screen that was open. */
const HOME_ICON = 'apple-touch-icon.png';
const onHomeScreen = `<link rel="apple-touch-icon" href="/${HOME_ICON}">
<meta name="apple-mobile-web-app-title" content="Halcyra">`;

/** Shows the launch splash at once, and has the first screen's code there when the entry asks for it. */
export function improveFirstPage(folder: string) {
  const page = path.join(folder, 'index.html');
  const [entry] = globSync('_expo/static/js/web/entry-*.js', { cwd: folder });
  if (!entry) throw new Error(`${folder} holds no browser app.`);
  const address = (file: string) => `/${file.replaceAll('\\', '/')}`;
  const fonts = globSync('assets/**/*.woff2', { cwd: folder }).map(
    (file) => `<link rel="preload" as="font" type="font/woff2" crossorigin href="${address(file)}">`,
  );
  const scriptsOf = scriptsIn(readFileSync(path.join(folder, entry), 'utf8'));
  const first = scriptsOf(FIRST);
  const start = joined(folder, 'start', first);

  const tabs = Object.entries(TABS).flatMap(([space, names]) =>
    names.map((tab) => {
      const files = scriptsOf([`./${space}/_layout.tsx`, `./${space}/${tab}.tsx`]);
      const later = files.filter((file) => !first.includes(file));
      return [`/${tab}`, joined(folder, tab, later)] as const;
    }),
  );
  const dictionaries = globSync('src/i18n/*.json').flatMap((file) => {
    const language = path.basename(file, '.json');
    return globSync(`_expo/static/js/web/${language}-*.js`, { cwd: folder }).map(
      (script) => [language, address(script)] as const,
    );
  });
  const plain = readFileSync(page, 'utf8');
  const own = Array.from(plain.matchAll(SCRIPT), ([, file]) => file ?? '');
  const app = [...own.slice(0, -1), start, ...own.slice(-1)];
  const given = [app, Object.fromEntries(tabs), Object.fromEntries(dictionaries)].map((part) =>
    JSON.stringify(part),
  );
  const ahead = writeScript(folder, 'ahead', `(${String(askAhead)})(${given.join()})`);
  const scripts = [
    `<script src="${ahead}" defer></script>`,
    ...app.map((file) => `<link rel="preload" as="script" href="${file}">`),
  ];

  const html = plain
    .replace(SCRIPT, '')
    .replace('<head>', `<head>\n<meta http-equiv="Content-Security-Policy" content="${CONTENT_POLICY}">`)
    .replace('</head>', () => `${[connect, ...scripts, onHomeScreen, style, ...fonts].join('\n')}\n</head>`)
    .replace('<div id="root">', () => `${splash}\n<div id="root">`);
  writeFileSync(page, html);
  copyFileSync('assets/icon.png', path.join(folder, HOME_ICON));
}
