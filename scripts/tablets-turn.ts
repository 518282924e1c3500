import { type ConfigPlugin, withMainActivity } from 'expo/config-plugins';

const CREATED = 'super.onCreate(null)';

const withFreedom = `${CREATED}
    if (resources.configuration.smallestScreenWidthDp >= 600) {
      requestedOrientation = android.content.pm.ActivityInfo.SCREEN_ORIENTATION_UNSPECIFIED
    }`;

/** Phones stand upright; a tablet in its keyboard's stand would show the app lying on its side before Android 16. */
export const withTabletsTurning: ConfigPlugin = (config) =>
  withMainActivity(config, (mod) => {
    const { contents } = mod.modResults;
    if (!contents.includes(CREATED)) throw new Error(`MainActivity has no ${CREATED}.`);
    mod.modResults.contents = contents.replace(CREATED, withFreedom);
    return mod;
  });
