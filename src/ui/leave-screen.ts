import { useNavigation, useRouter } from 'expo-router';

/**
 * Closes the screen it is called in: goes back, or to the first screen when this one was opened by a link. After an
 * answer that came late it does nothing once the person has moved on.
 */
export function useLeaveScreen(): () => void {
  const router = useRouter();
  const navigation = useNavigation();
  return () => {
    if (!navigation.isFocused()) return;
    if (router.canGoBack()) router.back();
    else router.replace('/');
  };
}
