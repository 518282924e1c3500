import { AndroidConfig, type ConfigPlugin, withAndroidManifest } from 'expo/config-plugins';

/** Android would start the app anew whenever somebody changes the font size, and what they were typing would be gone. */
export const withFontSizeFollowed: ConfigPlugin = (config) =>
  withAndroidManifest(config, (mod) => {
    const { $: activity } = AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults);
    const followed = new Set(activity['android:configChanges']?.split('|')).add('fontScale');
    activity['android:configChanges'] = [...followed].join('|');
    return mod;
  });
