import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import { AndroidConfig, type ConfigPlugin, withAndroidManifest, withDangerousMod } from 'expo/config-plugins';

const FILE = 'nothing_leaves';
const everything = ['root', 'file', 'database', 'sharedpref', 'external']
  .map((domain) => `<exclude domain="${domain}" path="." />`)
  .join('');
const rules = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
  <cloud-backup>${everything}</cloud-backup>
  <device-transfer>${everything}</device-transfer>
</data-extraction-rules>
`;

/**
 * Leaves everything out when a person moves to another Android phone, which `allowBackup` does not: two phones with one
 * session would sign each other out.
 */
export const withNothingMoved: ConfigPlugin = (config) => {
  const named = withAndroidManifest(config, ({ modResults, ...mod }) => {
    const app = AndroidConfig.Manifest.getMainApplicationOrThrow(modResults);
    app.$['android:dataExtractionRules'] = `@xml/${FILE}`;
    return { ...mod, modResults };
  });
  return withDangerousMod(named, [
    'android',
    async (mod) => {
      const folder = join(mod.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      await mkdir(folder, { recursive: true });
      await writeFile(join(folder, `${FILE}.xml`), rules);
      return mod;
    },
  ]);
};
