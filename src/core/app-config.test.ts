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
