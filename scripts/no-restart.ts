import { AndroidConfig, type ConfigPlugin, withAndroidManifest } from 'expo/config-plugins';

/**
 * What the app follows while it runs: the font size, and a keyboard that comes or goes, which often brings arrow keys to
 * move around with. Else Android would start it anew, and what somebody was typing would be gone.
 */
const FOLLOWED = ['fontScale', 'navigation'];

export const withoutRestart: ConfigPlugin = (config) =>
  withAndroidManifest(config, (mod) => {
    const { $: activity } = AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults);
    const known = activity['android:configChanges']?.split('|') ?? [];
    activity['android:configChanges'] = [...new Set([...known, ...FOLLOWED])].join('|');
    return mod;
  });
