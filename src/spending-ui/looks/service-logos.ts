import type { ImageRequireSource } from 'react-native';

/** In the order of the picker's sections. */
export const HF_LOGO_GROUPS = [
  'entertainment',
  'ai',
  'work',
  'cloud',
  'design',
  'dev',
  'social',
  'finance',
  'security',
  'other',
] as const;

export type LogoGroup = (typeof HF_LOGO_GROUPS)[number];

type ServiceLogo = {
  /** The service's name, the same in every language. */
  label: string;
  group: LogoGroup;
  /** More words that find it, lower case and without accents. */
  aliases: readonly string[];
  src: ImageRequireSource;
};

const logos = <Key extends string>(table: Readonly<Record<Key, ServiceLogo>>) => table;

/** The keys are stored with records. */
export const HF_LOGOS = logos({
  '1password': {
    label: '1Password',
    group: 'security',
    aliases: ['password', 'mat khau'],
    src: require('@/pictures/service_marks/1password.webp'),
  },
  adobe: {
    label: 'Adobe',
    group: 'design',
    aliases: ['photoshop', 'lightroom', 'illustrator', 'acrobat', 'creative cloud'],
    src: require('@/pictures/service_marks/adobe.webp'),
  },
  airbnb: {
    label: 'Airbnb',
    group: 'other',
    aliases: ['du lich'],
    src: require('@/pictures/service_marks/airbnb.webp'),
  },
  american_express: {
    label: 'American Express',
    group: 'finance',
    aliases: ['amex', 'the', 'card'],
    src: require('@/pictures/service_marks/american_express.webp'),
  },
  android: {
    label: 'Android',
    group: 'dev',
    aliases: ['google play'],
    src: require('@/pictures/service_marks/android.webp'),
  },
  angular: {
    label: 'Angular',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/angular.webp'),
  },
  anthropic: {
    label: 'Anthropic',
    group: 'ai',
    aliases: ['claude'],
    src: require('@/pictures/service_marks/anthropic.webp'),
  },
  apple: {
    label: 'Apple',
    group: 'other',
    aliases: ['apple one', 'app store', 'apple tv'],
    src: require('@/pictures/service_marks/apple.webp'),
  },
  apple_music: {
    label: 'Apple Music',
    group: 'entertainment',
    aliases: ['nhac'],
    src: require('@/pictures/service_marks/apple_music.webp'),
  },
  architect: {
    label: 'Architect',
    group: 'design',
    aliases: [],
    src: require('@/pictures/service_marks/architect.webp'),
  },
  atlassian: {
    label: 'Atlassian',
    group: 'work',
    aliases: ['jira', 'confluence', 'trello'],
    src: require('@/pictures/service_marks/atlassian.webp'),
  },
  atom: {
    label: 'Atom',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/atom.webp'),
  },
  aws: {
    label: 'AWS',
    group: 'dev',
    aliases: ['amazon', 'amazon web services'],
    src: require('@/pictures/service_marks/aws.webp'),
  },
  backbone: {
    label: 'Backbone.js',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/backbone.webp'),
  },
  bing: {
    label: 'Bing',
    group: 'other',
    aliases: ['microsoft'],
    src: require('@/pictures/service_marks/bing.webp'),
  },
  bitwarden: {
    label: 'Bitwarden',
    group: 'security',
    aliases: ['password', 'mat khau'],
    src: require('@/pictures/service_marks/bitwarden.webp'),
  },
  blender: {
    label: 'Blender',
    group: 'design',
    aliases: ['3d'],
    src: require('@/pictures/service_marks/blender.webp'),
  },
  capcut: {
    label: 'CapCut',
    group: 'design',
    aliases: ['video', 'dung phim', 'edit'],
    src: require('@/pictures/service_marks/capcut.webp'),
  },
  chatgpt: {
    label: 'ChatGPT',
    group: 'ai',
    aliases: ['openai', 'gpt'],
    src: require('@/pictures/service_marks/chatgpt.webp'),
  },
  claude: {
    label: 'Claude',
    group: 'ai',
    aliases: ['anthropic'],
    src: require('@/pictures/service_marks/claude.webp'),
  },
  cline: {
    label: 'Cline',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/cline.webp'),
  },
  cloudflare: {
    label: 'Cloudflare',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/cloudflare.webp'),
  },
  cursor: {
    label: 'Cursor',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/cursor.webp'),
  },
  deepseek: {
    label: 'DeepSeek',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/deepseek.webp'),
  },
  discord: {
    label: 'Discord',
    group: 'social',
    aliases: ['nitro'],
    src: require('@/pictures/service_marks/discord.webp'),
  },
  discover: {
    label: 'Discover',
    group: 'finance',
    aliases: ['the', 'card'],
    src: require('@/pictures/service_marks/discover.webp'),
  },
  docker: {
    label: 'Docker',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/docker.webp'),
  },
  domain: {
    label: 'Domain',
    group: 'dev',
    aliases: ['ten mien', 'hosting', 'website', 'dns'],
    src: require('@/pictures/service_marks/domain.webp'),
  },
  dropbox: {
    label: 'Dropbox',
    group: 'cloud',
    aliases: [],
    src: require('@/pictures/service_marks/dropbox.webp'),
  },
  elevenlabs: {
    label: 'ElevenLabs',
    group: 'ai',
    aliases: ['giong noi', 'voice'],
    src: require('@/pictures/service_marks/elevenlabs.webp'),
  },
  envato: {
    label: 'Envato',
    group: 'design',
    aliases: [],
    src: require('@/pictures/service_marks/envato.webp'),
  },
  figma: {
    label: 'Figma',
    group: 'design',
    aliases: [],
    src: require('@/pictures/service_marks/figma.webp'),
  },
  firebase: {
    label: 'Firebase',
    group: 'dev',
    aliases: ['google'],
    src: require('@/pictures/service_marks/firebase.webp'),
  },
  firecrawl: {
    label: 'Firecrawl',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/firecrawl.webp'),
  },
  fireworks: {
    label: 'Fireworks AI',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/fireworks.webp'),
  },
  garmin: {
    label: 'Garmin',
    group: 'other',
    aliases: ['connect', 'dong ho', 'the thao', 'fitness'],
    src: require('@/pictures/service_marks/garmin.webp'),
  },
  gemini: {
    label: 'Gemini',
    group: 'ai',
    aliases: ['google', 'google ai', 'bard'],
    src: require('@/pictures/service_marks/gemini.webp'),
  },
  github: {
    label: 'GitHub',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/github.webp'),
  },
  github_copilot: {
    label: 'GitHub Copilot',
    group: 'ai',
    aliases: ['github'],
    src: require('@/pictures/service_marks/github_copilot.webp'),
  },
  gitlab: {
    label: 'GitLab',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/gitlab.webp'),
  },
  google: {
    label: 'Google',
    group: 'other',
    aliases: ['google workspace', 'gmail'],
    src: require('@/pictures/service_marks/google.webp'),
  },
  google_drive: {
    label: 'Google Drive',
    group: 'cloud',
    aliases: ['google'],
    src: require('@/pictures/service_marks/google_drive.webp'),
  },
  google_one: {
    label: 'Google One',
    group: 'cloud',
    aliases: ['google', 'gemini'],
    src: require('@/pictures/service_marks/google_one.webp'),
  },
  grok: {
    label: 'Grok',
    group: 'ai',
    aliases: ['xai'],
    src: require('@/pictures/service_marks/grok.webp'),
  },
  huggingface: {
    label: 'Hugging Face',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/huggingface.webp'),
  },
  icloud: {
    label: 'iCloud',
    group: 'cloud',
    aliases: ['apple'],
    src: require('@/pictures/service_marks/icloud.webp'),
  },
  instagram: {
    label: 'Instagram',
    group: 'social',
    aliases: ['meta', 'ig'],
    src: require('@/pictures/service_marks/instagram.webp'),
  },
  jcb: {
    label: 'JCB',
    group: 'finance',
    aliases: ['the', 'card'],
    src: require('@/pictures/service_marks/jcb.webp'),
  },
  linkedin: {
    label: 'LinkedIn',
    group: 'social',
    aliases: ['linkedin premium', 'viec lam'],
    src: require('@/pictures/service_marks/linkedin.webp'),
  },
  lovable: {
    label: 'Lovable',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/lovable.webp'),
  },
  mastercard: {
    label: 'Mastercard',
    group: 'finance',
    aliases: ['the', 'card'],
    src: require('@/pictures/service_marks/mastercard.webp'),
  },
  meta: {
    label: 'Meta',
    group: 'social',
    aliases: ['facebook', 'instagram', 'whatsapp', 'threads'],
    src: require('@/pictures/service_marks/meta.webp'),
  },
  microsoft: {
    label: 'Microsoft',
    group: 'work',
    aliases: ['office', 'microsoft 365', 'xbox', 'outlook'],
    src: require('@/pictures/service_marks/microsoft.webp'),
  },
  copilot: {
    label: 'Microsoft Copilot',
    group: 'ai',
    aliases: ['microsoft'],
    src: require('@/pictures/service_marks/copilot.webp'),
  },
  minimax: {
    label: 'MiniMax',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/minimax.webp'),
  },
  miro: {
    label: 'Miro',
    group: 'work',
    aliases: [],
    src: require('@/pictures/service_marks/miro.webp'),
  },
  netflix: {
    label: 'Netflix',
    group: 'entertainment',
    aliases: ['phim'],
    src: require('@/pictures/service_marks/netflix.webp'),
  },
  notebook_lm: {
    label: 'NotebookLM',
    group: 'ai',
    aliases: ['google'],
    src: require('@/pictures/service_marks/notebook_lm.webp'),
  },
  notion: {
    label: 'Notion',
    group: 'work',
    aliases: [],
    src: require('@/pictures/service_marks/notion.webp'),
  },
  obsidian: {
    label: 'Obsidian',
    group: 'work',
    aliases: [],
    src: require('@/pictures/service_marks/obsidian.webp'),
  },
  ollama: {
    label: 'Ollama',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/ollama.webp'),
  },
  onedrive: {
    label: 'OneDrive',
    group: 'cloud',
    aliases: ['microsoft'],
    src: require('@/pictures/service_marks/onedrive.webp'),
  },
  openai: {
    label: 'OpenAI',
    group: 'ai',
    aliases: ['chatgpt', 'gpt'],
    src: require('@/pictures/service_marks/openai.webp'),
  },
  open_claw: {
    label: 'OpenClaw',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/open_claw.webp'),
  },
  oracle: {
    label: 'Oracle',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/oracle.webp'),
  },
  perplexity: {
    label: 'Perplexity',
    group: 'ai',
    aliases: [],
    src: require('@/pictures/service_marks/perplexity.webp'),
  },
  postgresql: {
    label: 'PostgreSQL',
    group: 'dev',
    aliases: ['postgres'],
    src: require('@/pictures/service_marks/postgresql.webp'),
  },
  postman: {
    label: 'Postman',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/postman.webp'),
  },
  reddit: {
    label: 'Reddit',
    group: 'social',
    aliases: [],
    src: require('@/pictures/service_marks/reddit.webp'),
  },
  resend: {
    label: 'Resend',
    group: 'dev',
    aliases: ['email'],
    src: require('@/pictures/service_marks/resend.webp'),
  },
  sap: {
    label: 'SAP',
    group: 'work',
    aliases: [],
    src: require('@/pictures/service_marks/sap.webp'),
  },
  shopify: {
    label: 'Shopify',
    group: 'work',
    aliases: ['ban hang'],
    src: require('@/pictures/service_marks/shopify.webp'),
  },
  sketch: {
    label: 'Sketch',
    group: 'design',
    aliases: [],
    src: require('@/pictures/service_marks/sketch.webp'),
  },
  soundcloud: {
    label: 'SoundCloud',
    group: 'entertainment',
    aliases: ['nhac'],
    src: require('@/pictures/service_marks/soundcloud.webp'),
  },
  spotify: {
    label: 'Spotify',
    group: 'entertainment',
    aliases: ['nhac'],
    src: require('@/pictures/service_marks/spotify.webp'),
  },
  steam: {
    label: 'Steam',
    group: 'entertainment',
    aliases: ['game'],
    src: require('@/pictures/service_marks/steam.webp'),
  },
  strava: {
    label: 'Strava',
    group: 'other',
    aliases: ['chay bo', 'dap xe', 'the thao', 'fitness'],
    src: require('@/pictures/service_marks/strava.webp'),
  },
  suno: {
    label: 'Suno',
    group: 'ai',
    aliases: ['nhac'],
    src: require('@/pictures/service_marks/suno.webp'),
  },
  supabase: {
    label: 'Supabase',
    group: 'dev',
    aliases: ['database', 'postgres'],
    src: require('@/pictures/service_marks/supabase.webp'),
  },
  swift: {
    label: 'Swift',
    group: 'dev',
    aliases: ['apple'],
    src: require('@/pictures/service_marks/swift.webp'),
  },
  tailscale: {
    label: 'Tailscale',
    group: 'security',
    aliases: ['vpn'],
    src: require('@/pictures/service_marks/tailscale.webp'),
  },
  telegram: {
    label: 'Telegram',
    group: 'social',
    aliases: ['premium'],
    src: require('@/pictures/service_marks/telegram.webp'),
  },
  telnyx: {
    label: 'Telnyx',
    group: 'dev',
    aliases: [],
    src: require('@/pictures/service_marks/telnyx.webp'),
  },
  tidal: {
    label: 'TIDAL',
    group: 'entertainment',
    aliases: ['nhac'],
    src: require('@/pictures/service_marks/tidal.webp'),
  },
  tiktok: {
    label: 'TikTok',
    group: 'social',
    aliases: [],
    src: require('@/pictures/service_marks/tiktok.webp'),
  },
  tumblr: {
    label: 'Tumblr',
    group: 'social',
    aliases: [],
    src: require('@/pictures/service_marks/tumblr.webp'),
  },
  union_pay: {
    label: 'UnionPay',
    group: 'finance',
    aliases: ['the', 'card'],
    src: require('@/pictures/service_marks/union_pay.webp'),
  },
  vimeo: {
    label: 'Vimeo',
    group: 'entertainment',
    aliases: ['video'],
    src: require('@/pictures/service_marks/vimeo.webp'),
  },
  visa: {
    label: 'Visa',
    group: 'finance',
    aliases: ['the', 'card'],
    src: require('@/pictures/service_marks/visa.webp'),
  },
  visual_studio: {
    label: 'Visual Studio',
    group: 'dev',
    aliases: ['vs code', 'vscode', 'microsoft'],
    src: require('@/pictures/service_marks/visual_studio.webp'),
  },
  waze: {
    label: 'Waze',
    group: 'other',
    aliases: ['ban do', 'maps', 'chi duong'],
    src: require('@/pictures/service_marks/waze.webp'),
  },
  webflow: {
    label: 'Webflow',
    group: 'design',
    aliases: ['website'],
    src: require('@/pictures/service_marks/webflow.webp'),
  },
  whatsapp: {
    label: 'WhatsApp',
    group: 'social',
    aliases: ['meta', 'chat', 'nhan tin'],
    src: require('@/pictures/service_marks/whatsapp.webp'),
  },
  wise: {
    label: 'Wise',
    group: 'finance',
    aliases: ['transferwise', 'chuyen tien'],
    src: require('@/pictures/service_marks/wise.webp'),
  },
  wordpress: {
    label: 'WordPress',
    group: 'dev',
    aliases: ['website', 'workpress'],
    src: require('@/pictures/service_marks/wordpress.webp'),
  },
  x: {
    label: 'X',
    group: 'social',
    aliases: ['twitter'],
    src: require('@/pictures/service_marks/x.webp'),
  },
  x_ai: {
    label: 'xAI',
    group: 'ai',
    aliases: ['grok'],
    src: require('@/pictures/service_marks/x_ai.webp'),
  },
  yahoo: {
    label: 'Yahoo',
    group: 'other',
    aliases: [],
    src: require('@/pictures/service_marks/yahoo.webp'),
  },
  youtube: {
    label: 'YouTube',
    group: 'entertainment',
    aliases: ['youtube premium', 'video'],
    src: require('@/pictures/service_marks/youtube.webp'),
  },
  zeplin: {
    label: 'Zeplin',
    group: 'design',
    aliases: [],
    src: require('@/pictures/service_marks/zeplin.webp'),
  },
  zoho: {
    label: 'Zoho',
    group: 'work',
    aliases: [],
    src: require('@/pictures/service_marks/zoho.webp'),
  },
  zoom: {
    label: 'Zoom',
    group: 'work',
    aliases: ['hop'],
    src: require('@/pictures/service_marks/zoom.webp'),
  },
});

export type LogoKey = keyof typeof HF_LOGOS;

export const HF_LOGO_KEYS = Object.keys(HF_LOGOS) as readonly LogoKey[];

export function isHfLogo(value: unknown): value is LogoKey {
  return typeof value === 'string' && Object.hasOwn(HF_LOGOS, value);
}
