import { execFileSync } from 'node:child_process';

import type { ExpoConfig } from 'expo/config';

import { version } from './package.json';

function git(...args: string[]): string {
  try {
    return execFileSync('git', args, { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim();
  } catch {
    return ''; // A source archive has no history; the build then carries no stamp.
  }
}

// The gallery shows the kit's components while they are built; it is a route tree of its own and never ships.
const gallery = process.env.HALCYRA_ROUTES === 'gallery';

const config: ExpoConfig = {
  name: 'Halcyra',
  slug: 'halcyra',
  version,
  scheme: 'halcyra',
  orientation: 'portrait',
  userInterfaceStyle: 'light',
  icon: './assets/icon.png',
  ios: { bundleIdentifier: 'app.lorimel.wealth', supportsTablet: true },
  android: {
    package: 'app.lorimel.wealth',
    adaptiveIcon: {
      foregroundImage: './assets/adaptive-icon.png',
      monochromeImage: './assets/adaptive-icon-monochrome.png',
      backgroundColor: '#0F1609',
    },
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/favicon.png' },
  plugins: [
    ['expo-router', { root: gallery ? 'src/gallery' : 'src/app', sitemap: false }],
    ['expo-splash-screen', { image: './assets/splash.png', backgroundColor: '#163300', imageWidth: 200 }],
    ['expo-local-authentication', { faceIDPermission: 'Face ID opens Halcyra while its app lock is on.' }],
    ['expo-notifications', { icon: './assets/notification-icon.png', color: '#163300' }],
  ],
  experiments: {
    typedRoutes: !gallery,
    reactCompiler: true,
    // A browser loads only what its screen uses, not all that any two screens share.
    chunking: { mode: 'granular' },
  },
  extra: {
    variant: process.env.HALCYRA_VARIANT ?? 'production',
    commit: git('rev-parse', '--short', 'HEAD'),
    commitDate: git('log', '-1', '--format=%cs'),
    dirty: git('status', '--porcelain') !== '',
  },
};

export default config;
