import { mkdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { type ConfigPlugin, IOSConfig, withDangerousMod, withXcodeProject } from 'expo/config-plugins';

import { LICENCES_FILE, licences } from './licences.ts';

/** Lays the notices of all that the app contains into the built apps, where their licences want them. */
export const withLicences: ConfigPlugin = (config) => {
  const onIos = withXcodeProject(config, (mod) => {
    const { platformProjectRoot, projectName = '' } = mod.modRequest;
    writeFileSync(path.join(platformProjectRoot, projectName, LICENCES_FILE), licences());
    IOSConfig.XcodeUtils.addResourceFileToGroup({
      filepath: `${projectName}/${LICENCES_FILE}`,
      groupName: projectName,
      isBuildFile: true,
      project: mod.modResults,
    });
    return mod;
  });
  return withDangerousMod(onIos, [
    'android',
    (mod) => {
      const folder = path.join(mod.modRequest.platformProjectRoot, 'app/src/main/assets');
      mkdirSync(folder, { recursive: true });
      writeFileSync(path.join(folder, LICENCES_FILE), licences());
      return mod;
    },
  ]);
};
