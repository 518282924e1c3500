import {
  AndroidConfig,
  type ConfigPlugin,
  withAndroidStyles,
  withMainApplication,
} from 'expo/config-plugins';

const CREATED = 'super.onCreate()';

const light = `androidx.appcompat.app.AppCompatDelegate.setDefaultNightMode(
      androidx.appcompat.app.AppCompatDelegate.MODE_NIGHT_NO
    )`;

/** In dark mode some makers' phones repaint every light app by themselves unless its theme forbids it. */
const withOwnColours: ConfigPlugin = (config) =>
  withAndroidStyles(config, (mod) => {
    mod.modResults = AndroidConfig.Styles.assignStylesValue(mod.modResults, {
      add: true,
      parent: AndroidConfig.Styles.getAppThemeGroup(),
      name: 'android:forceDarkAllowed',
      value: 'false',
      targetApi: '29',
    });
    return mod;
  });

/**
 * `userInterfaceStyle` comes into force only once Android's window stands: on a phone in dark mode the system's buttons
 * would lie in a dark bar below light pages.
 */
export const withLightFromTheStart: ConfigPlugin = (config) =>
  withMainApplication(withOwnColours(config), (mod) => {
    const { contents } = mod.modResults;
    if (!contents.includes(CREATED)) throw new Error(`MainApplication has no ${CREATED}.`);
    mod.modResults.contents = contents.replace(CREATED, `${CREATED}\n    ${light}`);
    return mod;
  });
