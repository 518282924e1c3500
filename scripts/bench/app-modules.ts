// Lets Node load the app's modules, which name each other as the bundler allows: "@/core/today", "./totals".
import { registerHooks } from 'node:module';

const source = new URL('../../src/', import.meta.url);

registerHooks({
  resolve(name, context, next) {
    const path = name.startsWith('@/') ? new URL(name.slice(2), source).href : name;
    const ofApp = path !== name || (name.startsWith('.') && context.parentURL?.startsWith(source.href));
    return next(ofApp && !/\.\w+$/.test(path) ? `${path}.ts` : path, context);
  },
});
