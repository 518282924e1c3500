import config from '../../app.config';

jest.mock('./settings', () => ({
  ...jest.requireActual('./settings'),
  WEB_ADDRESS: 'http://127.0.0.1:54321',
}));

// What is missing here ends the app, or keeps it from being built for a phone.

it('tells an iPhone in every language why pictures are saved to it', () => {
  const reason = 'NSPhotoLibraryAddUsageDescription';
  const texts = Object.values(config.locales ?? {}).map((texts) => Object(texts).ios[reason]);
  expect(texts).toHaveLength(6);
  expect(new Set(texts).size).toBe(6);
  expect(texts).toContain(config.ios?.infoPlist?.[reason]);
});

it('claims no web address that cannot vouch for the app', () => {
  expect(config.ios).not.toHaveProperty('associatedDomains');
});

it.each([
  { PROJECT_ADDRESS: 'abcd.supabase.co' },
  { PROJECT_ADDRESS: 'https://abcd.supabase.co/rest/v1/' },
  { WEB_ADDRESS: 'app.example.com' },
  { PUBLISHABLE_KEY: 'sb_secret_abcd' },
])('is not built with %j, and says what to correct', (slip) => {
  jest.resetModules();
  jest.doMock('./settings', () => ({ ...jest.requireActual('./settings'), ...slip }));
  expect(() => require('../../scripts/checked-settings.ts')).toThrow(Object.keys(slip)[0]);
});
