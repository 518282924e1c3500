import { type ConfigPlugin, withAndroidManifest } from 'expo/config-plugins';

/** What Google Play takes an app to need that may ask for the camera. */
const TAKEN_FOR_NEEDED = ['android.hardware.camera', 'android.hardware.camera.autofocus'];

/** Lets people install the app on devices without a camera, or with one that cannot focus: only receipts are photographed. */
export const withOptionalCamera: ConfigPlugin = (config) =>
  withAndroidManifest(config, (mod) => {
    mod.modResults.manifest['uses-feature'] = TAKEN_FOR_NEEDED.map((name) => ({
      $: { 'android:name': name, 'android:required': 'false' },
    }));
    return mod;
  });
