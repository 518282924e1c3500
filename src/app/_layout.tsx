import { useFonts } from 'expo-font';
import { Stack } from 'expo-router';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useLanguageReady } from '@/core/language';
import { useText } from '@/i18n/text';
import { SCREENS, STACK_DEFAULTS } from '@/shell/screens';
import { FONT_FACES } from '@/ui/fonts';

export default function RootLayout() {
  const [loaded, failed] = useFonts(FONT_FACES);
  const textsReady = useLanguageReady();
  if (!textsReady || (!loaded && !failed)) return null;
  return <Screens />;
}

function Screens() {
  const t = useText();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <Stack screenOptions={STACK_DEFAULTS}>
      {SCREENS.map(({ name, title, options, insetContent }) => (
        <Stack.Screen
          key={name}
          name={name}
          options={{
            ...options,
            ...(title && { title: t(title) }),
            ...(insetContent && {
              contentStyle: [options?.contentStyle, { paddingTop: top, paddingBottom: bottom }],
            }),
          }}
        />
      ))}
    </Stack>
  );
}
