import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { test } from 'node:test';

type Attributes = { $: Record<string, string> };
type Style = Attributes & { item: (Attributes & { _: string })[] };
type Generated = {
  locales: Record<string, { ios: Record<string, string> }>;
  ios: { buildNumber: string; privacyManifests: { NSPrivacyCollectedDataTypes: unknown[] } };
  android: { versionCode: number };
  _internal: {
    modResults: {
      ios: { infoPlist: Record<string, unknown> };
      android: {
        styles: { resources: { style: Style[] } };
        manifest: {
          manifest: {
            application: (Attributes & { activity: Attributes[] })[];
            'uses-feature': Attributes[];
          };
        };
      };
    };
  };
};

const asked = ['config', '--type', 'introspect', '--json'];
const { locales, ios, android, _internal }: Generated = JSON.parse(
  execFileSync('expo', asked, { encoding: 'utf8', shell: process.platform === 'win32' }),
);
const { infoPlist } = _internal.modResults.ios;

test('iOS knows in six languages why the app asks, also for what a share sheet does', () => {
  const reasons = Object.keys(infoPlist).filter((key) => /^NS.*UsageDescription$/.test(key));
  for (const needed of ['Camera', 'PhotoLibrary', 'PhotoLibraryAdd', 'FaceID'])
    assert.ok(reasons.includes(`NS${needed}UsageDescription`), needed);
  assert.equal(Object.keys(locales).length, 6);
  for (const [language, { ios: texts }] of Object.entries(locales))
    for (const reason of reasons) assert.ok(texts[reason], `${reason} in ${language}`);
});

test('nothing leaves an Android phone but through the app', () => {
  const [app] = _internal.modResults.android.manifest.manifest.application;
  assert.equal(app?.$['android:allowBackup'], 'false');
  assert.match(app?.$['android:dataExtractionRules'] ?? '', /^@xml\//);
});

test('Android leaves the app as it is when the language or the keyboard changes', () => {
  const [app] = _internal.modResults.android.manifest.manifest.application;
  const followed = app?.activity[0]?.$['android:configChanges']?.split('|');
  for (const change of ['locale', 'navigation', 'uiMode', 'screenSize', 'smallestScreenSize'])
    assert.ok(followed?.includes(change), change);
});

test('no Android phone makes the light app dark by itself', () => {
  const { style: styles } = _internal.modResults.android.styles.resources;
  const theme = styles.find(({ $: { name } }) => name === 'AppTheme');
  const allowed = theme?.item.find(({ $: { name } }) => name === 'android:forceDarkAllowed');
  assert.equal(allowed?._, 'false');
});

test('phones whose camera cannot focus find the app in the store', () => {
  const features = _internal.modResults.android.manifest.manifest['uses-feature'];
  for (const name of ['android.hardware.camera', 'android.hardware.camera.autofocus'])
    assert.ok(
      features.some(({ $ }) => $['android:name'] === name && $['android:required'] === 'false'),
      name,
    );
});

test('both stores get a number that grows with the version, and what the app collects', () => {
  assert.ok(android.versionCode >= 10_000);
  assert.equal(ios.buildNumber, String(android.versionCode));
  assert.equal(infoPlist.CFBundleVersion, ios.buildNumber);
  assert.ok(ios.privacyManifests.NSPrivacyCollectedDataTypes.length > 0);
});
