const path = require('node:path');

const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// Escaped letters would make the Vietnamese texts half as long again.
config.transformer.minifierConfig.output.ascii_only = false;

// What a build says of itself changes without any source: the module that holds it is made anew each time.
const [cache] = config.cacheStores;
const held = cache.get.bind(cache);
cache.get = async (key) => {
  const found = await held(key);
  return found?.output?.some(({ data }) => data.code?.includes('commitDate\\":')) ? null : found;
};

// A build to look at, in which the system's font size counts as it does on phones.
if (process.env.HALCYRA_ROUTES === 'large') {
  const folder = path.join(__dirname, 'scripts', 'large-text');
  const replaced =
    /react-native-web[\\/]dist[\\/]exports[\\/](Text|TextInput|useWindowDimensions)[\\/]index\.js$/;
  const { resolveRequest } = config.resolver;
  config.resolver.resolveRequest = (context, name, platform) => {
    const found = (resolveRequest ?? context.resolveRequest)(context, name, platform);
    const [, piece] = (found.type === 'sourceFile' && replaced.exec(found.filePath)) || [];
    if (!piece || path.dirname(context.originModulePath) === folder) return found;
    return { type: 'sourceFile', filePath: path.join(folder, `${piece}.js`) };
  };
}

// A build to rehearse in Node, where the animations' native half is missing.
if (process.env.HALCYRA_ROUTES === 'rehearsal') {
  const standIns = {
    'react-native-reanimated': path.join(__dirname, 'phone-rehearsal', 'still-animations.ts'),
    'react-native-worklets': path.join(__dirname, 'phone-rehearsal', 'one-thread.ts'),
  };
  const { resolveRequest } = config.resolver;
  config.resolver.resolveRequest = (context, name, platform) =>
    standIns[name]
      ? { type: 'sourceFile', filePath: standIns[name] }
      : (resolveRequest ?? context.resolveRequest)(context, name, platform);
}

module.exports = config;
