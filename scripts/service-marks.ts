// The marks of outside services, each on a white disc. The marks belong to their owners.
import { readFileSync } from 'node:fs';

import sharp from 'sharp';

/** Set and name of the mark; share of the disc's diameter that it fills, 62 % unless told; colour of the disc. */
export type Mark = string | readonly [mark: string, share: number, ground?: string];

export const serviceMarks: Record<string, Mark> = {
  '1password': 'simple:1password',
  adobe: 'logos:adobe-icon',
  airbnb: 'logos:airbnb-icon',
  american_express: 'simple:americanexpress',
  android: 'logos:android-icon',
  angular: 'logos:angular-icon',
  anthropic: 'logos:anthropic-icon',
  apple: 'logos:apple',
  apple_music: 'simple:applemusic',
  architect: 'logos:architect-icon',
  atlassian: 'simple:atlassian',
  atom: 'logos:atom-icon',
  aws: 'logos:aws',
  backbone: 'logos:backbone-icon',
  bing: 'logos:bing',
  bitwarden: 'simple:bitwarden',
  blender: 'logos:blender',
  capcut: 'ai:capcut',
  chatgpt: ['white:openai-icon', 62, '#10A37F'],
  claude: 'logos:claude-icon',
  cline: 'logos:cline-icon',
  cloudflare: 'logos:cloudflare-icon',
  cursor: 'logos:cursor-icon',
  deepseek: 'logos:deepseek-icon',
  discord: 'logos:discord-icon',
  discover: ['logos:discover', 76],
  docker: 'logos:docker-icon',
  domain: 'globe',
  dropbox: 'logos:dropbox',
  elevenlabs: 'logos:elevenlabs-icon',
  envato: 'simple:envato',
  figma: 'logos:figma',
  firebase: 'logos:firebase-icon',
  firecrawl: 'logos:firecrawl-icon',
  fireworks: 'ai:fireworks-color',
  garmin: ['simple:garmin', 76],
  gemini: 'ai:gemini-color',
  github: 'logos:github-icon',
  github_copilot: 'logos:github-copilot',
  gitlab: 'logos:gitlab-icon',
  google: 'logos:google-icon',
  google_drive: 'logos:google-drive',
  google_one: 'logos:google-one',
  grok: 'logos:grok-icon',
  huggingface: 'logos:hugging-face-icon',
  icloud: 'simple:icloud',
  instagram: 'simple:instagram',
  jcb: 'logos:jcb',
  linkedin: 'logos:linkedin-icon',
  lovable: 'logos:lovable-icon',
  mastercard: 'logos:mastercard',
  meta: 'logos:meta-icon',
  microsoft: 'logos:microsoft-icon',
  copilot: 'ai:copilot-color',
  minimax: 'logos:minimax-icon',
  miro: 'logos:miro-icon',
  netflix: 'logos:netflix-icon',
  notebook_lm: 'logos:notebook-lm',
  notion: 'logos:notion-icon',
  obsidian: 'logos:obsidian-icon',
  ollama: 'logos:ollama',
  onedrive: 'logos:microsoft-onedrive',
  openai: 'logos:openai-icon',
  open_claw: 'logos:openclaw-icon',
  oracle: ['logos:oracle', 76],
  perplexity: 'logos:perplexity-icon',
  postgresql: 'logos:postgresql',
  postman: 'logos:postman-icon',
  reddit: 'logos:reddit-icon',
  resend: 'logos:resend-icon',
  sap: ['logos:sap', 64],
  shopify: 'logos:shopify',
  sketch: 'logos:sketch',
  soundcloud: 'logos:soundcloud',
  spotify: 'logos:spotify-icon',
  steam: 'logos:steam',
  strava: 'simple:strava',
  suno: ['logos:suno', 66],
  supabase: 'logos:supabase-icon',
  swift: 'logos:swift',
  tailscale: 'logos:tailscale',
  telegram: 'logos:telegram',
  telnyx: ['logos:telnyx', 72],
  tidal: 'logos:tidal-icon',
  tiktok: 'logos:tiktok-icon',
  tumblr: 'logos:tumblr-icon',
  union_pay: 'logos:unionpay',
  vimeo: 'logos:vimeo-icon',
  visa: ['logos:visa', 70],
  visual_studio: 'logos:visual-studio',
  waze: 'simple:waze',
  webflow: 'simple:webflow',
  whatsapp: 'logos:whatsapp-icon',
  wise: 'simple:wise',
  wordpress: 'logos:wordpress-icon',
  x: 'logos:x',
  x_ai: 'ai:xai',
  yahoo: ['logos:yahoo', 70],
  youtube: 'logos:youtube-icon',
  zeplin: 'logos:zeplin',
  zoho: ['logos:zoho', 68],
  zoom: 'logos:zoom-icon',
};

const modules = new URL('../node_modules/', import.meta.url);
const read = (path: string) => readFileSync(new URL(path, modules), 'utf8');

type IconSet = {
  width: number;
  height: number;
  icons: Record<string, { body: string; width?: number; height?: number }>;
};
const logos: IconSet = JSON.parse(read('@iconify-json/logos/icons.json'));
const colours: { title: string; slug?: string; hex: string }[] = JSON.parse(
  read('simple-icons/data/simple-icons.json'),
);

function markup(source: string): string {
  const [set, name = ''] = source.split(':');
  if (set === 'ai')
    return read(`@lobehub/icons-static-svg/icons/${name}.svg`).replace(/(width|height)="1em"/g, '');
  if (set === 'simple') {
    const colour = colours.find(
      (icon) => (icon.slug ?? icon.title.toLowerCase().replace(/\W/g, '')) === name,
    );
    if (!colour) throw new Error(`No colour for ${name}`);
    return read(`simple-icons/icons/${name}.svg`).replace('<svg', `<svg fill="#${colour.hex}"`);
  }
  if (set === 'globe') {
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="none" stroke="#175CD3" stroke-width="1.6">
      <circle cx="12" cy="12" r="10.6"/><ellipse cx="12" cy="12" rx="4.6" ry="10.6"/><path d="M2.4 8.4h19.2M2.4 15.6h19.2"/></svg>`;
  }
  const icon = logos.icons[name];
  if (!icon) throw new Error(`No mark named ${name}`);
  const { width = logos.width, height = logos.height, body } = icon;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 ${width} ${height}">${body}</svg>`;
  return set === 'white' ? svg.replace('<svg', '<svg fill="#fff"') : svg;
}

export async function drawMark(mark: Mark, size: number): Promise<Buffer> {
  const [source, share = 62, ground = '#fff'] = typeof mark === 'string' ? [mark] : mark;
  const width = Math.round((size * share) / 100);
  const drawing = await sharp(Buffer.from(markup(source)), { density: 300 })
    .trim()
    .resize({ width, height: Math.round((size * Math.min(share, 62)) / 100), fit: 'inside' })
    .png()
    .toBuffer();
  const disc = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}">
    <circle cx="50%" cy="50%" r="${size / 2 - 1}" fill="${ground}" stroke="#0E0F0C" stroke-opacity=".1" stroke-width="2"/></svg>`;
  return sharp(Buffer.from(disc))
    .composite([{ input: drawing }])
    .png()
    .toBuffer();
}
