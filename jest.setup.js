/* global jest, require, globalThis */
// A busy machine takes many times longer; a test that hangs still ends.
jest.setTimeout(600_000);
// The library's settings alone: the whole of it would slow every file that renders nothing.
require('@testing-library/react-native/dist/config').configure({ asyncUtilTimeout: 60_000 });

jest.mock('react-native-worklets', () => require('react-native-worklets/src/mock'));

// The library's own mock does not load in this version.
jest.mock('react-native-reanimated', () => require('./phone-rehearsal/still-animations'));
require('react-native-gesture-handler/jestSetup');
jest.mock('react-native-keyboard-controller', () => require('react-native-keyboard-controller/jest'));
jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);
jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);

jest.mock('expo-router', () => require('./src/shell/jest-router'));

// Jest runs no import() of its own.
jest.mock('./src/i18n/dictionaries', () => {
  const load = (language) => Promise.resolve({ default: require(`./src/i18n/${language}.json`) });
  return { dictionaries: new Proxy({}, { get: (_, language) => () => load(language) }) };
});
// Nor does it load the library that phones read older codes with; Node knows them as browsers do.
jest.mock('./src/entry/import/older-codes', () => require('./src/entry/import/older-codes.web'));
jest.mock('./src/demo/load', () => ({ loadDemo: async () => void require('./src/demo/provide') }));
// Texts are there at once, in English; a test of another language calls speakNow itself.
require('./src/i18n/jest-texts').speakNow('en');
