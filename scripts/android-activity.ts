import { AndroidConfig, type ConfigPlugin, withAndroidManifest, withMainActivity } from 'expo/config-plugins';

/**
 * What the app follows while it runs: a keyboard that comes or goes often brings arrow keys to move around with. Else
 * Android would start it anew, and what somebody was typing would be gone. With another font size it has to: the measures
 * that go by it are taken once.
 */
const FOLLOWED = 'navigation';

const CREATED = 'super.onCreate(null)';

/** Android starts an app that it had ended by the same link once more. */
const withoutFollowedLink = `val isBack = (intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (savedInstanceState != null || isBack) intent.data = null`;

/** Phones stand upright; a tablet in its keyboard's stand would show the app lying on its side before Android 16. */
const tabletsTurn = `if (resources.configuration.smallestScreenWidthDp >= 600) {
      requestedOrientation = android.content.pm.ActivityInfo.SCREEN_ORIENTATION_UNSPECIFIED
    }`;

/** React Native asks for the link only once it has started; one that comes before is lost unless it stands in for the first. */
const withNewLink = `override fun onNewIntent(intent: android.content.Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }`;

/**
 * The package that hides the app in the app switcher also asks to hear of screenshots, from the start and for nothing. Below
 * each one Android 14 would then say that the app has detected it.
 */
const withUnheardScreenshots = `override fun registerScreenCaptureCallback(
    executor: java.util.concurrent.Executor,
    callback: android.app.Activity.ScreenCaptureCallback
  ) {}`;

/**
 * Has Android keep the app as it is while the device changes, turn it on tablets, open each link once, and leave screenshots
 * to whoever takes them.
 */
export const withOwnActivity: ConfigPlugin = (config) => {
  const following = withAndroidManifest(config, (mod) => {
    const { $: activity } = AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults);
    const known = activity['android:configChanges']?.split('|') ?? [];
    activity['android:configChanges'] = [...new Set([...known, FOLLOWED])].join('|');
    return mod;
  });
  return withMainActivity(following, (mod) => {
    const { contents } = mod.modResults;
    if (!contents.includes(CREATED)) throw new Error(`MainActivity has no ${CREATED}.`);
    mod.modResults.contents = contents
      .replace(CREATED, [withoutFollowedLink, CREATED, tabletsTurn].join('\n    '))
      .replace(/\}\s*$/, `\n  ${withNewLink}\n\n  ${withUnheardScreenshots}\n}\n`);
    return mod;
  });
};
