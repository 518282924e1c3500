import { type ConfigPlugin, withMainActivity } from 'expo/config-plugins';

const CREATED = 'super.onCreate(null)';

/** Android starts an app that it had ended by the same link once more. */
const withoutFollowedLink = `val isBack = (intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (savedInstanceState != null || isBack) intent.data = null
    ${CREATED}`;

/** React Native asks for the link only once it has started; one that comes before is lost unless it stands in for the first. */
const withNewLink = `override fun onNewIntent(intent: android.content.Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }
`;

/** Has an Android app that was ended in the background open the link that was tapped now, and none that was followed before. */
export const withNewestLink: ConfigPlugin = (config) =>
  withMainActivity(config, (mod) => {
    const { contents } = mod.modResults;
    if (!contents.includes(CREATED)) throw new Error(`MainActivity has no ${CREATED}.`);
    mod.modResults.contents = contents
      .replace(CREATED, withoutFollowedLink)
      .replace(/\}\s*$/, `\n  ${withNewLink}}\n`);
    return mod;
  });
